-- A builder, two projects and everybody who works on them.
insert into public.organizations (id, name, created_by, created_at)
values (md5('demo organization')::uuid, 'Patil Constructions', md5('demo admin')::uuid, now() - interval '200 days');
insert into public.organization_members (org_id, user_id, org_role)
values (md5('demo organization')::uuid, md5('demo builder')::uuid, 'owner');
insert into public.builder_requests (user_id, created_at) values (md5('demo newcomer')::uuid, now() - interval '5 hours');

insert into public.projects (
  id, org_id, name, project_type, location, geo, client_name, total_cost, created_by, created_at)
values
  (md5('demo bungalow')::uuid, md5('demo organization')::uuid, 'Shree Niwas Bungalow', 'Residential — Bungalow / Villa',
   'Gangapur Road, Nashik', '{"lat": 20.0118, "lng": 73.7527, "address": "Gangapur Road, Nashik, Maharashtra 422013"}',
   'Anand Mehta', 6850000, md5('demo builder')::uuid, now() - interval '130 days'),
  (md5('demo apartments')::uuid, md5('demo organization')::uuid, 'Godavari Heights', 'Apartment / Multi-storey',
   'Panchavati, Nashik', '{"lat": 20.0104, "lng": 73.7977, "address": "Panchavati, Nashik, Maharashtra 422003"}',
   null, 0, md5('demo builder')::uuid, now() - interval '12 days');

insert into public.project_members (project_id, user_id, project_role)
select md5('demo bungalow')::uuid, md5('demo ' || role)::uuid, role
from unnest(array['builder', 'supervisor', 'engineer', 'client', 'consultant', 'supplier', 'subcontractor']) role
union all
select md5('demo apartments')::uuid, md5('demo ' || role)::uuid, role from unnest(array['builder', 'engineer']) role;

insert into public.invitations (token, project_id, org_id, invited_role, email, invited_by)
values ('demo-invitation', md5('demo apartments')::uuid, md5('demo organization')::uuid,
  'supervisor', 'newcomer@demo.kolvane.app', md5('demo builder')::uuid);
