/*
 * Shows the lines that a cost by floors or by works is made of, each with its own sum. `Floors`
 * and `Works` supply the title, names and sums, and the shared `Lines` draws the rows and removes
 * them. The line being typed lives with the caller as `next`; an adder edits it there, hands it to
 * `onAdd` and then resets it. Without the handlers neither adder nor remove buttons are drawn,
 * which lets the same lists serve for reading.
 */
import type { ReactNode } from 'react';
import {
  type AgreementFloor,
  type AgreementWork,
  floorCosts,
  UNITS,
  workCost,
} from '#/construction/agreement/terms';
import { fmtPaise, formatQty, num, signedNum } from '#/i18n/numbers';
import {
  type Bound,
  Card,
  CardTitle,
  Columns,
  Dropdown,
  IconButton,
  Inline,
  NumberField,
  Panel,
  Row,
  Rows,
  TextField,
} from '#/ui/kit';
import { NEXT_FLOOR, NEXT_WORK } from './costForm';

/** Without `onChange` and `next` the lines are only read. */
type Props<Line> = Pick<Bound<Line[]>, 'value'> &
  Partial<Bound<Line[]> & { next: Bound<Line> }> & { money: (amount: number) => string };
type Adder<Line> = { next: Bound<Line>; onAdd: (line: Line) => void };

/**
 * Makes a binder for the keys of one line. A change passes on a copy with that key replaced and
 * leaves the line itself alone, which matters because `next` can be the shared constant
 * `NEXT_FLOOR` or `NEXT_WORK`.
 */
const fieldsOf =
  <Line extends object>({ value: line, onChange }: Bound<Line>) =>
  <Name extends keyof Line>(name: Name): Bound<Line[Name]> => ({
    value: line[name],
    onChange: (value) => onChange({ ...line, [name]: value }),
  });

export function Floors(props: Props<AgreementFloor>) {
  const { value: floors, onChange, next, money } = props;
  // A row takes its name from the entry at its own place in `costs`, so this relies on
  // `floorCosts` keeping the order of `floors`.
  const costs = floorCosts(floors);
  return (
    <Lines
      {...props}
      title="Floors (area × rate)"
      nameOf={(_, place) => costs[place]?.label ?? ''}
      sumOf={({ area, rate }) =>
        `${formatQty(num(area))} × ${fmtPaise(num(rate))} = ${money(num(area) * num(rate))}`
      }
    >
      {onChange && next && (
        <FloorAdder next={next} onAdd={(floor) => onChange([...floors, floor])} />
      )}
    </Lines>
  );
}

function FloorAdder({ next, onAdd }: Adder<AgreementFloor>) {
  const field = fieldsOf(next);
  const add = () => {
    // Tests the typed text, not its number: an empty area or rate stops the adding, while "0"
    // passes. The name may stay empty.
    if (!next.value.area || !next.value.rate) return;
    onAdd(next.value);
    next.onChange(NEXT_FLOOR);
  };
  return (
    <Panel>
      <TextField placeholder="Floor name" {...field('name')} />
      <Inline>
        <NumberField grow placeholder="Area" {...field('area')} />
        <NumberField grow placeholder="Rate" onSubmitEditing={add} {...field('rate')} />
        <IconButton filled icon="add" label="Add floor" onPress={add} />
      </Inline>
    </Panel>
  );
}

/**
 * A work without a label is named by its place counted from 1, so an unnamed line at place 2 reads
 * "Item 3". The number isn't stored, and removing an earlier line renumbers it. Quantity and rate
 * are read with `signedNum` because the rate field of the adder takes a sign.
 */
export function Works(props: Props<AgreementWork>) {
  const { value: works, onChange, next, money } = props;
  return (
    <Lines
      {...props}
      title="Work items (qty × rate)"
      nameOf={({ label }, place) => label.trim() || `Item ${place + 1}`}
      sumOf={(work) =>
        `${formatQty(signedNum(work.qty), work.unit)} × ${fmtPaise(signedNum(work.rate))} = ${money(workCost(work))}`
      }
    >
      {onChange && next && <WorkAdder next={next} onAdd={(work) => onChange([...works, work])} />}
    </Lines>
  );
}

function WorkAdder({ next, onAdd }: Adder<AgreementWork>) {
  const field = fieldsOf(next);
  const add = () => {
    if (!next.value.qty || !next.value.rate) return;
    onAdd(next.value);
    // The unit is carried over, so a run of works in the same unit needs it chosen once; label,
    // quantity and rate start empty again.
    next.onChange({ ...NEXT_WORK, unit: next.value.unit });
  };
  return (
    <Panel>
      <TextField placeholder="Work (e.g. RCC M20)" {...field('label')} />
      <Columns min={72}>
        <NumberField placeholder="Qty" {...field('qty')} />
        <Dropdown bare label="Unit" options={UNITS} {...field('unit')} />
      </Columns>
      <Inline>
        <NumberField grow signed placeholder="Rate" onSubmitEditing={add} {...field('rate')} />
        <IconButton filled icon="add" label="Add work item" onPress={add} />
      </Inline>
    </Panel>
  );
}

/** The lines that make up the cost, over the fields for the next one. */
function Lines<Line>(
  props: Props<Line> & {
    title: string;
    nameOf: (line: Line, place: number) => string;
    sumOf: (line: Line) => string;
    children: ReactNode;
  },
) {
  // Lines have no id and are known by their place. Removing place 1 of three keeps places 0 and 2,
  // and a line with equal contents elsewhere in the list stays.
  const { value: lines, onChange, nameOf, sumOf } = props;
  return (
    <Card>
      <CardTitle>{props.title}</CardTitle>
      {lines.length > 0 && (
        <Rows>
          {lines.map((line, place) => (
            <Row
              // biome-ignore lint/suspicious/noArrayIndexKey: lines are known by their place
              key={place}
              title={nameOf(line, place)}
              meta={sumOf(line)}
              end={
                onChange && (
                  <IconButton
                    icon="close"
                    label={`Remove ${nameOf(line, place)}`}
                    onPress={() => onChange(lines.filter((_, i) => i !== place))}
                  />
                )
              }
            />
          ))}
        </Rows>
      )}
      {props.children}
    </Card>
  );
}
