import { type StaffMember, setStaffEmployment, staffName } from '#/construction/staff/staff';
import { useProject } from '#/construction/useProject';
import { num } from '#/i18n/numbers';
import { useAction } from '#/shell/data/useAction';
import { Choice, DatePickerField, FormSheet, NumberField, Toggle, useForm } from '#/ui/kit';

const SALARY_TYPES = [
  { key: 'monthly', label: 'Monthly' },
  { key: 'daily', label: 'Daily wage' },
];

const NONE = -1;
const WEEKLY_OFFS = [
  { key: NONE, label: 'None' },
  ...['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'].map((label, key) => ({ key, label })),
];

export function EmploymentModal({ staff, onClose }: { staff: StaffMember; onClose: () => void }) {
  const { id } = useProject();
  const { values, field } = useForm({
    type: staff.salary_type,
    amount: String(staff.salary_amount || ''),
    joinedOn: staff.joined_on ?? '',
    weeklyOff: staff.weekly_off ?? NONE,
    active: staff.active,
  });
  const save = useAction(
    () =>
      setStaffEmployment({
        projectId: id,
        userId: staff.user_id,
        salaryType: values.type,
        salaryAmount: num(values.amount),
        joinedOn: values.joinedOn || null,
        weeklyOff: values.weeklyOff === NONE ? null : values.weeklyOff,
        active: values.active,
      }),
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
