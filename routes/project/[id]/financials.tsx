/*
 * Puts a project's money and progress on one page for the builder: earned value, S-curve,
 * expenses, cash flow, stages and profit and loss. Four groups of queries are merged into one
 * result that the screen treats as a single load. The figures are then computed in one step from
 * what has arrived, and each section whose data is missing is left out. Without a positive budget
 * the page only points to the agreement.
 */
import { router } from 'expo-router';
import { milestonesOf } from '#/construction/agreement/milestones';
import { dashboardOf } from '#/construction/bills/dashboard';
import { analyticsOf } from '#/construction/financials/analytics';
import { EarnedValue } from '#/construction/financials/EarnedValue';
import { computeEvm } from '#/construction/financials/evm';
import { SCurveChart } from '#/construction/financials/SCurveChart';
import { CashFlow, Expenses, Stages } from '#/construction/financials/sections';
import { plSummaryOf } from '#/construction/ledger/ledger';
import { ProfitAndLoss } from '#/construction/ledger/ProfitAndLoss';
import { Only } from '#/construction/Only';
import { wbsClientViewOf, wbsOf } from '#/construction/plan/wbs';
import { useProject } from '#/construction/useProject';
import { useData } from '#/shell/data/queries';
import { projectOf } from '#/shell/session/projects';
import {
  Badge,
  Card,
  CardTitle,
  EmptyState,
  GhostButton,
  Hero,
  Inline,
  Screen,
  SectionTitle,
  Txt,
} from '#/ui/kit';
import { spacing } from '#/ui/theme';

/**
 * This part only checks the role. The queries are started by the component inside, not here.
 */
export default function FinancialsScreen() {
  return (
    <Only
      when={useProject().has('builder')}
      text="Project analytics are visible to the builder / owner only."
    >
      <Financials />
    </Only>
  );
}

/** The page waits for everything. It can do without summary, plan and series, and then says that a load failed. */
function useFinancials(id: string) {
  // The project, the dashboard and the milestones come as one group, and without it there is no
  // page.
  const needed = useData({
    project: projectOf(id),
    dash: dashboardOf(id),
    milestones: milestonesOf(id),
  });
  const summary = useData({ it: plSummaryOf(id) });
  const plan = useData({ nodes: wbsOf(id), progress: wbsClientViewOf(id) });
  const analytics = useData({ it: analyticsOf(id) });
  const all = [needed, summary, plan, analytics];
  // A group counts as settled once it has either data or an error, so a failed extra cannot keep
  // the page waiting for ever.
  const settled = all.every(({ data, error }) => data || error);
  // A missing summary becomes null, while plan and series stay undefined. The sections below test
  // for this or fall back.
  const extras = {
    pl: summary.data?.it ?? null,
    plan: plan.data,
    series: analytics.data?.it?.series,
  };
  // If only the analytics fail, the data is still given, with series undefined, and their error
  // goes along with it. Before all have settled only an error of the needed group is passed on,
  // because that one already decides the page.
  return {
    data: needed.data && settled ? { ...needed.data, ...extras } : undefined,
    error: settled ? all.find(({ error }) => error)?.error : needed.error,
    // Loads all four groups again, including those that succeeded, and resolves when the last is
    // done.
    refetch: () => Promise.all(all.map(({ refetch }) => refetch())),
  };
}

function Financials() {
  const { id, money } = useProject();
  const data = useFinancials(id);
  return (
    <Screen data={data}>
      {({ project, dash, milestones, pl, plan, series }) => {
        // The badges, the earned value card and the chart all read from this one result, so they
        // cannot disagree.
        const evm = computeEvm({ dash, pl, milestones, project });
        const { bac, pv, ev, ac, cost, schedule } = evm;
        // Zero and negative budgets stop here, so nothing below is drawn without a positive
        // budget.
        if (bac <= 0)
          return (
            <EmptyState
              icon="query_stats"
              text="Abhi project cost set nahi hai. Analytics dekhne ke liye pehle Agreement mein project cost / budget set karein."
              actionLabel="Open Agreement"
              onAction={() => router.push(`/project/${id}/agreement`)}
            />
          );
        const client = project.client_name ? ` · Client: ${project.client_name}` : '';
        // Without a series the chart gets a single point, "Aaj", made of today's pv, ev and ac. An
        // empty series is not replaced, since ?? only steps in for null and undefined.
        return (
          <>
            <Hero
              title={project.name || 'Project'}
              badge="Analytics"
              meta={[`Budget ${money(bac, 'compact')}${client}`]}
            >
              <Inline wrap style={{ marginTop: spacing.sm }}>
                <Badge label={`Cost — ${cost.label}`} tone={cost.tone} />
                <Badge label={`Schedule — ${schedule.label}`} tone={schedule.tone} />
              </Inline>
            </Hero>
            <EarnedValue evm={evm} net={pl?.net ?? null} rate={dash?.daily_earn_rate ?? null} />
            <Card>
              <CardTitle>Cost / schedule S-curve</CardTitle>
              <SCurveChart
                data={series ?? [{ period: 'Aaj', pv, ev, ac }]}
                bac={bac}
                formatValue={(amount) => money(amount, 'compact')}
              />
            </Card>
            {pl && <Expenses summary={pl} />}
            {dash && <CashFlow sums={dash} />}
            {plan && <Stages {...plan} />}
            {pl && (
              <>
                <SectionTitle title="Profit & Loss" />
                <Card>
                  <ProfitAndLoss summary={pl} money={money} />
                  <GhostButton
                    label="Open full ledger"
                    onPress={() => router.push(`/project/${id}/ledger`)}
                  />
                </Card>
              </>
            )}
            <Txt kind="muted" center>
              Ye analytics builder/owner ke liye private hain — client ise nahi dekhta.
            </Txt>
          </>
        );
      }}
    </Screen>
  );
}
