/*
 * Lets two writers meet on the same record: a page holds it open while the database is changed
 * behind its back. For three kinds of saved record the same test is generated from a table of
 * differences, and both versions have to survive. The agreement is handled field by field instead:
 * what was typed stays, what was not typed follows the newer state, and a first press that meets a
 * change sends nothing. In each case the page must have loaded the old state before the other
 * write, or there is no conflict to see.
 */
import { expect, type Page } from '@playwright/test';
import { admin, newPerson, newSite, phoneOf } from '#/e2e/people';
import { box, press, see, told } from '#/e2e/steps';
import { test } from '#/e2e/test';
import { defaultArea } from '#/pricing/rates/area';

// Somebody has a record open, and it is saved on another phone meanwhile.

const open = (page: Page) => page.getByRole('button', { name: /^Pune/ }).click();

/**
 * What differs between the kinds: the least a row needs, the page that lists it, the way to its
 * form, the save button and the message after a save. A null `answer` means the form closes
 * instead, and the test then waits for the name field to vanish.
 */
const KINDS = {
  bbs_schedules: {
    row: { element_type: 'beam-simple', snapshot: { inputs: {} } },
    path: '/steel/saved',
    find: open,
    save: '💾 Save',
    answer: 'BBS saved',
  },
  rate_areas: {
    row: { snapshot: defaultArea() },
    path: '/rate',
    find: open,
    save: '💾 Save area',
    answer: 'Rate area "Pune, mine (copy)" saved.',
  },
  custom_calculators: {
    row: {
      snapshot: {
        name: 'Pune',
        fields: [{ key: 'L', label: 'Length', unit: 'm' }],
        formula: 'L * 2',
        resultLabel: 'Result',
      },
    },
    path: '/material',
    // Opening a calculator leads to its use, not to its form, so one more press is needed here.
    async find(page: Page) {
      await open(page);
      await page.getByRole('button', { name: 'Edit' }).click();
    },
    save: '💾 Save calculator',
    answer: null,
  },
};

// `as const` keeps the exact table names in the type, which both the lookup in `KINDS` and
// `admin.from` need.
for (const table of ['bbs_schedules', 'rate_areas', 'custom_calculators'] as const) {
  const { row, path, find, save, answer } = KINDS[table];
  test(`both states of ${table} are kept`, async ({ browser }) => {
    const person = await newPerson('Owner');
    const own = { user_id: person.id };
    await admin
      .from(table)
      .insert({ ...row, ...own, name: 'Pune' })
      .throwOnError();
    const page = await phoneOf(browser, person, path);
    await find(page);
    const name = page.getByLabel(/^(Schedule|Rate area|Calculator) name$/);
    // Proves that the old name has been loaded. Only then may the other phone rename the row.
    await expect(name).toHaveValue('Pune');
    await admin.from(table).update({ name: 'Pune, there' }).match(own).throwOnError();
    await name.fill('Pune, mine');
    await press(page, save);
    // "Not now" must change nothing and settle nothing: the next save has to run into the same
    // question.
    await told(page, 'What you typed is still here', 'Not now');
    await press(page, save);
    await told(page, 'What you typed is still here', 'Save as a copy');
    if (answer) {
      await told(page, answer);
      await press(page, save); // goes on with the copy
      await told(page, answer);
    } else await expect(name).toBeHidden();
    const saved = await admin.from(table).select('name').match(own).order('name');
    // The other phone's name was not overwritten, and there is a single copy although it was saved
    // twice for the first two kinds. A save that forgot it was working on the copy would leave a
    // third row or ask again.
    expect(saved.data).toEqual([{ name: 'Pune, mine (copy)' }, { name: 'Pune, there' }]);
  });
}

test('an old draft changes nothing of the agreement but what was typed', async ({ browser }) => {
  const { project: p_project, builder } = await newSite();
  const address = `/project/${p_project}/agreement`;
  // Writes as the same builder but past the open page. Each call hands over the whole list of
  // materials, every one at rate 9, so a different rate later can only have been typed on the
  // page.
  const atDesk = async (p_total: number, ...materials: string[]) => {
    const p_rates = materials.map((material_key) => ({
      material_key,
      label: material_key,
      rate: 9,
    }));
    await builder.client.rpc('set_agreement', { p_project, p_total }).throwOnError();
    await builder.client.rpc('set_locked_rates', { p_project, p_rates }).throwOnError();
  };
  await atDesk(1_500_000, 'Cement');
  const page = await phoneOf(browser, builder, address);
  const [cost, scope] = [page.getByLabel('Total project cost'), page.getByLabel(/^Scope/)];
  await scope.fill('With the gate');
  await atDesk(1_800_000, 'Cement', 'Steel');
  // Held back, because the total has changed since the page was loaded. The untouched cost field
  // moves to 1800000 while the typed scope stays, so the builder sees what he is about to send
  // before pressing again.
  await press(page, 'Send to client');
  await told(page, 'Aapka likha hua yahin hai');
  await expect(cost).toHaveValue('1800000');
  await press(page, 'Send to client');
  await see(page, 'The client has been notified');
  const sent = await admin
    .from('proposals')
    .select('amount, payload')
    .match({ project_id: p_project });
  expect(sent.data).toMatchObject([{ amount: 1_800_000, payload: { scope: 'With the gate' } }]);

  await press(page, 'Material rate list (2)');
  await box(page, 'Rate of Cement').fill('410');
  // Sand arrives while the list of two is being edited. The first save is held back again and the
  // list grows to three, with the typed 410 kept.
  await atDesk(1_800_000, 'Cement', 'Steel', 'Sand');
  await press(page, 'Save list');
  await told(page, 'Aapka likha hua yahin hai');
  await see(page, 'Material rate list (3)');
  await press(page, 'Save list');
  await see(page, 'Material rate list saved.');
  const rates = await admin
    .from('locked_material_rates')
    .select('locked_rate')
    .match({ project_id: p_project })
    .order('locked_rate');
  // Ordered by rate: Steel and Sand keep the 9 from the desk, and Cement alone has the typed 410.
  expect(rates.data?.map(({ locked_rate }) => locked_rate)).toEqual([9, 9, 410]);

  // Where both have typed, he sees both.
  await cost.fill('1700000');
  await atDesk(1_900_000, 'Cement');
  // The typed cost has to outlive a reload. The page then shows the newer ₹19,00,000 beside the
  // draft of 1700000, and the builder decides which one holds.
  await page.reload();
  await see(page, '₹19,00,000');
  await expect(cost).toHaveValue('1700000');
  await press(page, 'Mera hatakar wahi lein');
  await expect(cost).toHaveValue('1900000');
});
