/*
 * Gives the texts shown around an agreement: why a step between builder and client was refused,
 * and when a proposal was sent and answered. Each refusal pairs a fragment of the backend's
 * message with the words for the user, so the fragments must stay in step with the backend's
 * wording. One of them builds its text from the name of the work concerned. Action handlers pass
 * the resulting `agreementErr` as their `explain`.
 */
import { prettyDate, prettyTime } from '#/i18n/days';
import { explainer } from '#/shell/errors/humanError';
import type { Proposal } from './proposals';

/**
 * Exported apart from the table, so that a screen can show the same words before a change is even
 * tried.
 */
export const LOCKED_TEXT =
  'Client ne accept kar liya hai — badlav ke liye pehle "Edit ki request" bhej kar approval lijiye.';

// Mostly met when the other side was quicker. Trying again later would not help.
const REFUSALS = [
  ['AGREEMENT_LOCKED', LOCKED_TEXT],
  ['already decided', 'Is par pehle hi faisla ho chuka hai, ya ye wapas le liya gaya hai.'],
  ['a request is already pending', 'Ek request pehle se pending hai.'],
  ['the agreement is open', 'Agreement ab locked nahi hai — request ki zaroorat nahi.'],
  ['cost method is fixed', 'Pehla bill approve hone ke baad cost method nahi badal sakta.'],
  [
    'billed on its stages',
    'Item-wise bill stages par approve ho chuka hai, isliye activity ko quantity nahi de sakte — wahi kaam dobara bill ho jata.',
  ],
  [
    'this stage has payments',
    'Is stage ka milestone invoice ya pay ho chuka hai, isliye ise hata nahi sakte.',
  ],
  [
    'billed or paid work stays in the plan: ',
    (work: string) =>
      `“${work}” ka bill ya payment ho chuka hai, isliye ise hata nahi sakte. Naam badalna ho to plan mein Edit karein.`,
  ],
  [
    'more than the agreed price',
    'Plan ka total agreed cost se zyada hai — pehle work stages ke % theek karein.',
  ],
  ['bill is out of date', 'Is beech kaam ya bills badal gaye. Naya draft dekh kar phir bhejein.'],
  ['billing pattern changed', 'Cost method badal gaya hai. Naya draft dekh kar phir bhejein.'],
  [
    'new work is on hold',
    'Naya kaam quality issue ki wajah se hold par hai — pehle issue resolve karein.',
  ],
  [
    'other side has recorded',
    'Doosri side ye payment record kar chuki hai — usi entry ko confirm karein.',
  ],
  ['the milestone is paid', 'Ye milestone pehle hi paid ho chuka hai.'],
  ['its bill is approved', 'Iska bill client approve kar chuka hai, isliye ye invoiced hi rahega.'],
] as const;

/** `humanError`, which also knows why the backend refuses a step between builder and client. */
export const agreementErr = explainer(REFUSALS);

/** 10 May 2026 · 4:05 pm */
export const dayAndTime = (moment: string) => `${prettyDate(moment)} · ${prettyTime(moment)}`;

/** When a proposal was sent, and when the client answered it. */
export function proposalTimes({ status, created_at, decided_at }: Proposal): string[] {
  const sent = `Bheja: ${dayAndTime(created_at)}`;
  // A second line needs both an answer and its time. A pending or withdrawn proposal shows just
  // when it was sent, even if `decided_at` is filled.
  if (!decided_at || (status !== 'accepted' && status !== 'rejected')) return [sent];
  // The status can be nothing but accepted or rejected here, so the choice between two words is
  // complete.
  return [sent, `${status === 'accepted' ? 'Accept' : 'Reject'} kiya: ${dayAndTime(decided_at)}`];
}
