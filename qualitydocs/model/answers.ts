import type { LineResponse, Verdict } from './document';
import { compare, timeAfter, uid } from './stamps';
import { patchById } from './tree';

// One rule for every answer: each verdict on a line has a time of its own, and the last one holds. So a
// defect stays until its line has passed later, whichever phone hears first of what. A verdict that is
// taken back stays in the list as deleted: a tick by mistake ends no defect, and brings none back.

export const emptyLineResponse = (): LineResponse => ({
  checked: false,
  na: false,
  remark: '',
  photos: [],
  updatedAt: '',
  verdicts: [],
});

export const isDefect = (verdict?: Verdict): boolean =>
  !!verdict && !verdict.passed && !!verdict.remark?.trim();

/** The verdict that holds. What was signed changes only by a defect. */
function lastVerdict(verdicts: readonly Verdict[]): Verdict | undefined {
  const standing = verdicts
    .filter(({ deleted }) => !deleted)
    .sort((a, b) => compare(a.at, b.at) || compare(a.id, b.id));
  const last = standing.at(-1);
  return isDefect(last) ? last : (standing.filter(({ signed }) => signed).at(-1) ?? last);
}

/** What an answer with these verdicts says. `note` is what was typed on a line that passed. */
export function saidBy(verdicts: readonly Verdict[], note: string) {
  const verdict = lastVerdict(verdicts);
  const ownWords = !verdict?.passed || verdict.signed;
  return {
    checked: verdict?.passed === 'checked',
    na: verdict?.passed === 'na',
    remark: ownWords ? (verdict?.remark ?? '') : note,
  };
}

function judge(old: LineResponse, next: LineResponse, at: string): Verdict[] {
  const last = lastVerdict(old.verdicts);
  const passed = next.checked ? 'checked' : next.na ? 'na' : undefined;
  if (passed)
    return last?.passed === passed ? old.verdicts : [...old.verdicts, { id: uid(), at, passed }];

  // Under a tick that is taken back, the defect shows again that it had ended.
  const defect = lastVerdict(old.verdicts.filter((one) => !one.passed));
  const verdicts = old.verdicts.map((one) =>
    one.passed && !one.deleted && one.at > (defect?.at ?? '') ? { ...one, at, deleted: true } : one,
  );
  const { remark } = next;
  if (remark === (defect?.remark ?? '') || (last?.passed && !remark.trim())) return verdicts;
  if (!defect) return remark.trim() ? [...verdicts, { id: uid(), at, remark }] : verdicts;
  return patchById(verdicts, defect.id, (one) =>
    remark.trim() ? { ...one, at, remark } : { ...one, at, deleted: true },
  );
}

/** The answer after a change by its user. A photo says nothing of the line. */
export function changeAnswer(old: LineResponse, patch: Partial<LineResponse>): LineResponse {
  const next = { ...old, ...patch };
  if (next.checked === old.checked && next.na === old.na && next.remark === old.remark) return next;
  const updatedAt = timeAfter(old.updatedAt);
  const verdicts = judge(old, next, updatedAt);
  return { ...next, ...saidBy(verdicts, next.remark), updatedAt, verdicts };
}

/** The answer as its check is approved. */
export function signAnswer(answer = emptyLineResponse()): LineResponse {
  const verdict = lastVerdict(answer.verdicts) ?? { id: 'unanswered', at: '' };
  if (isDefect(verdict)) return answer;
  const others = answer.verdicts.filter(({ id }) => id !== verdict.id);
  return { ...answer, verdicts: [...others, { ...verdict, remark: answer.remark, signed: true }] };
}

/** Of one verdict in two copies: the signed one, or the later. */
export const mergeVerdicts = (mine: Verdict, theirs: Verdict): Verdict =>
  !!mine.signed === !!theirs.signed
    ? mine.at >= theirs.at
      ? mine
      : theirs
    : mine.signed
      ? mine
      : theirs;
