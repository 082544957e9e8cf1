/*
 * Tests, through the calls that clients make, who may read and change accounts, batches and
 * organisations. Five people are made once and shared, and what a test does to them stays: a later
 * test finds the status, batch or membership that an earlier one left. So the tests run in the
 * order written, and a new one has to fit into it. `ok` is used where a call must succeed,
 * `refusal` where its error message is compared.
 */
import { describe, expect, test } from 'vitest';
import { admin, signUp } from '#/backend/testing';
import { ok, person, refusal } from './people';

type Person = Awaited<ReturnType<typeof person>>;
const superAdmin = await person('super@accounts.test', { app_role: 'super_admin' });
const clerk = await person('clerk@accounts.test', { app_role: 'admin' });
const anu = await person('anu@accounts.test');
const ben = await person('ben@accounts.test');
/**
 * 'rejected' is the ban: `reject_user` leaves the same status further down.
 */
const banned = await person('banned@accounts.test', { status: 'rejected' });

/**
 * Reads with `admin` instead of the person's own client, so the check does not depend on what that
 * person may see.
 */
const profile = ({ id }: Person) => ok(admin.from('profiles').select().eq('id', id).single());

describe('profiles', () => {
  test('a sign-up names a person and gives no right', async () => {
    // Sends more than a sign-up may decide. The name loses its spaces and is cut from 130 letters
    // to 120, the blank mobile becomes null, and the address is put in lower case. The wished
    // `app_role` and `status` have no effect: the profile starts as 'user' and 'pending'.
    const eve = await signUp('Eve@Accounts.test', {
      full_name: `  ${'E'.repeat(130)}`,
      name: 'Other',
      mobile: ' ',
      app_role: 'admin',
      status: 'approved',
    });
    expect(await profile(eve)).toMatchObject({
      full_name: 'E'.repeat(120),
      email: 'eve@accounts.test',
      mobile: null,
      role: 'student',
      app_role: 'user',
      status: 'pending',
    });
  });

  // Undefined means that the write goes through. `role` is the user's own choice among known
  // values, so 'engineer' passes and 'king' is invalid. `app_role`, `status`, `admin_powers` and
  // `batch_id` carry rights or membership, and the table refuses them whatever the value.
  test.each([
    [
      { full_name: 'Anu Rao', mobile: '98', role: 'engineer', answers: { city: 'Pune' } },
      undefined,
    ],
    [{ role: 'king' }, 'invalid input: role'],
    [{ app_role: 'admin' }, 'permission denied for table profiles'],
    [{ status: 'approved' }, 'permission denied for table profiles'],
    [{ admin_powers: { can_create_orgs: true } }, 'permission denied for table profiles'],
    [{ batch_id: null }, 'permission denied for table profiles'],
  ])('a user who writes %j on the own profile gets the answer %s', async (change, answer) => {
    const write = anu.client.from('profiles').update(change).eq('id', anu.id).select('id').single();
    expect(await refusal(write)).toBe(answer);
  });

  test('everybody reads the own profile only, administrators every one', async () => {
    expect(await ok(anu.client.from('profiles').select('id'))).toEqual([{ id: anu.id }]);
    // Row rules don't raise an error here: they hide Ben's row, so the update matches nothing and
    // returns an empty list.
    expect(
      await ok(anu.client.from('profiles').update({ full_name: 'X' }).eq('id', ben.id).select()),
    ).toEqual([]);
    // Five people are made at the top, so more than 4 covers them all; other tests may have added
    // some.
    expect((await ok(clerk.client.from('profiles').select('id'))).length).toBeGreaterThan(4);
  });

  test('a banned account reads the own profile and nothing else', async () => {
    const { client, id } = banned;
    expect(await ok(client.from('profiles').select('id'))).toEqual([{ id }]);
    // The ban shows in three ways: the update finds no row, the procedure raises its own message,
    // and the insert breaks a row rule. PostgreSQL filters rows silently on update but raises an
    // error for a new row that a policy forbids.
    expect(
      await ok(client.from('profiles').update({ full_name: 'X' }).eq('id', id).select()),
    ).toEqual([]);
    expect(await refusal(client.rpc('request_builder'))).toBe('account is not active');
    expect(await refusal(client.from('rate_areas').insert({ name: 'x', snapshot: {} }))).toMatch(
      /row-level security/,
    );
  });
});

describe('administrators', () => {
  test('only they approve, ban and promote', async () => {
    const target = ben.id;
    for (const { client } of [anu, banned]) {
      // Supabase sends a request when it is awaited, so these go out one by one in the loop below.
      const calls = [
        client.rpc('approve_user', { target }),
        client.rpc('reject_user', { target }),
        client.rpc('set_student_batch', { target }),
        client.rpc('set_app_role', { target, new_role: 'admin' }),
        client.rpc('set_admin_powers', { target, p_powers: {} }),
        client.rpc('approve_builder', { target }),
        client.rpc('create_organization', { p_name: 'Mine' }),
        client.rpc('onboard_builder', { p_org_name: 'Mine', p_owner_email: 'x@y.in' }),
        client.rpc('list_builder_requests'),
        client.rpc('post_notification', { p_title: 'Hi' }),
        client.rpc('purge_old_notifications'),
      ];
      // The colon in the pattern matters: it matches the procedures' own refusal, not PostgreSQL's
      // 'permission denied for ...', which would mean that the call never got inside. The banned
      // account is turned away for its status instead.
      for (const call of calls)
        expect(await refusal(call)).toMatch(
          client === anu.client ? /^permission denied: / : 'account is not active',
        );
    }
    // Being an administrator is not enough for these two: the clerk may approve and ban, but
    // promoting and approving builders is refused.
    expect(await refusal(clerk.client.rpc('set_app_role', { target, new_role: 'admin' }))).toMatch(
      /^permission denied/,
    );
    expect(await refusal(clerk.client.rpc('approve_builder', { target }))).toMatch(
      /^permission denied/,
    );
  });

  test('a ban is lifted by approval, and never meets an administrator', async () => {
    await ok(clerk.client.rpc('reject_user', { target: ben.id }));
    expect((await profile(ben)).status).toBe('rejected');
    await ok(clerk.client.rpc('approve_user', { target: ben.id }));
    expect((await profile(ben)).status).toBe('approved');
    // Holds for both ranks. An administrator has to be demoted before a ban is possible.
    for (const target of [clerk.id, superAdmin.id])
      expect(await refusal(clerk.client.rpc('reject_user', { target }))).toBe(
        'permission denied: remove the admin role first',
      );
  });

  test('roles and powers', async () => {
    const { client } = superAdmin;
    const target = ben.id;
    const powers = (p_powers: object) =>
      client.rpc('set_admin_powers', { target, p_powers: { ...p_powers } });
    // Ben is still a plain user here, and powers can be given to administrators only. The
    // promotion below has to come before the calls that succeed.
    expect(await refusal(powers({ can_create_orgs: true }))).toBe(
      'permission denied: not an admin',
    );
    // The highest role can't be handed out by this call, nor taken away by it, as the next check
    // shows.
    expect(await refusal(client.rpc('set_app_role', { target, new_role: 'super_admin' }))).toBe(
      'invalid input: role',
    );
    expect(
      await refusal(client.rpc('set_app_role', { target: superAdmin.id, new_role: 'user' })),
    ).toBe('permission denied: super admin role cannot be changed here');
    expect(
      await refusal(client.rpc('set_app_role', { target: banned.id, new_role: 'admin' })),
    ).toBe('account is not active');
    await ok(client.rpc('set_app_role', { target, new_role: 'admin' }));
    // An unknown name is refused, and so is the text 'true' where a boolean belongs.
    for (const wrong of [{ can_fly: true }, { can_create_orgs: 'true' }])
      expect(await refusal(powers(wrong))).toBe('invalid input: powers');
    await ok(powers({ can_create_orgs: true }));
    // Names one power only. Ben can still create an organisation afterwards, so the given powers
    // are merged into the stored ones and do not replace them.
    await ok(powers({ can_suspend_orgs: false })); // from a phone that has not heard of the other one
    expect(await ok(ben.client.rpc('create_organization', { p_name: 'Ben & Sons' }))).toBeTruthy();
    // Demotion also empties the powers, so a later promotion doesn't bring old ones back.
    await ok(client.rpc('set_app_role', { target, new_role: 'user' }));
    expect(await profile(ben)).toMatchObject({ app_role: 'user', admin_powers: {} });
  });
});

test('students get the lowest free number of their batch', async () => {
  const { client } = clerk;
  const add = (name: string, code: string) =>
    client.from('batches').insert({ name, code }).select().single();
  // Name and code are trimmed and the code is put in capitals. The next attempt with 'JUN26'
  // therefore meets the code stored from ' jun26 '.
  const june = await ok(add(' June ', ' jun26 '));
  expect(june).toMatchObject({ name: 'June', code: 'JUN26', created_by: clerk.id });
  expect(await refusal(add('Again', 'JUN26'))).toBe('This code is already used by another batch.');
  expect(await refusal(add('', 'X'))).toBe('Enter both name and code.');
  const july = await ok(add('July', 'JUL26'));

  // Moves a person and gives the number that the profile then holds, or null outside any batch.
  const move = async (who: Person, batch: string | null) => {
    await ok(client.rpc('set_student_batch', { target: who.id, batch }));
    return (await profile(who)).enrollment_no;
  };
  // Anu takes 001 and Ben 002. Moving Ben to the batch he is already in keeps his number. When Anu
  // leaves for July, 001 in June is free again, and the next to come gets it instead of 003.
  expect(await move(anu, june.id)).toBe('JUN26-001');
  expect(await move(ben, june.id)).toBe('JUN26-002');
  expect(await move(ben, june.id)).toBe('JUN26-002');
  expect(await move(anu, july.id)).toBe('JUL26-001');
  // Approval without a batch leaves the student where she is.
  await ok(client.rpc('approve_user', { target: anu.id }));
  expect((await profile(anu)).batch_id).toBe(july.id);
  expect(await move(banned, june.id)).toBe('JUN26-001');
  expect(await move(banned, null)).toBeNull();
  // `seen` is the batch that the administrator's screen still shows. Anu has moved to July
  // meanwhile, so a removal meant for June is refused and her July number stays.
  const remove = () => client.rpc('set_student_batch', { target: anu.id, seen: june.id });
  expect(await refusal(remove())).toBe('This student is no longer in this batch.');
  expect((await profile(anu)).enrollment_no).toBe('JUL26-001');
  // A well-formed id that belongs to a person and not to a batch. The check after it does the
  // reverse, with a batch's id in place of a person.
  expect(await refusal(client.rpc('set_student_batch', { target: anu.id, batch: anu.id }))).toBe(
    'This batch no longer exists.',
  );
  expect(await refusal(client.rpc('approve_user', { target: june.id }))).toBe(
    'This record is no longer available.',
  );
  expect(await ok(anu.client.from('batches').select('code'))).toEqual([{ code: 'JUL26' }]);
});

describe('builders', () => {
  test('a request reaches the administrators once, and approval gives one organisation', async () => {
    const farah = await person('farah@accounts.test');
    // Sent twice on purpose: the administrators must still find one notification.
    await ok(farah.client.rpc('request_builder'));
    await ok(farah.client.rpc('request_builder'));
    // Asking sets `role` at once. The organisation comes only with the approval below.
    expect((await profile(farah)).role).toBe('builder');
    const told = await ok(
      clerk.client.from('notifications').select('route').eq('sender_id', farah.id),
    );
    expect(told).toEqual([{ route: '/console' }]);
    const waiting = () => ok(clerk.client.rpc('list_builder_requests'));
    expect(await waiting()).toMatchObject([{ id: farah.id, email: 'farah@accounts.test' }]);

    const approve = () => ok(superAdmin.client.rpc('approve_builder', { target: farah.id }));
    const org = await approve();
    // A repeated approval gives the same organisation back instead of making a second one.
    expect(await approve()).toBe(org);
    expect(await waiting()).toEqual([]);
    expect(await ok(farah.client.from('organizations').select('id, name'))).toEqual([
      { id: org, name: 'farah' },
    ]);
    expect(await ok(farah.client.rpc('list_org_members', { p_org: org }))).toMatchObject([
      { user_id: farah.id, org_role: 'owner' },
    ]);
    expect(await refusal(anu.client.rpc('list_org_members', { p_org: org }))).toMatch(
      /^permission denied/,
    );
    // Must run before the next test, which makes Anu an owner.
    expect(await ok(anu.client.from('organizations').select())).toEqual([]);
    expect(await refusal(superAdmin.client.rpc('approve_builder', { target: banned.id }))).toBe(
      'account is not active',
    );
  });

  test('onboarding makes an owner at once, or an invitation for an address without an account', async () => {
    const onboard = (p_org_name: string, p_owner_email: string, p_id?: string) =>
      superAdmin.client.rpc('onboard_builder', { p_org_name, p_owner_email, p_id });
    const id = crypto.randomUUID();
    // The same id twice stands for a client that lost the first answer and asks again. Both rounds
    // must give the same result. The address has spaces and capitals yet finds Anu's account, so
    // there is no token.
    for (const _ of ['lost', 'answered'])
      expect(await ok(onboard('Gill Homes', ' ANU@accounts.test ', id))).toEqual({
        organization_id: id,
        invitation_token: null,
      });
    // One membership, so the repetition added none.
    expect(await ok(anu.client.from('organization_members').select('org_role'))).toEqual([
      { org_role: 'owner' },
    ]);

    // Two requests at once, whose names and addresses differ only in capitals. Exactly one may
    // win. `sort` puts undefined last, so the order of arrival doesn't matter.
    const twice = await Promise.all([
      onboard('New Homes', 'new@accounts.test'),
      onboard('new homes', 'New@accounts.test'),
    ]);
    expect(twice.map(({ error }) => error?.message).sort()).toEqual([
      'already exists: organization',
      undefined,
    ]);
    const made = twice.find(({ data }) => data)?.data;
    // Signs up after the invitation was made, and still finds it as a notification. Its route
    // holds the token.
    const newcomer = await person('new@accounts.test');
    const { route } = await ok(newcomer.client.from('notifications').select('route').single());
    const p_token = route?.replace('/invite/', '') ?? '';
    expect(made).toMatchObject({ invitation_token: p_token });
    expect(await ok(newcomer.client.rpc('invitation_info', { p_token }))).toMatchObject({
      role: 'builder',
      project_id: null,
      org_name: expect.stringMatching(/new homes/i),
    });
    expect(await ok(newcomer.client.rpc('accept_invitation', { p_token }))).toMatchObject({
      project_id: null,
    });
    expect(await ok(newcomer.client.from('organization_members').select('org_role'))).toEqual([
      { org_role: 'owner' },
    ]);
  });

  test("an owner's link is handed out again after a lost answer, and when it has expired", async () => {
    const builder = { p_org_name: 'Late Homes', p_owner_email: 'late@accounts.test' };
    const onboard = (p_id: string) =>
      superAdmin.client.rpc('onboard_builder', { ...builder, p_id });
    const id = crypto.randomUUID();
    const made = await ok(onboard(id));
    // The same id gets the same answer, while a new id is refused as long as the invitation runs.
    expect(await ok(onboard(id))).toEqual(made);
    expect(await refusal(onboard(crypto.randomUUID()))).toBe('already exists: organization');

    // The invitation carries the id given to `onboard_builder`, so it can be aged directly.
    await admin.from('invitations').update({ expires_at: '2020-01-01' }).eq('id', id);
    // Once it has expired, a new id is accepted. It gets the first organisation and token back,
    // and the date moves into the future again, so a link already sent works once more.
    expect(await ok(onboard(crypto.randomUUID()))).toEqual(made);
    const renewed = await ok(admin.from('invitations').select('expires_at').eq('id', id).single());
    expect(Date.parse(renewed.expires_at)).toBeGreaterThan(Date.now());
  });
});
