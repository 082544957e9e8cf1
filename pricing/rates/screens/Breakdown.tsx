/*
 * Shows how one work's rate comes about and lets the user change what goes into it. An edit goes
 * through `setWorkInput` into the draft, and the rate is worked out again from the `area` that
 * comes back as a prop. The component keeps no copy of the figures, so fields and result draw on
 * the same area. Works of the kind `analysis` show a table of materials, and direct ones a single
 * rate to type.
 */
import { router } from 'expo-router';
import { CalculatorScreen } from '#/calc/kit/kit';
import { formatPercent, formatQty, formatRate, inrRate } from '#/i18n/numbers';
import { RATE_META } from '#/pricing/estimate/rates';
import { type AnalysisMaterialRow, analyseWork, type WorkAnalysis } from '#/pricing/rates/analysis';
import type { RateAreaSnapshot, WorkInput } from '#/pricing/rates/area';
import { unitLabel } from '#/pricing/rates/units';
import { useDraftEdits } from '#/pricing/rates/useRateDraft';
import type { RateWork } from '#/pricing/rates/works';
import { CardTitle, Checkbox, GhostButton, Stack, Table, type TableColumn, Txt } from '#/ui/kit';
import { spacing } from '#/ui/theme';
import { StoredNumber } from './StoredNumber';

/**
 * The cells take their figures from the analysis as they are, so `amount` is before wastage, which
 * comes in with the material cost below.
 */
const COLUMNS: TableColumn<AnalysisMaterialRow>[] = [
  { title: 'Material', width: 84, cell: ({ label }) => label },
  { title: 'Qty', number: true, cell: ({ qtyPerUnit, unit }) => formatQty(qtyPerUnit, unit) },
  { title: 'Rate', number: true, cell: ({ rate }) => formatRate(rate) },
  { title: 'Amount', number: true, width: 68, cell: ({ amount }) => formatRate(amount) },
];

/**
 * Lays the analysis out in the order in which the rate adds up. Rows that don't apply become
 * `false`: a charge that is off, or a slab rate of 0, as for works without a slab factor.
 */
function resultRows(analysis: WorkAnalysis, per: string) {
  // `utilities` is the two charges together, so the rows split it again by percentage: for
  // `rcc_m20` with both on, 89.19 each out of 178.39.
  const { subtotal, waterPct, electricityPct, utilities, finalRate, slabRate } = analysis;
  const row = (label: string, rupees: number) => ({ label, value: inrRate(rupees) });
  // Profit is what remains of the final rate, so the rows add up to it. For `rcc_m20` without
  // charges, 10257.40 − 8919.48 leaves 1337.92, which is 15% of the subtotal.
  return [
    row('Material cost', analysis.materialCost),
    row('Contractor (labour)', analysis.labourPerUnit),
    row('Equipment', analysis.equipmentPerUnit),
    row('Subtotal', subtotal),
    waterPct > 0 && row('Water (1%)', (subtotal * waterPct) / 100),
    electricityPct > 0 && row('Electricity (1%)', (subtotal * electricityPct) / 100),
    row(
      `Contractor profit @ ${formatPercent(analysis.profitPct)}`,
      finalRate - subtotal - utilities,
    ),
    { ...row(`Final rate / ${per}`, finalRate), highlight: true },
    slabRate > 0 && { ...row('Slab rate / sqft', slabRate), pinned: true },
  ];
}

/** All that makes one work's rate, and the rate. */
export function Breakdown({ work, area }: { work: RateWork; area: RateAreaSnapshot }) {
  const { setWorkInput } = useDraftEdits();
  // Passes the changed field alone, under this work's key.
  const set = (fields: WorkInput) => setWorkInput(work.key, fields);
  // What the user set, without the defaults that `analysis` fills in. Equipment and profit read
  // from here, so that a field nobody has set stays empty instead of showing 0 or the area's
  // percentage.
  const input = area.works[work.key] ?? {};
  const analysis = analyseWork(work, area);
  const per = unitLabel(work.unit);
  // Decides which field sets the material cost: wastage on top of the table, or `directRate`
  // itself. For a direct work, `materialBase` is that rate with its default filled in.
  const analysed = work.kind === 'analysis';

  // The checkboxes show the charge in force, even if it comes from the area, and a tap stores a
  // choice that holds over the area's from then on. Profit can go back: an emptied field stores
  // `undefined`, which brings the area's default in again, while a typed 0 stays 0.
  return (
    <CalculatorScreen
      description={`${work.label} ka rate analysis (per ${per}). Material${analysed ? ' theoretical qty material calculator se aati hai' : ''}.`}
      result={{ title: `Rate per ${per}`, rows: resultRows(analysis, per) }}
      footer={<Onward work={work} />}
    >
      {analysed ? (
        <>
          <Stack gap="sm" style={{ marginTop: spacing.md }}>
            <CardTitle>{`Materials (per ${per})`}</CardTitle>
            {analysis.materialRows.length > 0 ? (
              <Table columns={COLUMNS} rows={analysis.materialRows} />
            ) : (
              <Txt kind="muted">No material (labour / equipment work).</Txt>
            )}
          </Stack>
          <StoredNumber
            label="Material wastage"
            unit="%"
            value={analysis.wastagePct}
            onChange={(wastagePct) => set({ wastagePct })}
          />
        </>
      ) : (
        <StoredNumber
          label={`Material / market rate (per ${per})`}
          unit="₹"
          value={analysis.materialBase}
          onChange={(directRate) => set({ directRate })}
        />
      )}
      <StoredNumber
        label={`Labour (contractor) rate per ${per}`}
        info="Theke ka flat labour rate per unit (productivity/man-days nahi)."
        unit="₹"
        value={input.labourPerUnit ?? work.defaultLabourPerUnit}
        onChange={(labourPerUnit) => set({ labourPerUnit })}
      />
      <StoredNumber
        label={`Equipment rate per ${per} (optional)`}
        unit="₹"
        value={input.equipmentPerUnit}
        onChange={(equipmentPerUnit) => set({ equipmentPerUnit })}
      />
      <Stack gap="xs" style={{ marginTop: spacing.md }}>
        <Checkbox
          label="+ Water charges (1%)"
          value={analysis.waterPct > 0}
          onChange={(water) => set({ water })}
        />
        <Checkbox
          label="+ Electricity charges (1%)"
          value={analysis.electricityPct > 0}
          onChange={(electricity) => set({ electricity })}
        />
      </Stack>
      <StoredNumber
        label="Contractor profit"
        info={`Khali chhodne par area ka default profit (${formatPercent(area.defaultProfitPct)}) lagega.`}
        unit="%"
        placeholder={String(area.defaultProfitPct)}
        value={input.profitOverridePct}
        onChange={(percent, text) => set({ profitOverridePct: text.trim() ? percent : undefined })}
      />
    </CalculatorScreen>
  );
}

/** Where the rate goes, and where its quantities come from. */
function Onward({ work: { estimationKeys, materialCalcRoute } }: { work: RateWork }) {
  // A key that `RATE_META` doesn't have is shown as it is. A work that feeds no estimate rate
  // gives an empty text, and its line is left out.
  const labels = estimationKeys.map((key) => RATE_META[key]?.label ?? key).join(', ');
  return (
    <>
      {labels ? <Txt kind="muted">{`📊 Estimation me jaata hai: ${labels}`}</Txt> : null}
      {materialCalcRoute && (
        <GhostButton
          label="🧮 Open Material Calculator"
          onPress={() => router.push(materialCalcRoute)}
        />
      )}
    </>
  );
}
