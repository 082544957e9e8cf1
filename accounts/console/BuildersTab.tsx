/*
 * Shows an administrator the pending builder requests, a form to onboard a builder directly, and
 * the existing organizations. The search text narrows both lists but does not touch the form.
 * Approving a request and creating an organization each run through useAction, which is given the
 * failure title and what to do after success. After a creation, the token in the answer decides
 * whether an invite link is offered.
 */
import { EmailInput } from '#/accounts/profile/inputs';
import { Alert } from '#/platform/alert';
import { shareMessage } from '#/platform/links';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { useRetryId } from '#/shell/data/useRetryId';
import { approveBuilder, onboardBuilder } from '#/shell/session/organizations';
import {
  Badge,
  Card,
  ListCard,
  PrimaryButton,
  Row,
  SectionTitle,
  TextField,
  useForm,
} from '#/ui/kit';
import { type BuilderRequest, organizationsLike, ownerInvitation, requestsLike } from './builders';
import { Contact } from './Contact';

export function BuildersTab({ search }: { search: string }) {
  // Each list loads by itself: one that fails leaves the other, and the form between them.
  const asking = useData({ requests: requestsLike(search) });
  // Suspended is the one status that gets a badge; for the others, end is false and nothing is
  // drawn.
  const onboarded = useData({ organizations: organizationsLike(search) });

  return (
    <>
      <ListCard
        title="Builder requests"
        data={asking}
        rows={({ requests }) => requests}
        row={(request) => <Request request={request} />}
        empty="No pending builder requests."
      />
      <SectionTitle title="Onboard a builder directly" />
      <Onboarding />
      <ListCard
        title="Builders / organizations"
        data={onboarded}
        rows={({ organizations }) => organizations}
        row={({ name, status }) => (
          <Row
            icon="domain"
            title={name}
            end={status === 'suspended' && <Badge label="suspended" tone="error" />}
          />
        )}
        empty={
          search
            ? 'Is email se koi builder nahi mila.'
            : 'No organizations yet. Onboard your first builder above.'
        }
      />
    </>
  );
}

/**
 * One pending request. The title falls back from name to e-mail to "Builder", since either may be
 * empty.
 */
function Request({ request }: { request: BuilderRequest }) {
  const { id, full_name, email } = request;
  const approve = useAction(() => approveBuilder(id), {
    failed: 'Could not approve',
    after: () => Alert.alert('Approved', `${full_name || 'Builder'} can now create projects`),
  });
  return (
    <Row
      title={full_name || email || 'Builder'}
      end={<PrimaryButton small tone="success" label="Approve" action={approve} />}
    >
      <Contact of={request} />
    </Row>
  );
}

/**
 * Holds the form's two values itself, so typing here does not re-render the lists around it.
 */
function Onboarding() {
  const { values, field, reset } = useForm({ company: '', email: '' });
  // Trimmed once here, so the check, the call and the invitation text agree: a company of two
  // spaces becomes empty and is stopped by the check.
  const [company, email] = [values.company.trim(), values.email.trim()];
  const once = useRetryId();
  // The trimmed pair goes to once along with the call, and the id it supplies is passed on to
  // onboardBuilder.
  const create = () => once([company, email], (id) => onboardBuilder(company, email, id));
  const onboard = useAction(create, {
    check: () =>
      (!company || !email) && [
        'Missing details',
        'Enter the company name and the builder’s email.',
      ],
    failed: 'Could not onboard',
    after: ({ invitation_token }) => {
      // Clearing the form does not affect the next line: company is a constant of this render and
      // still holds the submitted name.
      reset();
      tellCreated(company, invitation_token);
    },
  });
  return (
    <Card>
      <TextField
        label="Company / builder name"
        placeholder="e.g. Sharma Constructions"
        autoCapitalize="words"
        maxLength={120}
        {...field('company')}
      />
      <EmailInput label="Builder’s email" placeholder="builder@example.com" {...field('email')} />
      <PrimaryButton label="Create organization" action={onboard} />
    </Card>
  );
}

/**
 * A null token means there is nothing to share, because the owner already has an account.
 * Otherwise the link is offered here, built from the token just returned.
 */
function tellCreated(company: string, token: string | null) {
  const title = 'Organization created';
  if (!token) return Alert.alert(title, 'The builder already had an account and is now the owner.');
  Alert.alert(
    title,
    'The builder has no account yet. Share this invite link so they can join as the owner.',
    [
      { text: 'Share link', onPress: () => shareMessage(ownerInvitation(company, token)) },
      { text: 'Done', style: 'cancel' },
    ],
  );
}
