/*
 * Collects the items of a material request and sends them to one supplier or to none in
 * particular. Items come from a work item's plan or are typed one by one, and both ways end in the
 * same items list of the form. Sending checks that list, asks about a material typed but not
 * added, and creates the request under an id that a retry shares. Success clears the form and
 * folds it back into its button.
 */
import { useState } from 'react';
import { ScrollView } from 'react-native';
import { toldApart } from '#/construction/plan/stages';
import { type WbsNode, wbsOf } from '#/construction/plan/wbs';
import { resolveNodeMaterials } from '#/construction/plan/workMaterials';
import { useProject } from '#/construction/useProject';
import { formatQty } from '#/i18n/numbers';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { useRetryId } from '#/shell/data/useRetryId';
import { memberOptions, membersOf } from '#/shell/session/projects';
import {
  Buttons,
  Card,
  CardTitle,
  Chip,
  Choice,
  DatePickerField,
  Field,
  GhostButton,
  IconButton,
  Inline,
  Loaded,
  NumberField,
  Panel,
  PrimaryButton,
  Spinner,
  Stack,
  TextField,
  Txt,
  useForm,
} from '#/ui/kit';
import { askAboutLeftOut } from '#/ui/questions';
import { createMaterialRequest, itemsLine, type MaterialRequestItem } from './requests';

type Typed = {
  supplier: string | null;
  items: MaterialRequestItem[];
  material: string;
  qty: string;
  neededBy: string;
};
/**
 * Also the state that reset returns to. The texts are empty strings for the fields' sake; send
 * turns an empty date into null.
 */
const BLANK: Typed = { supplier: null, items: [], material: '', qty: '', neededBy: '' };

// Three chips and half of the next, which shows that the list goes on.
const WORKS_HEIGHT = 154;

/** A button that unfolds into the form of a request. */
export function NewRequest() {
  const { id: projectId } = useProject();
  const data = useData({ members: membersOf(projectId), nodes: wbsOf(projectId) });
  const [open, setOpen] = useState(false);
  const { values, field, set, reset } = useForm(BLANK);
  const { items } = values;
  // Trimmed once for both users: addItem must not add a name of mere spaces, and send must not ask
  // about one.
  const material = values.material.trim();

  // Empty until the members have loaded. The supplier's name for the request is looked up here by
  // key, and becomes null when the key is not found.
  const suppliers = memberOptions(data.data?.members ?? [], 'supplier');

  // A quantity is optional: " Cement " with an empty quantity adds { material: 'Cement', qty:
  // undefined }. A typed quantity stays text, so "50" is not turned into a number here. Clearing
  // both fields makes room for the next item.
  const addItem = () => {
    if (!material) return;
    set({
      items: [...items, { material, qty: values.qty.trim() || undefined }],
      material: '',
      qty: '',
    });
  };
  // Replaces the whole list, including items typed by hand, so choosing a second work item does
  // not add to the first. Quantities are worked out for the node's total and stay numbers, unlike
  // typed ones.
  const fillFrom = (node: WbsNode) =>
    set({
      items: resolveNodeMaterials(node, node.total_qty).map(({ material, qty, unit }) => ({
        material,
        qty,
        unit,
      })),
    });
  // Names the items alone, so after Cancel the supplier, the date and a half-typed material are
  // still there when the form is opened again.
  const close = () => {
    reset('items');
    setOpen(false);
  };

  // The id belongs to the content in the list passed to once: sending the same supplier, items and
  // date again after a failure repeats under the same id, which the backend takes as one request.
  // A field that changes the request must be part of that list.
  const once = useRetryId();
  const send = useAction(
    () =>
      once([values.supplier, items, values.neededBy], (id) =>
        createMaterialRequest({
          id,
          projectId,
          supplierUserId: values.supplier,
          supplierName: suppliers.find(({ key }) => key === values.supplier)?.label || null,
          items,
          neededBy: values.neededBy || null,
        }),
      ),
    {
      // Gives false when all is well, else the title and text of the message.
      check: () => items.length === 0 && ['No items', 'Add or auto-fill material items.'],
      confirm: askAboutLeftOut(material, 'request', 'Iske bina bhejein'),
      failed: 'Could not send',
      // Runs once the request went through. Supplier and date are cleared here because close
      // leaves them alone.
      after: () => {
        reset('supplier', 'neededBy');
        close();
      },
    },
  );

  // This return has to stay below the hooks, which must run in the same order whether the form is
  // folded or not. It also keeps the form's state alive while folded.
  if (!open)
    return <PrimaryButton label="New material request" icon="add" onPress={() => setOpen(true)} />;
  return (
    <Card>
      <CardTitle>New material request</CardTitle>
      <Loaded query={data} loading={<Spinner />}>
        {({ nodes }) => (
          <>
            <Works
              nodes={toldApart(nodes.filter(({ work_key }) => work_key))}
              onChoose={fillFrom}
            />
            <Choice
              label="Supplier"
              options={suppliers}
              hint={
                suppliers.length
                  ? undefined
                  : 'No supplier on this project — invite one from Members.'
              }
              {...field('supplier')}
            />
          </>
        )}
      </Loaded>
      <Inline>
        <Stack style={{ flex: 2 }}>
          <TextField placeholder="Material" maxLength={200} {...field('material')} />
        </Stack>
        <NumberField grow placeholder="Qty" onSubmitEditing={addItem} {...field('qty')} />
        <IconButton filled icon="add" label="Add item" onPress={addItem} />
      </Inline>
      {items.length > 0 && (
        <Panel>
          <Txt>{itemsLine(items)}</Txt>
        </Panel>
      )}
      <DatePickerField placeholder="Needed by — date chunein" {...field('neededBy')} />
      <Buttons>
        <GhostButton label="Cancel" tone="neutral" disabled={send.busy} onPress={close} />
        <PrimaryButton label="Send request" action={send} />
      </Buttons>
    </Card>
  );
}

function Works({ nodes, onChoose }: { nodes: WbsNode[]; onChoose: (node: WbsNode) => void }) {
  // Without this, a project that has no suitable work items would show a label above an empty
  // list.
  if (nodes.length === 0) return null;
  return (
    <Field label="Auto-fill from a work item">
      <ScrollView
        nestedScrollEnabled
        persistentScrollbar
        keyboardShouldPersistTaps="handled"
        style={{ maxHeight: WORKS_HEIGHT }}
      >
        <Inline wrap style={{ rowGap: 0 }}>
          {nodes.map((node) => (
            <Chip
              key={node.id}
              label={`${node.name} (${formatQty(node.total_qty, node.qty_unit)})`}
              onPress={() => onChoose(node)}
            />
          ))}
        </Inline>
      </ScrollView>
    </Field>
  );
}
