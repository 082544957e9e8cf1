/*
 * Lists the issues of a piece of work, lets the site team resolve the open ones, and offers a form
 * to raise another. WorkIssues splits what it is given into open and resolved, and each open issue
 * becomes an OpenIssue with its own resolve action. RaiseIssue stands apart from the list and
 * needs only to know which entry or segment the issue belongs to.
 */
import { useProject } from '#/construction/useProject';
import { prettyDate } from '#/i18n/days';
import { joined } from '#/i18n/words';
import { resolveInDocument } from '#/qualitydocs/sync/resolveInDocument';
import { useAction } from '#/shell/data/useAction';
import { useRetryId } from '#/shell/data/useRetryId';
import { SITE_TEAM } from '#/shell/session/projects';
import {
  Badge,
  Card,
  CardTitle,
  GhostButton,
  Icon,
  Inline,
  PrimaryButton,
  Rows,
  SectionTitle,
  Stack,
  TextField,
  Txt,
  tones,
  useForm,
} from '#/ui/kit';
import { edged } from './CheckCard';
import { raiseIssue, resolveWorkIssue, type WorkIssue } from './issues';

/** The issues of one piece of work: the open ones first. */
export function WorkIssues({ issues }: { issues: readonly WorkIssue[] }) {
  // Filtering keeps the order within each group, so issues from listWorkIssues stay newest first
  // among the open and again among the resolved.
  const open = issues.filter(({ status }) => status === 'open');
  const resolved = issues.filter(({ status }) => status === 'resolved');
  return (
    <>
      <SectionTitle title={joined('Issues', open.length > 0 && `${open.length} open`)} />
      {issues.length === 0 && <Txt kind="muted">Koi issue nahi — sab theek chal raha hai. 👍</Txt>}
      {open.map((issue) => (
        <OpenIssue key={issue.id} issue={issue} />
      ))}
      {resolved.length > 0 && (
        <Card>
          <Rows>
            {resolved.map(({ id, title, resolved_name, resolution }) => (
              <Inline key={id}>
                <Icon name="check_circle" size={20} color={tones.success.strong} />
                <Stack grow gap="xs">
                  <Txt kind="small" tone="success">
                    {title}
                  </Txt>
                  <Txt kind="muted">
                    {joined(
                      resolved_name ? `resolved by ${resolved_name}` : 'resolved',
                      resolution,
                    )}
                  </Txt>
                </Stack>
              </Inline>
            ))}
          </Rows>
        </Card>
      )}
    </>
  );
}

function OpenIssue({ issue }: { issue: WorkIssue }) {
  const { id, project, has } = useProject();
  // Only issues with source 'quality' have a second step, in the quality document. That document
  // is looked up by the project's quality_project_id, or by the project's own id when that is
  // missing or empty.
  const resolve = useAction(
    async () => {
      // The project's record goes first and is awaited: if this call fails, the document is not
      // touched and the issue stays open in both.
      await resolveWorkIssue(issue.id);
      if (issue.source === 'quality')
        await resolveInDocument(project?.quality_project_id || id, issue);
    },
    {
      confirm: { title: 'Issue resolve?', message: issue.title, label: 'Resolve' },
      failed: 'Could not resolve',
    },
  );
  const raised = joined(prettyDate(issue.raised_on), issue.raiser_name);
  return (
    <Card style={edged('warning')}>
      <Inline>
        <Icon name="warning" size={20} color={tones.warning.strong} />
        <Txt kind="strong" grow>
          {issue.title}
        </Txt>
        <Badge
          tone="warning"
          label={issue.source === 'quality' ? 'Quality check' : (issue.raiser_role ?? 'member')}
        />
      </Inline>
      {issue.detail ? <Txt>{issue.detail}</Txt> : null}
      <Txt kind="muted">{issue.raiser_role ? `${raised} (${issue.raiser_role})` : raised}</Txt>
      {has(...SITE_TEAM) && <GhostButton label="Mark resolved" tone="success" action={resolve} />}
    </Card>
  );
}

/**
 * The work is spread into the raiseIssue call, which turns missing fields into null, so an issue
 * can belong to an entry, a segment, both or neither.
 */
export function RaiseIssue(work: { workLogId?: string; segmentRef?: string }) {
  const { id: projectId } = useProject();
  const { values, field, reset } = useForm({ title: '', detail: '' });
  // Both the check and the call use this trimmed title: three spaces become an empty string and
  // count as no title.
  const title = values.title.trim();
  // Supplies the id that raiseIssue sends along as p_id, so the id is known before the backend
  // answers.
  const once = useRetryId();
  const raise = useAction(
    () =>
      once(values, (id) =>
        raiseIssue({ id, projectId, title, detail: values.detail.trim() || null, ...work }),
      ),
    {
      // Gives false when there is a title, otherwise the heading and text of the message to show.
      check: () => !title && ['Issue', 'Kya problem hai — likhiye.'],
      failed: 'Could not raise',
      after: () => reset(),
      done: 'Issue record ho gaya — builder, client aur site team ko update chala gaya.',
    },
  );
  // The fields cap the title at 200 characters and the detail at 2000. A detail of nothing but
  // spaces is sent as null.
  return (
    <Card>
      <CardTitle>Issue uthayein</CardTitle>
      <Txt kind="muted">
        Kuch galat dikha? Likhiye — builder, client aur site team sabko update jayega.
      </Txt>
      <TextField
        placeholder="Kya problem hai (e.g. Curing nahi ho rahi)"
        maxLength={200}
        {...field('title')}
      />
      <TextField placeholder="Detail (optional)" multiline maxLength={2000} {...field('detail')} />
      <PrimaryButton label="Raise issue" action={raise} />
    </Card>
  );
}
