/*
 * Invites supervisors and engineers to a project and opens the terms of those already on it. The
 * invite card keeps its own form and depends on nothing in the list below. Pressing a list row
 * stores that member in state, which mounts the employment sheet; closing it clears the state
 * again.
 */
import { useState } from 'react';
import { EmailInput } from '#/accounts/profile/inputs';
import {
  addressesIn,
  inviteStaff,
  type StaffMember,
  type StaffRole,
  salaryPeriod,
  staffName,
  staffOf,
  staffRole,
} from '#/construction/staff/staff';
import { useProject } from '#/construction/useProject';
import { prettyDate } from '#/i18n/days';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { Card, CardTitle, Choice, ListCard, PrimaryButton, Row, Txt, useForm } from '#/ui/kit';
import { EmploymentModal } from './EmploymentModal';

export function StaffTab() {
  const { id } = useProject();
  const data = useData({ staff: staffOf(id) });
  // Holds the member as listed when pressed, and null while the sheet is closed. Closing unmounts
  // the sheet, so edits that weren't saved are gone and the next member starts with a fresh form.
  const [edited, setEdited] = useState<StaffMember | null>(null);
  return (
    <>
      <InviteCard />
      <ListCard
        title="Site staff"
        data={data}
        rows={({ staff }) => staff.map((member) => ({ ...member, id: member.user_id }))}
        row={(member) => <Employee member={member} onPress={() => setEdited(member)} />}
        empty="No supervisors or engineers yet. Invite them above."
      />
      {edited && <EmploymentModal staff={edited} onClose={() => setEdited(null)} />}
    </>
  );
}

const ROLES = [
  { key: 'supervisor', label: 'Supervisor' },
  { key: 'engineer', label: 'Engineer' },
] as const;

type Invitees = { role: StaffRole; emails: string };

function InviteCard() {
  const { id } = useProject();
  const { values, field, set } = useForm<Invitees>({ role: 'supervisor', emails: '' });
  // Worked out from the text on each render, so the check, the request and the count in the
  // message share one reading of it. The field is read-only while sending, which keeps the text
  // from changing under them.
  const addresses = addressesIn(values.emails);
  const sendInvites = useAction(() => inviteStaff(id, values.role, addresses), {
    check: () =>
      addresses.length === 0 && [
        'Add emails',
        'Enter one or more staff emails (comma or new-line separated).',
      ],
    failed: 'Could not invite',
    // Leaves just the addresses that failed in the field, one to a line, ready for another try. If
    // none failed, the field is emptied.
    after: (failed) => set({ emails: failed.join('\n') }),
    // With 3 addresses and 1 failure it says 2/3 and still counts as a success; the error tone
    // comes only when none was sent.
    done: (failed) => {
      const sent = addresses.length - failed.length;
      return [
        `${sent}/${addresses.length} ${values.role} invite(s) sent. They start attendance the day they join.`,
        sent > 0 ? 'success' : 'error',
      ];
    },
  });
  return (
    <Card>
      <CardTitle>Invite site staff</CardTitle>
      <Choice options={ROLES} {...field('role')} />
      <EmailInput
        multiline
        aria-label="Emails"
        placeholder="ravi@example.com, sana@example.com …"
        readOnly={sendInvites.busy}
        {...field('emails')}
      />
      <PrimaryButton label="Send invites" action={sendInvites} />
    </Card>
  );
}

/**
 * A salary of 0 reads as not set, just as the employment sheet shows it as an empty amount.
 */
function Employee({ member, onPress }: { member: StaffMember; onPress: () => void }) {
  const { price } = useProject();
  const { active, joined_on, salary_amount, salary_type } = member;
  return (
    <Row
      title={`${staffName(member)}${active ? '' : ' · inactive'}`}
      meta={[staffRole(member), joined_on && `joined ${prettyDate(joined_on)}`]}
      end={
        <Txt kind="label" tone="primary">
          Edit
        </Txt>
      }
      onPress={onPress}
    >
      {salary_amount > 0 ? (
        <Txt kind="label" tone="success">
          {price(salary_amount)} / {salaryPeriod(salary_type)}
        </Txt>
      ) : (
        <Txt kind="muted">Salary not set</Txt>
      )}
    </Row>
  );
}
