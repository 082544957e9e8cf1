/*
 * Presents a computed draft and sends it to the client as a bill. The draft's net decides whether
 * there is anything to open; lines, note and send button appear once the user opens it. After
 * sending, the backend's answer and not the draft supplies the bill number and the net that the
 * messages name.
 */
import { useState } from 'react';
import { useNoClient } from '#/construction/agreement/useNoClient';
import { agreementErr } from '#/construction/agreement/wording';
import { useProject } from '#/construction/useProject';
import { Alert } from '#/platform/alert';
import { useAction } from '#/shell/data/useAction';
import { useRetryId } from '#/shell/data/useRetryId';
import {
  Badge,
  Card,
  CardTitle,
  GhostButton,
  Inline,
  Panel,
  PrimaryButton,
  TextField,
  Txt,
} from '#/ui/kit';
import { BillLines } from './BillLines';
import { BILL_PATTERN_LABEL, type BillDraft, type BillPattern, createBill } from './bills';
import { isPayable } from './draft';

/** The builder's card: the bill that the recorded work supports. */
export function NewBill({ pattern, draft }: { pattern: BillPattern; draft: BillDraft }) {
  const { id: projectId, money } = useProject();
  const [shown, setShown] = useState(false);
  const [note, setNote] = useState('');
  // A net of 0.6 is not payable, a net of 1 is. A negative net, where earlier bills claimed more
  // than the work is worth now, isn't either.
  const payable = isPayable(draft.net);
  const { stillNoClient } = useNoClient();

  const once = useRetryId();
  // Spreading the draft also passes its `milestoneIds`, which are to be invoiced on approval.
  // Draft and note are both handed to `once`, as together they make up what is sent.
  const send = useAction(
    () =>
      once([draft, note], (id) =>
        createBill({ ...draft, id, projectId, pattern, note: note.trim() || null }),
      ),
    {
      // Checked here as well, because the opened part stays on screen when a newer draft is no
      // longer payable.
      check: () =>
        !payable && [
          'Kuch billable nahi',
          'Pichle bill ke baad naya kaam record nahi hua — pehle DPR/quality se kaam aage badhaiye.',
        ],
      failed: 'Could not send',
      explain: agreementErr,
      // With a draft of 5000 and a bill of 4200 the alert names 4200. A gap below 1 passes without
      // a word.
      after: ({ net }) => {
        // Clears the note only while it is still the text that was sent: words typed in the
        // meantime are kept.
        setNote((typed) => (typed === note ? '' : typed));
        setShown(false);
        // The draft counts work on hold, the bill doesn't: say why the two differ.
        if (draft.net - net >= 1)
          Alert.alert(
            'Kuch kaam hold par hai',
            `Quality issue wala kaam bill mein nahi gaya. Bill ${money(net)} ka bana hai.`,
          );
      },
      // The text about a missing client goes first; the bill is reported as sent to the client
      // only when there is no such text.
      done: ({ bill_no }) =>
        stillNoClient() ??
        `RA Bill #${bill_no} client ko bhej diya — approve hote hi milestone invoice ho jayenge.`,
    },
  );

  return (
    <Card>
      <Inline between wrap>
        <CardTitle>Naya bill banayein</CardTitle>
        <Badge label={BILL_PATTERN_LABEL[pattern] ?? ''} tone="primary" />
      </Inline>
      <Txt kind="muted">
        Bill WBS ke recorded kaam se auto-banta hai — contract ke pattern ke hisaab se. Retype kuch
        nahi.
      </Txt>
      {payable ? (
        <>
          <Panel tone="primary">
            <Txt>
              {`Kaam till date ${money(draft.gross)} − pichle bills ${money(draft.prev)} = `}
              <Txt kind="strong" tone="primary">{`${money(draft.net)} payable`}</Txt>
            </Txt>
          </Panel>
          <GhostButton
            label={shown ? 'Draft chhupao' : 'Bill draft dekhein'}
            onPress={() => setShown(!shown)}
          />
        </>
      ) : (
        <Txt tone="neutral">Abhi koi nayi billable value nahi hai.</Txt>
      )}
      {shown && (
        <>
          <BillLines lines={draft.lines} />
          <TextField
            placeholder="Note (optional — e.g. 2nd RA bill, slab tak)"
            value={note}
            onChange={setNote}
          />
          <PrimaryButton label="Client ko bhejein" tone="success" action={send} />
        </>
      )}
    </Card>
  );
}
