-- Demo data for local work and tests, never for a deployed backend.
-- Everybody signs in with the PIN 123456, for instance as builder@demo.kolvane.app.

create function pg_temp.person(name text) returns uuid
language sql as $$ select id from public.profiles where email = name || '@demo.kolvane.app' $$;

-- Accounts --------------------------------------------------------------------------------------
create temporary table people (
  name text, full_name text, mobile text, role text, app_role text, status text, state text, city text, days_here int);
insert into people values
  ('super',         'Sunita Deshpande', '+91 98220 41001', 'student',    'super_admin', 'approved', 'Maharashtra', 'Pune',      420),
  ('admin',         'Arvind Kulkarni',  '+91 98220 41002', 'student',    'admin',       'approved', 'Maharashtra', 'Pune',      400),
  ('builder',       'Ramesh Patil',     '+91 98500 52003', 'builder',    'user',        'approved', 'Maharashtra', 'Nashik',    210),
  ('supervisor',    'Imran Shaikh',     '+91 97630 64004', 'engineer',   'user',        'approved', 'Maharashtra', 'Nashik',    180),
  ('engineer',      'Kavita Joshi',     '+91 90110 75005', 'engineer',   'user',        'approved', 'Maharashtra', 'Nashik',    175),
  ('client',        'Anand Mehta',      '+91 98190 86006', 'client',     'user',        'approved', 'Maharashtra', 'Nashik',    170),
  ('consultant',    'Farah Khan',       '+91 99700 97007', 'consultant', 'user',        'approved', 'Maharashtra', 'Pune',      160),
  ('supplier',      'Suresh Agarwal',   '+91 94220 18008', 'supplier',   'user',        'approved', 'Maharashtra', 'Nashik',    150),
  ('subcontractor', 'Mohammed Rafiq',   '+91 88050 29009', 'student',    'user',        'approved', 'Maharashtra', 'Nashik',    140),
  ('student',       'Priya Nair',       '+91 73500 30010', 'student',    'user',        'approved', 'Maharashtra', 'Pune',       60),
  ('newcomer',      'Harpreet Singh',   '+91 98140 41011', 'builder',    'user',        'pending',  'Punjab',      'Ludhiana',    1),
  ('banned',        'Vikram Chauhan',   '+91 70210 52012', 'student',    'user',        'rejected', 'Maharashtra', 'Nashik',     90);

-- The sign-in service expects empty texts, not nulls, where it keeps its codes.
insert into auth.users (
  instance_id, id, aud, role, email, encrypted_password, email_confirmed_at, created_at, updated_at,
  raw_app_meta_data, raw_user_meta_data,
  confirmation_token, recovery_token, email_change, email_change_token_new, email_change_token_current,
  phone_change, phone_change_token, reauthentication_token)
select
  '00000000-0000-0000-0000-000000000000', md5('demo ' || name)::uuid, 'authenticated', 'authenticated',
  name || '@demo.kolvane.app', pin.hash, now() - days_here * interval '1 day', now() - days_here * interval '1 day', now(),
  '{"provider": "email", "providers": ["email"]}', jsonb_build_object('full_name', full_name, 'mobile', mobile),
  '', '', '', '', '', '', '', ''
from people, (select extensions.crypt('local-123456', extensions.gen_salt('bf', 10)) as hash offset 0) pin;

insert into auth.identities (provider_id, user_id, identity_data, provider, last_sign_in_at, created_at, updated_at)
select id, id, jsonb_build_object('sub', id, 'email', email, 'email_verified', true), 'email', now(), created_at, now()
from auth.users where email like '%@demo.kolvane.app';

update public.profiles p
set role = people.role, app_role = people.app_role, status = people.status, created_at = now() - days_here * interval '1 day',
    answers = jsonb_build_object('state', state, 'district', city, 'city', city),
    admin_powers = case people.app_role when 'admin' then '{"can_create_orgs": true}' else '{}' end::jsonb
from people where p.email = people.name || '@demo.kolvane.app';

insert into public.batches (name, code, created_by)
values ('Site Engineering, Pune', to_char(now() - interval '60 days', 'MONYY'), pg_temp.person('admin'));
update public.profiles set batch_id = b.id, enrollment_no = b.code || '-001'
from public.batches b where profiles.id = pg_temp.person('student');

-- A builder, two projects and everybody who works on them ---------------------------------------
insert into public.organizations (id, name, created_by, created_at)
values (md5('demo organization')::uuid, 'Patil Constructions', pg_temp.person('admin'), now() - interval '200 days');
insert into public.organization_members (org_id, user_id, org_role)
values (md5('demo organization')::uuid, pg_temp.person('builder'), 'owner');
insert into public.builder_requests (user_id, created_at) values (pg_temp.person('newcomer'), now() - interval '5 hours');

insert into public.projects (
  id, org_id, name, project_type, location, geo, client_name, total_cost, start_date, target_completion, created_by, created_at)
values
  (md5('demo bungalow')::uuid, md5('demo organization')::uuid, 'Shree Niwas Bungalow', 'Residential — Bungalow / Villa',
   'Gangapur Road, Nashik', '{"lat": 20.0118, "lng": 73.7527, "address": "Gangapur Road, Nashik, Maharashtra 422013"}',
   'Anand Mehta', 6850000, private.today() - 120, private.today() + 190, pg_temp.person('builder'), now() - interval '130 days'),
  (md5('demo apartments')::uuid, md5('demo organization')::uuid, 'Godavari Heights', 'Apartment / Multi-storey',
   'Panchavati, Nashik', '{"lat": 20.0104, "lng": 73.7977, "address": "Panchavati, Nashik, Maharashtra 422003"}',
   null, 0, private.today() + 20, private.today() + 560, pg_temp.person('builder'), now() - interval '12 days');

insert into public.project_members (project_id, user_id, project_role)
select md5('demo bungalow')::uuid, pg_temp.person(role), role
from unnest(array['builder', 'supervisor', 'engineer', 'client', 'consultant', 'supplier', 'subcontractor']) role
union all
select md5('demo apartments')::uuid, pg_temp.person(role), role from unnest(array['builder', 'engineer']) role;

insert into public.invitations (token, project_id, org_id, invited_role, email, invited_by)
values ('demo-invitation', md5('demo apartments')::uuid, md5('demo organization')::uuid,
  'supervisor', 'newcomer@demo.kolvane.app', pg_temp.person('builder'));

insert into public.notifications (user_id, sender_id, title, body, route, created_at) values
  (pg_temp.person('newcomer'), pg_temp.person('builder'), 'You are invited', 'Join "Godavari Heights" as Site Supervisor.',
   '/invite/demo-invitation', now() - interval '3 hours'),
  (pg_temp.person('admin'), pg_temp.person('newcomer'), 'New builder request', 'Harpreet Singh', '/console', now() - interval '5 hours'),
  (pg_temp.person('super'), pg_temp.person('newcomer'), 'New builder request', 'Harpreet Singh', '/console', now() - interval '5 hours'),
  (null, pg_temp.person('admin'), 'Site visit on Saturday', 'Meet at 9:30 at the college gate. Bring helmet and shoes.', null, now() - interval '1 day');

-- Saved work ------------------------------------------------------------------------------------
insert into public.custom_calculators (id, user_id, name, section, snapshot) values
  (md5('demo septic tank')::uuid, pg_temp.person('builder'), 'Septic tank volume', 'concrete', '{
    "name": "Septic tank volume", "section": "concrete", "description": "Inside measures, without the freeboard",
    "fields": [{"key": "L", "label": "Length", "unit": "m"}, {"key": "W", "label": "Width", "unit": "m"}, {"key": "D", "label": "Water depth", "unit": "m"}],
    "formula": "L * W * D * 1000", "resultLabel": "Holds", "resultUnit": "litres"}'),
  (md5('demo compound wall')::uuid, pg_temp.person('builder'), 'Compound wall cost', null, '{
    "name": "Compound wall cost",
    "fields": [{"key": "L", "label": "Length", "unit": "ft"}, {"key": "H", "label": "Height", "unit": "ft"}],
    "formula": "L * H", "resultLabel": "Wall area", "resultUnit": "sq ft", "rate": 185}'),
  (md5('demo murum')::uuid, pg_temp.person('engineer'), 'Murum filling, loose', 'excavation', '{
    "name": "Murum filling, loose", "section": "excavation", "description": "Loose volume to order, 25 % more than compacted",
    "fields": [{"key": "A", "label": "Area", "unit": "m²"}, {"key": "T", "label": "Compacted thickness", "unit": "m"}],
    "formula": "A * T * 1.25", "resultLabel": "Murum", "resultUnit": "m³", "rate": 950}');

insert into public.bbs_schedules (user_id, name, element_type, total_weight, snapshot) values
  (pg_temp.person('engineer'), 'Footing F1, Shree Niwas', 'footing-type1', 24.85, '{
    "version": 1, "kind": "element", "refKey": "footing-type1",
    "inputs": {"L": "1.5", "W": "1.5", "diaX": "12", "spacingX": "150", "diaY": "12", "spacingY": "150", "n": "1"},
    "rows": [
      {"barMark": "BX", "description": "Bottom bars (parallel to length)", "shapeCode": "00", "diaMm": 12, "numBars": 10,
       "cuttingLengthMm": 1400, "totalLengthM": 14, "unitWeightKgM": 0.8874, "totalWeightKg": 12.42},
      {"barMark": "BY", "description": "Bottom bars (parallel to width)", "shapeCode": "00", "diaMm": 12, "numBars": 10,
       "cuttingLengthMm": 1400, "totalLengthM": 14, "unitWeightKgM": 0.8874, "totalWeightKg": 12.42}],
    "totalWeight": 24.85,
    "settings": {"cover": {"footing": 50, "column": 40, "beam": 25, "slab": 20}, "hookFactor": 9, "hookMin": 75,
                 "bendDeduction": {"45": 1, "90": 2, "135": 3}, "lapFactor": 50, "crankFactor": 0.42}}');

drop table people;
