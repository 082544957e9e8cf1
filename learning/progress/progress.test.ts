/*
 * Pins the levels, the attendance per cent and the homework average at the values where a
 * threshold or the rounding decides.
 */
import { expect, test } from 'vitest';
import { attendanceFigures, homeworkAverage, markTone } from './figures';
import { levelFromXp } from './levels';

// Below zero XP the level stays 1 and the progress 0, though `intoLevel` goes negative.
test.each([
  [-20, { level: 1, intoLevel: -20, span: 100, progress: 0 }],
  [99, { level: 1, name: 'Trainee', progress: 0.99 }],
  [100, { level: 2, name: 'Helper', intoLevel: 0, span: 200, progress: 0, nextName: 'Mason' }],
  [6999, { level: 9, intoLevel: 1999, span: 2000 }],
  [7000, { level: 10, name: 'Master Builder', span: 1, progress: 1, nextName: null }],
  [12000, { level: 10, intoLevel: 5000, progress: 1 }],
])('%i XP', (xp, level) => {
  expect(levelFromXp(xp)).toMatchObject(level);
});

// 2.5 of 4 is 62.5, rounded to 63. But 11.5 / 20 * 100 comes out just under 57.5 in floating
// point, so 57 holds only while the division comes first.
test.each([
  [0, 0, 0, 0],
  [1, 1, 1, 50],
  [2, 1, 1, 63],
  [11, 1, 8, 57],
])(
  '%i days present, %i late and %i absent are %i per cent',
  (present, late, absent, attendance_pct) => {
    const days = Object.entries({ present, late, absent }).flatMap(([status, length]) =>
      Array.from({ length }, () => ({ status })),
    );
    expect(attendanceFigures(days)).toEqual({ present, late, absent, attendance_pct });
  },
);

test('homework marks', () => {
  const averages = [[], [70, 85], [80, null]].map((marks) =>
    homeworkAverage(marks.map((percent) => ({ percent }))),
  );
  // 155 / 2 is 77.5, rounded to 78.
  expect(averages).toEqual([0, 78, 40]);
  expect([60, 59, 35, 34].map(markTone)).toEqual(['success', 'warning', 'warning', 'error']);
});
