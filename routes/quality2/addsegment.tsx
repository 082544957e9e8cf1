/*
 * Adds a work activity to a floor, with a name, quantity, unit, checklist level and template, and
 * optionally a link to an item of the plan. Picking a template or a plan item also fills in form
 * fields, mostly where they are still blank. Adding checks the input, rereads the project to see
 * that the floor still exists, then builds and saves the segment. The segment's page opens once
 * the save succeeds, provided this screen is still in front.
 */
import { router, useNavigation } from 'expo-router';
import { useState } from 'react';
import { View } from 'react-native';
import type { WbsClientRow } from '#/construction/plan/wbs';
import { formatQty, num } from '#/i18n/numbers';
import { Alert } from '#/platform/alert';
import { usePlan } from '#/qualitydocs/floor/usePlan';
import type { Level } from '#/qualitydocs/model/document';
import { QTY_UNITS } from '#/qualitydocs/model/profile';
import { newSegment } from '#/qualitydocs/model/segment';
import { addSegments, findSegment } from '#/qualitydocs/model/tree';
import { Breadcrumb } from '#/qualitydocs/page/Breadcrumb';
import { usePlace } from '#/qualitydocs/page/usePlace';
import { getProjectV2 } from '#/qualitydocs/sync/store';
import { PickRow } from '#/qualitydocs/templates/PickRow';
import { TemplatePicker } from '#/qualitydocs/templates/TemplatePicker';
import type { ChecklistTemplate } from '#/qualitydocs/templates/template';
import { useAction } from '#/shell/data/useAction';
import {
  Card,
  Choice,
  Notice,
  NumberField,
  PrimaryButton,
  Screen,
  TextField,
  Txt,
  useForm,
} from '#/ui/kit';

/**
 * `as const` keeps the keys as literal types, which lets `setLevel` accept them. Everything
 * besides `key` is spread into the row as props, so a field added here reaches `PickRow` too.
 */
const LEVELS = [
  {
    key: 'basic',
    icon: '👷',
    title: 'Basic',
    hint: 'Contractor / supervisor — sirf zaroori points, kam detail.',
  },
  {
    key: 'advanced',
    icon: '🎓',
    title: 'Advanced',
    hint: 'Engineer QA/QC — poora detail (CPWD govt level).',
  },
] as const;

/** Each floor has items of the same names. */
function planHint({ total_qty, qty_done, qty_unit, floor_label }: WbsClientRow) {
  // A row without a quantity has no fraction to show and reads "activity". A row with 5 of 20 done
  // shows both numbers instead.
  const standing =
    total_qty > 0 ? `${formatQty(qty_done)}/${formatQty(total_qty, qty_unit)} done` : 'activity';
  return floor_label ? `${standing} · ${floor_label}` : standing;
}

export default function QualityV2AddSegment() {
  const { doc, change, crumbs, toFloor } = usePlace();
  // The ids are taken apart for the lookup and the write, while `toFloor` stays whole for the
  // route parameters.
  const { pid, spid, fid } = toFloor;
  const navigation = useNavigation();
  // Substages are offered whatever their quantity; other kinds of row need a total above zero.
  const planRows = usePlan(doc).filter((row) => row.node_type === 'substage' || row.total_qty > 0);
  // The quantity stays text while it is edited and becomes a number when the segment is built.
  const { values, field, set } = useForm({ name: '', qty: '', unit: 'nos' });
  const [level, setLevel] = useState<Level>('basic');
  const [template, setTemplate] = useState<ChecklistTemplate>();
  const [linked, setLinked] = useState<WbsClientRow>();
  const name = values.name.trim();

  // A blank name takes the template's title. A name that is already there stays, whether typed or
  // filled in by an earlier pick.
  function choose(chosen: ChecklistTemplate) {
    setTemplate(chosen);
    if (!name) set({ name: chosen.title });
  }

  // Name and quantity from the plan fill blanks and don't replace what the user entered.
  function link(row: WbsClientRow) {
    // Tapping the linked row again unlinks it. The fields it filled in keep their values.
    if (row.id === linked?.id) return setLinked(undefined);
    setLinked(row);
    if (!name) set({ name: row.name });
    // A total of 20 is entered as "20". A total of zero leaves the field blank.
    if (!values.qty.trim() && row.total_qty > 0) set({ qty: `${row.total_qty}` });
    // Replaces the unit even if one is set, because the field starts as 'nos' and so isn't blank
    // to begin with.
    if (row.qty_unit) set({ unit: row.qty_unit });
  }

  async function addActivity() {
    // While it slides away after an add, the screen still takes taps.
    if (!navigation.isFocused()) return;
    // Template and name are tested before the project is read, so a form that is missing either
    // gets its message without waiting on the store.
    if (!template) return Alert.alert('Checklist chunein', 'Ek checklist template select kijiye.');
    if (!name) return Alert.alert('Work activity ka naam', 'Work activity ka naam daalein.');
    // The floor may have been deleted since this screen opened, so the project is read again
    // instead of relying on the rendered one. Stopping here keeps the form and creates no segment.
    if (!findSegment(await getProjectV2(pid), spid, fid).floor) {
      return Alert.alert(
        'Floor nahi mila',
        'Ye floor ab nahi hai — delete ho chuka hai. Activity add nahi hui.',
      );
    }
    // Without a link both plan fields are undefined. A blank unit falls back to 'nos'.
    const segment = newSegment({
      name,
      template,
      level,
      qtyUnit: values.unit.trim() || 'nos',
      totalQty: num(values.qty),
      wbsNodeId: linked?.id,
      wbsNodeName: linked?.name,
    });
    // `addSegments` takes a list, hence the array around one segment. The inner `doc` is the
    // document handed in by `change` and shadows the one from `usePlace`.
    const saved = await change((doc) => addSegments(doc, spid, fid, [segment]));
    // Focus is tested again because the user may have gone elsewhere during the save, and
    // replacing then would navigate away from under them. If the save fails, the filled-in form
    // stays.
    if (saved && navigation.isFocused()) {
      router.replace({ pathname: '/quality2/segment', params: { ...toFloor, segid: segment.id } });
    }
  }
  const add = useAction(addActivity, { failed: 'Save nahi hua', reloads: false });

  // The unit has two controls on one form field: a choice of common units and a text field for a
  // custom one, so setting either changes the other's value. The card for linking is left out when
  // the plan offers no rows.
  return (
    <Screen>
      <Breadcrumb items={crumbs('Add work activity')} />
      <Card>
        <TextField
          label="Work activity ka naam"
          placeholder="e.g. Column footings"
          {...field('name')}
        />
        <NumberField
          label="Total qty"
          placeholder="20"
          unit={values.unit.trim()}
          {...field('qty')}
        />
        <Choice label="Unit of measure" options={QTY_UNITS} {...field('unit')} />
        <TextField autoCapitalize="none" placeholder="custom unit…" {...field('unit')} />
      </Card>
      {planRows.length > 0 && (
        <Card>
          <Txt kind="strong">WBS work item se jodein (₹ auto-earn)</Txt>
          <Txt kind="muted">
            Link karne par har During-check ki qty us item par ₹ value banati hai — DPR me "aaj ₹X
            ka kaam" client ko dikhta hai.
          </Txt>
          <View>
            {planRows.map((row) => (
              <PickRow
                key={row.id}
                icon="🧱"
                title={row.name}
                hint={planHint(row)}
                chosen={row.id === linked?.id}
                onPress={() => link(row)}
              />
            ))}
          </View>
          {linked && (
            <Notice
              tone="success"
              text={`✓ Linked: ${linked.name} — is segment ka kaam ₹ me count hoga.`}
            />
          )}
        </Card>
      )}
      <Card>
        <Txt kind="strong">Checklist level</Txt>
        <View>
          {LEVELS.map(({ key, ...words }) => (
            <PickRow key={key} {...words} chosen={key === level} onPress={() => setLevel(key)} />
          ))}
        </View>
      </Card>
      <Card>
        <Txt kind="strong">Assign checklist (Before / During / After)</Txt>
        <TemplatePicker level={level} value={template} onChange={choose} />
      </Card>
      <PrimaryButton label="✚ Add work activity" action={add} />
    </Screen>
  );
}
