insert into public.custom_calculators (id, user_id, name, section, snapshot) values
  (md5('demo septic tank')::uuid, md5('demo builder')::uuid, 'Septic tank volume', 'concrete', '{
    "name": "Septic tank volume", "section": "concrete", "description": "Inside measures, without the freeboard",
    "fields": [{"key": "L", "label": "Length", "unit": "m"}, {"key": "W", "label": "Width", "unit": "m"}, {"key": "D", "label": "Water depth", "unit": "m"}],
    "formula": "L * W * D * 1000", "resultLabel": "Holds", "resultUnit": "litres"}'),
  (md5('demo compound wall')::uuid, md5('demo builder')::uuid, 'Compound wall cost', null, '{
    "name": "Compound wall cost",
    "fields": [{"key": "L", "label": "Length", "unit": "ft"}, {"key": "H", "label": "Height", "unit": "ft"}],
    "formula": "L * H", "resultLabel": "Wall area", "resultUnit": "sq ft", "rate": 185}'),
  (md5('demo murum')::uuid, md5('demo engineer')::uuid, 'Murum filling, loose', 'excavation', '{
    "name": "Murum filling, loose", "section": "excavation", "description": "Loose volume to order, 25 % more than compacted",
    "fields": [{"key": "A", "label": "Area", "unit": "m²"}, {"key": "T", "label": "Compacted thickness", "unit": "m"}],
    "formula": "A * T * 1.25", "resultLabel": "Murum", "resultUnit": "m³", "rate": 950}');

insert into public.bbs_schedules (user_id, name, element_type, total_weight, snapshot) values
  (md5('demo engineer')::uuid, 'Footing F1, Shree Niwas', 'footing-type1', 24.85, '{
    "version": 1, "kind": "element", "refKey": "footing-type1",
    "inputs": {"L": "1.5", "W": "1.5", "diaX": "12", "spacingX": "150", "diaY": "12", "spacingY": "150", "n": "1"},
    "rows": [
      {"barMark": "BX", "description": "Bottom bars (parallel to length)", "shapeCode": "00", "diaMm": 12, "numBars": 10,
       "cuttingLengthMm": 1400, "totalLengthM": 14, "unitWeightKgM": 0.8874, "totalWeightKg": 12.42},
      {"barMark": "BY", "description": "Bottom bars (parallel to width)", "shapeCode": "00", "diaMm": 12, "numBars": 10,
       "cuttingLengthMm": 1400, "totalLengthM": 14, "unitWeightKgM": 0.8874, "totalWeightKg": 12.42}],
    "totalWeight": 24.85,
    "settings": {"cover": {"footing": 50, "column": 40, "beam": 25, "slab": 20}, "hookFactor": 9, "hookMin": 75,
                 "bendDeduction": {"45": 1, "90": 2, "135": 3}, "lapFactor": 50, "crankFactor": 0.42}}');

-- A schedule is computed from its inputs when it opens.
insert into public.bbs_schedules (id, user_id, name, element_type, total_weight, created_at, snapshot)
select md5('demo bbs ' || ref)::uuid, md5('demo ' || who)::uuid, name, case kind when 'shape' then 'shape-' || ref else ref end,
  weight, now() - days * interval '1 day', jsonb_build_object('version', 1, 'kind', kind, 'refKey', ref, 'inputs', inputs::jsonb)
from (values
  ('builder', 'Columns C1 to C12, first floor', 'element', 'column-rect', 415.15, 12,
   '{"b": "300", "D": "450", "H": "3", "mainDia": "16", "nMain": "4", "tieDia": "8", "tieSpacing": "150", "n": "12"}'),
  ('builder', 'Roof beams B1', 'element', 'beam-bentup', 170.66, 3,
   '{"clearSpan": "4", "support": "230", "b": "230", "D": "450", "botDia": "16", "nBot": "3", "nBentUp": "1",
     "topDia": "12", "nTop": "2", "stirrupDia": "8", "stirrupSpacing": "150", "n": "4"}'),
  ('builder', 'Lintel links', 'shape', '51', 5.04, 1, '{"dia": 8, "nos": 10, "A": 200, "B": 400}'),
  ('supervisor', 'Extra top bars, roof slab', 'shape', '00', 24.65, 2, '{"dia": 10, "nos": 40, "A": 1000}')
) as schedule (who, name, kind, ref, weight, days, inputs);

-- What an input leaves out takes its default, and the lines are computed when an estimate opens.
insert into public.estimation_projects (id, user_id, name, building_type, built_up_sqft, grand_total, snapshot) values
  (md5('demo house estimate')::uuid, md5('demo builder')::uuid, 'Kulkarni house, G+1', 'bungalow', 1559.06, 3251773.14,
   '{"version": 1, "input": {}}'),
  (md5('demo flats estimate')::uuid, md5('demo builder')::uuid, 'Sai Residency, 20 flats', 'highrise', 20989.61, 26804017.27,
   '{"version": 1, "input": {"buildingType": "highrise", "cityTier": "tier2", "plotLengthM": 30, "plotBreadthM": 20, "floors": 5, "flatsPerFloor": 4}}');

insert into public.rate_areas (id, user_id, name, region, snapshot)
select md5('demo rates ' || region)::uuid, md5('demo builder')::uuid, name, region, jsonb_build_object(
  'version', 1, 'defaultProfitPct', profit, 'defaultWater', false, 'defaultElectricity', false, 'works', works::jsonb,
  'basicRates', structural::jsonb || '{"flyAshBrick": 8, "aacBlock": 58, "whiteCement": 35, "wallPutty": 26, "primer": 130,
    "waterproofing": 25, "ceramicTile": 42, "vitrifiedTile": 72, "granite": 150, "marble": 230, "kotaStone": 55, "woodPlank": 180,
    "distemper": 90, "emulsion": 220, "premiumEmulsion": 340, "texturePaint": 150, "enamel": 270, "cpvcPipe": 75, "pvcPipe": 95,
    "electricalWire": 30, "msSteel": 82, "ssSteel": 250, "glass": 140}')
from (values
  ('City sites, this season', 'Pune', 15, '{"cement": 380, "steel": 66, "sand": 68, "aggregate": 42, "bricks": 11}',
   '{"rcc_m20": {"contractorMode": "slab", "slabRate": 130, "labourPerUnit": 3250, "equipmentPerUnit": 350, "water": true},
     "pcc": {"labourPerUnit": 22}, "plaster": {"labourPerUnit": 24}}'),
  ('Farmhouse work', 'Satara', 12, '{"cement": 365, "steel": 68, "sand": 55, "aggregate": 36, "bricks": 9}',
   '{"rcc_m20": {"labourPerUnit": 2600}, "pcc": {"labourPerUnit": 18}, "door_flushDoor": {"directRate": 5800}}')
) as area (name, region, profit, structural, works);

insert into public.material_formulas (user_id, name, category, unit, lines) values
  (md5('demo builder')::uuid, 'PCC 1:4:8, site mix', 'concrete', 'm3', '[
    {"material": "Cement (OPC/PPC)", "unit": "bag", "qtyPerUnit": 3.4},
    {"material": "Sand", "unit": "cft", "qtyPerUnit": 16.7},
    {"material": "Aggregate", "unit": "cft", "qtyPerUnit": 33.5}]');
