import * as v from '@badrap/valita';
import { DEFAULT_ASSUMPTIONS } from './assumptions';

// The description of a building. Its shape gives each field its default and reads the forms that
// older versions stored, so that the engine and the wizard only ever meet a whole, present-day record.
// Lengths are metres. A unit is one floor of a bungalow or one flat.

const number = (fallback: number) => v.number().optional(() => fallback);
const key = (fallback: string) => v.string().optional(() => fallback);
/** A part that is missing as a whole is read as `{}`, and so takes the defaults of its fields. */
const part = <T>(shape: v.Type<T>) => shape.optional(() => shape.parse({}));

const FoundationShare = v.object({ type: v.string(), sharePct: number(0) });

const StoredFoundation = v.object({
  /** The older form: one type under the whole footprint. */
  type: key('isolated'),
  types: v.array(FoundationShare).optional(),
  depthM: number(1.2),
  plinthHeightM: number(0.6),
});

const normalizeFoundation = ({ type, types, ...levels }: v.Infer<typeof StoredFoundation>) => ({
  types: types?.length ? types : [{ type, sharePct: 100 }],
  ...levels,
});
export type FoundationSpec = ReturnType<typeof normalizeFoundation>;

const DoorSpec = v.object({ material: v.string(), countPerUnit: v.number() });
type DoorSpec = v.Infer<typeof DoorSpec>;
export type DoorSet = Record<'bathroom' | 'inner' | 'mainEntry', DoorSpec>;

const DEFAULT_DOORS: DoorSet = {
  bathroom: { material: 'pvcDoor', countPerUnit: 2 },
  inner: { material: 'flushDoor', countPerUnit: 6 },
  mainEntry: { material: 'teakWood', countPerUnit: 1 },
};

const StoredDoors = v.object({
  bathroom: DoorSpec.optional(() => DEFAULT_DOORS.bathroom),
  inner: DoorSpec.optional(),
  mainEntry: DoorSpec.optional(() => DEFAULT_DOORS.mainEntry),
  /** The older form: one kind for all doors, the three of bathrooms and entry among them. */
  material: key('flushDoor'),
  countPerUnit: number(8),
});

function normalizeDoors(stored: v.Infer<typeof StoredDoors>): DoorSet {
  const { bathroom, mainEntry, material, countPerUnit } = stored;
  const inner = stored.inner ?? { material, countPerUnit: Math.max(0, countPerUnit - 3) };
  return { bathroom, inner, mainEntry };
}

const size = number(0);
const list = <T>(row: v.Type<T>) => v.array(row).optional((): T[] => []);

const FootingElement = v.object({ count: size, lengthM: size, breadthM: size, depthM: size });
const ColumnElement = v.object({
  count: size,
  shape: key('rect'),
  widthM: size,
  depthM: size,
  heightM: size,
  diaM: size,
});
const BeamElement = v.object({ lengthM: size, widthM: size, depthM: size });
const SlabElement = v.object({ areaSqm: size, thicknessM: size });
const WallElement = v.object({ areaSqm: size, thicknessM: size });

const DetailedElements = v.object({
  footings: list(FootingElement),
  columns: list(ColumnElement),
  beams: list(BeamElement),
  slabs: list(SlabElement),
  walls: list(WallElement),
});
export type DetailedElements = v.Infer<typeof DetailedElements>;

export const detailedHasData = (detailed: DetailedElements) =>
  Object.values(detailed).some((rows) => rows.length > 0);

const RoomCounts = v.object({
  bedrooms: size,
  halls: size,
  drawing: size,
  living: size,
  dining: size,
  bathrooms: size,
  bathroomsWithBathtub: size,
});

const fittings = key('standard').map((grade) => (grade === 'cheap' ? 'economy' : grade));

export const EstimationInput = v.object({
  buildingType: key('bungalow'),
  mode: key('quick'),
  cityTier: key('tier1'),
  /** The package that was last applied. Nothing is priced by it. */
  qualityTier: key('classic'),
  concreteGrade: key('M20'),
  foundation: part(StoredFoundation.map(normalizeFoundation)),
  assumptions: part(v.record(v.number()).map((stored) => ({ ...DEFAULT_ASSUMPTIONS, ...stored }))),
  detailed: part(DetailedElements),
  plotLengthM: number(12.19),
  plotBreadthM: number(9.14),
  floorHeightM: number(3.05),
  floors: number(2),
  flatsPerFloor: number(1),
  coverageFactor: number(0.65),
  rooms: RoomCounts.optional(() => ({
    bedrooms: 3,
    halls: 1,
    drawing: 1,
    living: 0,
    dining: 1,
    bathrooms: 2,
    bathroomsWithBathtub: 0,
  })),
  steelGrade: key('Fe500'),
  steelType: key('TMT'),
  cementGrade: key('OPC43'),
  brickType: key('redClay'),
  /** By area; read it with `flooringOf`. */
  flooring: v.record(v.string()).optional(
    (): Record<string, string> => ({
      bedrooms: 'vitrifiedTile',
      halls: 'vitrifiedTile',
      drawing: 'vitrifiedTile',
      living: 'vitrifiedTile',
      dining: 'vitrifiedTile',
      kitchen: 'granite',
      bathrooms: 'ceramicTile',
      other: 'ceramicTile',
    }),
  ),
  kitchenPlatform: key('granite'),
  wallTile: key('standard'),
  paintInterior: key('emulsion'),
  paintExterior: key('premiumEmulsion'),
  plumbing: fittings,
  electrical: fittings,
  falseCeiling: v.record(v.boolean()).optional(() => ceilingIn(['halls'])),
  modularKitchen: v.boolean().optional(() => true),
  boundaryWall: v
    .object({ enabled: v.boolean(), sides: v.array(v.string()) })
    .optional(() => ({ enabled: true, sides: ['front'] })),
  railing: key('ssRailing'),
  balconyRunningLengthM: number(6),
  doors: StoredDoors.map(normalizeDoors).optional(() => DEFAULT_DOORS),
  mainGate: part(v.object({ material: key('msGate') })),
  windows: part(v.object({ material: key('aluminium'), countPerUnit: number(8) })),
});
export type EstimationInput = v.Infer<typeof EstimationInput>;

/** `falseCeiling` with just these areas on. */
export function ceilingIn(areas: string[]): Record<string, boolean> {
  const all = ['halls', 'bedrooms', 'kitchen', 'bathrooms'];
  return Object.fromEntries(all.map((area) => [area, areas.includes(area)]));
}

export const ceilingAreas = ({ falseCeiling }: EstimationInput) =>
  Object.keys(falseCeiling).filter((area) => falseCeiling[area]);

/** An area without a choice of its own follows the hall. */
export const flooringOf = ({ flooring }: EstimationInput, area: string) =>
  flooring[area] ?? flooring.halls ?? 'ceramicTile';

export const DEFAULT_INPUT = EstimationInput.parse({});
