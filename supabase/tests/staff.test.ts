/*
 * Covers the working day and the pay of site staff: check-in and check-out, photos, attendance
 * marks, leave and payroll. Each test builds its own site, mostly with a helper that prepares the
 * arguments for the builder and the supervisor. Attendance comes in two ways, as check-ins and as
 * marks set by the builder, and payroll turns both, together with leave and the terms of
 * employment, into an amount per month. Past months such as February 2024 are used for payroll, so
 * that the expected sums stay the same whenever the tests run.
 */
import { expect, test } from 'vitest';
import { admin } from '#/backend/testing';
import { newSite, ok, refusal } from './people';
import { day } from './project';

const CENTRE = { p_lat: 20.5, p_lng: 78.9 };
const HOUR = 3_600_000;

/**
 * The prepared arguments build on each other: the project alone, the project with the supervisor,
 * and the project with a position at its centre. The last one claims to be inside, which is merely
 * what the phone says.
 */
async function newStaffedSite() {
  const site = await newSite();
  const own = { p_project: site.project };
  const [builder, supervisor] = [site.builder.client, site.supervisor.client];
  const him = { ...own, p_user: site.supervisor.id };
  const here = { ...own, ...CENTRE, p_inside: true };
  return {
    site,
    own,
    him,
    here,
    builder,
    supervisor,
    fence: (p_radius: number) =>
      builder.rpc('set_project_geofence', { ...own, ...CENTRE, p_radius }),
    // Every call makes a new id, so a repeated check-in cannot be recognised by its id. The extra
    // arguments come last and can move the person or add a photo.
    checkIn: (who = site.supervisor, more = {}) =>
      who.client.rpc('check_in', { ...here, p_id: crypto.randomUUID(), ...more }),
    // The report's id is the project's, so saving again updates the same report, for instance from
    // a draft to a submitted one.
    report: (p_date: string, p_verified = true) =>
      ok(supervisor.rpc('save_daily_report', { ...own, p_id: site.project, p_date, p_verified })),
    employ: (p_salary_type: string, p_salary_amount: number, more = {}) =>
      ok(builder.rpc('set_staff_employment', { ...him, p_salary_type, p_salary_amount, ...more })),
    mark: (p_date: string, p_status: string) =>
      builder.rpc('mark_attendance', { ...him, p_date, p_status }),
    payroll: (p_month: string) => ok(builder.rpc('get_payroll', { ...own, p_month })),
    // Writes the check-in straight into the table, as the tests need times in the past. The work
    // date is the UTC day, which can be a day behind India.
    async cameAt(moment: number) {
      const in_at = new Date(moment).toISOString();
      const shift = { project_id: site.project, user_id: site.supervisor.id, in_at };
      const row = { ...shift, id: crypto.randomUUID(), work_date: in_at.slice(0, 10) };
      await ok(admin.from('site_attendance').insert(row));
    },
  };
}

test('the backend decides who is on site, whatever the phone says', async () => {
  const { site, own, builder, supervisor, fence, checkIn } = await newStaffedSite();
  const north = { p_lat: 20.5009 }; // 100.08 m
  // No fence is set yet, so the builder is stored as not inside, although the phone claims it.
  await ok(checkIn(site.builder));
  for (const radius of [0, -50]) expect(await refusal(fence(radius))).toBe('invalid input: radius');
  // The two fences lie on either side of the distance: at 100 the supervisor is outside despite
  // claiming to be inside, and at 101 the engineer is inside despite claiming the opposite.
  await ok(fence(100));
  await ok(checkIn(site.supervisor, north));
  await ok(fence(101));
  await ok(checkIn(site.engineer, { ...north, p_inside: false }));
  await ok(checkIn(site.supervisor)); // a repeat changes nothing

  const rows = await ok(builder.rpc('list_attendance', own));
  expect(rows.map((row) => [row.role, row.in_inside])).toEqual([
    ['builder', false],
    ['supervisor', false],
    ['engineer', true],
  ]);
  // Staff see their own row, through the function and in the table alike. The client gets an empty
  // list, but is refused when checking in.
  expect(await ok(supervisor.rpc('list_attendance', own))).toEqual([rows[1]]);
  expect(await ok(supervisor.from('site_attendance').select())).toHaveLength(1);
  expect(await ok(site.client.client.rpc('list_attendance', own))).toEqual([]);
  expect(await refusal(checkIn(site.client))).toMatch('permission denied');
});

test('a check-out needs the submitted report of staff, and ends the day', async () => {
  const { site, own, here, supervisor, checkIn, report } = await newStaffedSite();
  const checkOut = () => supervisor.rpc('check_out', here);
  expect(await refusal(checkOut())).toMatch('no open check-in');
  await ok(checkIn());
  // A report that is saved but not verified is not enough to check out.
  await report(day(), false);
  // A colleague who sends the report's id neither takes it nor blocks it.
  const taken = { ...own, p_id: site.project, p_date: day(), p_verified: true };
  await ok(site.engineer.client.rpc('save_daily_report', taken));
  // The engineer's report is submitted and has the same id, but it does not stand in for the
  // supervisor's own.
  expect(await refusal(checkOut())).toMatch('DPR');
  await report(day());
  await ok(checkOut());
  expect(await refusal(checkIn())).toMatch('already checked out');

  // The subcontractor checks out without any report. That makes two who have left and, with the
  // engineer, one of three still on site.
  await ok(checkIn(site.subcontractor));
  await ok(site.subcontractor.client.rpc('check_out', here));
  await ok(checkIn(site.engineer));
  expect(await ok(site.client.client.rpc('get_attendance_summary', own))).toEqual({
    on_site: 1,
    checked_in: 3,
    checked_out: 2,
  });
});

test.each([
  [23.99, undefined],
  [24.01, 'not possible now: no open check-in'],
])("check-out %s hours after the check-in, with today's report", async (hours, refused) => {
  const { here, supervisor, cameAt, report } = await newStaffedSite();
  await cameAt(Date.now() - hours * HOUR);
  await report(day());
  // A check-in stays open for 24 hours, whatever the date. An undefined refusal means that the
  // check-out went through.
  expect(await refusal(supervisor.rpc('check_out', here))).toBe(refused);
});

test('a photo is its owner’s, and his builder sees it once a check-in names it', async () => {
  const { site, checkIn } = await newStaffedSite();
  const path = `${site.supervisor.id}/2026-05-10-in-1.jpg`;
  const bucket = (who: typeof site.builder) => who.client.storage.from('attendance');
  // With upsert on, the engineer's upload to this path would replace the supervisor's photo, so it
  // has to be refused.
  const upload = (who: typeof site.builder) =>
    bucket(who).upload(path, new Uint8Array(9), { contentType: 'image/jpeg', upsert: true });
  const sees = async (who: typeof site.builder) =>
    !(await bucket(who).createSignedUrl(path, 60)).error;

  await ok(upload(site.supervisor));
  expect(await refusal(upload(site.engineer))).toBeDefined();
  // The second path starts with the engineer's own folder and then steps out of it again, so
  // looking at the beginning alone would not be enough.
  for (const stolen of [path, `${site.engineer.id}/../${path}`])
    expect(await refusal(checkIn(site.engineer, { p_photo: `sb://attendance/${stolen}` }))).toBe(
      'invalid input: photo',
    );
  expect(await sees(site.builder)).toBe(false);
  await ok(checkIn(site.supervisor, { p_photo: `sb://attendance/${path}` }));
  const people = [site.supervisor, site.builder, site.engineer, site.client];
  expect(await Promise.all(people.map(sees))).toEqual([true, true, false, false]);
  // A photo that is still a local file on the phone does not stop the check-in.
  await ok(checkIn(site.engineer, { p_photo: 'file:///cache/1.jpg' }));
});

test('a month is paid by its days from joining on, and only once', async () => {
  const { site, own, him, builder, supervisor, employ, mark, payroll, cameAt } =
    await newStaffedSite();
  const pay = (p_amount: number) =>
    builder.rpc('pay_salary', { ...him, p_period: '2024-02', p_amount });
  async function leave(p_from: string, p_to: string, p_type: string, p_approve = true) {
    const p_leave = await ok(supervisor.rpc('request_leave', { ...own, p_from, p_to, p_type }));
    await ok(builder.rpc('decide_leave', { p_leave, p_approve }));
  }
  // February 2024 has 29 days, so 29,000 a month makes 1,000 a day. Counting starts on the 12th,
  // which leaves two Sundays, the 18th and the 25th.
  await employ('monthly', 29_000, { p_joined_on: '2024-02-12', p_weekly_off: 0 });
  await ok(mark('2024-02-09', 'present')); // before he joined
  await cameAt(Date.parse('2024-02-11T20:00Z')); // the 12th in India
  await cameAt(Date.parse('2024-02-13T04:00Z'));
  // He also checked in on the 13th, but the mark wins, and the day counts as half.
  await ok(mark('2024-02-13', 'half_day'));
  await ok(mark('2024-02-14', 'holiday'));
  // Of these four days two are paid as leave, the 17th and the 19th. The 18th is counted as a
  // weekly off, and the 20th is marked absent further down.
  await leave('2024-02-17', '2024-02-20', 'sick'); // with a Sunday and a mark in it
  await ok(mark('2024-02-20', 'absent'));
  await leave('2024-02-21', '2024-02-21', 'unpaid');
  await leave('2024-02-22', '2024-02-22', 'casual', false);
  expect(await refusal(mark(day(1), 'present'))).toBe('invalid input: date');

  // Payable are 1 present + 0.5 for the half day + 2 leaves + 2 weekly offs + 1 holiday = 6.5
  // days, or 6,500. The absence on the 20th and the unpaid leave on the 21st are the two unpaid
  // days; the rejected leave counts for nothing.
  const days = { present_days: 1, half_days: 1, paid_leaves: 2, week_offs: 2, holidays: 1 };
  expect(await payroll('2024-02')).toMatchObject([
    { ...days, unpaid_days: 2, payable_days: 6.5, computed_amount: 6500, paid_amount: 0 },
  ]);
  await ok(pay(6500));
  expect(await refusal(pay(6500))).toBe('not possible now: already paid');
  // One more day earned after the payment opens the month for another 1,000. Asking for 1,001.01
  // is still refused.
  await ok(mark('2024-02-29', 'present'));
  expect(await refusal(pay(1001.01))).toMatch('already paid');
  await ok(pay(1000));
  const ledger = admin.from('ledger_entries').select('amount, direction, label');
  // Each payment that went through makes one expense under the name of the person paid. The
  // refused ones leave no entry.
  expect(await ok(ledger.eq('project_id', site.project).order('amount'))).toEqual(
    [1000, 6500].map((amount) => ({ amount, direction: 'expense', label: 'Supervisor' })),
  );
});

test('a month counts only his own payments, approved leave, and check-ins at this site', async () => {
  const [site, other] = [await newSite(), await newSite()];
  const [builder, p_project] = [site.builder.client, site.project];
  for (const { id: p_user } of [site.engineer, site.supervisor]) {
    const him = { p_project, p_user };
    const terms = { p_salary_type: 'daily', p_salary_amount: 800, p_joined_on: '2024-02-01' };
    await ok(builder.rpc('set_staff_employment', { ...him, ...terms }));
    await ok(builder.rpc('mark_attendance', { ...him, p_date: '2024-02-05', p_status: 'present' }));
  }
  // This leave is never decided, so it must not add a paid day for the supervisor.
  const unanswered = { p_project, p_from: '2024-02-06', p_to: '2024-02-06' };
  await ok(site.supervisor.client.rpc('request_leave', unanswered));
  // A check-in on the 7th, but at the other site. If it counted here, the supervisor would come to
  // 1,600 and not 800.
  const elsewhere = { id: other.project, project_id: other.project, user_id: site.supervisor.id };
  const shift = { ...elsewhere, work_date: '2024-02-07', in_at: '2024-02-07T04:00Z' };
  await ok(admin.from('site_attendance').insert(shift));
  const wage = { p_project, p_user: site.engineer.id, p_period: '2024-02', p_amount: 800 };
  await ok(builder.rpc('pay_salary', wage));

  expect(await ok(builder.rpc('get_payroll', { p_project, p_month: '2024-02' }))).toMatchObject([
    { full_name: 'Engineer', computed_amount: 800, paid_amount: 800 },
    { full_name: 'Supervisor', computed_amount: 800, paid_amount: 0 },
  ]);
});

test('a raise counts from the running month, and leaves paid months as they were', async () => {
  const { him, builder, employ, mark, payroll } = await newStaffedSite();
  // One month long past and the running one. Its first day is never in the future, so the mark
  // below is accepted on any date.
  const months = ['2024-02', day().slice(0, 7)];
  await employ('daily', 800);
  for (const p_period of months) {
    await ok(mark(`${p_period}-01`, 'present'));
    await ok(builder.rpc('pay_salary', { ...him, p_period, p_amount: 800 }));
  }
  // The terms change twice, to a monthly salary and back to a daily wage. February must keep both
  // its type and its 800, while the running month goes to 1,000 even though 800 were already paid
  // for it.
  await employ('monthly', 58_000);
  await employ('daily', 1000);
  expect((await Promise.all(months.map(payroll))).flat()).toMatchObject([
    { salary_type: 'daily', salary_amount: 800, computed_amount: 800 },
    { salary_amount: 1000, computed_amount: 1000, paid_amount: 800 },
  ]);
  // The difference to the new wage cannot be paid for February afterwards, since its amount has
  // not changed.
  const more = builder.rpc('pay_salary', { ...him, p_period: '2024-02', p_amount: 200 });
  expect(await refusal(more)).toMatch('already paid');
});

test.each([
  [null, 0, 800],
  [0, 1, 4000],
])('a weekly off changed from %s to %s recounts no paid month', async (was, now, p_amount) => {
  const { him, builder, employ, mark, payroll } = await newStaffedSite();
  const offOn = (p_weekly_off: number | null) =>
    employ('daily', 800, { p_joined_on: '2024-02-01', p_weekly_off });
  // Without a weekly off, the one day present makes 800. With Sundays off, the four from 1
  // February on are paid too: 5 days, or 4,000. Recounting the first case after the change would
  // therefore show 4,000.
  await offOn(was);
  await ok(mark('2024-02-05', 'present')); // a Monday
  await ok(builder.rpc('pay_salary', { ...him, p_period: '2024-02', p_amount }));
  await offOn(now);
  expect(await payroll('2024-02')).toMatchObject([{ computed_amount: p_amount }]);
  // A month not yet paid follows the new rule: April 2024 has 4 Sundays and 5 Mondays, which is 4
  // plus the number of the weekday.
  expect(await payroll('2024-04')).toMatchObject([{ week_offs: 4 + now }]);
});

test.each(['inactive', 'removed'])('who is %s is paid up to his last day', async (how) => {
  const { site, employ, mark, payroll } = await newStaffedSite();
  const terms = { p_joined_on: '2024-02-01', p_weekly_off: 0 };
  const he = { project_id: site.project, user_id: site.supervisor.id };
  await employ('daily', 800, terms);
  for (const date of ['2024-02-05', '2024-02-07']) await ok(mark(date, 'present'));
  if (how === 'inactive') await employ('daily', 800, { ...terms, p_active: false });
  else await ok(admin.from('project_members').update({ status: 'removed' }).match(he));

  // Moves the last day back to 6 February. The update matches only if leaving, by either way, has
  // stored today as the last day; otherwise it changes nothing and the sums below fail.
  const backdate = admin.from('staff_employment').update({ inactive_on: '2024-02-06' });
  await ok(backdate.match({ ...he, inactive_on: day() }));
  // Paid are the 5th and Sunday the 4th, 2 × 800. The 7th is marked present but lies after the
  // last day, and March no longer lists him at all.
  expect(await payroll('2024-02')).toMatchObject([{ week_offs: 1, computed_amount: 1600 }]);
  expect(await payroll('2024-03')).toEqual([]);
});

test('who was unmarked when the list loaded keeps what was set since', async () => {
  const { site, own, him, builder, mark, checkIn } = await newStaffedSite();
  // The supervisor has a mark for today, the engineer just a check-in. For yesterday neither has
  // anything.
  await ok(mark(day(), 'absent'));
  await ok(checkIn(site.engineer));
  for (const p_date of [day(), day(-1)])
    for (const { id: p_user } of [site.supervisor, site.engineer]) {
      const present = { ...him, p_user, p_date, p_status: 'present', p_unmarked: true };
      await ok(builder.rpc('mark_attendance', present));
    }
  const statuses = async (p_date: string) =>
    (await ok(builder.rpc('list_staff', { ...own, p_date }))).map(({ status }) => status);
  // The engineer is listed first. A check-in does not count as a mark, so he becomes present,
  // while the supervisor stays absent.
  expect(await statuses(day())).toEqual(['present', 'absent']);
  expect(await statuses(day(-1))).toEqual(['present', 'present']);
});

test('leave is asked once, decided once, and seen by its owner and the builder', async () => {
  const { site, own, builder, supervisor } = await newStaffedSite();
  const asked = { ...own, p_from: day(3), p_to: day(4) };
  const p_leave = await ok(supervisor.rpc('request_leave', asked));
  // Asking again for the same days returns the first request, and does so even after it was
  // approved.
  expect(await ok(supervisor.rpc('request_leave', asked))).toBe(p_leave);
  expect(await ok(site.engineer.client.rpc('list_leave_requests', own))).toEqual([]);
  // Withdrawing belongs to the one who asked and deciding to the builder, and neither can do the
  // other's part. Once decided, both are closed.
  expect(await refusal(builder.rpc('cancel_leave', { p_leave }))).toMatch('permission denied');
  const approve = { p_leave, p_approve: true };
  expect(await refusal(supervisor.rpc('decide_leave_v2', approve))).toMatch('permission denied');
  await ok(builder.rpc('decide_leave_v2', approve));
  expect(await refusal(builder.rpc('decide_leave_v2', approve))).toMatch('already decided');
  expect(await refusal(supervisor.rpc('cancel_leave', { p_leave }))).toMatch('already decided');
  expect(await ok(supervisor.rpc('request_leave', asked))).toBe(p_leave);

  const notices = admin.from('notifications').select('user_id, route');
  // Two notices in all: one to the builder about the request and one to the supervisor about the
  // decision. The repeated requests and the refused attempts send none.
  expect(await ok(notices.like('route', `%${site.project}%`).order('created_at'))).toEqual([
    { user_id: site.builder.id, route: `/project/${site.project}/staff?tab=leaves` },
    { user_id: site.supervisor.id, route: `/project/${site.project}/attendance` },
  ]);
});

test('only the builder sets the fence, sees salaries and pays them', async () => {
  const { site, own, him } = await newStaffedSite();
  const month = { p_from: day(-9), p_to: day() };
  // The third is a builder, but of another site, so the role alone must not be enough.
  for (const { client } of [site.engineer, site.client, (await newSite()).builder])
    for (const attempt of [
      client.rpc('set_project_geofence', { ...own, ...CENTRE, p_radius: 9 }),
      client.rpc('list_staff', own),
      client.rpc('set_staff_employment', { ...him, p_salary_type: 'daily', p_salary_amount: 9 }),
      client.rpc('mark_attendance', { ...him, p_date: day(), p_status: 'present' }),
      client.rpc('list_attendance_range', { ...him, ...month }),
      client.rpc('get_payroll', { ...own, p_month: '2024-02' }),
      client.rpc('pay_salary', { ...him, p_period: '2024-02', p_amount: 1 }),
    ])
      expect(await refusal(attempt)).toMatch('permission denied');
});
