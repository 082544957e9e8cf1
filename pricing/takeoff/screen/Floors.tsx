/*
 * Draws the floors of a take-off as folding cards, each with its sizes and its four lists of doors
 * and windows. The figures belong to the caller. A change travels up as a function of the old
 * value, from a cell through `entryOf` and `fieldOf` to the `edit` of the whole floor list. The
 * state kept here is which places are open, so removing a floor has to update both the list and
 * those places.
 */
import { useState } from 'react';
import { View } from 'react-native';
import {
  type AccurateFloor,
  nextDoor,
  nextFloor,
  nextWindow,
  type OpeningGroup,
} from '#/pricing/takeoff/input';
import { Fold, IconButton, Inline, Panel, TextButton, Txt } from '#/ui/kit';
import { spacing } from '#/ui/theme';
import { AddBtn, type CellOf, Grid, NameTag } from './cells';
import { type Edit, type Editing, entryOf, fieldOf, without } from './edit';

/**
 * A cell without a third entry is a length, so only the slab area has to name its kind.
 */
const FLOOR: CellOf<AccurateFloor>[] = [
  ['height', 'Height'],
  ['slabArea', 'Slab area', 'area'],
  ['slabThickness', 'Slab thk'],
  ['slabBeamW', 'Beam W'],
  ['slabBeamD', 'Beam D'],
];
const WALLS: CellOf<AccurateFloor>[] = [
  ['slabBeamLenInner', 'Beam len (in)'],
  ['slabBeamLenOuter', 'Beam len (out)'],
  ['beamOpeningLenInner', 'Open len (in)'],
  ['beamOpeningLenOuter', 'Open len (out)'],
  ['innerWallThk', 'Inner wall thk'],
  ['outerWallThk', 'Outer wall thk'],
];
/**
 * `count` keeps whole numbers and is never converted; W and H are lengths in the unit chosen for
 * entry.
 */
const OPENING: CellOf<OpeningGroup>[] = [
  ['count', 'Nos', 'count'],
  ['W', 'W'],
  ['H', 'H'],
];
/**
 * `list` is both the field of the floor that is edited and the React key of its editor. `next`
 * makes the row to append from the rows already there. `as const` keeps the field names literal,
 * which lets `floor[kind.list]` and `fieldOf` be typed.
 */
const OPENING_LISTS = [
  { list: 'doorsInner', title: 'Doors — inner', next: nextDoor },
  { list: 'doorsOuter', title: 'Doors — outer', next: nextDoor },
  { list: 'windowsInner', title: 'Windows — inner', next: nextWindow },
  { list: 'windowsOuter', title: 'Windows — outer', next: nextWindow },
] as const;

export function Floors({ value: floors, edit }: Editing<AccurateFloor[]>) {
  // By place, and here: when a floor is removed, the others stay as open as they were.
  const [opened, setOpened] = useState<Opened>([0]);
  return (
    <>
      {floors.map((floor, place) => (
        <FloorCard
          // biome-ignore lint/suspicious/noArrayIndexKey: names change and may be alike
          key={place}
          open={opened.includes(place)}
          {...{ floor, place, edit, setOpened }}
        />
      ))}
      <AddBtn label="＋ Add floor" onPress={() => edit((list) => [...list, nextFloor(list)])} />
    </>
  );
}

/**
 * Places in the floor list. Their order has no meaning, since they are only asked whether they
 * include a place.
 */
type Opened = number[];

function FloorCard(props: {
  floor: AccurateFloor;
  place: number;
  open: boolean;
  edit: Edit<AccurateFloor[]>;
  setOpened: Edit<Opened>;
}) {
  const { floor, place, open, edit, setOpened } = props;
  // Narrows the edit of the list to this floor; the other floors come through as the same objects.
  const editFloor = entryOf(edit, place);
  const others = (opened: Opened) => opened.filter((other) => other !== place);
  // With places [0, 1, 3] open, removing floor 1 leaves [0, 3] and then [0, 2], because the floor
  // that stood at 3 now stands at 2. Without the shift its open state would pass to a neighbour.
  const remove = () => {
    edit((list) => without(list, place));
    setOpened((opened) => others(opened).map((other) => (other > place ? other - 1 : other)));
  };
  return (
    <View role="group" aria-label={floor.name}>
      <Panel style={{ paddingVertical: spacing.lg }}>
        <Fold
          before={<NameTag label="Name of floor" name={floor.name} edit={editFloor} />}
          head={<Txt kind="muted">Sizes</Txt>}
          beside={<IconButton icon="delete" label={`Remove ${floor.name}`} onPress={remove} />}
          open={open}
          onToggle={(open) => setOpened((opened) => (open ? [...opened, place] : others(opened)))}
        >
          <Grid cells={FLOOR} width={92} value={floor} edit={editFloor} />
          <Grid cells={WALLS} value={floor} edit={editFloor} />
          {OPENING_LISTS.map((kind) => (
            <OpeningEditor
              key={kind.list}
              kind={kind}
              groups={floor[kind.list]}
              editFloor={editFloor}
            />
          ))}
        </Fold>
      </Panel>
    </View>
  );
}

function OpeningEditor(props: {
  kind: (typeof OPENING_LISTS)[number];
  groups: OpeningGroup[];
  editFloor: Edit<AccurateFloor>;
}) {
  const { list, title, next } = props.kind;
  // The second narrowing: `editFloor` reaches the floor, this reaches one of its lists, and
  // `entryOf` below reaches a row. Adding and removing work on the rows as they are when the
  // change is applied, not as they were drawn.
  const edit = fieldOf(props.editFloor, list);
  return (
    <View role="group" aria-label={title}>
      <Inline between>
        <Txt kind="strong">{title}</Txt>
        <TextButton label="＋ add" onPress={() => edit((groups) => [...groups, next(groups)])} />
      </Inline>
      {props.groups.map((group, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: names may be alike
        <Inline key={place} style={{ alignItems: 'flex-end', marginBottom: spacing.xs }}>
          <Grid grow cells={OPENING} width={54} value={group} edit={entryOf(edit, place)} />
          <IconButton
            icon="close"
            tone="error"
            label={`Remove row ${place + 1}`}
            onPress={() => edit((groups) => without(groups, place))}
          />
        </Inline>
      ))}
    </View>
  );
}
