/*
 * Lists the rates used by the current result for editing, below a box that applies a saved rate
 * area. Both ways end in the wizard's state: `applyRates` takes a whole sheet, `setRate` a single
 * rate, and the rows then show what `effectiveRates` holds. Each row can also open the analysis of
 * its work in the rates section.
 */
import { router } from 'expo-router';
import { InfoButton } from '#/calc/kit/InfoButton';
import { familyOf, RATE_HELP, RATE_META } from '#/pricing/estimate/rates';
import { useStoredNumber } from '#/pricing/rates/screens/StoredNumber';
import { resolveTargetForEstimationKey } from '#/pricing/rates/works';
import { Inline, NumberField, Rows, Stack, Txt } from '#/ui/kit';
import { AreaBox } from './AreaBox';
import { Hint, SectionTitle } from './fields';
import { HELP } from './help';
import { useEstimationWizard } from './state';

export function Step6Rates() {
  // The result names the keys, so only rates that the estimate uses are listed. One without a
  // value shows as 0.
  const { result, effectiveRates, setRate, applyRates } = useEstimationWizard();
  return (
    <>
      <SectionTitle title="Rates (₹)" info={HELP.rates} />
      <Hint text="These rates feed the BOQ on the next step. Edit any to match your local market — totals update live." />
      <AreaBox onApply={applyRates} />
      <Rows>
        {result.usedRateKeys.map((key) => (
          <RateRow key={key} rateKey={key} rate={effectiveRates[key] ?? 0} setRate={setRate} />
        ))}
      </Rows>
    </>
  );
}

const NO_HELP =
  'Is item ka rate. Detail breakup/analysis ke liye "Rate ↗" daba ke Rate Analysis kholo.';

function RateRow(props: {
  rateKey: string;
  rate: number;
  setRate: (key: string, rate: number) => void;
}) {
  const { rateKey, rate, setRate } = props;
  // An unknown key becomes its own label, with a bare ₹ as its unit.
  const { label, unit } = RATE_META[rateKey] ?? { label: rateKey, unit: '₹' };
  // An area's rates have more decimals than anyone wants to read.
  const text = useStoredNumber({ value: rate, decimals: 2, onChange: (n) => setRate(rateKey, n) });
  // The rates section has keys of its own, so the estimate's key is translated before it goes into
  // the route.
  const key = resolveTargetForEstimationKey(rateKey);
  return (
    <Inline gap="md">
      <Stack gap="xs" grow>
        <Inline>
          <Txt>{label}</Txt>
          <InfoButton
            title={label}
            text={RATE_HELP[familyOf(rateKey)] ?? NO_HELP}
            onSecondary={() => router.push({ pathname: '/rate/work/[key]', params: { key } })}
          />
        </Inline>
        <Txt kind="muted">{unit}</Txt>
      </Stack>
      <Stack style={{ width: '38%' }}>
        <NumberField aria-label={label} placeholder="0" unit="₹" {...text} />
      </Stack>
    </Inline>
  );
}
