/*
 * Shows a project's progress line and, to builder and client, its money figures. The dashboard and
 * the plan are two separate queries, so either can be missing while the other is drawn. The role
 * decides what is fetched and shown; `has('builder')` decides whether the panel is also a link to
 * the financials.
 */
import { router } from 'expo-router';
import { Pressable } from 'react-native';
import { dashboardOf } from '#/construction/bills/dashboard';
import { wbsClientViewOf } from '#/construction/plan/wbs';
import { useProject } from '#/construction/useProject';
import { formatCurrency, formatExtra } from '#/i18n/numbers';
import { useData } from '#/shell/data/queries';
import type { OrgProject, ProjectRole } from '#/shell/session/projects';
import { Divider, Fact, Icon, Inline, Panel, Txt, tones } from '#/ui/kit';
import { ProgressLine } from './ProgressLine';
import { overallPct, stagesOf } from './progress';

/** Progress and money, as far as the role may know them. What fails to load is left out. */
export function Summary({ project, role }: { project: OrgProject; role: ProjectRole }) {
  const { id, has } = useProject();
  const seesMoney = role === 'builder' || role === 'client';
  const seesProgress = seesMoney || role === 'supervisor' || role === 'engineer';
  // For roles that may not see progress this passes false instead of a query, here and for the
  // plan.
  const dashboard = useData({ sums: seesProgress && dashboardOf(id) }).data;
  const sums = dashboard?.sums;
  const plan = useData({ plan: seesProgress && wbsClientViewOf(id) }).data?.plan;

  const stages = stagesOf(plan ?? []);
  // While the dashboard is missing, `overallPct` gets undefined and works from the stages alone.
  const line = stages.length > 0 && (
    <ProgressLine stages={stages} overallPct={overallPct(stages, sums?.progress_pct)} />
  );
  // The project's own cost stands in until the dashboard is there, and `payable` falls back to
  // that cost, so both lines can be drawn without it.
  const cost = sums?.total_cost ?? project.total_cost ?? 0;
  const payable = sums?.payable_total ?? cost;
  // Two cases end here: roles that see no money, and projects that have no amounts yet. Both still
  // get the line if the plan has stages, else nothing at all.
  if (!seesMoney || (cost <= 0 && payable <= 0)) return line ? <Panel>{line}</Panel> : null;

  const currency = sums?.currency ?? project.currency;
  const money = (amount = 0) => formatCurrency(amount, currency);
  // Without a network, a 0 would say that nothing has been billed.
  const figure = (amount?: number) => (dashboard ? money(amount) : '—');
  // Only exactly 0 gives no text; a negative escalation is shown as well.
  const escalation = sums?.escalation_total ?? 0;
  const figures = (
    <>
      {line}
      {line ? <Divider /> : null}
      <Fact label="Project cost" value={money(cost)} tone="success" />
      <Fact
        label="Escalation"
        value={escalation !== 0 && formatExtra(escalation, currency)}
        tone="warning"
      />
      <Divider />
      <Fact label="Total project cost" value={money(payable)} strong />
      <Fact label="Worked (DPR)" value={figure(sums?.earned_value)} />
      <Fact label="Billed" value={figure(sums?.billed_total)} />
    </>
  );
  if (!has('builder')) return <Panel>{figures}</Panel>;
  return (
    <Pressable role="link" onPress={() => router.push(`/project/${id}/financials`)}>
      <Panel>
        {figures}
        <Divider />
        <Inline>
          <Icon name="monitoring" size={20} color={tones.primary.strong} />
          <Txt kind="strong" tone="primary" grow>
            View analytics & EVM
          </Txt>
          <Icon name="chevron_right" color={tones.primary.strong} />
        </Inline>
      </Panel>
    </Pressable>
  );
}
