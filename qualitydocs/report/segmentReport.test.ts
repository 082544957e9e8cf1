/*
 * These tests build a wall segment with the model's own functions, turn it into the report page
 * and read that back through a DOM parser. Checks enter by `putCheck`, so progress and open issues
 * come from the model and aren't written by hand. The PDF test catches the call to `sharePdf` and
 * looks at the markup and names it was given.
 */
import { expect, test, vi } from 'vitest';
import { prettyDate } from '#/i18n/days';
import * as files from '#/platform/files';
import { safeFileName } from '#/platform/safeFileName';
import { answerLine, newCheckInstance, putCheck } from '#/qualitydocs/model/checks';
import type { CheckInstance, Segment } from '#/qualitydocs/model/document';
import { newPhoto } from '#/qualitydocs/model/photos';
import { blankSigner } from '#/qualitydocs/model/signatures';
import { newVilla, newWall } from '#/qualitydocs/model/testing';
import { buildSegmentHtml, exportSegmentPdf, type ReportSelection } from './segmentReport';

const wall = newWall();
const [plumb = '', level = ''] = wall.stages.during.items.map(({ id }) => id);
/**
 * `rest` comes last, so it overrides the id, date or signatures of the fresh check.
 */
const visit = (rest: Partial<CheckInstance> = {}) => ({ ...newCheckInstance('during'), ...rest });

function read(markup: string) {
  const page = new DOMParser().parseFromString(markup, 'text/html');
  const all = (what: string) => [...page.querySelectorAll(what)];
  return {
    all,
    texts: (what: string) => all(what).map((one) => one.textContent.replace(/\s+/g, ' ').trim()),
  };
}
const report = (segment: Segment, selection?: ReportSelection) =>
  read(buildSegmentHtml(newVilla(), 'House', 'Ground', segment, selection));

test('visits go by date; a selection leaves the progress whole', () => {
  // Put in out of order on purpose: the report must sort by date, not by entry.
  const segment = [
    visit({ id: 'c', date: '2026-03-03', qtyCovered: 4, coverage: 'East' }),
    visit({ id: 'a', date: '2026-03-01', qtyCovered: 0.1 }),
    visit({ id: 'b', date: '2026-03-02', qtyCovered: 0.2 }),
  ].reduce(putCheck, wall);

  const whole = report(segment);
  expect(whole.texts('h2 .tag').map((tag) => tag.match(/\d Mar/)?.[0])).toEqual([
    '1 Mar',
    '2 Mar',
    '3 Mar',
  ]);
  // One for the check before and one for the check after, as neither has been made.
  expect(whole.texts('.muted')).toEqual(['Not done yet.', 'Not done yet.']);

  // Visit `c` is third by date but is numbered 1 among the chosen. Progress still adds up all
  // three: 0.1 + 0.2 + 4 is 4.3 of 10, so 43%.
  const one = report(segment, { before: false, after: false, duringIds: ['c'] });
  expect(one.texts('h2')).toEqual(['② During — visit 1 (East) 📅 3 Mar 2026 · Qty: 4 cum']);
  expect(one.texts('.facts div')).toEqual(
    expect.arrayContaining(['During visits: 1', 'Progress: 4.3/10 cum (43%)', 'Location: —']),
  );
});

test('marks, issues and those who signed', () => {
  // The manager has signed nothing and gets no box. The other has only a drawing, which is enough,
  // and is titled `Signer`.
  const signatures = [
    { ...blankSigner(), role: 'Manager' },
    { ...blankSigner(), paths: ['M0 0L9 9'] },
  ];
  // A remark on a ticked line stays a remark; the one on the unticked `level` makes an issue and
  // opens an entry in the log, which is the third row.
  const ticked = answerLine(visit({ signatures }), plumb, { checked: true, remark: 'Just' });
  const { texts, all } = report(putCheck(wall, answerLine(ticked, level, { remark: 'Sags' })));
  expect(texts('tbody tr')).toEqual([
    '1 Plumb ✔ OK Just',
    '2 Level ✘ Issue Sags',
    `Level during ${prettyDate(ticked.date)} Sags OPEN`,
  ]);
  expect(texts('.signer div, .signer p')).toEqual([
    'Signer',
    'Name: ____',
    'Desig.: ____',
    'Date: ____',
  ]);
  expect(all('svg')[0]?.getAttribute('viewBox')).toBe('0 0 400 90');
});

test('nothing that a colleague wrote becomes markup', () => {
  // The quote would end an attribute, the tag would start an element, and `&amp;` would turn into
  // `&` if it were not escaped itself.
  const evil = `" onerror="alert(1)"><script>alert(1)</script>&amp;`;
  const words = { role: evil, name: evil, designation: evil, date: evil, paths: [evil] };
  const signatures = [{ ...blankSigner(), ...words }];
  const check = visit({ signatures, note: evil, coverage: evil, date: evil });
  const answered = answerLine(check, plumb, { remark: evil, photos: [newPhoto(evil)] });
  const { all, texts } = report(putCheck({ ...wall, name: evil, qtyUnit: evil }, answered));
  // Searches the parsed page for real elements and attributes, since the words themselves may well
  // appear as text.
  expect(all('script, [onerror]')).toEqual([]);
  expect(texts('.note')).toEqual([`Note: ${evil}`]);
});

test('the PDF holds this phone’s photos itself, and fetches the others from Drive', async () => {
  const print = vi.spyOn(files, 'sharePdf').mockResolvedValue(true);
  const uploaded = { status: 'uploaded', driveFileId: 'x' } as const;
  // The first is uploaded but also held here, so it is embedded. The second is only on another
  // phone and gets its Drive address. The third has neither and leaves no image.
  const photos = [
    { ...newPhoto('data:image/jpeg;base64,AAAA'), ...uploaded },
    { ...newPhoto('file:///elsewhere.jpg'), ...uploaded },
    newPhoto(''),
  ];
  await exportSegmentPdf(
    newVilla(),
    '',
    '',
    putCheck(wall, answerLine(visit(), plumb, { photos })),
  );
  // `sharePdf` receives the markup, then the file name, then the title.
  const [markup = '', ...names] = print.mock.lastCall ?? [];
  expect(names).toEqual(['QC-wall.pdf', 'Wall — QC report']);
  expect(
    read(markup)
      .all('img')
      .map((image) => image.getAttribute('src')),
  ).toEqual(['data:image/jpeg;base64,AAAA', 'https://drive.google.com/uc?export=view&id=x']);
});

test('names of files', () => {
  // Spaces and signs between words shrink to one hyphen, and those at the ends vanish. A name with
  // no Latin letters or digits leaves nothing, so the fallback is used.
  expect([' Tower B / 2nd slab!', 'छत'].map((name) => safeFileName(name, 'segment'))).toEqual([
    'tower-b-2nd-slab',
    'segment',
  ]);
});
