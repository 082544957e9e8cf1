/*
 * Draws a plan for reading, as two list screens that differ in where the progress comes from: one
 * works it out from quantities, the other shows the percentages it receives. Both group the flat
 * nodes into stages, let `useFolding` turn each group into lines, and choose an element by the
 * kind of line. Folding a stage therefore takes its activities out of the rows instead of hiding
 * them.
 */
import { useProject } from '#/construction/useProject';
import { useData } from '#/shell/data/queries';
import { projectOf } from '#/shell/session/projects';
import { Bar, Inline, ListScreen, Txt } from '#/ui/kit';
import { CostCard } from './CostCard';
import { isStageLine, OnFloor, StageHead, useFolding } from './lines';
import { doneOfTotal, groupStages, percentDone, toldApart } from './stages';
import { wbsClientViewOf, wbsOf } from './wbs';

/** For the site's staff: how far each stage is, without money. */
export function ProgressView({ projectId }: { projectId: string }) {
  const { linesOf, setOpen } = useFolding();
  return (
    <ListScreen
      data={useData({ nodes: wbsOf(projectId) })}
      divided
      empty="Abhi koi work plan nahi bana."
      rows={({ nodes }) => groupStages(nodes).flatMap(linesOf)}
      startsBand={isStageLine}
      row={(line) => {
        if (line.kind === 'activity')
          return <Activity name={line.node.name} done={doneOfTotal(line.node)} />;
        // `linesOf` yields no "actions" lines, but the `Line` type allows them, so this check is
        // what lets `line.group` and `line.open` be read below.
        if (line.kind !== 'stage') return null;
        const { stage, activities } = line.group;
        return (
          <Stage
            name={stage.name}
            floor={stage.floor_label}
            pct={percentDone(stage, activities)}
            open={line.open}
            onPress={() => setOpen(stage.id, !line.open)}
          />
        );
      }}
    />
  );
}

/** For everyone else: the progress as the backend counts it. */
export function ClientView({ projectId }: { projectId: string }) {
  // Decides whether the cost card heads the list: it is there just for those who have "client".
  const { has } = useProject();
  const { linesOf, setOpen } = useFolding();
  // Stages go through `toldApart` without the activities, whose names and floors would otherwise
  // count as well. Stages called "Slab" on GF and FF become "GF · Slab" and "FF · Slab", while a
  // lone "Slab" keeps its name. No floor is passed to `Stage` here, since the name carries it
  // where needed.
  return (
    <ListScreen
      data={useData({ project: projectOf(projectId), nodes: wbsClientViewOf(projectId) })}
      divided
      empty="The project plan hasn’t been set up yet."
      header={() => has('client') && <CostCard />}
      rows={({ nodes }) =>
        groupStages([
          ...toldApart(nodes.filter(({ parent_id }) => !parent_id)),
          ...nodes.filter(({ parent_id }) => parent_id),
        ]).flatMap(linesOf)
      }
      startsBand={isStageLine}
      row={(line) => {
        if (line.kind === 'activity') {
          const { node } = line;
          return (
            <Activity name={node.name} done={`${doneOfTotal(node)} · ${node.progress_pct}%`} />
          );
        }
        if (line.kind !== 'stage') return null;
        const { id, name, progress_pct } = line.group.stage;
        return (
          <Stage
            name={name}
            pct={progress_pct}
            open={line.open}
            onPress={() => setOpen(id, !line.open)}
          />
        );
      }}
    />
  );
}

function Stage({
  floor,
  pct,
  ...head
}: Parameters<typeof StageHead>[0] & { floor?: string | null }) {
  // Just the figure in the head is rounded. At 99.6 it reads 100%, but the bar keeps the primary
  // tone until the stage has really reached 100.
  return (
    <>
      <StageHead {...head} pct={Math.round(pct)} />
      {floor ? <OnFloor text={floor} /> : null}
      <Bar label={head.name} value={pct} tone={pct >= 100 ? 'success' : 'primary'} />
    </>
  );
}

const Activity = ({ name, done }: { name: string; done: string }) => (
  <Inline>
    <Txt kind="small" grow>{`↳ ${name}`}</Txt>
    <Txt kind="muted">{done}</Txt>
  </Inline>
);
