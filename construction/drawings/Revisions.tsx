/*
 * Lists a project's revision requests as cards and, when members are given, puts the form for a
 * new one above them. The list owns the thread state and the status action and hands both to the
 * cards, while the form keeps its own fields. The requests come in as props, so this code does not
 * load them itself.
 */
import { useAction } from '#/shell/data/useAction';
import { useRetryId } from '#/shell/data/useRetryId';
import type { ProjectMember } from '#/shell/session/projects';
import { Card, EmptyState, PrimaryButton, SectionTitle, TextField, useForm } from '#/ui/kit';
import { ConsultantChoice, RequestCard, useThreads } from './RequestCard';
import {
  addRevisionFollowup,
  type RevisionRequest,
  raiseRevision,
  respondRevision,
  revisionFollowupsOf,
} from './requests';

/** The revision requests of a project; with `members`, also the form that raises one. */
export function Revisions(props: {
  projectId: string;
  requests: RevisionRequest[];
  /**
   * Leaving this out hides the form; an empty array still shows it, with the hint that there is no
   * consultant yet.
   */
  members?: ProjectMember[];
}) {
  const { projectId, requests, members } = props;
  // Called here and not in the cards, so that the whole list has one open thread.
  const threads = useThreads(revisionFollowupsOf, addRevisionFollowup);
  // One action serves all the cards, so a status change on one disables the choice on the others
  // until it ends.
  const respond = useAction(respondRevision, { failed: 'Could not update' });
  return (
    <>
      <SectionTitle title="Revision requests" />
      {members ? <RaiseRevision projectId={projectId} members={members} /> : null}
      {requests.length === 0 ? <EmptyState text="No revision requests." /> : null}
      {requests.map((request) => (
        <RequestCard
          key={request.id}
          request={request}
          threads={threads}
          changing={respond.busy}
          onStatus={(status) => respond.run(request.id, status)}
        />
      ))}
    </>
  );
}

function RaiseRevision({ projectId, members }: { projectId: string; members: ProjectMember[] }) {
  const { values, field, reset } = useForm<{
    title: string;
    message: string;
    /**
     * Null until somebody is chosen. The check does not ask for it, so a request can be raised
     * unassigned.
     */
    consultant: string | null;
  }>({ title: '', message: '', consultant: null });
  const once = useRetryId();
  const raise = useAction(
    () =>
      once(values, (id) =>
        raiseRevision({
          id,
          projectId,
          title: values.title.trim(),
          message: values.message.trim() || null,
          consultantUserId: values.consultant,
        }),
      ),
    {
      // Gives false when the title is filled in, otherwise the heading and text of the message.
      // Spaces alone count as missing.
      check: () => !values.title.trim() && ['Missing', 'Enter what needs revising.'],
      failed: 'Could not raise',
      // Wrapped so that the action's result is not passed on to `reset`, which takes a field's
      // name, as the replies in `useThreads` show.
      after: () => reset(),
    },
  );
  return (
    <Card>
      <TextField placeholder="What needs revision?" maxLength={200} {...field('title')} />
      <TextField placeholder="Details for the consultant…" multiline {...field('message')} />
      <ConsultantChoice members={members} {...field('consultant')} />
      <PrimaryButton label="Raise revision" action={raise} />
    </Card>
  );
}
