/*
 * Provides the parts that request lists share: the thread state of a screen, the card of one
 * request and the choice of a consultant. A screen calls `useThreads` once and passes the result
 * to each card, so the cards agree on which thread is open. Opening a card sets the open id, which
 * selects the query for the replies; sending goes back through the same object with the card's own
 * id.
 */
import { type ReactNode, useState } from 'react';
import { joined } from '#/i18n/words';
import { type Query, useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { useRetryId } from '#/shell/data/useRetryId';
import { memberOptions, type ProjectMember } from '#/shell/session/projects';
import {
  type Bound,
  Card,
  Choice,
  Field,
  Fold,
  IconLine,
  Loaded,
  optionsOf,
  type Reply,
  Row,
  Spinner,
  StatusBadge,
  Thread,
  Txt,
  useForm,
} from '#/ui/kit';
import type { RequestStatus, RevisionRequest } from './requests';

/**
 * Label first, tone second. `as const` keeps the literal types, so a lookup by status gives a tone
 * and not just a string.
 */
const STATUS = {
  open: ['Open', 'warning'],
  in_progress: ['In Progress', 'secondary'],
  delivered: ['Delivered', 'success'],
  closed: ['Closed', 'neutral'],
} as const;
const STATUSES = optionsOf(STATUS, (status) => STATUS[status][0]);

/** A screen's one open thread, and the reply that is being typed to each request. */
export function useThreads(
  followupsOf: (request: string) => Query<Reply[]>,
  addFollowup: (request: string, body: string, id: string) => Promise<unknown>,
) {
  // One id for the whole screen, so opening a thread closes the one before it; null means that all
  // are folded.
  const [openId, setOpenId] = useState<string | null>(null);
  // Keyed by request id, so a half-typed reply survives folding its card or opening another one.
  const replies = useForm<Record<string, string>>({});
  // Each thread is a query of its own, so a slow answer never shows under another request.
  const followups = useData({ replies: openId ? followupsOf(openId) : false });
  const once = useRetryId();
  // The request is passed in by the card and not read from `openId`, which may have changed by the
  // time the answer arrives. For the same reason only that request's text is reset.
  const send = useAction(
    (request: string, body: string) =>
      once([request, body], (id) => addFollowup(request, body, id)),
    { failed: 'Could not send', after: (_, request) => replies.reset(request) },
  );
  return { openId, setOpenId, replies, followups, send };
}

/** A request to a consultant; a tap opens its thread. */
export function RequestCard(props: {
  /**
   * `node_name` is optional, so requests that belong to no work item fit the same card.
   */
  request: RevisionRequest & { node_name?: string | null };
  /**
   * Comes from the parent: a card that called the hook itself would have its own open id, and
   * several threads could be open at once.
   */
  threads: ReturnType<typeof useThreads>;
  onStatus: (status: RequestStatus) => void;
  /**
   * Disables the status choice while a change is under way.
   */
  changing: boolean;
  /** Stands between the question and the replies. */
  answer?: ReactNode;
  /** Stands last. */
  children?: ReactNode;
}) {
  const { id, title, message, status, node_name, consultant_name, raiser_name } = props.request;
  const { openId, setOpenId, replies: typed, followups, send } = props.threads;
  // The text typed for this request alone; it is trimmed only when sent.
  const reply = typed.field(id);
  const people = [
    consultant_name ? `→ ${consultant_name}` : 'unassigned',
    raiser_name && `by ${raiser_name}`,
  ];
  const about = joined(node_name, ...people);
  // `about` appears once: beside the icon when there is a `node_name`, otherwise as the row's meta
  // text.
  const head = (
    <Row
      title={title}
      meta={!node_name && about}
      end={<StatusBadge status={status} table={STATUS} />}
    >
      {node_name ? <IconLine icon="grid_view" text={about} /> : null}
    </Row>
  );
  return (
    <Card>
      <Fold head={head} open={openId === id} onToggle={(open) => setOpenId(open ? id : null)}>
        {message ? <Txt>{message}</Txt> : null}
        {props.answer}
        <Loaded query={followups} loading={<Spinner />}>
          {({ replies = [] }) => (
            <Thread
              replies={replies}
              {...reply}
              send={{ busy: send.busy, run: () => send.run(id, reply.value.trim()) }}
            />
          )}
        </Loaded>
        <Choice
          options={STATUSES}
          value={STATUSES.find(({ key }) => key === status)?.key}
          onChange={props.onStatus}
          toneOf={(key) => STATUS[key][1]}
          disabled={props.changing}
        />
        {props.children}
      </Fold>
    </Card>
  );
}

export function ConsultantChoice({
  members,
  ...chosen
}: Bound<string | null> & { members: readonly ProjectMember[] }) {
  // Only members who are consultants can be chosen. With none, a hint takes the place of an empty
  // choice.
  const options = memberOptions(members, 'consultant');
  return (
    <Field label="Send to consultant">
      {options.length > 0 ? (
        <Choice options={options} {...chosen} />
      ) : (
        <Txt kind="muted">No consultant on this project yet — invite one from Members.</Txt>
      )}
    </Field>
  );
}
