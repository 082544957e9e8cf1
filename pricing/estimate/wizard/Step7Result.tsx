/*
 * Shows the finished estimate and what can be done with it. The wizard's shared state supplies the
 * input, the computed result and the earlier revisions. The newest revision is compared with the
 * result, and that comparison feeds the status notice, the list of changes and both exports. Save
 * and submit come from the same state, while the PDF and CSV actions are made here from one report
 * object.
 */
import { fmt, inr, inrRate } from '#/i18n/numbers';
import { type EstimationResult, perSqft } from '#/pricing/estimate/bill';
import { titleOf } from '#/pricing/estimate/estimates';
import { type BoqReport, exportBoqCsv, exportBoqPdf } from '#/pricing/estimate/report';
import { diffRevisions, statusOf } from '#/pricing/estimate/revisions';
import { useAction } from '#/shell/data/useAction';
import { share } from '#/shell/share';
import { Buttons, Fact, GhostButton, Input, Notice, Panel, PrimaryButton } from '#/ui/kit';
import { Bill, Changes } from './Bill';
import { SectionTitle } from './fields';
import { useEstimationWizard } from './state';

/**
 * The 70% and 125% are words for the reader only: the panel takes its areas from the result. For
 * 1,000 sqft built-up they mean about 700 carpet and 1,250 super built-up.
 */
const AREAS_HELP =
  'Carpet area is the usable floor inside the walls, about 70% of built-up.\n\nBuilt-up area is carpet plus walls and balconies (plot × coverage × floors). The estimate is priced on it.\n\nSuper built-up area adds the share of common areas such as stairs and lobby, about 125% of built-up. Builders usually quote sale prices on it.';

const sqft = (area: number) => `${fmt(area, 0)} sqft`;

export function Step7Result() {
  const { input, result, name, setName, revisions, save, submit } = useEstimationWizard();
  const last = revisions.at(-1);
  // Undefined until there is a revision, which makes the notice neutral and lists no changes.
  // After that the notice warns when the grand total has moved and shows success when its delta is
  // 0.
  const comparison = last && diffRevisions(last, result);
  const buildingType = input.buildingType === 'highrise' ? 'High-rise / Apartment' : 'Bungalow';
  const report = { ...result, name: titleOf(name), buildingType, comparison };
  const pdf = useExport(exportBoqPdf, report);
  const csv = useExport(exportBoqCsv, report);

  return (
    <>
      <SectionTitle title="Project name" />
      <Input
        aria-label="Project name"
        placeholder="e.g. Sharma Residence"
        maxLength={200}
        value={name}
        onChange={setName}
      />

      <SectionTitle title="Project Estimate" info={AREAS_HELP} />
      <Figures result={result} />
      <Notice
        tone={!comparison ? 'neutral' : comparison.grand.delta ? 'warning' : 'success'}
        text={statusOf(comparison)}
      />
      <Buttons>
        <GhostButton label="💾 Save draft" action={save} disabled={submit.busy} style={HALF} />
        <PrimaryButton label="✅ Submit" action={submit} disabled={save.busy} style={HALF} />
      </Buttons>
      <Buttons>
        <GhostButton label="📄 PDF" action={pdf} style={HALF} />
        <GhostButton label="📊 Excel" action={csv} style={HALF} />
      </Buttons>

      {comparison && <Changes diff={comparison} />}
      <Bill result={result} />
    </>
  );
}

/** Two rows of two buttons share one middle. */
const HALF = { flexBasis: 0 };

/**
 * A hook, so it has to run on every render and in the same order. It hands useAction a closure
 * over this render's report, which already holds the name as typed so far.
 */
const useExport = (send: (report: BoqReport) => Promise<boolean>, report: BoqReport) =>
  useAction(() => share('Share failed', () => send(report)), {
    failed: 'Share failed',
    reloads: false,
  });

function Figures({ result }: { result: EstimationResult }) {
  // The rate is taken over built-up area, the one the estimate is priced on, not over carpet or
  // super built-up.
  const { grandTotal, builtUpSqft } = result;
  return (
    <Panel>
      <Fact strong label="Estimated cost" value={inr(grandTotal)} tone="primary" />
      <Fact label="Rate" value={`${inrRate(perSqft(grandTotal, builtUpSqft))} / sqft`} />
      <Fact label="Carpet area" value={sqft(result.carpetSqft)} />
      <Fact label="Built-up area" value={sqft(builtUpSqft)} />
      <Fact label="Super built-up area" value={sqft(result.superBuiltUpSqft)} />
      <Fact label="Units" value={result.units} />
    </Panel>
  );
}
