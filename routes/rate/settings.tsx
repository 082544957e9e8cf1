/*
 * Sets the default profit percentage with a single field that shows the value of the open draft. A
 * change goes two ways: into that draft's area, and into the owner's default.
 */
import { CalculatorScreen } from '#/calc/kit/kit';
import { setDefaultProfit } from '#/pricing/rates/draft';
import { StoredNumber } from '#/pricing/rates/screens/StoredNumber';
import { useDraftEdits, useOwner, useRateDraft } from '#/pricing/rates/useRateDraft';
import { Notice } from '#/ui/kit';

export default function RateSettings() {
  const owner = useOwner();
  const draft = useRateDraft();
  const { patchArea } = useDraftEdits();
  if (!draft) return null;

  // The field reads from the draft, so `patchArea` is what makes the new number show. Storing the
  // owner's default isn't waited for, and if it fails the open area still keeps the change.
  function change(defaultProfitPct: number) {
    patchArea({ defaultProfitPct });
    setDefaultProfit(owner, defaultProfitPct).catch(() => {});
  }

  return (
    <CalculatorScreen
      description="Default profit % ek hi jagah se set hota hai aur sab works par lagta hai. Kisi bhi work me andar jaake uska apna profit override bhi kar sakte ho."
      footer={
        <Notice
          tone="neutral"
          text="Ye value naye rate areas ke liye default banti hai aur abhi khule area par turant lagti hai. Per-work override har work ki analysis screen me available hai."
        />
      }
    >
      <StoredNumber
        label="Default profit"
        unit="%"
        value={draft.area.defaultProfitPct}
        onChange={change}
      />
    </CalculatorScreen>
  );
}
