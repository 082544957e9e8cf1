/*
 * Tests drawings, revision requests and work specs: who may raise, answer and read them, what
 * reaches the plan, and who is told. Each test builds a project of its own, so counts of rows and
 * notices start afresh and can be exact. The usual path is that the builder or an engineer asks, a
 * consultant answers, and the test reads the lists, the notices or the plan to see the effect. The
 * last two tests also send the same call again, which must change nothing.
 */
import { randomUUID } from 'node:crypto';
import { expect, test } from 'vitest';
import { admin } from '#/backend/testing';
import { idOf, newPerson, ok, refusal } from './people';
import { newProject } from './project';

const DENIED = /^permission denied/;

test('builders and engineers add drawings with web links only, and members alone read them', async () => {
  const { site, builder, p_project } = await newProject();
  const drawing = { p_project, p_title: 'Plan' };
  await ok(site.engineer.client.rpc('add_drawing', { ...drawing, p_file_url: 'HTTPS://a.test/1' }));
  // The scheme is what counts: 'HTTPS' in capitals passed above, while other schemes and an
  // address without one are refused.
  for (const p_file_url of ['tel:100', 'intent://x', 'a.test'])
    expect(await refusal(builder.rpc('add_drawing', { ...drawing, p_file_url }))).toBe(
      'invalid input: link',
    );
  // These calls leave out the link, which is optional, so it is the role that is refused and not
  // the input.
  for (const { client } of [site.supervisor, site.client, site.consultant])
    expect(await refusal(client.rpc('add_drawing', drawing))).toMatch(DENIED);
  // One row, so the refused attempts stored nothing.
  expect(await ok(site.supplier.client.from('project_drawings').select())).toHaveLength(1);
  expect(await ok((await newPerson('Stranger')).client.from('project_drawings').select())).toEqual(
    [],
  );
});

test('a revision thread is between the site team and the consultants who are still there', async () => {
  const { site, p_project, noticesOf } = await newProject();
  const [engineer, consultant] = [site.engineer.client, site.consultant.client];
  const raise = (p_consultant: string, who = engineer) =>
    who.rpc('raise_revision', { p_project, p_title: 'Beam', p_consultant });
  // The client is a member of the project but not a consultant, so naming him is wrong input and
  // not a lack of rights.
  expect(await refusal(raise(site.client.id))).toBe('invalid input: consultant');
  expect(await refusal(raise(site.consultant.id, consultant))).toMatch(DENIED);
  const p_request = idOf(await ok(raise(site.consultant.id)));
  await ok(consultant.rpc('add_revision_followup', { p_request, p_body: 'Tomorrow' }));
  expect(await noticesOf(site.engineer)).toMatchObject([
    { body: 'Tomorrow', route: `/project/${p_project}/drawings` },
  ]);

  const { client } = site.client;
  // Reading gives the client empty lists, while both ways of writing to the thread are refused.
  expect(await ok(client.rpc('list_revision_requests', { p_project }))).toEqual([]);
  expect(await ok(client.rpc('list_revision_followups', { p_request }))).toEqual([]);
  expect(await refusal(client.rpc('add_revision_followup', { p_request, p_body: 'x' }))).toMatch(
    DENIED,
  );
  expect(await refusal(client.rpc('respond_revision', { p_request, p_status: 'closed' }))).toMatch(
    DENIED,
  );

  await ok(admin.from('project_members').delete().eq('user_id', site.consultant.id));
  // Sent after the consultant has left. His notices still hold just the first request, so a
  // follow-up goes by present membership and not by who was asked.
  await ok(engineer.rpc('add_revision_followup', { p_request, p_body: 'Well?' }));
  expect(await noticesOf(site.consultant)).toMatchObject([{ title: 'Revision requested' }]);
});

test('only its consultant delivers a spec, which reaches the plan', async () => {
  const { site, builder, p_project, setNode, noticesOf } = await newProject();
  const other = await newPerson('Other');
  // A second consultant in the same project shows that the role alone is not enough: he sees the
  // open request below, but not the one addressed to his colleague.
  await ok(
    admin
      .from('project_members')
      .insert({ project_id: p_project, user_id: other.id, project_role: 'consultant' }),
  );
  const node = await ok(setNode('Slab'));
  const asked = {
    p_project,
    p_title: 'Mix',
    p_wbs_node_id: node,
    p_consultant: site.consultant.id,
  };
  const p_request = idOf(await ok(site.engineer.client.rpc('raise_work_spec', asked)));
  await ok(builder.rpc('raise_work_spec', { p_project, p_title: 'To anybody' }));
  expect(await ok(other.client.rpc('list_work_specs', { p_project }))).toMatchObject([
    { title: 'To anybody' },
  ]);
  expect(await ok(site.client.client.rpc('list_work_specs', { p_project }))).toEqual([]);

  const p_spec = { summary: 'M25', items: ['Cubes'] };
  const delivery = { p_request, p_status: 'delivered', p_spec };
  const consultant = site.consultant.client;
  // These run before the first delivery, and the third case depends on it: without p_spec the
  // builder is told that there is no spec yet. In the last case items is a plain string where a
  // list is needed.
  for (const [who, args, error] of [
    [other.client, delivery, DENIED],
    [builder, delivery, DENIED],
    [builder, { ...delivery, p_spec: null }, /no spec yet/],
    [consultant, { ...delivery, p_status: 'closed' }, /^invalid input/],
    [consultant, { ...delivery, p_spec: { summary: '', items: 'Cubes' } }, /^invalid input/],
  ] as const)
    expect(await refusal(who.rpc('respond_work_spec', args))).toMatch(error);
  // The shape is valid and only the size is wrong: the summary alone has 1,048,576 characters. The
  // error is taken whole because its details matter as well as its message.
  const large = { summary: 'x'.repeat(1024 * 1024), items: [] };
  const { error } = await consultant.rpc('respond_work_spec', { ...delivery, p_spec: large });
  // The database would print the whole row of the plan, with rates that no consultant may read.
  expect(error).toMatchObject({ message: 'invalid input: spec_snapshot', details: null });

  const corrected = { ...p_spec, summary: 'M30' };
  for (const spec of [p_spec, p_spec, corrected])
    await ok(consultant.rpc('respond_work_spec', { ...delivery, p_spec: spec, p_note: 'Done' }));
  // Three deliveries give two notices: the repeated M25 tells nobody, the corrected M30 does.
  expect(await noticesOf(site.engineer)).toHaveLength(2);
  const blind = { ...delivery, p_spec: { summary: 'M20', items: [] } };
  // p_seen is the spec that the sender last saw. The plan now holds M30, so both an empty plan and
  // M25 are out of date, and M20 must not overwrite it.
  for (const p_seen of [{}, p_spec])
    expect(await refusal(consultant.rpc('respond_work_spec', { ...blind, p_seen }))).toBe(
      'not possible now: changed since it was opened',
    );
  // Here p_seen is just as old, but the spec equals the one already stored, so it is accepted as a
  // repeat.
  await ok(consultant.rpc('respond_work_spec', { ...delivery, p_spec: corrected, p_seen: {} }));
  expect(await ok(other.client.rpc('list_spec_followups', { p_request }))).toEqual([]);
  expect(await ok(admin.from('project_wbs_nodes').select('spec_snapshot').eq('id', node))).toEqual([
    { spec_snapshot: corrected },
  ]);
});

test('what is sent again after a lost answer stands once, and is told once', async () => {
  const { site, builder, p_project, noticesOf } = await newProject();
  // The caller makes the ids, so a second call with the same id can be recognised. The reply id is
  // used in both threads and must count once in each.
  const [drawing, revision, spec, reply] = [randomUUID(), randomUUID(), randomUUID(), randomUUID()];
  const asked = { p_project, p_title: 'Beam', p_consultant: site.consultant.id };
  const said = { p_body: 'Well?', p_id: reply };
  const delivery = { p_status: 'delivered', p_note: 'Done', p_spec: { summary: 'M25', items: [] } };
  // Both rounds send identical arguments, as a client does when it never received the first
  // answer.
  for (const _ of ['lost', 'answered']) {
    await ok(builder.rpc('add_drawing', { p_project, p_title: 'Plan', p_id: drawing }));
    await ok(builder.rpc('raise_revision', { ...asked, p_id: revision }));
    await ok(builder.rpc('raise_work_spec', { ...asked, p_id: spec }));
    await ok(builder.rpc('add_revision_followup', { ...said, p_request: revision }));
    await ok(builder.rpc('add_spec_followup', { ...said, p_request: spec }));
    await ok(site.consultant.client.rpc('respond_work_spec', { ...delivery, p_request: spec }));
  }
  const lists = [
    await ok(builder.from('project_drawings').select()),
    await ok(builder.rpc('list_revision_requests', { p_project })),
    await ok(builder.rpc('list_work_specs', { p_project })),
    await ok(builder.rpc('list_revision_followups', { p_request: revision })),
    await ok(builder.rpc('list_spec_followups', { p_request: spec })),
  ];
  // The thread of the spec has two entries, the builder's question and the note of the delivery.
  expect(lists.map(({ length }) => length)).toEqual([1, 1, 1, 1, 2]);
  // Four notices for two rounds: the revision, the spec and one follow-up on each.
  expect(await noticesOf(site.consultant)).toHaveLength(4);
});
