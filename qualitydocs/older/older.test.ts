/*
 * These tests run the older quality documents from edit to output, covering progress, moving and
 * deleting points, storage, HTML reports and the text export. They share one frozen starting
 * point, `checked`, whose three units are answered differently, and each case derives its own copy
 * through the edit functions. The storage tests go through the real table code and slow down or
 * break single calls underneath it. Report tests parse the markup and compare visible text, so
 * they hold what a reader sees rather than the tags.
 */
import { expect, test, vi } from 'vitest';
import * as files from '#/platform/files';
import { store } from '#/platform/store';
import { emptySignature } from '#/qualitydocs/model/signatures';
import { emptyState } from '#/qualitydocs/templates/singleChecklist';
import { buildQualityHtml, exportQualityTxt } from './checklistReport';
import { addWorkItem, answerItem, deleteWorkItem, moveWorkItem, patchUnit } from './edits';
import { newProject, newWork, type UnitResponse, type WorkV1 } from './model';
import { unitProgress, workItems, workProgress } from './progress';
import { deleteProject, getProject, listProjects, saveProject } from './store';
import { buildUnitHtml, buildWorkHtml } from './workReport';

/**
 * Points come both as plain strings and with a method, one section has no label, and `<50 & clean`
 * must come through escaping unchanged.
 */
const sections = [
  { label: 'Before', items: ['Level', { text: 'Cover <50 & clean', method: 'Tape' }] },
  { label: '', items: ['Cured'] },
];
/**
 * With 2.7 executed, units 1 and 2 count. Unit 3 is answered below all the same, to show that it
 * stays out until the quantity reaches it.
 */
const footings = newWork({
  name: 'Footings',
  checklistTitle: 'RCC',
  icon: '',
  unit: 'footing',
  totalQty: 20,
  executedQty: 2.7,
  sections,
});
const [level = '', cover = '', cured = ''] = workItems(footings).map(({ id }) => id);

/**
 * Each answer builds on the unit that the previous one returned, so all `ids` end up in a single
 * patch.
 */
const answered = (
  work: WorkV1,
  n: number,
  status: UnitResponse['status'],
  ids = [level, cover, cured],
) => patchUnit(work, n, (unit) => ids.reduce((old, id) => answerItem(old, id, { status }), unit));

/** Unit 1 failed everywhere, unit 2 lacks one answer, unit 3 is good. */
const checked = answered(answered(answered(footings, 1, 'ns'), 2, 'na', [level, cover]), 3, 'yes');

/**
 * `\s` matches the no-break space too, so separators made with it compare as plain spaces.
 */
const texts = (markup: string, what: string) =>
  [...new DOMParser().parseFromString(markup, 'text/html').querySelectorAll(what)].map((one) =>
    one.textContent.replace(/\s+/g, ' ').trim(),
  );

// Expected are whole executed units, complete units and percent. Unit 2 lacks only `cured`: 1 of 2
// is 50, with unit 3 it is 2 of 3, so 67, and deleting that point completes it.
test.each([
  ['a fraction is no unit', checked, [2, 1, 50]],
  ['answers return with the quantity', { ...checked, executedQty: 3 }, [3, 2, 67]],
  ['nothing executed', { ...checked, executedQty: 0 }, [0, 0, 0]],
  ['the open point deleted', deleteWorkItem(checked, 1, cured), [2, 2, 100]],
  ['a point added', addWorkItem(checked, 0, 'Dry'), [2, 0, 0]],
  ['an empty checklist', { ...checked, sections: [] }, [2, 0, 0]],
])('progress: %s', (_, work, expected) => {
  const { executedQty, unitsComplete, pct } = workProgress(work);
  expect([executedQty, unitsComplete, pct]).toEqual(expected);
});

test('points move within their section, and take their answers along', () => {
  const order = (id: string, delta: number) =>
    workItems(moveWorkItem(checked, 0, id, delta)).map(({ id }) => id);
  expect(order(level, 1)).toEqual([cover, level, cured]);
  // `level` is already first and `cover` last in section 0, and `cured` belongs to section 1, so
  // none of these moves applies.
  for (const unmoved of [order(level, -1), order(cover, 1), order(cured, 1)])
    expect(unmoved).toEqual([level, cover, cured]);
  // Blank text adds nothing and hands back the same object, not an equal copy.
  expect(addWorkItem(checked, 0, '  ')).toBe(checked);
  // Unit 2 loses its answer to `level` with the point; `cover` stays N/A and `cured` stays open.
  expect(unitProgress(deleteWorkItem(checked, 0, level), 2)).toMatchObject({
    done: 1,
    total: 2,
    na: 1,
  });
});

test('the last call wins, however slow an earlier write is', async () => {
  const [villa, shed] = [newProject('Villa'), newProject('Shed')];
  // Taken before the spy is set, so the delayed write still reaches the real store.
  const set = store.set;
  vi.spyOn(store, 'set').mockImplementationOnce(async (key, value) => {
    await new Promise((done) => setTimeout(done, 20));
    await set(key, value);
  });
  // All four start without waiting for each other. Only the first write is slow, so without a
  // queue the old name could land after `Villa 2`.
  await Promise.all([
    saveProject(villa),
    saveProject(shed),
    saveProject({ ...villa, name: 'Villa 2' }),
    deleteProject(shed.id),
  ]);
  expect(await listProjects()).toMatchObject([{ name: 'Villa 2' }]);
  expect([(await getProject(villa.id))?.name, await getProject(shed.id)]).toEqual([
    'Villa 2',
    null,
  ]);
});

test.each([
  ['parsed', () => store.set('quality.projects', '[{')],
  ['read', () => vi.spyOn(store, 'get').mockRejectedValueOnce(new Error('unreadable'))],
])("an index that can't be %s is rebuilt by the next save", async (_, damage) => {
  await saveProject(newProject('Villa'));
  await damage();
  expect(await saveProject(newProject('Shed'))).toBe(true);
  // Reads the stored text itself instead of `listProjects`, so the saved index must really hold
  // both projects, the last saved first.
  expect(JSON.parse((await store.get('quality.projects')) ?? '')).toMatchObject([
    { name: 'Shed' },
    { name: 'Villa' },
  ]);
});

test('the work report has a block for each whole unit, and the unit report a box for each signer', () => {
  // One signer has only a name, one only a drawing, one only a role. The last has not signed, so
  // the work report leaves it out.
  const work = patchUnit(checked, 2, (unit) => ({
    ...unit,
    signatures: [
      { ...emptySignature('PM'), name: 'Asha' },
      { ...emptySignature(), paths: ['M 1 1'] },
      emptySignature('QA'),
    ],
  }));
  const page = buildWorkHtml(newProject('Villa'), 'Ground', work);
  // The first four facts are project, location, floor and checklist.
  expect(texts(page, '.facts div').slice(4)).toEqual(['Qty: 2/20 footing', 'Units checked: 1/2']);
  expect(texts(page, 'h2')).toEqual(['footing #1 100%', 'footing #2 67%']);
  expect(texts(page, '.note')).toEqual(['Signed: Asha (PM) · —']);

  const unit = buildUnitHtml(work, 2);
  // The section without a label gets no heading row, and the numbers run on across sections.
  expect(texts(unit, 'tbody tr')).toEqual([
    'BEFORE',
    '1 Level N/A',
    '2 Cover <50 & clean N/A',
    '3 Cured —',
  ]);
  expect(texts(unit, '.signer .accent')).toEqual(['PM', 'Signer', 'QA']);
  expect(texts(unit, 'h2, footer')).toEqual([]);
  expect(buildWorkHtml(newProject('Villa'), 'Ground', { ...work, executedQty: 0.5 })).toContain(
    'No executed units yet.',
  );
});

test('a single checklist as text and as a page', async () => {
  const shared = vi.spyOn(files, 'shareText').mockResolvedValue(true);
  const template = { id: 'rcc', title: 'Rev 2 / Block-A', icon: '', sections };
  // The key is section index, then point index: `0|1` answers `Cover <50 & clean`.
  const state = {
    project: { ...emptyState().project, project: 'Villa', date: '2026-05-10' },
    responses: { '0|1': { status: 'ns', remark: '40 only' } },
    signatures: [{ ...emptySignature(), name: 'Asha' }],
  };
  await exportQualityTxt(template, state);
  // A title without a usable character falls back to the name `checklist`.
  await exportQualityTxt({ ...template, title: '?!' }, state);
  expect(shared.mock.calls.map(([name]) => name)).toEqual(['rev-2-block-a.txt', 'checklist.txt']);
  expect(shared.mock.calls[0]?.[2]).toBe(`${'='.repeat(60)}
  QUENDALIX QC CHECKLIST — Rev 2 / Block-A
${'='.repeat(60)}

Project    : Villa
Location   : -
Date       : 2026-05-10
Drawing    : -
Contractor : -
Rev. No.   : -

Progress: 1/3 (33%) | YES:0 N/A:0 N/S:1
${'-'.repeat(60)}

> BEFORE
001. [ --- ] Level
002. [✘ N/S] Cover <50 & clean | 40 only
003. [ --- ] Cured

${'-'.repeat(60)}
SIGN-OFF

Site Engineer / Inspector
  Name: Asha   Designation: ________   Date: ________

Project Engineer
  Name: ________   Designation: ________   Date: ________

Project Manager
  Name: ________   Designation: ________   Date: ________`);

  const page = buildQualityHtml(template, state);
  // Row 0 is the section heading, so index 2 is the second point.
  expect(texts(page, 'tbody tr')[2]).toBe('2 Cover <50 & clean ✘ N/S 40 only');
  expect(texts(page, '.signer')).toHaveLength(3);
});
