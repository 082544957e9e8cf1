/*
 * Shows a project's earned value figures as tiles: the totals, the planned, earned and actual
 * values, the performance indexes and variances, and the forecast. The metrics arrive already
 * computed; only the finish date is derived here, through `predictFinish`. Small helpers turn each
 * number into text and a tone, and they share one rule: null means not known and shows as a dash,
 * while zero is a real value.
 */
import { useProject } from '#/construction/useProject';
import { prettyDate } from '#/i18n/days';
import {
  Card,
  CardTitle,
  Columns,
  Divider,
  Notice,
  Panel,
  SectionTitle,
  Stack,
  StatTile,
  type Tone,
  Txt,
} from '#/ui/kit';
import { type EvmMetrics, predictFinish } from './evm';

/**
 * Tells the reader how the planned value was found, with one text for each `pvMode`.
 */
const PV_NOTE = {
  milestone: 'Planned value = milestone schedule (due-date wise).',
  linear: 'Planned value = straight-line (start → target completion).',
  none: 'Planned value ke liye milestone due-date ya target completion set karein.',
};

/**
 * Two decimals: 1 shows as "1.00" and 0 as "0.00". Only null gives the dash, because `??` lets
 * zero through.
 */
const index = (value: number | null) => value?.toFixed(2) ?? '—';
/**
 * Zero counts as good: a variance of exactly 0 is on plan.
 */
const toneOf = (value: number | null) =>
  value === null ? 'neutral' : value >= 0 ? 'success' : 'error';

/** The key figures and the measures. `rate` is the value earned per day of late. */
export function EarnedValue({
  evm,
  net,
  rate,
}: {
  /**
   * `pctComplete` is a fraction, so 0.424 shows as "42%".
   */
  evm: EvmMetrics;
  net: number | null;
  rate: number | null;
}) {
  const { money } = useProject();
  // Null is caught before `money`, so the formatter gets numbers only.
  const short = (amount: number | null) => (amount === null ? '—' : money(amount, 'compact'));
  // The sign is written first and the amount formatted without it, so -1500 becomes "−" and the
  // short form of 1500. Zero gets a "+", in line with `toneOf`.
  const signed = (amount: number | null) =>
    amount === null ? '—' : `${amount >= 0 ? '+' : '−'}${short(Math.abs(amount))}`;
  // Null when no finish can be predicted; the last notice then says that the data is not enough
  // instead of giving a date.
  const finish = predictFinish(evm.bac, evm.ev, rate);
  return (
    <>
      <Card>
        <Columns>
          <StatTile label="Budget" value={short(evm.bac)} />
          <StatTile label="Earned" value={short(evm.ev)} tone="primary" />
          <StatTile label="Spent" value={short(evm.ac)} tone="error" />
        </Columns>
        <Divider />
        <Columns>
          <StatTile
            label="Complete"
            value={`${Math.round(evm.pctComplete * 100)}%`}
            tone="success"
          />
          <StatTile
            label="Net so far"
            value={signed(net)}
            tone={net === null ? 'error' : toneOf(net)}
          />
        </Columns>
      </Card>

      <SectionTitle title="Earned Value Management" />
      <Card>
        <CardTitle>PV · EV · AC</CardTitle>
        <Columns>
          <StatTile label="Planned (PV)" value={short(evm.pv)} tone="secondary" />
          <StatTile label="Earned (EV)" value={short(evm.ev)} tone="primary" />
          <StatTile label="Actual (AC)" value={short(evm.ac)} tone="error" />
        </Columns>
        <Notice tone="neutral" icon="info" text={PV_NOTE[evm.pvMode]} />
      </Card>
      <Card>
        <CardTitle>Performance</CardTitle>
        <Columns>
          <Metric name="CPI" value={index(evm.cpi)} sub="Cost index" tone={evm.cost.tone} />
          <Metric name="SPI" value={index(evm.spi)} sub="Schedule index" tone={evm.schedule.tone} />
        </Columns>
        <Columns>
          <Metric name="CV" value={signed(evm.cv)} sub="Cost variance" tone={toneOf(evm.cv)} />
          <Metric name="SV" value={signed(evm.sv)} sub="Schedule variance" tone={toneOf(evm.sv)} />
        </Columns>
      </Card>
      <Card>
        <CardTitle>Forecast at completion</CardTitle>
        <Columns>
          <StatTile label="EAC (est. total)" value={short(evm.eac)} />
          <StatTile label="ETC (left to spend)" value={short(evm.etc)} />
          <StatTile label="VAC (vs budget)" value={signed(evm.vac)} tone={toneOf(evm.vac)} />
        </Columns>
        <Notice
          tone="secondary"
          icon="flag"
          text={`TCPI ${index(evm.tcpi)} — budget mein rehne ke liye baaki kaam is efficiency par karna hoga.`}
        />
        <Notice
          tone="secondary"
          icon="event"
          text={`Predicted finish (current raftaar): ${finish === null ? '— (abhi rate compute karne layak data nahi)' : prettyDate(finish)}`}
        />
      </Card>
    </>
  );
}

/**
 * Takes finished text and a tone, because the tones have two sources: the indexes use the ones
 * that come with the metrics, and the variances go by their sign through `toneOf`.
 */
function Metric({
  name,
  value,
  sub,
  tone,
}: {
  name: string;
  value: string;
  sub: string;
  tone: Tone;
}) {
  return (
    <Panel style={{ flexGrow: 1 }}>
      <Stack gap="xs">
        <Txt kind="label">{name}</Txt>
        <Txt kind="figure" tone={tone}>
          {value}
        </Txt>
        <Txt kind="muted">{sub}</Txt>
      </Stack>
    </Panel>
  );
}
