/** The texts behind the wizard's info buttons. */
export const HELP = {
  mode: 'Quick = the app derives structural quantities from your plot + assumptions. Detailed = you enter actual footings, columns, beams, slabs and walls for an exact BOQ.',
  buildingType:
    'Bungalow = an independent house (1 unit per floor). High-rise/Apartment = multiple flats per floor — total quantities scale by flats × floors.',
  cityTier:
    'Sets the rate band by region. Metro is costliest, Tier-3/town the cheapest. It scales every material & labour rate; you can still fine-tune each rate later.',
  qualityTier:
    'A one-tap finish package (Basic → Royal) that presets flooring, paint, doors/windows, fittings, etc. You can change every item in the next steps.',
  plotLength: 'The full length of your plot (any unit — tap the unit to switch to feet).',
  plotBreadth: 'The full width of your plot.',
  floorHeight:
    'Floor-to-floor height (slab to slab). Typically 10 ft (3.05 m). Drives the wall + plaster + paint area.',
  floors:
    'Number of storeys (G+1 = 2 floors, G+2 = 3, …). Built-up area = plot × coverage × floors.',
  coverage:
    'Ground coverage = how much of the plot the building footprint covers (0–1). E.g. 0.65 = 65% built, 35% left open for setbacks. Tip: total built-up ÷ plot = FAR (Floor Area Ratio) — the development limit your local authority allows. Keep coverage × floors within your permitted FAR.',
  rooms:
    'Count each room type separately. Some homes keep a small hall plus a separate dining — so Hall, Drawing, Living and Dining are independent. Leave 0 for the ones you don’t have.',
  bedrooms: 'Number of bedrooms per unit. Used for finish area shares.',
  halls: 'Number of halls per unit (the common sitting space).',
  drawing: 'Drawing room (formal sitting / guest room), if separate from the hall.',
  living: 'Living room (family lounge), if separate from the hall.',
  dining: 'Dining room/area, if kept separate.',
  bathrooms: 'Bathrooms per unit — drives wall-tile (dado) and plumbing quantities.',
  bathtub: 'How many of the bathrooms get a bathtub. Each adds a bathtub line (tub + fittings).',
  flatsPerFloor: 'Flats on each floor (high-rise only). Total units = floors × flats per floor.',
  concreteGrade:
    'The RCC mix used to compute cement : sand : aggregate. M20 (1:1.5:3) is standard for houses; M25 (1:1:2) for stronger/taller work; M15 for lean work.',
  steelType:
    'Manufacturing process. TMT (thermo-mechanically treated) is the common bar; TMX is a corrosion-resistant/higher-spec variant — slightly costlier. Choose per your supplier.',
  steelGrade:
    'Reinforcement grade. Fe500 is the common standard; higher grade = slightly higher rate.',
  cementGrade:
    'OPC 43/53 = Ordinary Portland (faster strength); PPC = Pozzolana (fly-ash blended, durable); PSC = Portland Slag (slag blended, good for foundations/aggressive soils). Affects only the cement rate, not quantity.',
  brickType:
    'Red Clay (traditional), Fly Ash (lighter/cheaper) or AAC Block (lightweight, costlier). Changes the masonry rate.',
  foundationType:
    'Tick all types used. Isolated = pad under each column (common houses); Raft/Mat = one thick slab (weak soil/heavy load); Pile = deep columns into firm strata; Pile Cap = cap tying pile groups; Strip = continuous footing under walls. You can combine (e.g. Pile + Raft, or Pile + Isolated) and set each type’s % of the footprint.',
  depthM:
    'How deep you excavate below ground for the foundation. Typically 1.0–1.5 m for houses; deeper for weak soil / more floors. Drives earthwork + foundation concrete.',
  plinthHeight: 'Height of the plinth (floor level) above natural ground. Usually 0.45–0.75 m.',
  flooring:
    'Floor finish per area. Vitrified/ceramic are economical; granite/marble are premium. Each area becomes its own BOQ line.',
  kitchenPlatform:
    'Kitchen counter slab material. Granite = durable/value; Quartz = engineered, premium look; Tiled = economical. Priced per running foot of counter.',
  wallTile:
    'Wall tiling spec for bathrooms (full height) + kitchen counter dado. Economy = basic ceramic; Standard = branded ceramic/vitrified; Premium = designer/large-format.',
  paintInterior:
    'Internal wall + ceiling paint. Distemper is cheapest; emulsion/texture costlier and more durable.',
  paintExterior: 'External façade paint — usually a weatherproof emulsion or texture.',
  falseCeiling:
    'Tick the rooms that will get a POP/gypsum false ceiling. Area is taken from those rooms’ share.',
  plumbing:
    'CP fittings + sanitaryware grade (taps, WC, wash basin), charged per sqft of built-up. Economy = local brands; Standard = mid (e.g. Cera/Parryware); Premium = premium brands (e.g. Jaquar/Kohler).',
  electrical:
    'Wiring + switches/sockets + points grade, charged per sqft of built-up. Economy = local/ISI basic; Standard = branded modular (e.g. Anchor/Havells); Premium = premium modular (e.g. legrand/GM).',
  modularKitchen: 'Include a modular kitchen (cabinets + counter) as a lump sum per kitchen.',
  boundaryWall:
    'Compound wall around the plot. Tick the sides to build; length comes from the plot dimensions.',
  railing: 'Balcony/staircase railing type — from a simple brick parapet to glass + SS.',
  balconyLength: 'Total running length of balcony/railing (any unit).',
  doors:
    'Pick the material + count for each door type separately: Bathroom (PVC/WPC/Flush — moisture-safe), Inner home doors (Flush/WPC/Teak), and the Main entry door (Teak/Steel — heavier/secure). Charged per door.',
  mainGate:
    'The boundary-wall gate (one per plot). MS (mild steel) is economical; SS and cast-iron are premium/decorative. Charged per gate.',
  windows:
    'Window material + number per unit. Area is taken as an average size per window (set in Assumptions).',
  rates:
    'These are the ₹ rates actually used in the estimate (seeded from your region + grades). Edit any rate to match your local quotation — the total updates live.',
  assumptions:
    'The engineering coefficients that turn your inputs into quantities (slab/wall thickness, steel per m³ of concrete, wastage, etc.). Adjust them to your own practice/region for a fully accurate estimate.',
};
