export const ACTIVITY_KINDS = [
  { key: 'mcq', label: 'MCQ' },
  { key: 'truefalse', label: 'True/False' },
  { key: 'poll', label: 'Poll' },
  { key: 'note', label: 'Note' },
] as const;
export type ActivityKind = (typeof ACTIVITY_KINDS)[number]['key'];

export const FEWEST_OPTIONS = 2;
export const MOST_OPTIONS = 5;

/** An activity as it is typed. `tick` is the place of the correct option. */
export type ActivityDraft = {
  type: ActivityKind;
  question: string;
  options: string[];
  tick: number;
};

export const isGraded = (type: ActivityKind) => type === 'mcq' || type === 'truefalse';

const FIRST_OPTIONS = { mcq: ['', ''], truefalse: ['True', 'False'], poll: ['', ''], note: [] };

export const newDraft = (type: ActivityKind, question = ''): ActivityDraft => ({
  type,
  question,
  options: FIRST_OPTIONS[type],
  tick: 0,
});

/** The tick stays with its option; when that is the one removed, it goes to the first. */
export const withoutOption = (draft: ActivityDraft, place: number): ActivityDraft => ({
  ...draft,
  options: draft.options.filter((_, at) => at !== place),
  tick: draft.tick === place ? 0 : draft.tick - (draft.tick > place ? 1 : 0),
});

const filled = (options: string[]) => options.map((text) => text.trim()).filter(Boolean);

/** What keeps a draft from being saved. */
export function faultOf({ type, question, options, tick }: ActivityDraft) {
  if (!question.trim()) return 'enterQuestion';
  if (type !== 'note' && filled(options).length < FEWEST_OPTIONS) return 'needOptions';
  if (isGraded(type) && !options[tick]?.trim()) return 'markCorrect';
  return null;
}

/** Blank options are dropped, and the correct one is counted among those that remain. */
export const toActivity = ({ type, question, options, tick }: ActivityDraft) => ({
  type,
  question: question.trim(),
  options: filled(options),
  correct_index: isGraded(type) ? filled(options.slice(0, tick)).length : null,
});
