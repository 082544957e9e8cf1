insert into public.notifications (user_id, sender_id, title, body, route, created_at) values
  (md5('demo newcomer')::uuid, md5('demo builder')::uuid, 'You are invited', 'Join "Godavari Heights" as Site Supervisor.',
   '/invite/demo-invitation', now() - interval '3 hours'),
  (md5('demo admin')::uuid, md5('demo newcomer')::uuid, 'New builder request', 'Harpreet Singh', '/console', now() - interval '5 hours'),
  (md5('demo super')::uuid, md5('demo newcomer')::uuid, 'New builder request', 'Harpreet Singh', '/console', now() - interval '5 hours'),
  (null, md5('demo admin')::uuid, 'Site visit on Saturday', 'Meet at 9:30 at the college gate. Bring helmet and shoes.', null, now() - interval '1 day');
