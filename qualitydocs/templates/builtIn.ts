/*
 * Turns the raw points of each trade into the checklist templates that ship with the app. `item`
 * shapes a point, `sections` arranges the stages, `work` makes a template and `rcc` makes three
 * for one concrete member. The list is built once, when the module loads; the groups and the
 * lookup by id are derived from it, so a new entry there reaches both.
 */
import { beamConcrete, beamShuttering, beamSteel } from './points/beam';
import { brickwork } from './points/brickwork';
import { columnConcrete, columnShuttering, columnSteel } from './points/column';
import { concrete } from './points/concrete';
import { excavation } from './points/excavation';
import { painting, plaster } from './points/finishes';
import { flooring } from './points/flooring';
import { footingConcrete, footingShuttering, footingSteel } from './points/footing';
import { pcc } from './points/pcc';
import type { Point, Points, Stages } from './points/points';
import { electrical, plumbing, waterproofing } from './points/services';
import { slabConcrete, slabShuttering, slabSteel } from './points/slab';
import { stonework } from './points/stonework';
import type { ChecklistItem, ChecklistSection, ChecklistTemplate } from './template';

/**
 * A bare string stays as it is; a tuple is read by position as text, method and tolerance, so the
 * order inside a point matters.
 */
const item = (point: Point): ChecklistItem =>
  typeof point === 'string' ? point : { text: point[0], method: point[1], tolerance: point[2] };

/**
 * Only `after` may be missing, and then its section is left out rather than shown empty:
 * `beamSteel` gets two sections, `beamShuttering` three.
 */
const sections = ({ before, during, after }: Stages): ChecklistSection[] => [
  { label: 'Before — Kaam shuru hone se pehle', items: before.map(item) },
  { label: 'During — Kaam ke dauran', items: during.map(item) },
  ...(after ? [{ label: 'After — Kaam ke baad', items: after.map(item) }] : []),
];

/**
 * Where the points have no `basic`, `basicSections` is undefined, not an empty list.
 */
const work = (id: string, title: string, icon: string, points: Points): ChecklistTemplate => ({
  id,
  title,
  icon,
  sections: sections(points.advanced),
  basicSections: points.basic && sections(points.basic),
});

/**
 * The member's name goes into id, title and group: 'Beam' gives `rcc-beam-shuttering`,
 * `rcc-beam-steel` and `rcc-beam-concrete` in the group 'RCC — Beam'. Renaming a member would
 * therefore change its ids.
 */
function rcc(member: string, shuttering: Points, steel: Points, casting: Points) {
  const id = `rcc-${member.toLowerCase()}`;
  return [
    work(`${id}-shuttering`, `${member} — Shuttering`, '🪵', shuttering),
    work(`${id}-steel`, `${member} — Steel (Reinforcement)`, '🔩', steel),
    work(`${id}-concrete`, `${member} — Concrete (Casting)`, '🏗️', casting),
  ].map((template) => ({ ...template, group: `RCC — ${member}` }));
}

/** Documents, quotations and guides keep these ids: they never change. */
export const QUALITY_CHECKLISTS: readonly ChecklistTemplate[] = [
  work('excavation', 'Excavation / Earthwork (Khudai)', '⛏️', excavation),
  work('pcc', 'PCC — Plain Cement Concrete', '🪨', pcc),
  work('concrete', 'Concrete Work (PCC & RCC)', '🏗️', concrete),
  work('brickwork', 'Brick Work (Chinai)', '🧱', brickwork),
  work('plaster', 'Plastering Work (Plaster)', '🧴', plaster),
  work('flooring', 'Flooring Work (Farsh & Tile)', '🔲', flooring),
  work('painting', 'Painting & Finishing (Rang-Rogan)', '🎨', painting),
  work('plumbing', 'Plumbing — Sanitary & Water Supply', '🚿', plumbing),
  work('electrical', 'Electrification (Electrical / Wiring)', '💡', electrical),
  work('waterproofing', 'Waterproofing Work', '💧', waterproofing),
  ...rcc('Footing', footingShuttering, footingSteel, footingConcrete),
  ...rcc('Column', columnShuttering, columnSteel, columnConcrete),
  ...rcc('Beam', beamShuttering, beamSteel, beamConcrete),
  ...rcc('Slab', slabShuttering, slabSteel, slabConcrete),
  work('stonework', 'Stone Work (Patthar ki Chinai)', '🪨', stonework),
];

export const QUALITY_GROUPS = [
  {
    label: 'Construction Quality (CPWD QA Manual 2022)',
    ids: QUALITY_CHECKLISTS.map(({ id }) => id),
  },
];

/**
 * Ids must be unique, as a later template would silently replace an earlier one here. An id that
 * is not built in, such as a `custom_` one, gives undefined.
 */
export const QUALITY_BY_ID: Readonly<Record<string, ChecklistTemplate>> = Object.fromEntries(
  QUALITY_CHECKLISTS.map((template) => [template.id, template]),
);
