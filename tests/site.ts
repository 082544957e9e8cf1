import { randomUUID } from 'node:crypto';
import type { Clients } from '#/backend/tests/backend';
import type { Database } from '#/supabase/types';

type Profile = Database['public']['Tables']['profiles']['Update'];

/** New people, projects and classes on a backend, so that no test meets another's or changes the demo data. */
export function makers({ admin, signUp }: Clients<Database>) {
  /** Somebody with an address of their own, and what only the operator may give a profile. */
  async function newPerson(name: string, profile: Profile = {}) {
    const email = `${name.toLowerCase().replace(/\W/g, '')}.${randomUUID().slice(0, 8)}@site.test`;
    const person = await signUp(email, { full_name: name });
    const approved = { status: 'approved', ...profile };
    await admin.from('profiles').update(approved).eq('id', person.id).throwOnError();
    return person;
  }

  /** A project with one person in each of the seven roles, who is named after the role. */
  async function newSite(name = 'Test Villa') {
    const team = {
      builder: await newPerson('Builder'),
      supervisor: await newPerson('Supervisor'),
      engineer: await newPerson('Engineer'),
      client: await newPerson('Client'),
      consultant: await newPerson('Consultant'),
      supplier: await newPerson('Supplier'),
      subcontractor: await newPerson('Subcontractor'),
    };
    const { builder, ...others } = team;
    const org = randomUUID();
    await admin
      .from('organizations')
      .insert({ id: org, name: `${name} Builders` })
      .throwOnError();
    const owner = { org_id: org, user_id: builder.id, org_role: 'owner' };
    await admin.from('organization_members').insert(owner).throwOnError();
    const { data: project } = await builder.client
      .rpc('create_project', { p_org: org, p_name: name })
      .throwOnError();
    const members = Object.entries(others).map(([project_role, { id }]) => ({
      project_id: project,
      user_id: id,
      project_role,
    }));
    await admin.from('project_members').insert(members).throwOnError();
    return { org, project, ...team };
  }

  /** A class without students. */
  async function newBatch() {
    const code = randomUUID().slice(0, 6);
    const batch = admin.from('batches').insert({ name: `Class ${code}`, code });
    return (await batch.select().single().throwOnError()).data;
  }

  return { newPerson, newSite, newBatch };
}
