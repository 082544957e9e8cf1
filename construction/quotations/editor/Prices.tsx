/*
 * Edits the priced rows and the two percentages, and shows the sums that follow from them. Nothing
 * is stored here: each change goes out through edit as a patch, and the new quotation coming back
 * as props renews the amounts. Since edit merges only the top level, a change to one row has to
 * send the whole items array.
 */
import {
  computeTotals,
  itemAmount,
  newId,
  type Quotation,
  type QuotationItem,
  rupees,
} from '#/construction/quotations/quotation';
import { formatPercent } from '#/i18n/numbers';
import {
  Card,
  Columns,
  Divider,
  Fact,
  GhostButton,
  IconButton,
  Inline,
  Rows,
  Stack,
  TextField,
  Txt,
} from '#/ui/kit';
import { FigureField } from './FigureField';
import type { Edit } from './useAutosaved';

/**
 * The changed or removed row is found by object identity, so the other rows keep their objects.
 * The key is the item's id and not its position, because FigureField holds half-typed text: after
 * a removal that text must stay with its own row.
 */
export function Items({ items, edit }: { items: QuotationItem[]; edit: Edit }) {
  // The new row needs its id at once, as that is its key. With rate 0 it is ready to be filled in,
  // and the PDF leaves it out if it gets neither a description nor an amount.
  const add = () =>
    edit({ items: [...items, { id: newId(), desc: '', qty: 1, unit: 'nos', rate: 0 }] });
  return (
    <Card>
      {items.length > 0 && (
        <Rows>
          {items.map((item, i) => (
            <Item
              key={item.id}
              item={item}
              position={i + 1}
              change={(patch) =>
                edit({ items: items.map((one) => (one === item ? { ...one, ...patch } : one)) })
              }
              remove={() => edit({ items: items.filter((one) => one !== item) })}
            />
          ))}
        </Rows>
      )}
      <GhostButton label="＋ Add item" onPress={add} />
    </Card>
  );
}

/**
 * Sends up only the field that changed; Items merges it into the row.
 */
function Item(props: {
  item: QuotationItem;
  position: number;
  change: (patch: Partial<QuotationItem>) => void;
  remove: () => void;
}) {
  const { item, position, change, remove } = props;
  return (
    <Stack gap="sm">
      <Inline>
        <Txt kind="label" style={{ minWidth: 16 }}>
          {position}
        </Txt>
        <TextField
          grow
          grows
          placeholder="Description of work"
          value={item.desc}
          onChange={(desc) => change({ desc })}
        />
        <IconButton icon="close" tone="error" label={`Remove item ${position}`} onPress={remove} />
      </Inline>
      <Columns>
        <FigureField placeholder="Qty" value={item.qty} onChange={(qty) => change({ qty })} />
        <TextField
          autoCapitalize="none"
          placeholder="unit"
          value={item.unit}
          onChange={(unit) => change({ unit })}
        />
        <FigureField placeholder="Rate" value={item.rate} onChange={(rate) => change({ rate })} />
      </Columns>
      <Txt kind="strong" style={{ alignSelf: 'flex-end' }}>
        {rupees(itemAmount(item))}
      </Txt>
    </Stack>
  );
}

/**
 * At 0% the discount and GST facts get false in place of a sum. The percentage is tested, not the
 * amount, as in the PDF's price table.
 */
export function Totals({ quotation, edit }: { quotation: Quotation; edit: Edit }) {
  const { discountPct, taxPct } = quotation;
  const { sub, discount, tax, grand } = computeTotals(quotation);
  return (
    <Card>
      <Columns>
        <FigureField
          label="Discount %"
          value={discountPct}
          onChange={(discountPct) => edit({ discountPct })}
        />
        <FigureField label="GST %" value={taxPct} onChange={(taxPct) => edit({ taxPct })} />
      </Columns>
      <Fact label="Sub-total" value={rupees(sub)} />
      <Fact label="Discount" value={discountPct !== 0 && `− ${rupees(discount)}`} />
      <Fact label={`GST (${formatPercent(taxPct)})`} value={taxPct !== 0 && rupees(tax)} />
      <Divider />
      <Fact strong tone="primary" label="GRAND TOTAL" value={rupees(grand)} />
    </Card>
  );
}
