/*
 * Covers the board where work is posted, quoted and awarded, and the ledger of a labour contractor
 * with its days, overtime and payments. The board tests put several people on separate phones and
 * check that nobody acts on an outdated quote or sees a phone number too early. The ledger tests
 * control the browser's clock, since the date decides which row a mark belongs to, and compare
 * running totals that grow from step to step. Lost and slow answers are mixed in to show that a
 * repeated write counts once.
 */
import { randomUUID } from 'node:crypto';
import { expect, type Page } from '@playwright/test';
import { loseAnswers } from '#/e2e/network';
import { admin, newPerson, phoneOf, signInAs } from '#/e2e/people';
import { button, see, told } from '#/e2e/steps';
import { test } from '#/e2e/test';
import { shiftYMD } from '#/i18n/days';

/** The next write to this table arrives, but its answer does not. */
const loseAnswer = (page: Page, table: string) =>
  loseAnswers(page, (url) => url.pathname.endsWith(table) && !url.search, { times: 1 });

test('a work is posted, quoted by two and awarded', async ({ browser }) => {
  test.slow();
  // The random part tells this post from others on the same board; each phone finds it by this
  // title.
  const title = `Piles ${randomUUID().slice(0, 6)}`;
  const asha = await phoneOf(
    browser,
    await newPerson('Asha', { mobile: '9000000002' }),
    '/workboard',
  );
  await button(asha, '🕳️ Boring / Piling').click();
  await asha.getByLabel('City (kaam ka area)').fill('Bhopal');
  await button(asha, 'Save profile').click();
  await told(asha, 'Profile saved ✓');

  const poster = await phoneOf(
    browser,
    await newPerson('Poster', { mobile: '9000000001' }),
    '/workboard',
  );
  await poster.getByRole('tab', { name: 'Contractor dhundo' }).click();
  await button(poster, '＋ Naya kaam post karo').click();
  await poster.getByLabel('Kaam', { exact: true }).fill(title);
  await poster.getByRole('button', { name: 'Trade chuniye' }).click();
  await poster.getByRole('dialog').getByRole('textbox').fill('boring');
  await poster.getByText('Boring / Piling').click();
  await expect(poster.locator('[aria-modal]')).toBeHidden(); // until then it keeps the keyboard
  await poster.getByLabel('Qty (optional)').fill('1,200');
  // Labels are matched by a part of their text, so the beginning is enough here and for "Note ("
  // below.
  await poster.getByLabel('Unit (sqft').fill('rft');
  await poster.getByLabel('City').fill('Indore');
  await button(poster, 'Post karo + notification bhejo').click();
  await told(poster, /Boring \/ Piling sub-contractors? ko notification/);
  await see(poster, 'Indore · 1,200 rft');

  // Fills just the fields it is given. That matters for the update further down, where only the
  // rate is passed and the 12 days and the note have to remain from the first quote.
  async function quote(page: Page, send: string, typed: Record<string, string>) {
    await page.getByRole('button', { name: title }).click();
    for (const [label, text] of Object.entries(typed)) await page.getByLabel(label).fill(text);
    await button(page, send).click();
    await told(page, 'Quote bheja ✓');
  }
  await asha.reload();
  await quote(asha, 'Quote bhejo', {
    'Rate ₹': '1,100',
    'Kitne din me': '12',
    'Note (': 'Own rig',
  });
  const babu = await phoneOf(browser, await newPerson('Babu'), '/workboard');
  await quote(babu, 'Quote bhejo', { 'Rate ₹': '1300' });

  await button(poster, 'Quotes dekho ›').click();
  await see(poster, '₹1,100/rft · 12 din');
  // The poster's list is already open with ₹1,100 when Asha lowers her rate, and it isn't
  // reloaded.
  await asha.reload();
  await quote(asha, 'Update quote', { 'Rate ₹': '1,050' });
  // The award refers to the rate on the screen, so it is refused now that the quote says
  // otherwise. The list then shows ₹1,050, and her number stays hidden because nothing has been
  // awarded.
  await button(poster, 'Award').first().click();
  await button(poster, 'Award ✓').click();
  await told(poster, 'Is quote ka rate abhi badla hai');
  await see(poster, '₹1,050/rft · 12 din');
  await see(poster, 'Own rig');
  await expect(poster.getByText('9000000002')).toBeHidden();
  // The same two presses work now that the screen and the quote agree. The first button belongs to
  // Asha's quote, as the contact line below confirms.
  await button(poster, 'Award').first().click();
  await button(poster, 'Award ✓').click();
  await told(poster, 'Awarded 🎉');
  await see(poster, 'Asha · 📞 9000000002');

  // The award opens the numbers in both directions, but only between these two: Babu learns that
  // the work went to somebody else and sees no number.
  await asha.reload();
  await see(asha, 'Poster · 📞 9000000001');
  await babu.reload();
  await see(babu, 'Kisi aur ko mila');
  await expect(babu.getByText('9000000001')).toBeHidden();
});

test('a quote that was lowered on the other phone opens as it is now', async ({ browser }) => {
  // The id is chosen here so that the second phone can quote on the post without looking it up.
  const p_id = randomUUID();
  const p_title = `Plaster ${p_id.slice(0, 6)}`;
  const post = { p_id, p_title, p_trade: 'plaster', p_city: 'Indore', p_unit: 'sqft' };
  const poster = await newPerson('Poster');
  await poster.client.rpc('create_work_post', post).throwOnError();
  const asha = await newPerson('Asha');
  const page = await phoneOf(browser, asha, '/workboard');
  const rate = page.getByLabel('Rate ₹');
  await page.getByRole('button', { name: p_title }).click();
  await rate.fill('28');
  await button(page, 'Quote bhejo').click();
  await told(page, 'Quote bheja ✓');
  // The same person quotes again through her own client, past the open page, which still knows her
  // 28.
  await asha.client.rpc('submit_work_quote', { p_post: p_id, p_rate: 24 }).throwOnError();
  await button(page, 'Refresh').click();
  // Waits for the refreshed rate before the form is opened; it must then start from 24 and not
  // from what was typed earlier.
  await see(page, '₹24/unit');
  await page.getByRole('button', { name: p_title }).click();
  await expect(rate).toHaveValue('24');
});

test.describe('the labour ledger', () => {
  test('a month of roll calls at dawn, and its payments', async ({ context, page }) => {
    test.slow();
    await signInAs(context, await newPerson('Thekedar'));
    // Five in the morning in India is 23:30 of the day before in UTC. An app that took its date
    // from UTC would book the roll call of 1 May on 30 April. The fixed time stops the date only;
    // timers in the page go on running.
    const dawnOf = (day: string) => page.clock.setFixedTime(`${day}T05:00:00+05:30`);
    await dawnOf('2025-05-01');
    await page.goto('/labour-khata');
    await button(page, '＋ Labour add karo').click();
    await page.getByLabel('Naam').fill('Raju');
    await page.getByLabel('₹/din').fill('600');
    await page.getByLabel('OT ₹/hr').fill('80');
    // The worker is stored although the page reports a failure. Pressing again must not add a
    // second Raju, which the "0/1" after the reload confirms.
    await loseAnswer(page, 'sub_khata_workers');
    await button(page, 'Add labour').click();
    await told(page, 'Could not add');
    await button(page, 'Add labour').click();
    await expect(button(page, 'Add labour')).toBeHidden();

    // The totals run on through May: 600 + 2 × 80 = 760, then half a day adds 300 for 1,060, and
    // on the 31st he is absent but 3 × 80 = 240 of overtime still counts, giving 1,300.
    for (const [day, hours, status, line] of [
      ['2025-05-01', '2', 'present', '1 din + 2 OT hr · Kul kamai ₹760'],
      ['2025-05-02', '', 'half', '1.5 din + 2 OT hr · Kul kamai ₹1,060'],
      ['2025-05-31', '3', 'absent', '1.5 din + 5 OT hr · Kul kamai ₹1,300'],
    ] as const) {
      await expect(button(page, 'Raju: half')).toBeVisible();
      await dawnOf(day);
      await page.reload();
      // After the reload on a new date nobody is marked yet, whatever the previous day said.
      await see(page, '0/1');
      // Leaving the field marks him present: that write is slow, and must not end last.
      await page.route(
        (url) => url.pathname.endsWith('sub_khata_attendance') && !url.search,
        (route) => void setTimeout(() => route.continue(), 400),
        { times: 1 },
      );
      await page.getByLabel('Raju: OT hr').fill(hours);
      await button(page, `Raju: ${status}`).click();
      await see(page, `Is mahine: ${line}`);
    }

    await page.getByRole('button', { name: 'baaki' }).click();
    // Against earnings of ₹1,300 the first payment settles the account, and the next ₹200 turn
    // into an advance.
    for (const [amount, badge] of [
      ['1,300', 'Settled ✓'],
      ['200', '₹200 advance'],
    ] as const) {
      await page.getByLabel('₹ payment').fill(amount);
      await button(page, '＋ Payment record karo').click();
      await see(page, badge);
      // The field is emptied once the payment is through. Without this wait the next amount could
      // be typed first and then wiped.
      await expect(page.getByLabel('₹ payment')).toHaveValue('');
    }
    // This payment arrives but looks failed. Entered again it must count once: 200 + 50 = 250, not
    // 300.
    await loseAnswer(page, 'sub_khata_payments');
    await page.getByLabel('₹ payment').fill('50');
    await button(page, '＋ Payment record karo').click();
    await told(page, 'Could not add');
    await button(page, '＋ Payment record karo').click();
    await expect(page.getByLabel('₹ payment')).toHaveValue('');
    await see(page, '₹250 advance');

    // The label carries the date as well, which is the last day the clock was set to. Taking ₹200
    // away leaves the ₹50 advance.
    await button(page, 'Delete ₹200, 31 May 2025').click();
    await button(page, 'Delete').click();
    await see(page, '₹50 advance');
    // An inactive worker drops out of the day's count, both from those marked and from the total.
    await button(page, 'Kaam chhod diya (inactive karo)').click();
    await see(page, '0/0');
  });

  test('what is typed in the evening stays there, also after midnight', async ({
    context,
    page,
  }) => {
    const owner = await newPerson('Thekedar');
    await signInAs(context, owner);
    const rates = { owner_id: owner.id, day_rate: 600, ot_rate: 80 };
    const workers = [
      { name: 'Raju', ...rates },
      { name: 'Mohan', ...rates },
    ];
    await admin.from('sub_khata_workers').insert(workers).throwOnError();
    // The clock is installed before the page loads, half an hour before midnight in India, so that
    // one hour forward crosses into the next day.
    await page.clock.install({ time: '2026-05-10T23:30:00+05:30' });
    await page.goto('/labour-khata');
    await button(page, 'Raju: present').click();
    await see(page, 'Is mahine: 1 din · Kul kamai ₹600');
    // The hours are typed but the field isn't left, so midnight passes with the entry still open.
    // They belong to the evening: 600 + 3 × 80 = 840, and the new day starts with 0/2.
    await page.getByLabel('Raju: OT hr').fill('3');
    await page.clock.fastForward('01:00:00');
    await see(page, 'Is mahine: 1 din + 3 OT hr · Kul kamai ₹840');
    await see(page, '0/2');
    // A field that is only touched marks nobody.
    await page.getByLabel('Mohan: OT hr').click();
    // This press counts for the 11th and adds 300, which makes 1,140. The "1/2" shows that
    // touching Mohan's field did not mark him.
    await button(page, 'Raju: half').click();
    await see(page, 'Is mahine: 1.5 din + 3 OT hr · Kul kamai ₹1,140');
    await see(page, '1/2');

    // His overtime was typed on the owner's other phone.
    const { data } = await admin
      .from('sub_khata_workers')
      .select('id')
      .match({ owner_id: owner.id, name: 'Mohan' })
      .single();
    const [worker_id, work_date] = [data?.id ?? '', '2026-05-11'];
    // Written behind the open page, which has not loaded this row and so knows nothing of the 2
    // hours.
    await admin
      .from('sub_khata_attendance')
      .insert({
        id: `${worker_id}:${work_date}`,
        owner_id: owner.id,
        worker_id,
        work_date,
        status: 'present',
        ot_hours: 2,
      })
      .throwOnError();
    // Marking the status must change the status alone. If the page also sent its own empty
    // overtime, the 2 hours would be lost from the total.
    await button(page, 'Mohan: half').click();
    await see(page, 'Is mahine: 0.5 din + 2 OT hr');
  });

  test('years of rows all count', async ({ browser }) => {
    const owner = await newPerson('Thekedar');
    const [owner_id, worker_id] = [owner.id, randomUUID()];
    await admin
      .from('sub_khata_workers')
      .insert({ id: worker_id, owner_id, name: 'Raju', day_rate: 100 })
      .throwOnError();
    // 2,100 different dates, counted backwards from the first of January, so each has a row of its
    // own for attendance and payment.
    const days = Array.from({ length: 2100 }, (_, ago) => shiftYMD('2025-01-01', -ago));
    await admin
      .from('sub_khata_attendance')
      .insert(
        days.map((work_date) => ({
          id: `${worker_id}:${work_date}`,
          owner_id,
          worker_id,
          work_date,
          status: 'present',
        })),
      )
      .throwOnError();
    await admin
      .from('sub_khata_payments')
      .insert(days.map((paid_on) => ({ owner_id, worker_id, amount: 10, paid_on })))
      .throwOnError();
    // 2,100 days at ₹100 make ₹2,10,000, and as many payments of ₹10 make ₹21,000. A read that
    // stopped after its first batch of rows would show less.
    await see(await phoneOf(browser, owner, '/labour-khata'), 'Kul kamai ₹2,10,000 · Diya ₹21,000');
  });
});
