import en, { type Translation } from './en';

// Some calculators are used with their English words: `...en.group` keeps those texts in English.
const ur: Translation = {
  appName: en.appName,
  flooring: en.flooring,
  painting: en.painting,
  railing: en.railing,
  plumbing: en.plumbing,
  electrical: en.electrical,
  labour: {
    ...en.labour,
    dailyOutputInfo: 'How much this crew does in one day, in the chosen unit.',
    useInRate: 'You can use this rate in Rate Analysis as the contractor or labour rate.',
  },
};

export default ur;
