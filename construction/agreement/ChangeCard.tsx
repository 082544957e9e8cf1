/*
 * Shows where a change request on the agreement stands and lets the two sides act on it.
 * ChangeCard loads the project's requests and picks the pending one: with none it offers Ask on a
 * locked agreement, otherwise the side that asked gets Wait and the other gets Answer. Ask, Wait
 * and Answer each send their call through useAction, with agreementErr to word the failures.
 */
import { useProject } from '#/construction/useProject';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import {
  Buttons,
  Card,
  CardTitle,
  FormSheet,
  GhostButton,
  PrimaryButton,
  TextField,
  Txt,
  useForm,
} from '#/ui/kit';
import {
  type AgreementChange,
  agreementChangesOf,
  cancelAgreementChange,
  decideAgreementChange,
  requestAgreementChange,
} from './changes';
import { agreementErr, dayAndTime } from './wording';

/** A locked agreement changes only when one side asks and the other approves. */
export function ChangeCard({ locked }: { locked: boolean }) {
  const { id, role } = useProject();
  const { data, error } = useData({ changes: agreementChangesOf(id) });
  // At most one request is pending, so the first match is the one to show; those already decided
  // or cancelled are passed over.
  const request = data?.changes.find(({ status }) => status === 'pending');
  // While the list is still loading nothing shows, so Ask doesn't flash up before a pending
  // request is known. If loading failed, a locked agreement still offers Ask.
  if (!request) return locked && (data || error) ? <Ask /> : null;
  // The card shows for a pending request whatever `locked` says. Answer is keyed by the request's
  // id, so a half-written note is dropped when another request takes its place.
  return (
    <Card>
      <CardTitle>
        {request.kind === 'delete' ? '⚠ Agreement delete request' : 'Agreement edit request'}
      </CardTitle>
      {request.reason ? <Txt>{`Wajah: ${request.reason}`}</Txt> : null}
      <Txt kind="muted">{`Bheji gayi: ${dayAndTime(request.created_at)}`}</Txt>
      {request.requested_role === role ? (
        <Wait request={request} />
      ) : (
        <Answer key={request.id} request={request} />
      )}
    </Card>
  );
}

/**
 * Serves both as the button labels and as the title of the sheet that the button opens.
 */
const ASK_LABEL = { edit: 'Edit ki request', delete: 'Delete ki request' };

/**
 * Offers an edit or a delete request; pressing either button opens one shared sheet for the
 * reason.
 */
function Ask() {
  const { id, role } = useProject();
  // `kind` doubles as the open state of the sheet: null means closed, so no separate flag can
  // disagree with it.
  const { values, field, set, reset } = useForm<{ kind: 'edit' | 'delete' | null; reason: string }>(
    { kind: null, reason: '' },
  );
  const { kind, reason } = values;
  // With no kind chosen nothing is sent. A reason of blanks only is trimmed to '' and goes as
  // null.
  const submitChangeRequest = useAction(
    async () => kind && requestAgreementChange(id, kind, reason.trim() || null),
    {
      failed: 'Request nahi gayi',
      explain: agreementErr,
      // Puts `kind` back to null, which closes the sheet and clears the reason for the next
      // request.
      after: () => reset(),
      done: 'Request bhej di gayi — dusri party ke approval ka intezar.',
    },
  );
  return (
    <Card>
      <Txt>
        {role === 'builder'
          ? '🔒 Client ne accept kar liya hai — badlav ke liye request bhejein'
          : '🔒 Agreement accepted hai — badlav chahiye to request bhejein (aapke approval ke bina builder bhi kuch nahi badal sakta)'}
      </Txt>
      <Buttons>
        <GhostButton label={ASK_LABEL.edit} onPress={() => set({ kind: 'edit' })} />
        <GhostButton
          label={ASK_LABEL.delete}
          tone="neutral"
          onPress={() => set({ kind: 'delete' })}
        />
      </Buttons>
      <FormSheet
        title={ASK_LABEL[kind ?? 'edit']}
        visible={!!kind}
        saveLabel="Request bhejo"
        action={submitChangeRequest}
        onClose={() => reset()}
      >
        <Txt kind="muted">
          Wajah likhein — dusri party ko notification jayegi. Unke approval ke bina agreement me
          kuch nahi badlega.
        </Txt>
        <TextField multiline placeholder="Wajah (optional)…" {...field('reason')} />
      </FormSheet>
    </Card>
  );
}

function Wait({ request }: { request: AgreementChange }) {
  // Withdrawing is confirmed first, since it takes back a request the other side may be about to
  // answer.
  const cancel = useAction(() => cancelAgreementChange(request.id), {
    confirm: {
      title: 'Request cancel karein?',
      message: 'Aapki pending request wapas le li jayegi.',
      cancel: 'Nahi',
      label: 'Cancel karo',
      danger: true,
    },
    failed: 'Cancel nahi hua',
    explain: agreementErr,
  });
  return (
    <>
      <Txt tone="warning">Request bheji gayi — dusri party ke approval ka intezar</Txt>
      <GhostButton label="Request cancel karein" tone="neutral" action={cancel} />
    </>
  );
}

/**
 * Lets the other side approve after a confirmation, or reject through a sheet with an optional
 * note.
 */
function Answer({ request }: { request: AgreementChange }) {
  // Approving a delete has heavier results than approving an edit, so this picks the danger
  // styling and the wording of both the question and the closing message.
  const deletes = request.kind === 'delete';
  const asker = request.requested_role === 'builder' ? 'Builder' : 'Client';
  // `rejecting` opens the sheet; setting it sends nothing until the sheet is saved.
  const { values, field, set, reset } = useForm({ rejecting: false, note: '' });
  const approveChange = useAction(() => decideAgreementChange(request.id, true), {
    sum: {
      op: '+',
      title: 'Approve confirm karein',
      label: 'Approve',
      danger: deletes,
      message: deletes
        ? 'Approve karne par agreement draft me chala jayega aur accepted cost/material proposals withdraw ho jayenge.'
        : 'Approve karne par agreement unlock ho jayega — builder badlav karke naya proposal bhejega, aapke accept par dobara lock hoga.',
    },
    failed: 'Approve nahi hua',
    explain: agreementErr,
    done: deletes
      ? 'Delete request approve ho gayi — agreement draft me chala gaya.'
      : 'Edit request approve ho gayi — agreement unlock ho gaya.',
  });
  // A blank note becomes undefined here, and decideAgreementChange turns that into null for the
  // call.
  const rejectChangeReq = useAction(
    () => decideAgreementChange(request.id, false, values.note.trim() || undefined),
    {
      failed: 'Reject nahi hua',
      explain: agreementErr,
      // Resetting closes the sheet as well, because `rejecting` returns to false.
      after: () => reset(),
      done: 'Request reject kar di gayi.',
    },
  );
  return (
    <>
      <Txt>
        {`${asker} ne accepted agreement ${request.kind} karne ki permission maangi hai. Aapke approval ke bina kuch nahi badlega.`}
      </Txt>
      <Buttons>
        <GhostButton
          label="Reject"
          tone="neutral"
          disabled={approveChange.busy}
          onPress={() => set({ rejecting: true })}
        />
        <PrimaryButton label="Approve" action={approveChange} />
      </Buttons>
      <FormSheet
        title="Request reject karein"
        visible={values.rejecting}
        saveLabel="Reject karo"
        action={rejectChangeReq}
        onClose={() => reset()}
      >
        <Txt kind="muted">Chaahein to note likhein — requester ko dikhega.</Txt>
        <TextField multiline placeholder="Note (optional)…" {...field('note')} />
      </FormSheet>
    </>
  );
}
