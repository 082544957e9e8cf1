/*
 * Lists the rates that the current result uses, each with its unit, a help button and a box to
 * edit it. The wizard's state holds the rates: a row shows the one from `effectiveRates` and sends
 * an edit back through `setRate`. As the keys come from the result, the list follows the choices
 * made in the other steps.
 */
import { InfoButton } from '#/calc/kit/InfoButton';
import { Inline, Rows, Stack, Txt } from '#/ui/kit';
import { familyOf, RATE_HELP, RATE_META } from '../rates';
import { Hint, NumBox, SectionTitle } from './fields';
import { HELP } from './help';
import { useEstimationWizard } from './state';

export function RatesStep() {
  const { result, effectiveRates, setRate } = useEstimationWizard();
  return (
    <>
      <SectionTitle title="Rates (₹)" info={HELP.rates} />
      <Hint text="These rates feed the BOQ on the next step. Edit any to match your local market — totals update live." />
      <Rows>
        {result.usedRateKeys.map((key) => (
          <RateRow key={key} rateKey={key} rate={effectiveRates[key] ?? 0} setRate={setRate} />
        ))}
      </Rows>
    </>
  );
}

/**
 * Shown when the family of a rate has no help text of its own.
 */
const NO_HELP =
  'Is item ka rate. Detail breakup/analysis ke liye "Rate ↗" daba ke Rate Analysis kholo.';

function RateRow(props: {
  rateKey: string;
  rate: number;
  setRate: (key: string, rate: number) => void;
}) {
  const { rateKey, rate, setRate } = props;
  // A key without an entry still gets a usable row, labelled with the key itself.
  const { label, unit } = RATE_META[rateKey] ?? { label: rateKey, unit: '₹' };
  return (
    <Inline gap="md">
      <Stack gap="xs" grow>
        <Inline>
          <Txt>{label}</Txt>
          <InfoButton title={label} text={RATE_HELP[familyOf(rateKey)] ?? NO_HELP} />
        </Inline>
        <Txt kind="muted">{unit}</Txt>
      </Stack>
      <Stack style={{ width: '38%' }}>
        <NumBox name={label} unit="₹" value={rate} onChange={(rate) => setRate(rateKey, rate)} />
      </Stack>
    </Inline>
  );
}
