/*
 * Follows a project from its making to its deletion, with the people who are invited to it and
 * those who are not. The accounts, the organisation, the project Villa and its team are made once
 * at the top and shared, so the tests depend on their order and clean up after themselves: extra
 * projects are deleted, and bans and suspensions are lifted. Invitations are made by one helper
 * and turned into memberships by accepting their token. The admin client and direct SQL set up
 * what no person could, such as the passing of time.
 */
import { describe, expect, test } from 'vitest';
import { z } from 'zod';
import { raw } from '#/backend/sql';
import { admin, backend } from '#/backend/testing';
import { ok, person, refusal } from './people';

type Person = Awaited<ReturnType<typeof person>>;
/**
 * Holds the highest office, and approves, bans and restores the others in these tests without
 * being a member of Villa at first.
 */
const clerk = await person('clerk@projects.test', { app_role: 'super_admin' });
const owner = await person('owner@projects.test');
const stranger = await person('stranger@projects.test');
/**
 * The approval makes the owner a builder and founds his organisation, whose id is needed for
 * creating a project.
 */
const org = await ok(
  clerk.client.rpc('approve_builder', { target: owner.id, p_org_name: 'Patil Constructions' }),
);
/**
 * The outer spaces are dropped; the tests below expect plain Villa.
 */
const project = await ok(owner.client.rpc('create_project', { p_org: org, p_name: ' Villa ' }));

/**
 * Returns the bare answer, because many tests expect a refusal. The contact is either an e-mail
 * address or a mobile number.
 */
const invite = (who: Person, p_role: string, contact: { p_email?: string; p_mobile?: string }) =>
  who.client.rpc('invite_to_project', { p_project: project, p_role, ...contact });
/**
 * The procedure's answer is untyped JSON. Parsing it makes a test fail at once if the id or token
 * is absent, not later with an undefined token.
 */
const invitation = z.object({ invitation_id: z.string(), token: z.string() });
const tokenOf = (answer: unknown) => invitation.parse(answer).token;

/**
 * Takes the way that real members take, by invitation and token, so all tests below rest on both
 * procedures working.
 */
async function join(role: string) {
  const invited = await person(`${role}@projects.test`);
  const p_token = tokenOf(await ok(invite(owner, role, { p_email: invited.email })));
  await ok(invited.client.rpc('accept_invitation', { p_token }));
  return invited;
}
/**
 * Each join is awaited before the next begins. The keys double as the role names in the titles of
 * the tests further down.
 */
const team = {
  supervisor: await join('supervisor'),
  engineer: await join('engineer'),
  client: await join('client'),
  consultant: await join('consultant'),
  supplier: await join('supplier'),
  subcontractor: await join('subcontractor'),
};

test('the maker of a project is its builder at once', async () => {
  // A member can read the other memberships too, hence the filter on his own id.
  const mine = owner.client.from('project_members').select('project_role, projects(name, status)');
  expect(await ok(mine.eq('user_id', owner.id))).toEqual([
    { project_role: 'builder', projects: { name: 'Villa', status: 'active' } },
  ]);
  // The builder is in the list without any invitation, together with the six who joined. The roles
  // are expected in alphabetical order.
  const members = await ok(owner.client.rpc('list_project_members', { p_project: project }));
  expect(members.map((member) => member.project_role)).toEqual([
    'builder',
    'client',
    'consultant',
    'engineer',
    'subcontractor',
    'supervisor',
    'supplier',
  ]);
});

test.each(Object.entries(team))(
  'a %s reads the project and its members, and changes nothing',
  async (_, member) => {
    const { client, id } = member;
    expect(await ok(client.from('projects').select('name'))).toEqual([{ name: 'Villa' }]);
    // Seven are the builder and the six of the team, so this must run before further people join
    // below.
    expect(await ok(client.from('project_members').select())).toHaveLength(7);
    // A member can see the project, so his attempt gets a clear refusal. For a stranger the same
    // update finds no row and ends without an error.
    expect(await refusal(client.from('projects').update({ name: 'Mine' }).eq('id', project))).toBe(
      'permission denied: project',
    );
    expect(await refusal(client.from('projects').delete().eq('id', project))).toBe(
      'permission denied: project',
    );
    expect(await refusal(invite(member, 'client', { p_email: 'x@y.in' }))).toBe(
      'permission denied: builders only',
    );
    // The list of invitations is merely empty for a member and not refused, while sending one is.
    expect(await ok(client.rpc('list_project_invitations', { p_project: project }))).toEqual([]);
    // Nobody may raise his own role by writing to his membership row, although he can read it.
    const promote = client
      .from('project_members')
      .update({ project_role: 'builder' })
      .eq('user_id', id);
    expect(await refusal(promote)).toMatch(/permission denied/);
  },
);

test('strangers find nothing', async () => {
  const { client } = stranger;
  // The three tables share the column created_at, so one query fits them all.
  for (const table of ['projects', 'project_members', 'organizations'] as const)
    expect(await ok(client.from(table).select('created_at'))).toEqual([]);
  // The row is hidden from a stranger, so the update matches nothing. Without the select this
  // would look like a success.
  expect(
    await ok(client.from('projects').update({ name: 'Mine' }).eq('id', project).select('id')),
  ).toEqual([]);
  expect(await refusal(client.from('invitations').select())).toMatch(/permission denied/);
  expect(await refusal(client.rpc('list_project_members', { p_project: project }))).toBe(
    'permission denied: members only',
  );
  expect(await refusal(client.rpc('create_project', { p_org: org, p_name: 'Mine' }))).toBe(
    'permission denied: owners only',
  );
});

test("an administrator makes a project for the firm's owners, and leaves with his office", async () => {
  const former = await person('former@projects.test', { app_role: 'admin' });
  // An administrator can create it in a firm that is not his, but the builder it gets is the
  // firm's owner.
  const p_project = await ok(former.client.rpc('create_project', { p_org: org, p_name: 'Hall' }));
  await ok(clerk.client.rpc('set_app_role', { target: former.id, new_role: 'user' }));
  // His sight of the project came from the office alone. The member list below has one row, the
  // owner, so no membership is left over.
  expect(await ok(former.client.from('projects').select('id'))).toEqual([]);
  expect(await ok(owner.client.rpc('list_project_members', { p_project }))).toMatchObject([
    { user_id: owner.id, project_role: 'builder' },
  ]);
  // Later tests expect Villa to be the single project that the owner can read.
  await ok(owner.client.from('projects').delete().eq('id', p_project));
});

test('a project sent again is corrected, not doubled, and its id takes nobody else’s', async () => {
  const [p_id, p_org] = [crypto.randomUUID(), org];
  // The id is chosen by the sender, as for a project made on a phone and sent twice. The second
  // call returns the same id and corrects the name from Bran to Barn.
  for (const p_name of ['Bran', 'Barn'])
    expect(await ok(clerk.client.rpc('create_project', { p_org, p_name, p_id }))).toBe(p_id);
  // Even the owner of the firm is refused, because the id belongs to a project that someone else
  // made.
  expect(await refusal(owner.client.rpc('create_project', { p_org, p_name: 'Mine', p_id }))).toBe(
    'permission denied: not your project',
  );
  // Deletes the project and checks it in one step: a single row comes back, with the corrected
  // name.
  expect(await ok(admin.from('projects').delete().eq('id', p_id).select('name'))).toEqual([
    { name: 'Barn' },
  ]);
});

test('the builder side changes what describes a project, not its money', async () => {
  // The clerk is no member and may do it by his office. The update leaves the name out, so Villa
  // must come back unchanged.
  for (const { client } of [owner, clerk])
    expect(
      await ok(
        client
          .from('projects')
          .update({ client_name: 'Mehta', location: null })
          .eq('id', project)
          .select('name, client_name'),
      ),
    ).toEqual([{ name: 'Villa', client_name: 'Mehta' }]);
  // The cost is refused as a column, even to the builder who may change the others in the same
  // row.
  expect(
    await refusal(owner.client.from('projects').update({ total_cost: 1 }).eq('id', project)),
  ).toMatch(/permission denied/);
  // What server functions do.
  await ok(admin.from('projects').update({ total_cost: 1 }).eq('id', project));
});

describe('invitations', () => {
  test('are refused without a fitting role, a contact, or for a member', async () => {
    // A builder cannot be made by invitation to a project, even by its owner.
    expect(await refusal(invite(owner, 'builder', { p_email: 'a@b.in' }))).toBe(
      'invalid input: role',
    );
    // A blank text, an address with a space, and one with a line break that would start a further
    // header in a mail.
    for (const p_email of [' ', 'a b@c.in', 'a@b.in\nbcc:c@d.in'])
      expect(await refusal(invite(owner, 'client', { p_email }))).toBe('invalid input: contact');
    // The capital letter does not hide that this address belongs to the client of the team.
    expect(await refusal(invite(owner, 'engineer', { p_email: 'Client@projects.test' }))).toBe(
      'already exists: member',
    );
  });

  test('find an account by e-mail or mobile number, and are renewed instead of doubled', async () => {
    // Stored with a leading zero and a hyphen, while the invitations below write the number in
    // other ways. All of them must be taken as the same number.
    await ok(admin.from('profiles').update({ mobile: '098765-43210' }).eq('id', stranger.id));
    // Anyone can write that number into a profile.
    expect(await ok(invite(owner, 'client', { p_mobile: '9876543210' }))).toMatchObject({
      invitee_user_id: null,
      notification_id: null,
    });
    const project_id = await ok(clerk.client.rpc('create_project', { p_org: org, p_name: 'Shop' }));
    // Membership in another project of the firm is what changes the outcome. The same number now
    // leads to his account and a notification, where the first invitation found nobody.
    await ok(
      admin
        .from('project_members')
        .insert({ project_id, user_id: stranger.id, project_role: 'supplier' }),
    );
    const first = await ok(invite(owner, 'client', { p_mobile: '+91 98765 43210' }));
    expect(first).toMatchObject({
      invitee_user_id: stranger.id,
      notification_id: expect.any(String),
    });
    // Takes the membership away again, so that the stranger belongs to no project in the tests
    // that follow.
    await ok(admin.from('projects').delete().eq('id', project_id));
    // A second invitation to the same number keeps the token, so a link already sent still works,
    // but it now carries the role engineer.
    const again = await ok(invite(owner, 'engineer', { p_mobile: '9876543210' }));
    expect(again).toMatchObject({ token: tokenOf(first) });
    expect(await ok(invite(owner, 'client', { p_email: 'nobody@projects.test' }))).toMatchObject({
      invitee_user_id: null,
      notification_id: null,
    });
    // Two rows although the number was invited three times, and the accepted invitations of the
    // team are not among them.
    expect(
      await ok(owner.client.rpc('list_project_invitations', { p_project: project })),
    ).toMatchObject([
      { email: 'nobody@projects.test', invited_role: 'client', status: 'pending' },
      { email: null, invited_role: 'engineer', status: 'pending' },
    ]);
    // The notification leads to the token, which has stayed valid through the renewal.
    expect(await ok(stranger.client.from('notifications').select('route').limit(1))).toEqual([
      { route: `/invite/${tokenOf(first)}` },
    ]);
    expect(await ok(stranger.client.rpc('invitation_info', { p_token: tokenOf(first) }))).toEqual({
      status: 'pending',
      expired: false,
      project_id: project,
      project_name: 'Villa',
      org_name: 'Patil Constructions',
      role: 'engineer',
      inviter: 'owner',
    });
  });

  test('let one person in, once, and while they are fresh', async () => {
    // The address belongs to neither Ana nor Bea. Whoever holds the token can accept, whatever
    // address it was sent to.
    const token = tokenOf(await ok(invite(owner, 'client', { p_email: 'link@projects.test' })));
    const [ana, bea] = [await person('ana@projects.test'), await person('bea@projects.test')];
    const accept = ({ client }: Person, p_token = token) =>
      client.rpc('accept_invitation', { p_token });
    // Both accept at the same moment, and exactly one may get in. Who wins is open, so the
    // messages are sorted before comparing; sort puts undefined last.
    const answers = await Promise.all([accept(ana), accept(bea)]);
    expect(answers.map(({ error }) => error?.message).sort()).toEqual([
      'invalid invitation token',
      undefined,
    ]);
    const winner = answers[0]?.error ? bea : ana;
    // Accepting again is no error for the person who was let in. A repeated tap gives the same
    // answer as the first.
    expect(await ok(accept(winner))).toEqual({ project_id: project, organization_id: org });
    expect(await ok(winner.client.from('profiles').select('role'))).toEqual([{ role: 'client' }]);
    expect(await refusal(accept(ana, 'unknown'))).toBe('invalid invitation token');
    expect(await ok(ana.client.rpc('invitation_info', { p_token: 'unknown' }))).toBeNull();

    const old = tokenOf(await ok(invite(owner, 'client', { p_email: 'late@projects.test' })));
    // The end is set to the present moment, which has passed by the time of the call below. An
    // expired token gets a message of its own, unlike one that is used or unknown.
    await ok(
      admin.from('invitations').update({ expires_at: new Date().toISOString() }).eq('token', old),
    );
    expect(await refusal(accept(stranger, old))).toBe('invitation token has expired');
  });

  test('leave a member the role that he has', async () => {
    // Both accept an invitation as client, yet stay builder and engineer: accepting must not lower
    // or change an existing role.
    for (const [who, project_role] of [
      [owner, 'builder'],
      [team.engineer, 'engineer'],
    ] as const) {
      const p_email = `${project_role}2@projects.test`;
      const token = tokenOf(await ok(invite(owner, 'client', { p_email })));
      await ok(who.client.rpc('accept_invitation', { p_token: token }));
      const mine = who.client.from('project_members').select('project_role').eq('user_id', who.id);
      expect(await ok(mine)).toEqual([{ project_role }]);
    }
  });

  test('leave an owner the project that an administrator made', async () => {
    // The owner is builder here although he did not make the project, and so has a role to lose by
    // accepting as supplier.
    const p_project = await ok(clerk.client.rpc('create_project', { p_org: org, p_name: 'Shed' }));
    const link = await ok(
      owner.client.rpc('invite_to_project', { p_project, p_role: 'supplier', p_email: 's@b.in' }),
    );
    await ok(owner.client.rpc('accept_invitation', { p_token: tokenOf(link) }));
    // Deleting is a builder's right, so its success proves that he kept the role. It also clears
    // the project away.
    expect(
      await ok(owner.client.from('projects').delete().eq('id', p_project).select('name')),
    ).toEqual([{ name: 'Shed' }]);
  });

  test('make an administrator what they say, not a builder for good', async () => {
    const p_project = await ok(owner.client.rpc('create_project', { p_org: org, p_name: 'Barn' }));
    const link = await ok(
      owner.client.rpc('invite_to_project', { p_project, p_role: 'client', p_email: 'c@b.in' }),
    );
    // His office lets him act on projects without membership, but the row he gets by accepting
    // says client, as the invitation did.
    await ok(clerk.client.rpc('accept_invitation', { p_token: tokenOf(link) }));
    expect(await ok(owner.client.rpc('list_project_members', { p_project }))).toMatchObject([
      { user_id: owner.id, project_role: 'builder' },
      { user_id: clerk.id, project_role: 'client' },
    ]);
    // Removes the project with the clerk's membership, so that the later tests find Villa alone.
    await ok(owner.client.from('projects').delete().eq('id', p_project));
  });

  test('admit nobody while their maker is banned', async () => {
    const p_token = tokenOf(await ok(invite(owner, 'client', { p_email: 'ban@projects.test' })));
    // The invitation was made while the owner was in good standing. The ban must still stop it, so
    // the maker's state is checked when it is accepted.
    await ok(clerk.client.rpc('reject_user', { target: owner.id }));
    const answer = await refusal(stranger.client.rpc('accept_invitation', { p_token }));
    // The ban is lifted before the answer is checked. A failing expectation would otherwise leave
    // the owner banned for all tests below.
    await ok(clerk.client.rpc('approve_user', { target: owner.id }));
    expect(answer).toBe('invalid invitation token');
  });

  test('are mailed by the builder side, at most once a minute and three times', async () => {
    const { invitation_id: p_invitation, token } = invitation.parse(
      await ok(invite(owner, 'client', { p_email: 'mail@projects.test' })),
    );
    const start = ({ client }: Person) => client.rpc('start_invitation_mail', { p_invitation });
    expect(await refusal(start(team.client))).toMatch(/^permission denied/);
    // Each round sends one mail and is refused a second at once, because a minute has not passed.
    for (let mails = 0; mails < 3; mails++) {
      expect(await ok(start(owner))).toMatchObject([
        {
          recipient: 'mail@projects.test',
          place: 'Villa',
          role: 'Client',
          link: `tarnwick://invite/${token}`,
        },
      ]);
      expect(await refusal(start(owner))).toBe('too many requests');
      // Moves the last mail two minutes back instead of waiting. After the third round this wait
      // is over as well, so the refusal that follows comes from the limit of three.
      await backend.database.run(
        raw(`update public.invitations set last_mail_at = now() - interval '2 minutes'`),
      );
    }
    expect(await refusal(start(owner))).toBe('too many requests');
  });

  test("to an organisation's first owner are mailed by whoever may found one", async () => {
    const builder = { p_org_name: 'New Firm', p_owner_email: 'founder@projects.test' };
    await ok(clerk.client.rpc('onboard_builder', builder));
    // The invitation to found a firm is looked up by its address with the admin client, as the
    // table is closed to people.
    const found = admin.from('invitations').select('id').eq('email', builder.p_owner_email);
    const { id: p_invitation } = await ok(found.single());
    // Both are administrators and differ in the one power to create organisations, which therefore
    // must decide who may mail.
    const [helper, founder] = [
      await person('helper@projects.test', { app_role: 'admin' }),
      await person('maker@projects.test', {
        app_role: 'admin',
        admin_powers: { can_create_orgs: true },
      }),
    ];
    const mail = ({ client }: Person) => client.rpc('start_invitation_mail', { p_invitation });
    expect(await refusal(mail(helper))).toMatch(/^permission denied/);
    expect(await ok(mail(founder))).toMatchObject([{ role: 'Builder' }]);
  });

  test('are mailed 200 times a day by one person', async () => {
    // A new address gives a new invitation, so the limits of one invitation do not interfere with
    // the limit of the sender.
    const mail = async (p_email: string) => {
      const { invitation_id } = invitation.parse(await ok(invite(owner, 'client', { p_email })));
      return refusal(owner.client.rpc('start_invitation_mail', { p_invitation: invitation_id }));
    };
    // Changes the owner's counter, a row that exists because he sent mails in an earlier test. Run
    // alone, this update would match nothing.
    const pretend = (change: string) =>
      backend.database.run(
        raw(`update private.daily_mails set ${change} where sender = '${owner.id}'`),
      );
    // With 199 sent, the next mail is the 200th and passes, and the one after it is refused.
    await pretend('sent = 199');
    expect(await mail('200@projects.test')).toBeUndefined();
    expect(await mail('201@projects.test')).toBe('too many requests');
    // Moves the count to yesterday, so today starts afresh. The address refused just before now
    // passes, which shows that a refused attempt does not start the wait of a minute.
    await pretend('day = day - 1');
    expect(await mail('201@projects.test')).toBeUndefined();
  });
});

test('a suspended organisation stays readable, but takes no new project or person', async () => {
  // Made before the suspension, since afterwards no invitation could be made. It shows that an
  // earlier one does not get round the suspension.
  const token = tokenOf(await ok(invite(owner, 'client', { p_email: 'soon@projects.test' })));
  await ok(admin.from('organizations').update({ status: 'suspended' }).eq('id', org));
  expect(await ok(owner.client.from('projects').select('name'))).toEqual([{ name: 'Villa' }]);
  const refused = 'organization is not active';
  expect(await refusal(owner.client.rpc('create_project', { p_org: org, p_name: 'New' }))).toBe(
    refused,
  );
  expect(await refusal(invite(owner, 'client', { p_email: 'a@b.in' }))).toBe(refused);
  expect(await refusal(stranger.client.rpc('accept_invitation', { p_token: token }))).toBe(refused);
  // Makes the firm active again for the tests that follow.
  await ok(admin.from('organizations').update({ status: 'active' }).eq('id', org));
});

test('a ban and a removed membership hold at once', async () => {
  const { client, id } = team.engineer;
  await ok(clerk.client.rpc('reject_user', { target: id }));
  // The engineer keeps using the client that he signed in with, so the ban must be checked with
  // each query and not at the next sign-in.
  for (const table of ['projects', 'project_members'] as const)
    expect(await ok(client.from(table).select('created_at'))).toEqual([]);
  await ok(clerk.client.rpc('approve_user', { target: id }));
  // The account is in order again, and the membership alone is ended. The engineer is not
  // restored, so no later test may count on him.
  await ok(admin.from('project_members').update({ status: 'removed' }).eq('user_id', id));
  expect(await ok(client.from('projects').select('id'))).toEqual([]);
  // His own row stays readable and says that he was removed; those of the others are hidden from
  // him now.
  expect(await ok(client.from('project_members').select('status'))).toEqual([
    { status: 'removed' },
  ]);
});

// Runs last, because it takes away the project that the whole file uses.
test('a builder deletes a project with all that belongs to it', async () => {
  expect(await ok(owner.client.from('projects').delete().eq('id', project).select('id'))).toEqual([
    { id: project },
  ]);
  // Many invitations were made above, accepted, expired and pending. The admin client can see them
  // all, so an empty list means that they went with the project.
  expect(await ok(admin.from('invitations').select().eq('project_id', project))).toEqual([]);
});
