/*
 * Edits one staff member's employment terms in a sheet and saves them as a whole. The form starts
 * from the member passed in, with nulls and a zero salary turned into values the fields can hold;
 * saving turns them back. Since setStaffEmployment takes every term at once, the save reads the
 * staff list again first and lays only this form's edits over it.
 */
import {
  listStaff,
  type StaffMember,
  setStaffEmployment,
  staffName,
} from '#/construction/staff/staff';
import { useProject } from '#/construction/useProject';
import { num } from '#/i18n/numbers';
import { useAction } from '#/shell/data/useAction';
import { Choice, DatePickerField, FormSheet, NumberField, Toggle, useForm } from '#/ui/kit';

const SALARY_TYPES = [
  { key: 'monthly', label: 'Monthly' },
  { key: 'daily', label: 'Daily wage' },
];

/**
 * Stands for null as a Choice key. It lies outside 0 to 6, because 0 is Sunday, a real day off.
 */
const NONE = -1;
const WEEKLY_OFFS = [
  { key: NONE, label: 'None' },
  ...['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'].map((label, key) => ({ key, label })),
];

/**
 * A salary of 0 becomes empty text, so the placeholder shows. The weekly off uses ?? and not ||,
 * or Sunday's 0 would turn into NONE.
 */
const termsOf = (staff: StaffMember) => ({
  type: staff.salary_type,
  amount: String(staff.salary_amount || ''),
  joinedOn: staff.joined_on ?? '',
  weeklyOff: staff.weekly_off ?? NONE,
  active: staff.active,
});

export function EmploymentModal({ staff, onClose }: { staff: StaffMember; onClose: () => void }) {
  const { id } = useProject();
  const { values, changed, field } = useForm(termsOf(staff));
  const save = useAction(
    async () => {
      // Somebody else may have changed the other terms since they were shown.
      const now = (await listStaff(id)).find(({ user_id }) => user_id === staff.user_id);
      // The order matters: edits go last and win. If only the amount was edited here while another
      // user set Sunday off, both are saved. A member no longer listed falls back to the terms
      // first shown.
      const terms = { ...termsOf(now ?? staff), ...changed };
      await setStaffEmployment({
        projectId: id,
        userId: staff.user_id,
        salaryType: terms.type,
        salaryAmount: num(terms.amount),
        joinedOn: terms.joinedOn || null,
        weeklyOff: terms.weeklyOff === NONE ? null : terms.weeklyOff,
        active: terms.active,
      });
    },
    { failed: 'Could not save', after: onClose },
  );
  return (
    <FormSheet title={staffName(staff)} action={save} onClose={onClose}>
      <Choice label="Salary type" options={SALARY_TYPES} {...field('type')} />
      <NumberField
        label={values.type === 'monthly' ? 'Monthly salary' : 'Per-day wage'}
        placeholder="Amount"
        {...field('amount')}
      />
      <DatePickerField
        inline
        label="Joined on (attendance starts)"
        placeholder="Joining date"
        {...field('joinedOn')}
      />
      <Choice label="Weekly off (paid)" options={WEEKLY_OFFS} {...field('weeklyOff')} />
      <Toggle label="Active employee" {...field('active')} />
    </FormSheet>
  );
}
