import { expect, test } from 'vitest';
import { allRevisions, newDrawingRevision } from '#/qualitydocs/model/drawings';
import { newVilla } from '#/qualitydocs/model/testing';
import { newProjectV2 } from '#/qualitydocs/model/tree';
import { changeProjectV2, getProjectV2, saveProjectV2 } from '#/qualitydocs/sync/store';
import { newWorld } from '#/qualitydocs/testing';
import { standInForGoogle } from '#/tests/drive';
import { profileOf, withProfile } from './profileForm';
import { uploadDrawing } from './uploadDrawing';

// Characters other than digits, commas and dots are dropped first, so `Rs 900` is read as `900`.
// Amounts that can't be read, and zero, give no cost at all.
test.each([
  ['12,50,000.5', { amount: 1250000.5, currency: 'AED' }],
  ['Rs 900', { amount: 900, currency: 'AED' }],
  ['1.2.3', undefined],
  ['2,5', undefined],
  ['0', undefined],
  ['', undefined],
])('the cost "%s"', (amount, cost) => {
  // Starts with a cost of 5 INR, so an undefined result proves that the old cost is removed, not
  // kept.
  const doc = { ...newProjectV2('Villa'), cost: { amount: 5, currency: 'INR' } };
  expect(withProfile(doc, { ...profileOf(doc), amount, currency: 'AED' }).cost).toEqual(cost);
});

test('a location is kept when it has a text or a fix', () => {
  const saved = (geo: { label: string; lat?: number }) =>
    withProfile(newProjectV2('Villa'), { ...profileOf(), geo });
  // The geo is dropped only because the new project had none; one that was there before would
  // stay, even as a blank.
  expect(saved({ label: ' ' })).toMatchObject({ location: '', geo: undefined });
  // Latitude 0 is a real position, so the check must be against undefined, not for a truthy value.
  expect(saved({ label: '', lat: 0 }).geo).toEqual({ label: '', lat: 0 });
  expect(saved({ label: ' Pune ' }).location).toBe('Pune');
});

test.each([
  ['into a new folder', undefined, ['Project - Villa', 'Slab - Original.pdf']],
  ['with its name where the folder is a colleague’s', 'not mine', ['Slab - Original.pdf']],
])('a drawing that is sent twice at once goes up once, %s', async (_, driveFolderId, names) => {
  newWorld();
  const google = await standInForGoogle();
  const file = { fileName: 'a.pdf', localUri: 'data:application/pdf;base64,AAAA', sizeBytes: 3 };
  const revision = newDrawingRevision({ ...file, existingCount: 0 });
  const titles = [{ id: 'slab', name: 'Slab', revisions: [revision] }];
  await saveProjectV2(
    { ...newVilla(), driveFolderId, drawings: [{ id: 'rcc', name: 'RCC', titles }] },
    { skipDirty: true },
  );

  // Looks up the revision by id, and writes through `changeProjectV2` as the app's own changes do.
  const send = () =>
    uploadDrawing('villa', revision.id, (change) => changeProjectV2('villa', change));
  // Both calls start before either has finished. Each must report success, though only one file
  // may reach Drive.
  expect(await Promise.all([send(), send()])).toEqual([true, true]);
  expect(google.files.map(({ name }) => name)).toEqual(names);
  const doc = await getProjectV2('villa');
  // A newly created folder is listed in `google.files` too, ahead of the PDF, so the drawing is
  // the last entry in both cases.
  expect(doc && allRevisions(doc)).toMatchObject([
    { revision: { status: 'uploaded', driveFileId: google.files.at(-1)?.id } },
  ]);
});
