/*
 * Follows work on a site from the log entry to what depends on it: pay that is held while issues
 * are open, quality checks, material stock and the rights of each role. Apart from the
 * daily-report test, each test starts from a new priced site, whose helpers share one entry id.
 * Calling the same helper again therefore sends the same record again, which is how repeats and
 * late copies are tried out. Entries are written as the supervisor, while held amounts are read as
 * the builder, since staff are shown zero.
 */
import { expect, test } from 'vitest';
import type { Database, Json } from '#/supabase/types';
import { ok, refusal } from './people';
import { day, newProject } from './project';

/**
 * All arguments become optional, so a test passes just those that differ from the defaults, still
 * checked against the generated types of the database function.
 */
type Args<Name extends keyof Database['public']['Functions']> = Partial<
  Database['public']['Functions'][Name]['Args']
>;

/** A site whose one activity is worth 1,000 a cubic metre, and the id of a work entry on it. */
async function pricedSite() {
  const project = await newProject();
  const { site, p_project, builder } = project;
  // A cost of 100,000 spread over 100 units gives the price of 1,000. The 12 units that log books
  // by default are thus worth 12,000, the held amount the tests below expect.
  await ok(project.setCost(100_000));
  const node = await ok(project.setNode('Walls', { p_cost_pct: 100, p_total_qty: 100 }));
  const id = `check-${p_project}`;
  const { client: team } = site.supervisor;
  const entry = { p_id: id, p_project, p_date: day() };
  return {
    ...project,
    id,
    team,
    // The arguments come last and win over the defaults. Without a p_id of its own, a second call
    // updates the same entry and does not add one.
    log: (args: Args<'log_work'> = {}) =>
      ok(
        team.rpc('log_work', {
          ...entry,
          p_title: 'Wall',
          p_qty: 12,
          p_wbs_node_id: node,
          ...args,
        }),
      ),
    // The default segment contains an ampersand so that a test can see whether the link in a
    // notice escapes it.
    sync: (p_issues: Json, args: Args<'sync_quality_check'> = {}, who = team) =>
      who.rpc('sync_quality_check', {
        ...entry,
        p_stage: 'during',
        p_segment_ref: 'a&b',
        p_issues,
        ...args,
      }),
    // The id is built from the entry and the line, so the same line sent again is the same issue.
    // The tests on resolved and withdrawn issues depend on this.
    issue: (line: string, resolved = false) => ({
      id: `${id}:${line}`,
      title: line,
      resolved,
      work_log_id: id,
      check_id: id,
    }),
    // Reads the first entry as the builder, because the supervisor would get 0 whatever is held.
    // With an empty log the result is undefined.
    held: async () => (await ok(builder.rpc('list_work_log', { p_project })))[0]?.earned_held,
    // Sorted, so that the expected titles do not depend on the order in which the backend lists
    // them.
    open: async () =>
      (await ok(team.rpc('list_work_issues', { p_project, p_status: 'open' })))
        .map(({ title }) => title)
        .sort(),
    stock: () => ok(team.rpc('get_material_reconciliation', { p_project })),
  };
}

test('manual work with issues is held until its issue is resolved, and staff see no amount', async () => {
  const { id, p_project, site, team, log, held, open, plan, noticesOf } = await pricedSite();
  // The answer to the supervisor says 0 for both amounts, although the builder reads 12,000 held
  // just below.
  expect(await log({ p_quality_status: 'issues' })).toEqual({ id, earned: 0, held: 0 });
  expect(await ok(team.rpc('list_work_log', { p_project }))).toMatchObject([
    { earned: 0, earned_held: 0 },
  ]);
  expect([await held(), await open()]).toEqual([12_000, ['Wall']]);

  // An issue that comes from the entry itself has the entry's id with ":manual" added, and takes
  // over its title, here "Wall".
  const resolve = () =>
    ok(site.engineer.client.rpc('resolve_work_issue', { p_id: `${id}:manual` }));
  await resolve();
  // Resolving twice is allowed but tells nobody a second time, so the supervisor ends up with
  // exactly one notice.
  expect(await resolve()).toEqual({ notification_ids: [] });
  expect(await held()).toBe(0);
  expect(await noticesOf(site.supervisor)).toMatchObject([{ title: 'Issue resolved' }]);
  await log({ p_quality_status: 'issues' }); // its first answer was lost
  // Sending the entry again with its issues must not reopen what the engineer resolved in the
  // meantime.
  expect([await held(), await open()]).toEqual([0, []]);

  const crack = { p_project, p_title: 'Crack', p_work_log_id: id, p_id: crypto.randomUUID() };
  const raise = () => ok(site.client.client.rpc('raise_issue', crack));
  await raise();
  // The caller chooses the id, so the repeat is recognised: it returns the same id and sends no
  // notices, and one issue stays open.
  expect(await raise()).toEqual({ id: crack.p_id, notification_ids: [] });
  expect(await open()).toHaveLength(1);
  // An issue raised by the client on an entry holds its pay just like one reported by the
  // supervisor.
  expect(await held()).toBe(12_000);
  // Reporting the work as fine does not close the client's issue: the entry keeps the status
  // "issues" for as long as one is open.
  await log({ p_quality_status: 'ok' });
  expect(await ok(team.rpc('list_work_log', { p_project }))).toMatchObject([
    { quality_status: 'issues', open_issues: 1 },
  ]);
  // Deleting the entry takes its issues and its progress in the plan along. Logged again under the
  // same id it starts afresh, so "Wall" is open and 12,000 are held, although that issue had been
  // resolved before.
  await ok(team.rpc('delete_work_log', { p_id: id }));
  expect(await open()).toEqual([]);
  expect(await plan()).toMatchObject([{ qty_done: 0, earned_amount: 0 }]);
  await log({ p_quality_status: 'issues' });
  expect([await held(), await open()]).toEqual([12_000, ['Wall']]);
});

test("staff read no amount on another's daily report", async () => {
  const { site, p_project, builder, client } = await newProject();
  const staff = site.supervisor.client;
  for (const [who, p_earned] of [
    [builder, 0],
    [builder, 900],
    [staff, 5],
  ] as const) {
    // The amount is part of the id, so the loop stores three separate reports.
    const report = { p_id: `${p_project} ${p_earned}`, p_project, p_date: day(), p_earned };
    await ok(who.rpc('save_daily_report', report));
  }
  const amounts = async (who: typeof staff) =>
    (await ok(who.from('daily_reports').select().order('earned_cost'))).map(
      (one) => one.earned_cost,
    );
  // The builder's report of 900 is missing for staff altogether, while the one of 0 is readable,
  // and so is their own of 5. The table is read directly here, so the rule must hold in the
  // database and not just in a function.
  expect(await amounts(staff)).toEqual([0, 5]);
  expect(await amounts(client)).toEqual([0, 5, 900]);
});

test('an old copy of a check reopens nothing, and an issue that is ticked away is withdrawn', async () => {
  const { id, site, team, log, sync, issue, held, open, noticesOf } = await pricedSite();
  // Logs the entry first and then sends its check, both with the same list of issues, so status,
  // count and issues agree. What is left out of the list counts as ticked away.
  const submit = async (...issues: ReturnType<typeof issue>[]) => {
    await log({
      p_source: 'quality',
      p_quality_status: issues.length ? 'issues' : 'ok',
      p_open_issues: issues.length,
    });
    return ok(sync(issues));
  };
  expect(await submit(issue('joints'), issue('plumb'))).toMatchObject({ new_issues: 2 });
  // Two new issues make one notice for the client, and the ampersand of the segment arrives
  // escaped as %26.
  expect(await noticesOf(site.client)).toMatchObject([
    { route: `/project/${site.project}/progress?seg=a%26b` },
  ]);

  // An empty check under another id may not withdraw issues that belong to the first one, even
  // though both are about the same segment.
  await ok(sync([], { p_id: 'another check' }));
  expect(await open()).toEqual(['joints', 'plumb']);

  await ok(team.rpc('resolve_work_issue', { p_id: `${id}:joints` }));
  // Joints was resolved and comes back as open, which changes nothing. Plumb is no longer in the
  // list and is withdrawn, so nothing is open and no pay is held.
  expect(await submit(issue('joints'))).toEqual({ new_issues: 0, notification_ids: [] });
  expect([await held(), await open()]).toEqual([0, []]);

  // A withdrawn issue may come back, unlike a resolved one: plumb counts as new and holds the
  // 12,000 again, while joints stays closed.
  expect(await submit(issue('joints'), issue('plumb'))).toMatchObject({ new_issues: 1 });
  expect([await held(), await open()]).toEqual([12_000, ['plumb']]);

  // Plumb is now resolved through the check itself. The older copy that follows still has it as
  // open and must not undo that.
  await submit(issue('plumb', true));
  await submit(issue('joints'), issue('plumb'));
  expect([await held(), await open()]).toEqual([0, []]);
});

test('a check is stored once, as sent, and only with links to the web', async () => {
  const { p_project, team, sync } = await pricedSite();
  const linesWith = (link: Json) => [{ id: 'l1', photos: [{ fileId: 'f', link }] }];
  // The last two are no strings at all: an array around a link and a number. They must be refused
  // with the same message as a link of the wrong kind.
  for (const link of ['tel:100', 'http://a.test', ['tel:100'], 7])
    expect(await refusal(sync([], { p_lines: linesWith(link) }))).toBe('invalid input: photo link');
  // Both saves use the same check id, so the second replaces the first, and the list below holds
  // one check with the later link.
  for (const link of [null, 'https://a.test/1']) await ok(sync([], { p_lines: linesWith(link) }));
  expect(
    await ok(team.rpc('list_quality_checks', { p_project, p_segment_ref: 'a&b' })),
  ).toMatchObject([{ lines: linesWith('https://a.test/1') }]);
});

test('automatic material follows its entry, and a deleted row stays away', async () => {
  const { id, p_project, team, log, stock } = await pricedSite();
  const book = (cement: number) =>
    ok(
      team.rpc('set_work_consumption', {
        p_project,
        p_work_log_id: id,
        p_items: [
          { material: 'Cement', unit: 'bag', qty: cement },
          { material: 'Sand', unit: null, qty: 2 },
          { material: ' ', unit: 'kg', qty: 1 },
        ],
      }),
    );
  await log({ p_source: 'quality' });
  await book(9);
  const rows = await ok(team.rpc('list_material_consumption', { p_project, p_date: day() }));
  // The answer counts the rows booked: the one with a blank material is skipped, which leaves two.
  // Booking 5 bags after 9 replaces the earlier figure, so the stock shows 5 used and not 14.
  expect(await book(5)).toBe(2);
  expect(await stock()).toMatchObject([{ used: 5 }, { used: 2 }]);

  // The id was read after the first booking and must still name the cement row after the second.
  const p_id = rows.find(({ material }) => material === 'Cement')?.id ?? '';
  await ok(team.rpc('delete_material_consumption', { p_id }));
  // An entry set to no quantity uses no material, so the sand disappears as well.
  await log({ p_source: 'quality', p_qty: 0 });
  expect(await stock()).toEqual([]);
  // Cement was deleted by hand and stays away when the same items are booked again, so one row is
  // counted. Sand returns with a balance of -2, as none was ever received.
  expect(await book(5)).toBe(1);
  expect(await stock()).toMatchObject([{ material: 'Sand', balance: -2 }]);
  // An entry from a quality check cannot be deleted this way, even by the supervisor who logged
  // it, while the manual one in the first test could.
  expect(await refusal(team.rpc('delete_work_log', { p_id: id }))).toMatch(/^permission denied/);
});

test('one stock however it is typed, day by day and against its level', async () => {
  const { id, p_project, team, stock } = await pricedSite();
  const received = {
    p_id: id,
    p_project,
    p_material: 'Cement',
    p_unit: 'Bag',
    p_qty: 50,
    p_date: day(-2),
  };
  await ok(team.rpc('add_material_inward', received));
  // The same id sent twice counts as one delivery, so 50 bags are in stock and not 100.
  await ok(team.rpc('add_material_inward', received));
  for (const [ago, p_qty, p_kind] of [
    [2, 5, 'used'],
    [1, 10, 'used'],
    [1, 1, 'wastage'],
    [0, 20, 'used'],
  ] as const) {
    // Capitals and the space at the end differ from the delivery, yet both must land in one stock,
    // shown as the delivery spelled it. Used are 5 + 10 + 20 = 35, and with 1 wasted 14 of the 50
    // are left.
    const use = { p_material: 'cement ', p_unit: 'bag', p_qty, p_kind, p_date: day(-ago) };
    await ok(team.rpc('add_material_consumption', { p_id: id + p_qty, p_project, ...use }));
  }
  const cement = { material: 'Cement', unit: 'Bag' };
  expect(await stock()).toEqual([{ ...cement, inward: 50, used: 35, wastage: 1, balance: 14 }]);
  // For yesterday the day opens with 50 - 5 = 45 and closes with 45 - 10 - 1 = 34. Today's 20 must
  // not show yet.
  expect(
    await ok(team.rpc('get_material_reconciliation_daily', { p_project, p_date: day(-1) })),
  ).toEqual([{ ...cement, opening: 45, inward: 0, used: 10, wastage: 1, closing: 34 }]);

  const lowAt = async (p_material: string, p_level: number) => {
    await ok(team.rpc('set_reorder_level', { p_project, p_material, p_unit: 'BAG', p_level }));
    return (await ok(team.rpc('get_low_stock', { p_project }))).map(({ balance }) => balance);
  };
  // A balance equal to the level is not low yet: 14 passes at level 14 and is listed at 15. Lime
  // was never received and is listed with 0. Level 0 takes cement off the list, and the levels set
  // under other spellings go with it.
  expect(await lowAt('CEMENT', 14)).toEqual([]);
  expect(await lowAt('cement', 15)).toEqual([14]);
  expect(await lowAt('Lime', 5)).toEqual([14, 0]);
  expect(await lowAt('Cement', 0)).toEqual([0]);
});

test('what is ordered by name counts in the unit in which the work uses it', async () => {
  const { id, p_project, team, stock } = await pricedSite();
  const sand = { p_project, p_material: 'Sand' };
  // Delivery and level name no unit. Once sand is used in cft, both count in cft: 2500 - 214 =
  // 2286, which is below 2300 and therefore low.
  await ok(team.rpc('add_material_inward', { ...sand, p_id: id, p_qty: 2500 }));
  await ok(team.rpc('set_reorder_level', { ...sand, p_level: 2300 }));
  const use = (p_unit: string, p_qty: number) =>
    ok(team.rpc('add_material_consumption', { ...sand, p_id: id + p_unit, p_unit, p_qty }));
  await use('cft', 214);
  const counted = { material: 'Sand', unit: 'cft', balance: 2286 };
  expect(await stock()).toMatchObject([counted]);
  const low = () => ok(team.rpc('get_low_stock', { p_project }));
  expect(await low()).toMatchObject([counted]);
  const p_key = 'sand|cft';
  // The latest movement comes first. The delivery shows the unit cft as well, though it was sent
  // without one.
  expect(await ok(team.rpc('list_stock_movements', { p_project, p_key }))).toMatchObject([
    { unit: 'cft', balance: 2286 },
    { unit: 'cft', balance: 2500 },
  ]);
  // A level given in cft replaces the one set without a unit, so 0 clears the warning.
  await ok(team.rpc('set_reorder_level', { ...sand, p_unit: 'cft', p_level: 0 }));
  expect(await low()).toEqual([]);

  // In two units nobody knows which was meant: 2,500 cft must not become 2,500 ton.
  const p_id = `${id}ton`;
  await ok(team.rpc('add_material_inward', { ...sand, p_id, p_unit: 'ton', p_qty: 2 }));
  // With a second unit in use, the delivery without one stands alone, and the use in cft drops to
  // -214. Deleting the delivery in ton joins them again, so the match follows the rows that are
  // there and is not fixed once made.
  expect((await stock()).map(({ unit, balance }) => [unit, balance])).toEqual([
    ['cft', -214],
    ['ton', 2],
    [null, 2500],
  ]);
  await ok(team.rpc('delete_material_inward', { p_id }));
  expect(await stock()).toMatchObject([counted]);
});

test('the balance runs over the whole history of one stock, whatever days or page are shown', async () => {
  const { id, p_project, team } = await pricedSite();
  // The oldest movement is added last, so the balance must follow the dates and not the order of
  // entry.
  for (const [add, p_material, p_qty, ago] of [
    ['add_material_inward', 'Sand', 7, 6],
    ['add_material_inward', 'Cement', 100, 7],
    ['add_material_consumption', 'cement ', 30, 7],
    ['add_material_consumption', 'cement ', 5, 7],
    ['add_material_consumption', 'cement ', 20, 8],
  ] as const)
    await ok(
      team.rpc(add, {
        p_id: id + p_qty,
        p_project,
        p_material,
        p_unit: 'Bag',
        p_qty,
        p_date: day(-ago),
      }),
    );
  const balances = async (args: Args<'list_stock_movements'>) =>
    (await ok(team.rpc('list_stock_movements', { p_project, ...args }))).map(
      ({ balance }) => balance,
    );
  const p_key = 'cement|bag';
  // Read from the end: 20 used gives -20, then 100 received gives 80, 30 used gives 50 and 5 used
  // gives 45.
  expect(await balances({ p_key })).toEqual([45, 50, 80, -20]);
  // Starting a day later hides the first row but not its effect: the delivery still shows 80 and
  // not 100. The same holds for a page of one row.
  expect(await balances({ p_key, p_from: day(-7) })).toEqual([45, 50, 80]);
  expect(await balances({ p_key, p_limit: 1, p_offset: 1 })).toEqual([50]);
  // Without a key the list mixes sand and cement, where a running balance has no meaning, so all
  // five rows carry null.
  expect(await balances({})).toEqual([null, null, null, null, null]);
});

test("only what an activity's own work entries took counts against its plan", async () => {
  const { id, p_project, site, team, log } = await pricedSite();
  await log();
  // The site's helpers do not hand out the id of the activity, so it is read back from the entry
  // just logged.
  const node = (await ok(team.rpc('list_work_log', { p_project })))[0]?.wbs_node_id;
  await log({ p_id: `${id}b`, p_wbs_node_id: null });
  // Only the first two count. The third belongs to an entry without an activity, and the fourth
  // names the activity but no entry.
  for (const [i, use] of [
    { p_qty: 0.1, p_work_log_id: id, p_unit: 'bag' },
    { p_qty: 0.2, p_work_log_id: id, p_kind: 'wastage', p_material: 'cement ' },
    { p_qty: 9, p_work_log_id: `${id}b` },
    { p_qty: 9, p_wbs_node_id: node },
  ].entries())
    await ok(
      team.rpc('add_material_consumption', {
        p_id: id + i,
        p_project,
        p_material: 'Cement',
        ...use,
      }),
    );
  const used = (who = team) => ok(who.rpc('get_material_use_by_node', { p_project }));
  // Wastage counts as used, and neither the unit nor the spelling splits the key. The sum must be
  // exactly 0.3, which adding 0.1 and 0.2 as JavaScript numbers would miss.
  expect(await used()).toEqual({ [`${node}|cement`]: 0.3 });
  expect(await used(site.client.client)).toEqual({});
});

test("a day's checks are those of the segments worked on or with an open issue", async () => {
  const { id, p_project, team, log, sync, issue } = await pricedSite();
  await log({ p_date: day(-1), p_segment_ref: 'worked' });
  // All three checks carry today's date. Yesterday's list can therefore contain "worked" only
  // because of the log entry, and "faulty" only because of its open issue.
  for (const p_segment_ref of ['worked', 'faulty', 'quiet'])
    await ok(
      sync(p_segment_ref === 'faulty' ? [issue('joints')] : [], {
        p_id: id + p_segment_ref,
        p_segment_ref,
      }),
    );
  const segments = async (p_day: string) =>
    (await ok(team.rpc('list_quality_checks', { p_project, p_day })))
      .map((one) => one.segment_ref)
      .sort();
  expect(await segments(day(-1))).toEqual(['faulty', 'worked']);
  expect(await segments(day(-2))).toEqual(['faulty']);

  const issues = (args: Args<'list_work_issues'>) =>
    ok(team.rpc('list_work_issues', { p_project, ...args }));
  expect(await issues({ p_segment_ref: 'quiet' })).toEqual([]);
  // Segment and entry widen the search together: the segment has no issue of its own, but the one
  // of "faulty" hangs on this entry and is found.
  expect(await issues({ p_segment_ref: 'quiet', p_work_log_id: id })).toHaveLength(1);
});

test('each role reads and changes only what is its own', async () => {
  const { id, p_project, site, team, log, sync, issue } = await pricedSite();
  const stranger = (await newProject()).site.builder;
  const row = { p_id: id, p_project, p_material: 'Sand', p_qty: 1 };
  const level = { p_project, p_material: 'Sand', p_level: 9 };
  const siteTeam = ['builder', 'supervisor', 'engineer'];
  // Leaves just the people of the project. The stranger added to them is a builder too, but of
  // another project, and appears in none of the lists of allowed roles.
  const { org, project, ...members } = site;

  for (const [role, { client }] of Object.entries({ ...members, stranger })) {
    // Puts the records back for each role, because the one before may have resolved or deleted
    // them.
    await log();
    await ok(sync([issue('joints')]));
    await ok(team.rpc('add_material_inward', row));
    await ok(team.rpc('add_material_consumption', row));
    await ok(team.rpc('set_reorder_level', level));
    // Each pair holds the roles that may and the request. A Supabase request is sent when it is
    // awaited, so the calls run one after another in this order, with the deletions last, after
    // the lists that need rows to show.
    const calls = [
      [[...siteTeam, 'client'], client.rpc('list_work_log', { p_project })],
      [Object.keys(members), client.rpc('list_quality_checks', { p_project })],
      [
        Object.keys(members),
        client.from('work_quality_checks').select().eq('project_id', p_project),
      ],
      [Object.keys(members), client.rpc('list_work_issues', { p_project })],
      [Object.keys(members), client.rpc('raise_issue', { p_project, p_title: 'Crack' })],
      [[...siteTeam, 'consultant'], sync([], {}, client)],
      [siteTeam, client.rpc('resolve_work_issue', { p_id: `${id}:joints` })],
      [siteTeam, client.rpc('list_material_inward', { p_project })],
      [siteTeam, client.rpc('list_material_consumption', { p_project })],
      [siteTeam, client.rpc('get_material_reconciliation', { p_project })],
      [siteTeam, client.rpc('get_material_reconciliation_daily', { p_project })],
      [siteTeam, client.rpc('get_low_stock', { p_project })],
      [siteTeam, client.rpc('list_stock_movements', { p_project })],
      [siteTeam, client.rpc('list_reorder_levels', { p_project })],
      [siteTeam, client.rpc('set_reorder_level', level)],
      [siteTeam, client.rpc('add_material_inward', row)],
      [siteTeam, client.rpc('add_material_consumption', row)],
      [siteTeam, client.rpc('set_work_consumption', { p_project, p_work_log_id: id })],
      [siteTeam, client.rpc('delete_material_inward', { p_id: id })],
      [siteTeam, client.rpc('delete_material_consumption', { p_id: id })],
      [siteTeam, client.rpc('delete_work_log', { p_id: id })],
    ] as const;
    for (const [place, [allowed, asking]] of calls.entries()) {
      const { data, error } = await asking;
      if (error) expect(error.message).toMatch(/^permission denied/);
      // Being locked out shows as an error or as an empty list. Any other answer counts as access,
      // even null from a function that returns nothing.
      const got = !error && !(Array.isArray(data) && data.length === 0);
      expect(got, `${role}, call ${place}`).toBe(allowed.some((one) => one === role));
    }
  }
});
