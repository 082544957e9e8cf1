/*
 * Lets the site team ask consultants for work specs, and lets consultants deliver them. The list
 * of requests is shared by both sides; the request form on top is for the team, the delivery modal
 * for the consultant. A delivered spec is shown as the answer on its request's card.
 */
import { Stack } from 'expo-router';
import { useState } from 'react';
import { DeliverModal } from '#/construction/drawings/DeliverModal';
import { ConsultantChoice, RequestCard, useThreads } from '#/construction/drawings/RequestCard';
import {
  addSpecFollowup,
  type DeliveredSpec,
  raiseWorkSpec,
  respondWorkSpec,
  specFollowupsOf,
  type WorkSpecRequest,
  workSpecsOf,
} from '#/construction/drawings/requests';
import { toldApart } from '#/construction/plan/stages';
import { type WbsNode, wbsOf } from '#/construction/plan/wbs';
import { useProject } from '#/construction/useProject';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { useRetryId } from '#/shell/data/useRetryId';
import { humanError, textOf } from '#/shell/errors/humanError';
import { membersOf, type ProjectMember, SITE_TEAM } from '#/shell/session/projects';
import {
  Card,
  Choice,
  GhostButton,
  ListScreen,
  Notice,
  PrimaryButton,
  SectionTitle,
  ShowMore,
  TextField,
  useForm,
} from '#/ui/kit';

export default function SpecsScreen() {
  const { id, has } = useProject();
  const asks = has(...SITE_TEAM);
  const delivers = has('consultant');
  // For those who can't ask, `false` stands in place of the members and the work plan, so these
  // aren't requested. The header leaves the form out unless both are there.
  const data = useData({
    requests: workSpecsOf(id),
    members: asks && membersOf(id),
    nodes: asks && wbsOf(id),
  });
  // One set of threads serves all the cards.
  const threads = useThreads(specFollowupsOf, addSpecFollowup);
  const [opened, setDelivering] = useState<WorkSpecRequest | null>(null);
  // The modal gets the request as it stands in the latest list, found by id, and not the copy from
  // the moment it was opened. That copy is the fallback if a reload no longer lists it. With
  // nothing opened the result is null and no modal shows.
  const delivering = data.data?.requests.rows.find(({ id }) => id === opened?.id) ?? opened;
  const respond = useAction(respondWorkSpec, {
    failed: 'Could not update',
    // This one refusal is told apart by its text and gets its own sentence; all other errors go
    // through the usual wording.
    explain: (error) =>
      textOf(error).includes('no spec yet')
        ? 'The consultant has not delivered a spec yet.'
        : humanError(error),
  });
  // When a consultant sets a request to "delivered", the modal opens, because a delivery needs its
  // content. Other changes of status are sent directly. `respond` is shared, so while one change
  // runs, every card is told so.
  return (
    <ListScreen
      data={data}
      header={({ members, nodes }) => (
        <>
          {members && nodes ? <RequestSpec projectId={id} members={members} nodes={nodes} /> : null}
          <SectionTitle title={delivers ? 'Specs assigned to me' : 'Work specs'} />
        </>
      )}
      rows={({ requests }) => requests.rows}
      footer={({ requests }) => <ShowMore of={requests} />}
      row={(request) => (
        <RequestCard
          request={request}
          threads={threads}
          changing={respond.busy}
          onStatus={(status) =>
            delivers && status === 'delivered'
              ? setDelivering(request)
              : respond.run(request.id, status)
          }
          answer={request.spec_snapshot && <Spec {...request.spec_snapshot} />}
        >
          {delivers ? (
            <GhostButton
              label="Deliver / update spec"
              icon="checklist"
              onPress={() => setDelivering(request)}
            />
          ) : null}
        </RequestCard>
      )}
      empty="No work specs yet."
    >
      <Stack.Screen options={{ title: 'Work specs' }} />
      {delivering ? (
        <DeliverModal request={delivering} onClose={() => setDelivering(null)} />
      ) : null}
    </ListScreen>
  );
}

function Spec({ summary, items }: DeliveredSpec) {
  // A missing summary is filtered out, so it leaves no blank line: an empty summary with the items
  // "M25" and "Cover" gives two bullet lines.
  const lines = [summary, ...items.map((item) => `• ${item}`)].filter(Boolean);
  return <Notice tone="success" icon="checklist" title="Delivered spec" text={lines.join('\n')} />;
}

/**
 * The form's values as typed; null means that no work item or no consultant is chosen, and is sent
 * as such.
 */
type Asked = { title: string; message: string; node: string | null; consultant: string | null };

function RequestSpec(props: { projectId: string; members: ProjectMember[]; nodes: WbsNode[] }) {
  const { projectId, members, nodes } = props;
  const { values, field, reset } = useForm<Asked>({
    title: '',
    message: '',
    node: null,
    consultant: null,
  });
  const once = useRetryId();
  // The request's id comes from `once`, with the form's values as the key. Text is trimmed on
  // sending, and a message of blanks alone goes as null.
  const raise = useAction(
    () =>
      once(values, (id) =>
        raiseWorkSpec({
          id,
          projectId,
          title: values.title.trim(),
          message: values.message.trim() || null,
          wbsNodeId: values.node,
          consultantUserId: values.consultant,
        }),
      ),
    {
      // Gives `false` when all is well, else the title and text of the complaint. A title of
      // spaces counts as missing.
      check: () => !values.title.trim() && ['Missing', 'Enter what to specify.'],
      failed: 'Could not raise',
      // Empties the form for the next request; after a failure the typed text stays.
      after: () => reset(),
    },
  );
  // The choice of a work item is left out when the plan has none. `toldApart` supplies the names
  // shown as options.
  return (
    <>
      <SectionTitle title="Request a work spec" />
      <Card>
        <TextField
          placeholder="What to specify? (e.g. RCC M25 mix + cover)"
          maxLength={200}
          {...field('title')}
        />
        <TextField
          placeholder="Details / question for the consultant…"
          multiline
          {...field('message')}
        />
        {nodes.length > 0 ? (
          <Choice
            label="For which work item (optional)"
            scroll
            clearable
            options={toldApart(nodes).map(({ id, name }) => ({ key: id, label: name }))}
            {...field('node')}
          />
        ) : null}
        <ConsultantChoice members={members} {...field('consultant')} />
        <PrimaryButton label="Request spec" action={raise} />
      </Card>
    </>
  );
}
