import { explainer } from '#/shell/errors/humanError';

/** `humanError`, which also knows what has changed since the user looked at it. */
export const labourErr = explainer([
  ['the count has changed', 'Ye count abhi badla hai — naya count dekh kar dobara faisla kijiye.'],
  ['already decided', 'Is count par pehle hi faisla ho chuka hai.'],
  ['at another step', 'Is bill par pehle hi faisla ho chuka hai.'],
  [
    'the verified work has changed',
    'Is bill ka verified kaam abhi badla hai — bill ke neeche naya check dekh kar dobara faisla kijiye.',
  ],
  ['what is due has changed', 'Hisaab abhi badla hai — naya hisaab dekh kar dobara Pay kijiye.'],
  [
    'billed or paid',
    'Is order ka bill ya payment ho chuka hai. Agle kaam ya nayi rate basis ke liye Labour screen se naya order banaiye.',
  ],
]);
