/*
 * Takes down what a delivery brought, line by line, beside what was ordered and what the challan
 * says. Typed quantities suggest the result, which the user can still change before saving. Saving
 * asks first if the stock would miss the goods, then uploads the photo and records the receipt as
 * one step of the stepper. The form itself is created by useReceiptForm in the parent and handed
 * in, so it outlives this box.
 */
import { stockLabel } from '#/construction/materials/stockKey';
import { Alert } from '#/platform/alert';
import { choosePhoto } from '#/platform/photo';
import { newId } from '#/platform/random';
import type { Runner } from '#/shell/data/useAction';
import { useRetryId } from '#/shell/data/useRetryId';
import { useAuth } from '#/shell/session/session';
import {
  Choice,
  GhostButton,
  Notice,
  NumberField,
  PrimaryButton,
  Stack,
  Table,
  type TableColumn,
  TextField,
  Txt,
  useForm,
} from '#/ui/kit';
import { askToConfirm } from '#/ui/questions';
import {
  isShort,
  missesStock,
  type ReceiptRow,
  receiptLines,
  receiptRows,
  resultOf,
} from './receipt';
import {
  type MaterialRequestItem,
  type ReceiptResult,
  recordReceipt,
  uploadReceiptPhoto,
} from './requests';

/** Runs the steps of one request, one at a time. */
export type Stepper = Runner<[step: () => Promise<unknown>]>;

type Typed = {
  challanNo: string;
  rows: ReceiptRow[];
  result: ReceiptResult;
  note: string;
  photo: string | null;
};

const RESULTS = [
  { key: 'received', label: 'Received' },
  { key: 'partial', label: 'Partial' },
  { key: 'rejected', label: 'Rejected' },
] as const;

const NO_QUANTITY = {
  title: '“Aaya” qty khaali hai',
  message: 'Bina qty ke is receipt se stock me kuch add nahi hoga.',
  label: 'Phir bhi save karein',
};

/**
 * Rows start from the items as they are on the first render. The retry id is kept beside the form
 * because both must survive together: a receipt sent again after a failure has to carry the id of
 * the first try.
 */
export function useReceiptForm(items: readonly MaterialRequestItem[]) {
  const once = useRetryId(() => newId('rcpt'));
  const form = useForm<Typed>({
    challanNo: '',
    rows: receiptRows(items),
    result: 'received',
    note: '',
    photo: null,
  });
  return { ...form, once };
}

/**
 * An untouched cell is not marked. isShort alone would count it as 0 and turn each ordered line
 * red before anything is typed; a typed "0" against 50 is marked.
 */
const markedShort = (row: ReceiptRow) => row.received !== '' && isShort(row);

/** Records a delivery against its order and its challan. */
export function ReceiptBox(props: {
  requestId: string;
  form: ReturnType<typeof useReceiptForm>;
  stepper: Stepper;
}) {
  const { requestId, form, stepper } = props;
  const { values, field, set } = form;
  const { rows, result, photo } = values;
  const { userId } = useAuth();

  const cell = (title: string, name: 'challan' | 'received'): TableColumn<ReceiptRow> => ({
    title,
    width: 72,
    flex: 0.4,
    // The label carries the material, since the same two titles repeat in each row.
    cell: (row) => (
      <NumberField
        aria-label={`${title}: ${row.material}`}
        placeholder="0"
        invalid={name === 'received' && markedShort(row)}
        style={{ paddingHorizontal: 8 }}
        value={row[name]}
        onChange={(typed) => {
          // The row is found by identity, not by name, so two lines of the same material stay
          // apart. Unedited rows must therefore keep their objects.
          const edited = rows.map((one) => (one === row ? { ...row, [name]: typed } : one));
          // Each edit works the result out anew and replaces one chosen by hand; while no arrival
          // is typed, the chosen one stays. With 50 ordered, typing "5" gives partial and "50"
          // received.
          set({ rows: edited, result: resultOf(edited) ?? result });
        }}
      />
    ),
  });
  const columns: TableColumn<ReceiptRow>[] = [
    {
      title: 'Material',
      cell: stockLabel,
      width: 84,
      tone: (row) => (markedShort(row) ? 'error' : undefined),
    },
    { title: 'Order', cell: ({ ordered }) => ordered || '—', number: true },
    cell('Challan', 'challan'),
    cell('Aaya', 'received'),
  ];

  async function takePhoto() {
    // Nothing chosen leaves an earlier photo in place.
    const taken = await choosePhoto(true);
    if (taken) set({ photo: taken });
  }

  async function save() {
    // Asked before the stepper starts, so declining leaves the form as it is and nothing is sent.
    if (missesStock(rows, result) && !(await askToConfirm(NO_QUANTITY))) return;
    // Declared outside the step because the check after saving needs to know whether the upload
    // worked.
    let photoUri: string | null = null;
    const saved = await stepper.run(() =>
      form.once(values, async (id) => {
        // The upload comes first, as the receipt stores its reference. A failed one gives null and
        // does not hold back the receipt: the goods matter more to the stock than their picture.
        photoUri = photo && userId ? await uploadReceiptPhoto(userId, id, photo) : null;
        await recordReceipt({
          id,
          requestId,
          result,
          photoUri,
          items: receiptLines(rows),
          note: values.note.trim() || null,
          challanNo: values.challanNo.trim() || null,
        });
      }),
    );
    // After a failure all that was typed stays for another try.
    if (!saved) return;
    form.reset();
    // photo is still the value of this render, so the reset above does not hide that one had been
    // attached.
    if (photo && !photoUri)
      Alert.alert('Photo upload nahi hui', 'Receipt bina photo ke save ho gayi.');
  }

  return (
    <Stack>
      <Txt kind="strong">Record receipt — order vs challan vs aaya</Txt>
      <TextField placeholder="Challan / bilty no (optional)" {...field('challanNo')} />
      {rows.length > 0 && <Table columns={columns} rows={rows} />}
      <Choice options={RESULTS} {...field('result')} />
      <TextField placeholder="Condition note (optional)" {...field('note')} />
      <GhostButton
        label={photo ? 'Photo attached' : 'Add photo'}
        icon={photo ? 'check_circle' : 'photo_camera'}
        tone={photo ? 'success' : 'neutral'}
        onPress={takePhoto}
      />
      <PrimaryButton label="Save receipt" loading={stepper.busy} onPress={save} />
      <Notice
        tone="success"
        icon="check_circle"
        text="“Aaya” qty site stock me auto-add ho jayegi (DPR → Material)."
      />
    </Stack>
  );
}
