/*
 * Gives the builder one screen with four tabs for the site's staff. The tab in the address picks
 * the content, and pressing a tab changes the address. The tabs load their own data, so a pull
 * reloads the queries at large.
 */
import { router, useLocalSearchParams } from 'expo-router';
import { Only } from '#/construction/Only';
import { AttendanceTab } from '#/construction/staff/office/AttendanceTab';
import { LeavesTab } from '#/construction/staff/office/LeavesTab';
import { PayrollTab } from '#/construction/staff/office/PayrollTab';
import { StaffTab } from '#/construction/staff/office/StaffTab';
import { useProject } from '#/construction/useProject';
import { reload } from '#/shell/data/queries';
import { Screen, Tabs } from '#/ui/kit';

/**
 * The keys are the values of `tab` in the address, and the first entry is the default.
 */
const TABS = [
  { key: 'staff', label: 'Staff', Content: StaffTab },
  { key: 'attendance', label: 'Attendance', Content: AttendanceTab },
  { key: 'payroll', label: 'Payroll', Content: PayrollTab },
  { key: 'leaves', label: 'Leaves', Content: LeavesTab },
] as const;

export default function StaffHrmsScreen() {
  const { has } = useProject();
  // The address holds the tab, so that a notification can turn an open screen to its leave request.
  const { tab } = useLocalSearchParams<{ tab?: string }>();
  // A missing or unknown tab falls back to the staff tab. Only the chosen content is mounted.
  const { key, Content } = TABS.find((one) => one.key === tab) ?? TABS[0];
  return (
    <Only when={has('builder')} text="Only the builder manages site staff & payroll.">
      <Screen
        top={<Tabs options={TABS} value={key} onChange={(tab) => router.setParams({ tab })} />}
        refresh={{ refetch: () => reload() }}
      >
        <Content />
      </Screen>
    </Only>
  );
}
