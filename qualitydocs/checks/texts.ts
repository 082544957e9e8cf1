/*
 * Words the messages shown around submitting and approving a check, from the count of issues and
 * what the project booked.
 */
import { formatMoney } from '#/i18n/numbers';
import type { Booked } from '#/qualitydocs/sync/projectCalls';

export function submittedText(issues: number, booked?: Partial<Booked>): string {
  // Without a booking every amount is 0 and the opening line stands alone.
  const { state, held = 0, earned = 0, materials = 0 } = booked ?? {};
  // Held money takes precedence, so earned is named only when nothing is held.
  const money =
    held > 0
      ? `⏳ ${formatMoney(held)} hold pe hai — ${issues} issue resolve hone par release hoga.`
      : earned > 0 && `${formatMoney(earned)} ka kaam DPR me record hua — client ko dikh gaya.`;
  const stock =
    materials > 0 && `📦 ${materials} material ki consumption auto-entry ho gayi (DPR → Material).`;
  const later =
    state === 'waiting' && '📴 Abhi phone me hai — network milne par DPR me record hoga.';
  // Parts that do not apply are false and drop out here, which avoids blank lines.
  return ['During check submit ho gaya ✓', money, stock, later].filter(Boolean).join('\n');
}

/**
 * A pair in fixed order: the short title, then the explanation.
 */
export const REFUSED = [
  'Project me record nahi hua',
  'Check is phone me save hai, par project ne ise nahi liya. Project me kaam uske builder, supervisor ya engineer hi record kar sakte hain.',
] as const;

export const issuesPendingText = (count: number): string =>
  `⚠ ${count} open issue abhi baaki ${count > 1 ? 'hain' : 'hai'}. Bina quality pass segment Completed nahi hota — pehle sab issues resolve kijiye.`;

export const approvalQuestion = (title: string) => ({
  title,
  op: '+' as const,
  message:
    'Approve ke baad ye check edit nahi hoga (sirf issues resolve honge). Confirm karne ke liye solve kijiye.',
  label: 'Approve',
});
