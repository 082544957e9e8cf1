import { todayStr } from '#/i18n/days';
import { changeAnswer, emptyLineResponse, signAnswer } from './answers';
import type { CheckInstance, Issue, LineResponse, Segment, Stage } from './document';
import { stageLines } from './segment';
import { blankSigner, changeSigner, shownSigners } from './signatures';
import { compare, timeAfter, uid } from './stamps';
import { patchById } from './tree';

export const newCheckInstance = (stage: Stage, id = uid()): CheckInstance => ({
  id,
  stage,
  date: todayStr(),
  responses: {},
  qtyCovered: 0,
  qtyAt: '',
  note: '',
  signatures: [blankSigner()],
  updatedAt: '',
});

/** The before check, the visits and the after check, in this order. */
export const segmentChecks = (segment: Segment): CheckInstance[] =>
  [segment.beforeCheck, ...segment.duringChecks, segment.afterCheck].filter(
    (check) => check !== null,
  );

/** The check with a change to the answer of one line. */
export const answerLine = (
  check: CheckInstance,
  itemId: string,
  patch: Partial<LineResponse>,
): CheckInstance => ({
  ...check,
  responses: {
    ...check.responses,
    [itemId]: changeAnswer(check.responses[itemId] ?? emptyLineResponse(), patch),
  },
});

export const withQuantity = (check: CheckInstance, qtyCovered: number): CheckInstance => ({
  ...check,
  qtyCovered,
  qtyAt: timeAfter(check.qtyAt),
});

/** Puts a new or changed check in its place and brings the issues up to date. */
export function putCheck(segment: Segment, check: CheckInstance): Segment {
  const next = { ...segment, openIssues: syncIssuesForInstance(segment, check) };
  if (check.stage === 'before') return { ...next, beforeCheck: check };
  if (check.stage === 'after') return { ...next, afterCheck: check };
  const visits = segment.duringChecks;
  const known = visits.some(({ id }) => id === check.id);
  return {
    ...next,
    duringChecks: known ? patchById(visits, check.id, () => check) : [...visits, check],
  };
}

export const isOpenIssue = (response: LineResponse | null | undefined): boolean =>
  !!response && !response.checked && !response.na && response.remark.trim() !== '';

/** The segment's issues after a check has changed. A resolved issue is final. */
export function syncIssuesForInstance(segment: Segment, check: CheckInstance): Issue[] {
  const failing = new Map<string, Issue>();
  for (const line of stageLines(segment, check.stage)) {
    const response = check.responses[line.id];
    if (!response || !isOpenIssue(response)) continue;
    failing.set(line.id, {
      id: `${check.id}:${line.id}`,
      stage: check.stage,
      itemId: line.id,
      itemText: line.text,
      raisedInCheckId: check.id,
      raisedAt: check.date,
      remark: response.remark,
      resolved: false,
      resolvedAt: null,
      resolutionRemark: '',
    });
  }
  const kept = segment.openIssues.flatMap((issue) => {
    if (issue.raisedInCheckId !== check.id) return [issue];
    const fresh = failing.get(issue.itemId);
    failing.delete(issue.itemId);
    if (issue.resolved) return [issue];
    return fresh ? [{ ...issue, itemText: fresh.itemText, remark: fresh.remark }] : [];
  });
  return [...kept, ...failing.values()];
}

export const resolveIssue = (
  segment: Segment,
  issueId: string,
  resolutionRemark = '',
): Segment => ({
  ...segment,
  openIssues: patchById(segment.openIssues, issueId, (issue) => ({
    ...issue,
    resolved: true,
    resolvedAt: todayStr(),
    resolutionRemark,
  })),
});

export const openIssues = (segment: Segment): Issue[] =>
  segment.openIssues.filter((issue) => !issue.resolved);

/** The stored check of a stage; of the visits, the one with this id. */
export function findCheck(segment: Segment, stage: Stage, visitId?: string): CheckInstance | null {
  if (stage === 'during') return segment.duringChecks.find(({ id }) => id === visitId) ?? null;
  return stage === 'before' ? segment.beforeCheck : segment.afterCheck;
}

/** An approved check is final. A visit never is. */
export const isLocked = (segment: Segment, stage: Stage): boolean =>
  (stage === 'before' && segment.beforeApproved) || (stage === 'after' && segment.afterApproved);

/** Answers to lines that have left the stage don't count. */
export function checkProgress(segment: Segment, check: CheckInstance) {
  const answers = stageLines(segment, check.stage).map(({ id }) => check.responses[id]);
  const done = answers.filter((answer) => answer?.checked || answer?.na).length;
  return {
    lines: answers.length,
    done,
    pct: answers.length > 0 ? Math.round((done * 100) / answers.length) : 0,
    issues: answers.filter(isOpenIssue).length,
  };
}

/** Submits a visit, or approves a before or after check. Signers get the name and day they lack. */
export function closeCheck(segment: Segment, check: CheckInstance, userName: string): Segment {
  const signatures = shownSigners(check.signatures)
    .filter(({ name, date }) => !name.trim() || !date)
    .reduce<CheckInstance['signatures']>((signers, { id, name, date }) => {
      const day = date || todayStr();
      // Without a new time: it must not undo what the signer has drawn on another phone.
      if (id && name.trim()) return patchById(signers, id, (one) => ({ ...one, date: day }));
      return changeSigner(signers, id, { name: name.trim() ? name : userName, date: day }, uid());
    }, check.signatures);
  if (check.stage === 'during') return putCheck(segment, { ...check, signatures });

  const lines = stageLines(segment, check.stage);
  const signed = Object.fromEntries(lines.map(({ id }) => [id, signAnswer(check.responses[id])]));
  const responses = { ...check.responses, ...signed };
  return {
    ...putCheck(segment, { ...check, signatures, responses }),
    beforeApproved: segment.beforeApproved || check.stage === 'before',
    afterApproved: segment.afterApproved || check.stage === 'after',
  };
}

/** Whether it was submitted or approved: nothing else gives a signer a day. */
export const wasClosed = (check: CheckInstance): boolean =>
  check.signatures.some(({ date }) => date !== '');

/** Visits of one day go by their ids, so that "visit 2" is the same one on every phone. */
export const visitsByDate = (segment: Segment, newestFirst = false): CheckInstance[] => {
  const visits = [...segment.duringChecks].sort(
    (a, b) => compare(a.date, b.date) || compare(a.id, b.id),
  );
  return newestFirst ? visits.reverse() : visits;
};
