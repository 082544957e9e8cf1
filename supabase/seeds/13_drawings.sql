-- The bungalow's drawings, and what its engineer has asked of the consultant.
insert into public.project_drawings (project_id, title, discipline, revision, file_url, created_by, created_at)
select md5('demo bungalow')::uuid, title, discipline, revision, 'https://example.org/drawings/' || file, md5('demo engineer')::uuid,
  now() - ago * interval '1 day'
from (values
  (118, 'Ground floor plan',              'arch',   'C',  'A-101.pdf'),
  (112, 'Footing and column layout',      'struct', 'B',  'S-01.pdf'),
  (40,  'Electrical layout',              'mep',    null, null),
  (9,   'First floor slab reinforcement', 'struct', 'A',  'S-07.pdf')
) _ (ago, title, discipline, revision, file);

do $$
declare
  project uuid := md5('demo bungalow');
  consultant uuid := md5('demo consultant');
  beam uuid;
  slab uuid;
begin
  perform set_config('request.jwt.claims', jsonb_build_object('sub', md5('demo engineer')::uuid)::text, true);
  beam := public.raise_revision(project, 'Beam B7 crosses the stair headroom',
    'With 450 mm depth only 1.95 m stay clear at the landing. Can it be an upstand beam?', p_consultant => consultant) ->> 'id';
  perform public.raise_revision(project, 'Kitchen window: sill height is missing');
  slab := public.raise_work_spec(project, 'First floor slab: mix and cover', 'We plan to cast next week.',
    md5('demo plan ff slab')::uuid, consultant) ->> 'id';
  perform public.raise_work_spec(project, 'Terrace waterproofing', 'Brickbat coba or a membrane?', p_consultant => consultant);

  perform set_config('request.jwt.claims', jsonb_build_object('sub', consultant)::text, true);
  perform public.respond_revision(beam, 'in_progress', 'Yes, an upstand works. Hold its shuttering: Rev B comes tomorrow.');
  perform public.respond_work_spec(slab, 'delivered', 'Call me a day before the pour.', jsonb_build_object(
    'summary', 'M20, 20 mm clear cover in the slab and 25 mm in beams, cure 14 days',
    'items', jsonb_build_array('Cube test at 7 & 28 days', 'Slump 100±25mm', 'Cover blocks @ 1m c/c')));
  perform set_config('request.jwt.claims', '', true);
end $$;
