/*
 * Lays out the form for the building's dimensions as sections of number cells. Tables of cells say
 * which fields a grid shows, and `fieldOf` and `entryOf` narrow the edit function of the whole
 * input to a part, a list or one entry of it. Each change is therefore a function from the old
 * value to a new one, applied at the top, and no component here keeps a copy of its own.
 */
import {
  type AccurateInput,
  type ColumnGroup,
  type FootingGroup,
  type GroundBeamSpec,
  nextColumn,
  nextFooting,
  type ParapetSpec,
  parapetOver,
} from '#/pricing/takeoff/input';
import { Checkbox, IconButton, Inline, Panel } from '#/ui/kit';
import { AddBtn, type CellOf, Grid, NameTag, Section } from './cells';
import { type Edit, type Editing, entryOf, fieldOf, without } from './edit';
import { Floors } from './Floors';

/**
 * Each cell is a field, its label and, where it isn't a plain length, a kind. The steel figure is
 * `raw` because it is kg per m³ and must not follow the choice of metres or feet.
 */
const SITE: CellOf<AccurateInput>[] = [
  ['plotL', 'Plot L'],
  ['plotW', 'Plot W'],
  ['siteMargin', 'Site margin'],
  ['footingDepth', 'Excav. depth'],
  ['excavMargin', 'Excav. margin'],
  ['sandThk', 'Sand thk'],
  ['pccThk', 'PCC thk'],
  ['steelCoeffKgPerM3', 'Steel kg/m³', 'raw'],
];
const FOOTING: CellOf<FootingGroup>[] = [
  ['count', 'Nos', 'count'],
  ['L', 'L'],
  ['W', 'W'],
  ['H', 'Pad H'],
  ['trapH', 'Trap H'],
];
const COLUMN: CellOf<ColumnGroup>[] = [
  ['count', 'Nos', 'count'],
  ['W', 'Width'],
  ['D', 'Depth'],
];
const GROUND_BEAM: CellOf<GroundBeamSpec>[] = [
  ['width', 'GB width'],
  ['depth', 'GB depth'],
  ['innerLen', 'Inner len'],
  ['outerLen', 'Outer len'],
  ['baseBrickH', 'Base brick H'],
];
/**
 * These fields lie directly on the input, unlike those of the ground beam, so their grid gets the
 * unnarrowed `edit`. `area` marks the one that is no length.
 */
const PLINTH: CellOf<AccurateInput>[] = [
  ['plinthHeight', 'Plinth H'],
  ['dpcHeight', 'DPC H'],
  ['floorPccThk', 'Floor PCC thk'],
  ['plinthArea', 'Plinth area', 'area'],
];
const PARAPET: CellOf<ParapetSpec>[] = [
  ['height', 'Height'],
  ['wallThk', 'Wall thk'],
  ['perimeter', 'Perimeter'],
];

/** The form, from the plot up to the roof. */
export function Building({ value, edit }: Editing<AccurateInput>) {
  const { footings, columns, groundBeam, floors, parapet } = value;
  return (
    <>
      <Section title="Site & Foundation">
        <Grid cells={SITE} value={value} edit={edit} />
      </Section>
      <Section title={`Footings (${footings.length})`}>
        <Groups
          kind="footing"
          cells={FOOTING}
          next={nextFooting}
          value={footings}
          edit={fieldOf(edit, 'footings')}
        />
      </Section>
      <Section title={`Columns (${columns.length})`}>
        <Groups
          kind="column"
          cells={COLUMN}
          next={nextColumn}
          value={columns}
          edit={fieldOf(edit, 'columns')}
        />
      </Section>
      <Section title="Ground Beam & Plinth">
        <Grid cells={GROUND_BEAM} value={groundBeam} edit={fieldOf(edit, 'groundBeam')} />
        <Grid cells={PLINTH} value={value} edit={edit} />
      </Section>
      <Section title={`Floors (${floors.length})`} defaultOpen>
        <Floors value={floors} edit={fieldOf(edit, 'floors')} />
      </Section>
      <Section title="Parapet (roof)">
        <Parapet parapet={parapet} edit={edit} />
      </Section>
    </>
  );
}

type Kind<T> = { kind: string; cells: CellOf<T>[] };

function Groups<T extends { name: string }>(
  props: Editing<T[]> & Kind<T> & { next: (list: T[]) => T },
) {
  // New names count from the length of the list, so they can repeat: of F-1, F-2 and F-3, remove
  // the first, and the next one added is F-3 again. Entries are therefore told apart by place.
  const { kind, cells, next, value, edit } = props;
  return (
    <>
      {value.map((group, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: names change and may be alike
        <Group key={place} {...{ kind, cells, group, place, edit }} />
      ))}
      <AddBtn label={`＋ Add ${kind}`} onPress={() => edit((list) => [...list, next(list)])} />
    </>
  );
}

function Group<T extends { name: string }>(
  props: Kind<T> & { group: T; place: number; edit: Edit<T[]> },
) {
  const { kind, cells, group, place, edit } = props;
  // Bound to the place, not the name, so renaming a group doesn't cut it off from its cells.
  const editGroup = entryOf(edit, place);
  return (
    <Panel>
      <Inline>
        <NameTag label={`Name of ${kind}`} name={group.name} edit={editGroup} />
        <IconButton
          icon="delete"
          label={`Remove ${group.name}`}
          onPress={() => edit((list) => without(list, place))}
        />
      </Inline>
      <Grid cells={cells} width={92} value={group} edit={editGroup} />
    </Panel>
  );
}

function Parapet({ parapet, edit }: { parapet?: ParapetSpec; edit: Edit<AccurateInput> }) {
  // Unticking drops the parapet with its figures. Ticking again starts afresh from the floors as
  // they are then: 1.2 m high, 0.2 m thick, and as long as the outer beams of the top floor, or
  // 100 m if there are no floors.
  const include = (ticked: boolean) =>
    edit((old) => ({ ...old, parapet: ticked ? parapetOver(old.floors) : undefined }));
  // The parapet is optional, so a change is applied only while there is one; otherwise the field
  // stays undefined.
  const editParapet: Edit<ParapetSpec> = (change) =>
    fieldOf(edit, 'parapet')((old) => old && change(old));
  return (
    <>
      <Checkbox label="Include parapet" value={!!parapet} onChange={include} />
      {parapet && <Grid cells={PARAPET} width={92} value={parapet} edit={editParapet} />}
    </>
  );
}
