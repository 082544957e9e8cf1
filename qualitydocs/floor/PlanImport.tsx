/*
 * Offers the substages of a project's plan as new activities for a floor, in two sheets: one to
 * tick them, one to pick the checklist they share. `PlanImport` shows the button and mounts
 * `Steps`, which holds the ticks, the step and the template while both sheets take turns.
 * Confirming turns each ticked node into a segment and hands the whole list to `add` in one call.
 * What `add` answers decides whether the sheet closes or stays for another try.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { toldApart } from '#/construction/plan/stages';
import { formatQty } from '#/i18n/numbers';
import { counted, joined } from '#/i18n/words';
import { Alert } from '#/platform/alert';
import type { FloorV2, Segment } from '#/qualitydocs/model/document';
import { PickRow } from '#/qualitydocs/templates/PickRow';
import { useTemplates } from '#/qualitydocs/templates/useTemplates';
import { useAction } from '#/shell/data/useAction';
import { Checkbox, FormSheet, GhostButton, Stack, Txt } from '#/ui/kit';
import { EMPTY_CHECKLIST, type PlanNode, planOfFloor, segmentFromPlan } from './fromPlan';

type Props = {
  plan: readonly PlanNode[];
  floor: FloorV2;
  /** Answers whether they are stored. */
  add: (segments: Segment[]) => Promise<boolean>;
};

/** Makes activities from those of the plan: first which ones, then with what checklist. */
export function PlanImport(props: Props) {
  // `Steps` is mounted only while this is true, so each opening starts with fresh ticks, the first
  // step and the empty checklist.
  const [open, setOpen] = useState(false);
  // Stages serve just as headings, so a plan without substages has nothing to import and gets no
  // button.
  if (!props.plan.some(({ node_type }) => node_type === 'substage')) return null;
  return (
    <>
      <GhostButton
        label="⬇ WBS se import"
        style={{ borderStyle: 'dashed' }}
        onPress={() => setOpen(true)}
      />
      {open && <Steps {...props} onClose={() => setOpen(false)} />}
    </>
  );
}

function Steps({ plan, floor, add, onClose }: Props & { onClose: () => void }) {
  const offered = plan.filter(({ node_type }) => node_type === 'substage');
  // Matched by the id of the plan's node, not by name: an activity that was renamed on the floor
  // still counts as here, and one with the same name but no link to the node does not.
  const isHere = (node: PlanNode) => floor.segments.some(({ wbsNodeId }) => wbsNodeId === node.id);
  // Worked out once, on mounting. Say the plan has b for this floor, c without a floor and a for
  // another one, and c is here already: the record is b true, c false. Node a has no entry, so it
  // is listed but unticked.
  const [selected, setSelected] = useState<Record<string, boolean>>(() =>
    Object.fromEntries(planOfFloor(offered, floor.name).map((node) => [node.id, !isHere(node)])),
  );
  const [step, setStep] = useState<'pick' | 'template'>('pick');
  // Also the mark for "no checklist": it is compared by identity further down, so a copy of the
  // object would not be recognised.
  const [template, setTemplate] = useState(EMPTY_CHECKLIST);
  const templates = useTemplates();
  // Filtered from the plan instead of read from the record's keys, which keeps the new activities
  // in the plan's order.
  const chosen = offered.filter(({ id }) => selected[id]);
  const count = chosen.length;

  const confirmImport = useAction(
    () => add(chosen.map((node) => segmentFromPlan(node, template))),
    {
      failed: 'Save nahi hua',
      reloads: false,
      // Runs with the answer of `add`. On false the sheet stays open with its ticks and template,
      // so the user can try again at once.
      after(saved) {
        // The toast that tells of it lies under the sheet.
        if (!saved) return Alert.alert('WBS import', 'Save nahi hua');
        onClose();
        const made = `${counted(count, 'work activity', 'work activities')} ban gayi ✓`;
        // An activity without a checklist has no points to check yet, so the message tells where
        // they are added.
        const next =
          template === EMPTY_CHECKLIST ? '\nChecklist baad me "Edit points" se add kijiye.' : '';
        Alert.alert('WBS import', made + next);
      },
    },
  );

  // Closing this sheet leads back to the ticks, not out of the import. They survive because they
  // are state of `Steps`, not of the sheet.
  if (step === 'template') {
    return (
      <FormSheet
        key={step}
        title="Checklist chunein"
        cancelLabel="‹ Back"
        saveLabel={confirmImport.busy ? 'Ban raha hai…' : `✚ ${count} activities banayein`}
        action={confirmImport}
        onClose={() => setStep('pick')}
      >
        <Txt kind="muted">
          {`Ek template SAB ${count} activities par lagega — ya "Bina checklist" se abhi khaali rakhein (baad me har activity ke "Edit points" se add hoga).`}
        </Txt>
        <View>
          {[EMPTY_CHECKLIST, ...templates].map((one) => (
            <PickRow
              key={one.id}
              icon={one.icon}
              title={
                one === EMPTY_CHECKLIST
                  ? 'Bina checklist (baad me points add karein)'
                  : joined(one.title, one.group)
              }
              chosen={one.id === template.id}
              onPress={() => setTemplate(one)}
            />
          ))}
        </View>
      </FormSheet>
    );
  }
  // The button of this sheet is the way to the second step, and it is disabled at a count of 0, so
  // an import does not start from an empty choice.
  return (
    <FormSheet
      key={step}
      title="WBS activities chunein"
      saveLabel={`Aage: checklist (${count})`}
      disabled={count === 0}
      onPress={() => setStep('template')}
      onClose={onClose}
    >
      <Txt kind="muted">
        Jo activities is floor par pehle se nahi hain wo pre-selected hain. Har selected activity ki
        ek work activity banegi (naam + qty + unit WBS se).
      </Txt>
      {toldApart(plan.filter(({ node_type }) => node_type === 'stage')).map((stage) => {
        const nodes = offered.filter(({ parent_id }) => parent_id === stage.id);
        // A stage without substages would be a heading over nothing.
        if (nodes.length === 0) return null;
        return (
          <Stack key={stage.id} gap="xs">
            <Txt kind="strong">{`🧱 ${stage.name}`}</Txt>
            {nodes.map((node) => (
              <Checkbox
                key={node.id}
                label={node.name}
                quiet={isHere(node)}
                hint={`${quantityOf(node)}${isHere(node) ? ' · pehle se hai' : ''}`}
                value={!!selected[node.id]}
                onChange={(on) => setSelected({ ...selected, [node.id]: on })}
              />
            ))}
          </Stack>
        );
      })}
    </FormSheet>
  );
}

/**
 * A quantity of 0 is shown as not given, rather than as zero units.
 */
const quantityOf = ({ total_qty, qty_unit }: PlanNode) =>
  total_qty > 0 ? formatQty(total_qty, qty_unit) : 'qty —';
