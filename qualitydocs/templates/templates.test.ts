/*
 * Tests the built-in checklists as data, and the building, saving and loading of checklists. The
 * first two tests go over all built-in ones, so adding or removing a point there means changing
 * the expected counts here. The others use a few small inputs for the edge cases: missing
 * variants, list numbers, overlapping saves and broken storage.
 */
import { expect, test } from 'vitest';
import { buildStagesFromTemplate } from '#/qualitydocs/model/segment';
import { QUALITY_BY_ID, QUALITY_CHECKLISTS } from './builtIn';
import { buildCustomChecklist, listCustomChecklists, saveCustomChecklist } from './custom';
import { checklistProgress, emptyState, loadChecklistState } from './singleChecklist';
import { type ChecklistSection, normalizeSectionItems } from './template';

/**
 * A missing variant gives an empty string, and the trim below then removes the space before it.
 */
const counts = (sections: ChecklistSection[] = []) =>
  sections.map(({ items }) => items.length).join('/');

test('the built-in checklists have their ids, their order and their number of points', () => {
  expect(
    QUALITY_CHECKLISTS.map((t) =>
      `${t.id} ${counts(t.sections)} ${counts(t.basicSections)}`.trim(),
    ),
  ).toEqual([
    'excavation 13/9/12 4/3/3',
    'pcc 9/8/6 5/5/4',
    'concrete 16/7/7 3/3/2',
    'brickwork 7/10/5 4/5/2',
    'plaster 7/7/3 3/3/2',
    'flooring 7/7/6 4/4/3',
    'painting 6/5/3 2/2/2',
    'plumbing 6/6/5 2/2/2',
    'electrical 5/4/4 2/2/2',
    'waterproofing 6/5/4 2/2/2',
    'rcc-footing-shuttering 3/4/2',
    'rcc-footing-steel 3/5/1',
    'rcc-footing-concrete 3/5/3',
    'rcc-column-shuttering 2/4',
    'rcc-column-steel 3/5',
    'rcc-column-concrete 3/4/4',
    'rcc-beam-shuttering 2/5/2',
    'rcc-beam-steel 2/6',
    'rcc-beam-concrete 3/4/3',
    'rcc-slab-shuttering 2/4/1',
    'rcc-slab-steel 2/6',
    'rcc-slab-concrete 3/5/3',
    'stonework 5/8/5 3/4/3',
  ]);
});

test('the points of a checklist have one form, and no two of a variant share a guide', () => {
  const plain = ['concrete', 'plaster', 'painting', 'plumbing', 'electrical', 'waterproofing'];
  for (const { id, sections, basicSections = [] } of QUALITY_CHECKLISTS) {
    for (const variant of [sections, basicSections]) {
      const points = normalizeSectionItems(variant.flatMap(({ items }) => items));
      // A set drops equal texts, so its size falls below the number of points as soon as two are
      // the same.
      expect(new Set(points.map(({ text }) => text)).size, id).toBe(points.length);
      for (const { text, method, tolerance } of points) {
        // In the plain checklists each point must lack a method or a tolerance; in the others each
        // must have both.
        expect(!method || !tolerance, text).toBe(plain.includes(id));
      }
    }
  }
});

test('a checklist without a basic variant or a third section gives what it has', () => {
  // It has 2 and 6 points and no basic variant, so the basic level has to fall back to these 6.
  const template = QUALITY_BY_ID['rcc-slab-steel'];
  const stages = template && buildStagesFromTemplate(template, 'basic');
  expect(stages?.during.items).toHaveLength(6);
  expect(stages?.after.items).toEqual([]);
});

test('an own checklist loses list numbers and blank points, and replaces its older self', async () => {
  // Only a number followed by a full stop or bracket is a list number. "3." has nothing left after
  // it and goes, while the 4 of "4 bars" and the 1.5 of "1.5 m drop" belong to the text.
  const before = [' 1. Level', '2)Plumb', '3.', ' ', '4 bars', '1.5 m drop'];
  const own = buildCustomChecklist(' Gate ', ' ', { before, during: [], after: [] });
  expect(own).toMatchObject({ title: 'Gate', group: 'My Checklists' });
  expect(own.sections[0]?.items).toEqual(
    ['Level', 'Plumb', '4 bars', '1.5 m drop'].map((text) => ({ text })),
  );
  // The three saves start together, so each must keep what the others wrote. The first id is saved
  // twice and must be listed once, in its first place.
  await Promise.all([own, { ...own, id: 'other' }, own].map(saveCustomChecklist));
  expect((await listCustomChecklists()).map(({ id }) => id)).toEqual([own.id, 'other']);
});

test('a single checklist counts only its own points, and loads whatever is stored', async () => {
  const sections = [{ label: '', items: [...'abcdefgh'] }];
  // The key "1|0" points to a second section that the template lacks, so its "yes" must not count.
  // One of eight is 12.5 percent, rounded to 13.
  const responses = { '0|1': { status: 'ns', remark: '' }, '1|0': { status: 'yes', remark: '' } };
  expect(checklistProgress({ sections }, responses)).toMatchObject({ done: 1, ns: 1, pct: 13 });

  // A lone bracket is not valid JSON: loading must give the empty state and not throw.
  localStorage.setItem('quality.pcc', '{');
  expect(await loadChecklistState('pcc')).toEqual(emptyState());
  // Only the first signature is stored, and only its name. The other two are filled in.
  localStorage.setItem('quality.pcc', '{"signatures":[{"name":"Ravi"}]}');
  const { signatures } = await loadChecklistState('pcc');
  expect(signatures.map(({ name }) => name)).toEqual(['Ravi', '', '']);
});
