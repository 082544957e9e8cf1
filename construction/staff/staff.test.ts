/*
 * Checks the staff rules that turn on edges: fence distances, typed radii, day counts, amounts
 * due, which shift counts as today's, and the fallback to an older leave procedure. Pure functions
 * are called directly; the clock, the backend and fetch are replaced where a case needs them.
 */
import { expect, test, vi } from 'vitest';
import { standInForBackend } from '#/tests/standIns';
import { durationText, getMyAttendanceToday, shiftNote } from './attendance';
import { fenceOf, haversineMeters, isInsideFence, typedRadius } from './fence';
import { requestLeave } from './leave';
import { salaryDue } from './payroll';
import { countDays } from './register';

const centre = { lat: 20.5, lng: 78.9 };
/**
 * 0.0009 degrees of latitude further north, about 100.08 m, so a radius of 100 m just misses it
 * and 101 m just holds it.
 */
const north = { lat: 20.5009, lng: 78.9 };

test('distances on the earth', () => {
  expect(haversineMeters(centre, north)).toBeCloseTo(100.08, 2);
  // The exact opposite point of the earth, half the circumference of a sphere of 6,371 km radius.
  // It is the largest distance there can be, where rounding could push the formula out of range.
  expect(haversineMeters(centre, { lat: -20.5, lng: -101.1 })).toBeCloseTo(20_015_086.8, 0);
});

// A fence without a radius still works, with one that leaves out 100.08 m. A missing latitude or
// no fence at all puts everyone outside, even at the centre.
test.each([
  [north, { ...centre, radiusM: 100 }, false],
  [north, { ...centre, radiusM: 101 }, true],
  [north, centre, false],
  [centre, centre, true],
  [centre, { ...centre, lat: null, radiusM: 100 }, false],
  [centre, undefined, false],
])('%o inside %o: %s', (position, geo_fence, inside) => {
  expect(isInsideFence(position, fenceOf({ profile: { geo_fence } }))).toBe(inside);
});

test('typed radii, durations, a month of days and what is due of it', () => {
  expect(['', 'far', '0', '1,500', '-50'].map(typedRadius)).toEqual([100, 100, 100, 1500, -50]);
  expect([59, 60, 125].map(durationText)).toEqual(['59m', '1h 0m', '2h 5m']);
  const month = 'present present present half_day paid_leave leave absent week_off week_off';
  const days = month.split(' ').map((status) => ({ status }));
  // Three present days and half of one make 3.5; leave and absent make 2. The two weekly offs are
  // left out.
  expect(countDays(days)).toEqual({ present: 3.5, paidLeave: 1, absent: 2 });
  // toBe wants the exact number, so this also proves that the remainder of the subtraction is
  // rounded away.
  expect(salaryDue({ computed_amount: 9032.26, paid_amount: 8129.03 })).toBe(903.23);
  expect(salaryDue({ computed_amount: 800, paid_amount: 1600 })).toBe(0);
});

test.each([
  ['of today', '2026-05-10T00:10Z', '2026-05-10T00:50Z', { overnight: false }],
  ['of the night', '2026-05-09T16:00Z', null, { overnight: true }],
  ['closed yesterday', '2026-05-09T04:00Z', '2026-05-09T12:00Z', null],
  ['forgotten a day ago', '2026-05-09T00:59Z', null, null],
])('at 06:30 in India, a shift %s', async (_, in_at, out_at, shown) => {
  // 01:00 UTC is 06:30 in India, an hour after the UTC day began there. The last case is still
  // open after 24 hours and one minute, and is no longer shown.
  vi.spyOn(Date, 'now').mockReturnValue(Date.parse('2026-05-10T01:00Z'));
  standInForBackend([{ work_date: in_at.slice(0, 10), in_at, out_at }]);
  expect(await getMyAttendanceToday('p', 'u')).toEqual(shown && { in_at, out_at, ...shown });
});

// The expected texts are in India's time, where the UTC day starts at 5:30 am. The second shift
// began at 1:00 am on 10 May there: its date needs no mention, but its UTC day is still the 9th.
test.each([
  ['2026-05-09T04:00Z', false, 'Shift of 9 May 2026 · next check-in from 5:30 am'],
  ['2026-05-09T19:30Z', false, 'Next check-in from 5:30 am'],
  ['2026-05-10T04:00Z', false, ''],
  ['2026-05-09T16:00Z', true, 'Shift of 9 May 2026'],
])('on 10 May a shift that began at %s (overnight: %s) is noted "%s"', (in_at, overnight, note) => {
  expect(shiftNote({ in_at, out_at: null, overnight }, '2026-05-10')).toBe(note);
});

// The first two codes say that the function doesn't exist, so the older one is called with the
// same arguments. A refused permission must surface as it is, without a second call.
test.each([
  [{ code: 'PGRST202', message: '' }, true],
  [{ code: '42883', message: 'FUNCTION request_leave_v2(uuid) does not exist' }, true],
  [{ code: '42501', message: 'permission denied' }, false],
])('after %o leave is asked of the older procedure: %s', async (error, older) => {
  const bodies: unknown[] = [];
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    bodies.push(JSON.parse(String(init.body)));
    return String(url).endsWith('_v2')
      ? Response.json(error, { status: 400 })
      : Response.json('id');
  });
  const asked = requestLeave({ projectId: 'p', from: 'a', to: 'b' });
  // Catching gives the error's code, so one expectation covers both the answer and the failure.
  expect(await asked.catch(({ code }) => code)).toBe(older ? 'id' : error.code);
  const sent = { p_project: 'p', p_from: 'a', p_to: 'b', p_type: 'casual', p_reason: null };
  expect(bodies).toEqual(older ? [sent, sent] : [sent]);
});
