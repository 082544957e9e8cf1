/*
 * Edits the lists of structural elements that make up a detailed estimate. One table describes
 * each kind of element, and one generic panel draws any of them from its description, its rows and
 * a callback. Rows live in the wizard's shared input, and each edit hands a whole new list back
 * up; the panel itself holds only the React keys, which have to stay in step with the rows.
 */
import { useState } from 'react';
import { InfoButton } from '#/calc/kit/InfoButton';
import { newUuid } from '#/platform/random';
import type { DetailedElements } from '#/pricing/estimate/input';
import { Choice, GhostButton, IconButton, Inline, Panel, Stack, Txt } from '#/ui/kit';
import { ElementDiagram, type ElementKind } from './ElementDiagram';
import { Hint, NumBox, SectionTitle } from './fields';
import { useEstimationWizard } from './state';

/**
 * The loosest shape a row may have. It lets the panel read and write fields by name without
 * knowing which kind of element it draws.
 */
type Element = Record<string, number | string>;
/**
 * What the panel needs to know about one kind of element. Row ties the starting values and the
 * labelled fields to the same element type.
 */
type Block<Row> = {
  title: string;
  drawing: ElementKind;
  info: string;
  /**
   * The row that the add button appends, so it needs a value for every field, including those its
   * boxes don't show at first.
   */
  fresh: Row;
  /** The labels of a row's boxes, by the field that each edits. */
  cells: (row: Row) => Partial<Record<keyof Row, string>>;
};

const PANEL_CELLS = { areaSqm: 'Area (m²)', thicknessM: 'Thk (m)' };

/**
 * The mapped type demands one block for each list in DetailedElements, with the row type of that
 * list. A list added there won't compile until it is described here.
 */
const BLOCKS: { [List in keyof DetailedElements]: Block<DetailedElements[List][number]> } = {
  footings: {
    title: 'Footings',
    drawing: 'footing',
    info: 'N = number of footings, L × W = plan size, H = total depth. For a trapezoidal or stepped footing, just enter the FULL height — the software manages the sloped/stepped volume.',
    fresh: { count: 1, lengthM: 1.5, breadthM: 1.5, depthM: 0.3 },
    cells: () => ({ count: 'N', lengthM: 'L (m)', breadthM: 'W (m)', depthM: 'H (m)' }),
  },
  columns: {
    title: 'Columns',
    drawing: 'columnRect',
    info: 'N = number, L × W = cross-section, H = height. For a circular column switch the shape to Circular and enter its Dia (diameter) — the app treats Dia as both L and W.',
    fresh: { count: 4, shape: 'rect', widthM: 0.23, depthM: 0.3, heightM: 3, diaM: 0.3 },
    // The boxes follow the row's shape, in the order written here. The other shape's sizes stay in
    // the row, so a new column switched to circular shows Dia 0.3 and still has its 0.23 × 0.3
    // when switched back.
    cells: ({ shape }) =>
      shape === 'circular'
        ? { count: 'N', diaM: 'Dia (m)', heightM: 'H (m)' }
        : { count: 'N', widthM: 'L (m)', depthM: 'W (m)', heightM: 'H (m)' },
  },
  beams: {
    title: 'Beams',
    drawing: 'beam',
    info: 'L = clear span, W = width, H = depth of the beam section.',
    fresh: { lengthM: 4, widthM: 0.23, depthM: 0.3 },
    cells: () => ({ lengthM: 'L (m)', widthM: 'W (m)', depthM: 'H (m)' }),
  },
  slabs: {
    title: 'Slabs',
    drawing: 'slab',
    info: 'Enter the plan Area of the slab and its thickness.',
    fresh: { areaSqm: 50, thicknessM: 0.125 },
    cells: () => PANEL_CELLS,
  },
  walls: {
    title: 'Walls',
    drawing: 'columnRect',
    info: 'Enter the wall Area and its thickness (e.g. 0.115 m for 4½″, 0.230 m for 9″).',
    fresh: { areaSqm: 50, thicknessM: 0.115 },
    cells: () => PANEL_CELLS,
  },
};

const SHAPES = [
  { key: 'rect', label: 'Rectangular' },
  { key: 'circular', label: 'Circular' },
];

export function StepDetailed() {
  const { input, set } = useEstimationWizard();
  // Pairs a block with its own rows, so that the two can't be mixed up between lists. The callback
  // replaces that one list and carries the other four over.
  const bind = <List extends keyof DetailedElements>(list: List) => ({
    block: BLOCKS[list],
    rows: input.detailed[list],
    onChange: (rows: DetailedElements[List][number][]) =>
      set({ detailed: { ...input.detailed, [list]: rows } }),
  });
  return (
    <>
      <SectionTitle title="Detailed Quantities" />
      <Hint text="Enter the actual element sizes for an exact, engineer-grade BOQ. Tap the (i) on each element for the L/W/H convention & a sketch. Concrete & steel come from these volumes; finishes/MEP still use the area model." />
      <Elements {...bind('footings')} />
      <Elements {...bind('columns')} />
      <Elements {...bind('beams')} />
      <Elements {...bind('slabs')} />
      <Elements {...bind('walls')} />
    </>
  );
}

function Elements<Row extends Element>(props: {
  block: Block<Row>;
  rows: Row[];
  onChange: (rows: Row[]) => void;
}) {
  const { block, rows, onChange } = props;
  const { title, drawing, info, fresh, cells } = block;
  // Drops the last letter for button and screen reader labels, 'Footings' giving 'footing', so a
  // title has to be a plural that ends in a plain s.
  const noun = title.toLowerCase().slice(0, -1);
  // For drawing only: what was typed into a row moves with it when another one is removed.
  const [keys, setKeys] = useState(() => rows.map(newUuid));
  // Copies the row that changes instead of writing into it. This matters because every added row
  // starts as the same fresh object, and a direct write would show up in all of them.
  const change = (at: number, part: Element) =>
    onChange(rows.map((row, i) => (i === at ? { ...row, ...part } : row)));

  // Keys and rows are matched by position, so both grow at the end together.
  function add() {
    setKeys([...keys, newUuid()]);
    onChange([...rows, fresh]);
  }
  // Has to drop the same position from both lists. With only the row removed, each later row would
  // take over the key, and so the typed text, of the one before it.
  function remove(at: number) {
    setKeys(keys.filter((_, i) => i !== at));
    onChange(rows.filter((_, i) => i !== at));
  }

  return (
    <Panel>
      <Inline>
        <Txt kind="strong">{title}</Txt>
        <InfoButton title={title} text={info} diagram={<ElementDiagram kind={drawing} />} />
      </Inline>
      {rows.length === 0 && <Txt kind="muted">None added.</Txt>}
      {rows.map((row, at) => (
        <Stack key={keys[at]} gap="xs">
          {typeof row.shape === 'string' && (
            <Choice
              options={SHAPES}
              value={row.shape}
              onChange={(shape: string) => change(at, { shape })}
            />
          )}
          <Inline gap="xs" style={{ alignItems: 'flex-end' }}>
            {Object.entries(cells(row)).map(([field, label]) => (
              <Stack key={field} gap="xs" grow>
                <Txt kind="label">{label}</Txt>
                <NumBox
                  narrow
                  name={`${noun} ${at + 1}, ${label}`}
                  value={Number(row[field])}
                  onChange={(size) => change(at, { [field]: size })}
                />
              </Stack>
            ))}
            <IconButton
              icon="close"
              tone="error"
              label={`Remove ${noun} ${at + 1}`}
              onPress={() => remove(at)}
            />
          </Inline>
        </Stack>
      ))}
      <GhostButton small label={`＋ Add ${noun}`} onPress={add} />
    </Panel>
  );
}
