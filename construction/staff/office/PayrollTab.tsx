/*
 * Shows one month's salaries and marks them as paid. The month chosen in the stepper selects the
 * payroll query, labels the page and is the period sent with a payment. What is owed comes from
 * salaryDue for the tile, the button and the amount paid alike, so the three agree.
 */
import { type PayrollRow, payrollOf, paySalary, salaryDue } from '#/construction/staff/payroll';
import { salaryPeriod } from '#/construction/staff/staff';
import { useProject } from '#/construction/useProject';
import { dateOf } from '#/i18n/days';
import { sum } from '#/i18n/numbers';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import {
  Badge,
  Card,
  Columns,
  DayStepper,
  EmptyState,
  GhostButton,
  Inline,
  Loaded,
  Stack,
  StatTile,
  Txt,
  useDay,
} from '#/ui/kit';

/**
 * Uses the device's own locale. Gives undefined where dateOf can't make a date of the month.
 */
const monthLabel = (month: string) =>
  dateOf(month)?.toLocaleDateString(undefined, { month: 'long', year: 'numeric' });

export function PayrollTab() {
  const { id, money } = useProject();
  const stepper = useDay('month');
  const month = stepper.value;
  // The month is an argument of the query, so stepping to another month asks for that month's
  // rows. The Payable tile then adds up the dues row by row: someone paid too much counts as 0 and
  // doesn't lower what the others are owed.
  const data = useData({ rows: payrollOf(id, month) });
  return (
    <>
      <DayStepper unit="month" {...stepper} label={monthLabel(month)} />
      <Loaded query={data}>
        {({ rows }) =>
          rows.length === 0 ? (
            <EmptyState icon="payments" text="No active staff with salary set." />
          ) : (
            <>
              <Card>
                <Columns>
                  <StatTile label="Payable" value={money(sum(rows.map(salaryDue)))} />
                  <StatTile
                    label="Paid"
                    value={money(sum(rows.map((row) => row.paid_amount)))}
                    tone="success"
                  />
                </Columns>
              </Card>
              {rows.map((row) => (
                <Salary key={`${month} ${row.user_id}`} row={row} month={month} />
              ))}
              <Txt kind="muted">
                Monthly salary is pro-rated per day of the month; daily wage × payable days.
                Week-offs & holidays are paid.
              </Txt>
            </>
          )
        }
      </Loaded>
    </>
  );
}

/**
 * One person's month. The key used by the list holds month and user, so stepping to another month
 * mounts a new card and no action state is carried over.
 */
function Salary({ row, month }: { row: PayrollRow; month: string }) {
  const { id, money, price } = useProject();
  const due = salaryDue(row);
  // Paid in part also counts. With 9032.26 earned and 8129.03 paid, the due is 903.23 and the card
  // shows both the badge and the button. With 800 earned and 1600 paid, the due is 0 and only the
  // badge is left.
  const paid = row.paid_amount > 0;
  const pay = useAction(
    () => paySalary({ projectId: id, userId: row.user_id, period: month, amount: due }),
    {
      // Reached only where nothing was earned and nothing paid: the button is hidden once
      // something is paid and nothing is due. It keeps a payment of 0 from being sent.
      check: () => due === 0 && ['Could not pay', 'This month has no payable day yet.'],
      confirm: {
        title: 'Pay salary',
        message: `Mark ${money(due)} as paid to ${row.full_name || 'staff'} for ${monthLabel(month)}? This is also recorded in the ledger.`,
        label: 'Mark paid',
      },
      failed: 'Could not pay',
    },
  );
  return (
    <Card>
      <Stack gap="xs">
        <Inline>
          <Txt kind="strong" grow>
            {row.full_name || 'Staff'}
          </Txt>
          <Txt kind="figure">{money(row.computed_amount)}</Txt>
        </Inline>
        <Txt kind="small">
          {price(row.salary_amount)}/{salaryPeriod(row.salary_type)} · {row.payable_days} payable
          day(s)
        </Txt>
        <Txt kind="muted">
          P {row.present_days} · ½ {row.half_days} · Paid-leave {row.paid_leaves} · Off/Hol{' '}
          {row.week_offs + row.holidays} · Absent/Unpaid {row.unpaid_days}
        </Txt>
      </Stack>
      {paid && <Badge label={`Paid ${money(row.paid_amount)}`} tone="success" />}
      {(due > 0 || !paid) && <GhostButton label="Mark paid" action={pay} />}
    </Card>
  );
}
