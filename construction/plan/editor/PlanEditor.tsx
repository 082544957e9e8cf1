/*
 * Shows the plan as one foldable list of stages and activities between two sets of cards, and
 * opens the dialogs that change it. `usePlan` gives the groups, which are flattened into lines. A
 * press on a line's button puts a draft or a reorder request into state, and a dialog stands for
 * as long as that state is set. The node dialog saves by itself, whereas a new order is saved from
 * here.
 */
import { useState } from 'react';
import { floorCosts } from '#/construction/agreement/terms';
import { CostCard } from '#/construction/plan/CostCard';
import { isStageLine, type Line, useFolding } from '#/construction/plan/lines';
import type { StageGroup } from '#/construction/plan/stages';
import { reorderWbsNodes, type WbsNode } from '#/construction/plan/wbs';
import { Workbook } from '#/construction/plan/workbook/Workbook';
import { formatPercent } from '#/i18n/numbers';
import { counted, joined } from '#/i18n/words';
import { useAction } from '#/shell/data/useAction';
import { Badge, Card, GhostButton, Inline, ListScreen, Row, TextButton } from '#/ui/kit';
import { NodeDialog } from './NodeDialog';
import { draftOf, type NodeDraft, newActivity, newStage } from './nodeDraft';
import { ActivityLine, StageActions, StageLine } from './PlanLines';
import { ReorderModal, type ReorderRequest } from './ReorderModal';
import { ScheduleCard } from './ScheduleCard';
import { type Plan, usePlan } from './usePlan';

export function PlanEditor() {
  const plan = usePlan();
  const { groups, money } = plan;
  const { linesOf, setOpen } = useFolding();
  // A draft with an id edits that node, one without adds a node, and null means that no dialog is
  // open.
  const [draft, setDraft] = useState<NodeDraft | null>(null);
  // The rows are copied when the request is made, so a plan that reloads meanwhile does not change
  // the list under the user's finger.
  const [reorder, setReorder] = useState<ReorderRequest | null>(null);
  // The ids come from one request: either the stages or the activities of a single stage, never a
  // mix.
  const saveReorder = useAction((ids: string[]) => reorderWbsNodes(plan.id, ids), {
    failed: 'Could not save order',
    after: () => setReorder(null),
  });

  // The buttons of a stage are one more line after its group, present even when the group is
  // folded. The suffix keeps that line's id apart from the bare id of the stage.
  const lines = groups.flatMap((group): Line<WbsNode>[] => [
    ...linesOf(group),
    { id: `${group.stage.id}:actions`, kind: 'actions', group },
  ]);
  const openEdit = (node: WbsNode) => setDraft(draftOf(node));
  // Unfolds the stage first, so that the new activity will be seen under it.
  const openAdd = (stage: WbsNode) => {
    setOpen(stage.id, true);
    setDraft(newActivity(stage));
  };

  // Reordering stages is offered from two on, since a single one has no order to change. Each
  // dialog is mounted only while its state is set, so every opening starts from its own draft or
  // request.
  return (
    <ListScreen
      data={plan.data}
      divided
      empty="No work stages yet. Add the first work stage below."
      header={() => (
        <>
          <CostCard />
          <Workbook plan={plan} />
          <SlabGuide plan={plan} />
        </>
      )}
      rows={() => lines}
      startsBand={isStageLine}
      row={(line) =>
        line.kind === 'activity' ? (
          <ActivityLine node={line.node} money={money} onEdit={openEdit} />
        ) : line.kind === 'stage' ? (
          <StageLine {...line.group} open={line.open} money={money} setOpen={setOpen} />
        ) : (
          <StageActions
            {...line.group}
            onAdd={openAdd}
            onEdit={openEdit}
            onReorder={() => setReorder(activityOrder(line.group))}
          />
        )
      }
      footer={() => (
        <>
          <GhostButton label="+ Add work stage" onPress={() => setDraft(newStage(plan.floors))} />
          {groups.length > 1 ? (
            <TextButton
              icon="swap_vert"
              label="Reorder work stages"
              onPress={() => setReorder(stageOrder(groups))}
            />
          ) : null}
          <ScheduleCard plan={plan} />
        </>
      )}
    >
      {draft ? (
        <NodeDialog
          plan={plan}
          draft={draft}
          // A save that ends after its dialog was closed leaves the next one open.
          onClose={() => setDraft((open) => (open === draft ? null : open))}
        />
      ) : null}
      {reorder ? (
        <ReorderModal {...reorder} save={saveReorder} onClose={() => setReorder(null)} />
      ) : null}
    </ListScreen>
  );
}

/**
 * The items keep the order of the groups, which is the order the dialog starts from.
 */
const stageOrder = (groups: StageGroup[]): ReorderRequest => ({
  title: 'Reorder work stages',
  subtitle: 'Handle pakad kar work stages ka naya kram set karo.',
  items: groups.map(({ stage: { id, name, cost_pct, floor_label } }) => ({
    id,
    label: name,
    sublabel: joined(formatPercent(cost_pct), floor_label),
  })),
});

/**
 * Here the stage's name takes the place of the hint about dragging, to show whose activities are
 * being moved.
 */
const activityOrder = ({ stage, activities }: StageGroup): ReorderRequest => ({
  title: 'Reorder work activities',
  subtitle: stage.name,
  items: activities.map(({ id, name, cost_pct }) => ({
    id,
    label: name,
    sublabel: formatPercent(cost_pct),
  })),
});

function SlabGuide({ plan: { terms, floors } }: { plan: Plan }) {
  if (!terms || floors.length === 0) return null;
  // `place` pairs the two lists, so `floorCosts` has to keep the order and number of
  // `terms.floors`: the label at place 1 gets the area at place 1. It is also the key of the
  // badge, which lets two floors bear the same text.
  const chips = floorCosts(terms.floors).map(({ label }, place) => ({
    place,
    text: joined(label, terms.floors[place]?.area),
  }));
  return (
    <Card>
      <Row
        icon="apartment"
        title={`Slab-rate project · ${counted(chips.length, 'floor')}`}
        meta="Build your work stages floor by floor, then add work activities under each."
      />
      <Inline wrap>
        {chips.map(({ place, text }) => (
          <Badge key={place} label={text} />
        ))}
      </Inline>
    </Card>
  );
}
