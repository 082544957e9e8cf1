-- Demo data for local work and tests, never for a deployed backend.
-- Everybody signs in with the PIN 123456, for instance as builder@demo.kolvane.app.
-- In all these files a row's id is md5('demo <name>'), so that other files and tests can name it.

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

insert into public.batches (id, name, code, created_by)
values (md5('demo batch')::uuid, 'Site Engineering, Pune', to_char(now() - interval '60 days', 'MONYY'), md5('demo admin')::uuid);
update public.profiles set batch_id = b.id, enrollment_no = b.code || '-001'
from public.batches b where profiles.id = md5('demo student')::uuid;

drop table people;
