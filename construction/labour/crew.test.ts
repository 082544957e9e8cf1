/*
 * Checks the head counting and the forecast with plain values. Typed heads must come out as whole
 * numbers from 0 up, the forecast must follow the crew that comes, and the recent average must go
 * by days, not by counts.
 */
import { expect, test } from 'vitest';
import { crewThatCame, crewTotal, predictTimeline, readHeads } from './crew';

test('typed counts are whole people', () => {
  const typed = { skilled: '3', unskilled: '', mason: '1.7', others: '-4' };
  expect(readHeads((trade) => typed[trade])).toEqual({
    skilled: 3,
    unskilled: 0,
    mason: 1,
    others: 0,
  });
  expect([crewTotal(null), crewTotal({ mason: '2', maleHelper: 3, others: 1 })]).toEqual([0, 6]);
});

// Five people for 20 days are 100 man-days, so 10 units each; four who come do 40 a day, and the
// 600 left take 15 days. With 399 done, 601 / 40 = 15.025 goes up to 16. In the last row floating
// point puts 0.3 / 0.1 a hair above 3, which must not become 4.
test.each([
  [{}, 15],
  [{ qtyDone: 399 }, 16],
  [{ qtyDone: 1200 }, 0],
  [{ plannedDays: 0 }, null],
  [{ plannedCrew: null }, null],
  [{ recentDailyCrew: 0 }, null],
  [{ totalQty: 1, qtyDone: 0.7, plannedDays: 10, recentDailyCrew: 5 }, 3],
])('the forecast with %o is %s days', (change, days) => {
  const plannedCrew = { mason: 2, maleHelper: 3 };
  const work = { totalQty: 1000, qtyDone: 400, plannedCrew, plannedDays: 20, recentDailyCrew: 4 };
  expect(predictTimeline({ ...work, ...change }).predictedDaysLeft).toBe(days);
});

test('the recent crew is that of the newest seven days, however often they were counted', () => {
  const count = (day: number, mason: number, status = 'approved') => ({
    work_date: `2026-05-0${day}`,
    mason,
    status,
  });
  // Two counts of 3 make 6 heads on each of seven days. The 50 of the 1st falls on an eighth day
  // and must drop out.
  const week = [8, 7, 6, 5, 4, 3, 2].flatMap((day) => [count(day, 3), count(day, 3)]);
  const counts = [count(9, 50, 'pending'), count(8, 50, 'rejected'), ...week, count(1, 50)];
  expect(crewThatCame(counts, '2026-05-08')).toEqual({ today: 6, recent: 6 });
  expect(crewThatCame(counts, '2026-05-09').today).toBe(0);
  expect(crewThatCame([], '2026-05-09')).toEqual({ today: 0, recent: 0 });
});
