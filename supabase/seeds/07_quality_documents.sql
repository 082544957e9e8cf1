-- The bungalow's quality document, under the project's own id. Its visits are the days of the work log.
-- The sub-project is "1-house", its floors "1-floor-0" and "1-floor-1", an activity "1-<key>" with "-" for blanks.
create temp table demo_lines (place serial, checklist text, stage text, text text, method text, tolerance text);
insert into demo_lines (checklist, stage, text, method, tolerance) values
  ('pcc', 'before', 'Tala saaf aur kuta hua', 'Tale par chal kar dekho aur halka paani chhidko.', 'Pair na dhanse; keechad ya khada paani nahi.'),
  ('pcc', 'before', 'Cement taaza hai', 'Bag ki tareekh padho aur andar haath daal kar dekho.', '3 mahine se purana nahi; ek bhi gaanth nahi.'),
  ('pcc', 'before', 'Ret aur gitti saaf', 'Geeli ret mutthi me ragdo; gitti me mitti aur patte dekho.', 'Haath par mitti na chipke; gitti saaf aur sakht ho.'),
  ('pcc', 'before', 'Patti aur level ke nishan', 'Side patti ka naap lo aur motai ke thiye lagwao.', 'Naap nakshe jaisa; har 2 m par ek thiya.'),
  ('pcc', 'before', 'Mixer aur farma taiyar', 'Mixer chala kar dekho aur naapne ka farma paas rakho.', 'Maal farme se naapa jaye, tasle se nahi.'),
  ('pcc', 'during', 'Masale ka anupaat', 'Ek bag cement par ret aur gitti ke farme gino.', 'Nakshe jaisa, jaise 1:4:8 ya 1:3:6.'),
  ('pcc', 'during', 'Achchhi mixing', 'Ghadi dekh kar mixer ghumwao aur maal ka rang dekho.', 'Kam se kam 2 minute; rang ek jaisa.'),
  ('pcc', 'during', 'Paani naap kar', 'Har ghaan me ek hi dabbe se gin kar paani dalwao.', 'Maal gaadha rahe; paani alag na bahe.'),
  ('pcc', 'during', 'Motai poori', 'Geele maal me sariya daal kar 5 jagah motai naapo.', 'Nakshe se 5 mm se zyada kam nahi.'),
  ('pcc', 'during', 'Samay par kutai', 'Maal daalte hi durmut se kutwao aur fanti chalwao.', 'Paani milane ke 30 minute ke andar poora.'),
  ('pcc', 'after', 'Level sahi hai', 'Level pipe se chaaron kone aur beech ka level milao.', '10 mm se zyada upar-neeche nahi.'),
  ('pcc', 'after', 'Roz tarai hui', 'Agle din se geeli bori rakho aur din me 3 baar paani do.', 'Kam se kam 7 din; PPC cement me 10 din.'),
  ('pcc', 'after', 'Satah mazboot', 'Jamne ke baad satah ragad kar aur thok kar dekho.', 'Gitti na ukhde; koi badi daraar nahi.'),
  ('pcc', 'after', 'Naap aur photo', 'Dhakne se pehle lambai, chaudai likho aur photo lo.', '24 ghante se pehle upar koi kaam nahi.'),
  ('rcc-footing-concrete', 'before', 'Pour card aur safai', 'Steel aur shuttering ke sign dekho; box ke andar jhaanko.', 'Dono approved; andar paani, mitti ya kachra na ho.'),
  ('rcc-footing-concrete', 'before', 'Grade aur material', 'Mix design ya RMC order ko drawing se milao; stock gino.', 'Grade drawing jaisa, M20 se kam nahi (IS 456); poori footing ka maal maujood.'),
  ('rcc-footing-concrete', 'before', 'Vibrator aur chute', 'Dono vibrator chala kar dekho; chute aur cube mould lagwao.', 'Ek vibrator spare ho; pit ke kinare se mitti na gire.'),
  ('rcc-footing-concrete', 'during', 'Slump test (gaadhapan)', 'Pehle batch aur har gaadi par slump cone bharo.', '50 se 100 mm ya mix design jitna; upar se paani nahi.'),
  ('rcc-footing-concrete', 'during', 'Layer me dhalai', 'Girne ki oonchai aur har layer ki motai dekho.', 'Girna 1.5 m tak; layer 300 mm tak; footing ek baar me poori.'),
  ('rcc-footing-concrete', 'during', 'Vibration (compaction)', 'Needle seedhi daal kar dheere nikalwao, column ke paas bhi.', 'Lagbhag 450 mm ki doori par, bulbule rukne tak; needle se maal na khiskao.'),
  ('rcc-footing-concrete', 'during', 'Cube sample lena', 'Beech ki dhalai se 150 mm ke cube bharo aur number likho.', '5 cum tak 1, 15 tak 2, 30 tak 3 sample; har sample me 3 cube (IS 456).'),
  ('rcc-footing-concrete', 'during', 'Column bar apni jagah', 'Concrete geela rehte dori aur sahul se pinjra dobara dekho.', 'Centre ±5 mm; column ke neeche ki satah khurdari chhodo.'),
  ('rcc-footing-concrete', 'after', 'Tarai (curing)', 'Geeli bori se dhakwao aur din me 3 baar nami dekho.', 'OPC me 7 din, PPC me 10 din lagataar (IS 456).'),
  ('rcc-footing-concrete', 'after', 'Honeycomb (jaali) ki jaanch', 'Bharai se pehle chaaron side dekho aur photo lo.', 'Khula sariya nahi; repair sirf engineer ko dikha kar.'),
  ('rcc-footing-concrete', 'after', 'Cube ka result', '7 aur 28 din ki lab report cube register me likho.', '7 din par lagbhag 65%; 28 din par IS 456 ke acceptance me pass.'),
  ('brickwork', 'before', 'Eent pakki hai', 'Do eent takrao aur ek ko 1 m se zameen par girao.', 'Khanakti awaaz aaye aur eent na toote.'),
  ('brickwork', 'before', 'Eent bheegi hui', 'Lagane se pehle ek eent tod kar andar dekho.', 'Andar tak geeli ho; sookhi eent na lage.'),
  ('brickwork', 'before', 'Ret aur cement theek', 'Ret chhanwao aur cement ke bag me gaanth dekho.', 'Ret me mitti nahi; cement 3 mahine ke andar ka.'),
  ('brickwork', 'before', 'Pehla radda nakshe se', 'Kamre ka naap, guniya aur darwaze ki jagah milao.', 'Naap me 5 mm se zyada fark nahi.'),
  ('brickwork', 'during', 'Masala naap kar', 'Cement aur ret farme se napwao, thoda-thoda banwao.', '9 inch me 1:6, 4.5 inch me 1:4; 30 minute me khatam.'),
  ('brickwork', 'during', 'Deewar sahul me', 'Har 3-4 radde par dono siron par sahul latkao.', 'Poori oonchai me 6 mm se zyada fark nahi.'),
  ('brickwork', 'during', 'Radda dori me', 'Har radde par dori bandhwao aur level dekho.', 'Radda seedha; khade joint ek ke upar ek nahi.'),
  ('brickwork', 'during', 'Joint poore bhare', 'Aade aur khade joint me karni daal kar dekho.', '10 mm tak mote; koi joint khaali nahi.'),
  ('brickwork', 'during', 'Din me ek meter', 'Shaam ko aaj ki chinai ki oonchai naapo.', '1 m se zyada nahi (CPWD Specifications, Masonry Work).'),
  ('brickwork', 'after', 'Saat din tarai', 'Deewar par tareekh likho aur dono taraf paani dalwao.', 'Kam se kam 7 din, din me 3 baar.'),
  ('brickwork', 'after', 'Gap aur chhed band', 'Beam ke neeche, column ke paas aur paad ke chhed dekho.', 'Sab bhare hon; joint plaster ke liye khurche hon.'),
  ('electrical', 'before', 'Switch, socket, light aur pankhe ki jagah mark hai aur malik ne dekh li hai.', null, null),
  ('electrical', 'before', 'Wire, pipe aur MCB ISI mark ke aur sahi size ke hain.', null, null),
  ('electrical', 'during', 'Pipe seedhe dale hain, box level me hain aur pipe ke andar wire ka koi jod nahi hai.', null, null),
  ('electrical', 'during', 'Har socket tak hara earth wire gaya hai; AC aur geyser ki line alag hai.', null, null),
  ('electrical', 'after', 'Har point chala kar dekha; koi khula wire ya dheela switch nahi hai.', null, null),
  ('electrical', 'after', 'Earthing judi hai, RCCB test button se trip hota hai aur MCB par naam likhe hain.', null, null),
  ('plaster', 'before', 'Deewar saaf aur geeli hai; column aur beam par tanchai ho gayi hai.', null, null),
  ('plaster', 'before', 'Bijli aur paani ke pipe lag chuke hain; joint aur jhiri par jaali lagi hai.', null, null),
  ('plaster', 'before', 'Thiye sahul me lage hain aur ret chhani hui hai.', null, null),
  ('plaster', 'during', 'Masala naap kar bana aur aadhe ghante me lag gaya.', null, null),
  ('plaster', 'during', 'Fanti lagane par satah seedhi hai aur motai thiye ke barabar hai.', null, null),
  ('plaster', 'during', 'Kone aur khidki-darwaze ke kinare seedhe aur guniye me hain.', null, null),
  ('plaster', 'after', 'Tarai 7 din tak roz hui hai.', null, null),
  ('plaster', 'after', 'Koi daraar nahi hai aur thokne par khokhli awaaz nahi aati.', null, null),
  ('rcc-slab-shuttering', 'before', 'Staging ka base', 'Prop ke neeche ki kutai, takhte aur neeche ki slab ki umar dekho.', 'Base na dhanse; kachchi slab ke neeche bhi prop hon (IS 14687).'),
  ('rcc-slab-shuttering', 'before', 'Plate aur prop ki haalat', 'Plate ka tedhapan aur prop ke pin aur choodi dekho.', 'Seedhe aur saaf; pin ki jagah sariya ka tukda nahi.'),
  ('rcc-slab-shuttering', 'during', 'Slab bottom ka level', 'Har panel ke kono aur beech me auto level se reading lo.', 'Drawing se ±5 mm; sunk hissa apne level par.'),
  ('rcc-slab-shuttering', 'during', 'Prop ki doori aur bracing', 'Doori naapo, sahul dekho aur har prop hila kar dekho.', 'Staging design jitni, aam taur par 1 m tak; dono disha me bracing.'),
  ('rcc-slab-shuttering', 'during', 'Naap, kinara aur cut-out', 'Panel ke diagonal, side patti ki oonchai aur cut-out naapo.', 'Naap ±10 mm; side patti slab ki poori motai jitni.'),
  ('rcc-slab-shuttering', 'during', 'Gap band aur tel', 'Neeche se roshni dekho; upar tape aur tel dekho.', 'Koi khula gap nahi; tel sariya bichhne se pehle lage.'),
  ('rcc-slab-shuttering', 'after', 'Shuttering kholne ka samay', 'Span aur dhalai ki tareekh dekh kar likhit anumati do.', 'OPC me prop 4.5 m span tak 7 din, usse upar 14 din; PPC ya thand me zyada (CPWD Specifications, RCC Work).'),
  ('rcc-slab-steel', 'before', 'Drawing aur spacing ke nishan', 'Har panel ki main disha padho aur chalk ke nishan naapo.', 'Latest drawing jaise; shuttering ka level pass ho chuka ho.'),
  ('rcc-slab-steel', 'before', 'Sariya ka grade aur safai', 'Grade ki chhaap, certificate, jung aur tel dekho.', 'Grade drawing jaisa (IS 1786); bar seedhe aur saaf.'),
  ('rcc-slab-steel', 'during', 'Main aur distribution bar', 'Har panel me dia dekho aur 10 khaanon ki lambai naapo.', 'Spacing ±10 mm, ginti poori; chhote span ke bar sabse neeche.'),
  ('rcc-slab-steel', 'during', 'Crank aur top extra bar', 'Support se crank ki doori aur top bar ki lambai naapo.', 'Drawing jitni; cantilever ke main bar upar aur peechhe poore anchored.'),
  ('rcc-slab-steel', 'during', 'Chair (ghodi)', 'Upar ke sariye par pair rakh kar oonchai dekho.', 'Lagbhag 1 chair prati sqm; top bar 10 mm se zyada na dabe.'),
  ('rcc-slab-steel', 'during', 'Cover block (gutka)', 'Jaali ke neeche block ki motai aur doori naapo.', 'Drawing jitna, aam taur par 20 mm; block 1 m tak ki doori par (IS 456).'),
  ('rcc-slab-steel', 'during', 'Lap aur cut-out ke bar', 'Lap, beam me gaye sire aur cut-out ke kinare dekho.', 'Lap drawing jitne aur aage-peeche; har cut-out par extra bar.'),
  ('rcc-slab-steel', 'during', 'Conduit aur fan box', 'Electrician ke baad poori jaali dobara dekho.', 'Conduit neeche ki jaali ke upar, guchchhe me nahi; koi bar kata ya khiska na ho.');

-- Days are counted back from today. Work is `approved` to start, visited from `first` to `last`, then `completed`.
create temp table demo_activities as
select *, '1-' || replace(key, ' ', '-') as id from (values
  (0, 0, 'footing pcc',   'Footing PCC',          'pcc',                  'PCC — Plain Cement Concrete',           '🪨', 12,   'cum',  109,  12,   108,  106,  1,    99),
  (0, 1, 'footings',      'Footings F1 to F14',   'rcc-footing-concrete', 'Footing — Concrete (Casting)',          '🏗️', 36,   'cum',  103,  36,   102,  93,   3,    64),
  (0, 2, 'gf brickwork',  'Brickwork, all rooms', 'brickwork',            'Brick Work (Chinai)',                   '🧱', 72,   'cum',  23,   54,   22,   0,    2,    null),
  (0, 3, 'conduits',      'Wall conduits',        'electrical',           'Electrification (Electrical / Wiring)', '💡', 640,  'rmt',  9,    160,  8,    2,    2,    null),
  (0, 4, 'gf plaster',    'Internal plaster',     'plaster',              'Plastering Work (Plaster)',             '🧴', 6200, 'sqft', null, null, null, null, null, null),
  (1, 0, 'ff shuttering', 'Roof slab shuttering', 'rcc-slab-shuttering',  'Slab — Shuttering',                     '🪵', 190,  'sqm',  10,   120,  9,    0,    3,    null),
  (1, 1, 'ff steel',      'Roof slab steel',      'rcc-slab-steel',       'Slab — Steel (Reinforcement)',          '🔩', 190,  'sqm',  1,    null, null, null, null, null)
) activity (floor, place, key, name, checklist, title, icon, total, unit, approved, done, first, last, step, completed);

create temp table demo_checks as
select md5(format('demo check %s before', key)) as id, key, checklist, 'before' as stage, approved as ago, 0.0 as qty
from demo_activities where approved is not null
union all
select md5(format('demo work %s %s', key, ago)), key, checklist, 'during', ago, done::numeric / count(*) over (partition by key)
from demo_activities cross join generate_series(first, last, -step) ago
union all
select md5(format('demo check %s after', key)), key, checklist, 'after', completed, 0
from demo_activities where completed is not null;

create temp table demo_faults as
select c.id as check_id, c.key, c.ago, l.place as line, l.text, remark, resolution
from (values
  ('footings',      99, 'Column bar apni jagah', 'C7 ka pinjra grid B se 20 mm khiska hai.', 'Concrete geela rehte seedha kiya, sahul dobara liya.'),
  ('gf brickwork',  14, 'Joint poore bhare',     'Store ki deewar me khade joint khaali hain.', 'Joint khurach kar 1:4 masale se bhare.'),
  ('gf brickwork',  2,  'Deewar sahul me',       'Kitchen ki poorvi deewar 12 mm bahar hai. Upar ke 4 radde dobara lagao.', null),
  ('ff shuttering', 0,  'Gap band aur tel',      'Seedhi ke paas do plate ke beech 8 mm gap hai.', null)
) fault (key, ago, text, remark, resolution)
join demo_checks c using (key, ago) join demo_lines l on l.checklist = c.checklist and l.text = fault.text;

create function pg_temp.demo_stamp(ago int) returns text language sql
  return to_char((now() - ago * interval '1 day' - interval '1 hour') at time zone 'UTC', 'YYYY-MM-DD"T"HH24:MI:SS.MS"Z"');

create function pg_temp.demo_checks(activity text, wanted text) returns jsonb language sql as $$
  select coalesce(jsonb_agg(jsonb_build_object(
    'id', c.id, 'stage', c.stage, 'date', private.today() - c.ago, 'qtyCovered', trim_scale(c.qty), 'note', '',
    'updatedAt', pg_temp.demo_stamp(c.ago),
    'responses', (
      select jsonb_object_agg('it-demo-' || l.place, jsonb_build_object(
        'checked', f.remark is null, 'na', false, 'remark', coalesce(f.remark, ''), 'photos', '[]'::jsonb,
        'updatedAt', pg_temp.demo_stamp(c.ago)))
      from demo_lines l left join demo_faults f on f.check_id = c.id and f.line = l.place
      where l.checklist = c.checklist and l.stage = c.stage),
    'signatures', jsonb_build_array(jsonb_build_object('role', '', 'date', private.today() - c.ago) || case c.stage
      when 'during' then '{"name": "Imran Shaikh", "designation": "Site Supervisor", "vb": [168, 68], "paths":
        ["M 20.0 14.0 L 16.0 52.0", "M 28.0 48.0 L 36.0 30.0 L 42.0 47.0 L 51.0 30.0 L 58.0 47.0 L 72.0 33.0 L 84.0 46.0 L 104.0 20.0 L 98.0 50.0 L 154.0 34.0"]}'::jsonb
      else '{"name": "Kavita Joshi", "designation": "Site Engineer", "vb": [178, 72], "paths":
        ["M 18.0 14.0 L 14.0 56.0", "M 42.0 16.0 L 17.0 37.0 L 44.0 54.0 L 58.0 36.0 L 66.0 50.0 L 80.0 34.0 L 90.0 49.0 L 112.0 18.0 L 108.0 58.0 L 124.0 40.0 L 164.0 38.0"]}' end)
  ) order by c.ago desc), '[]')
  from demo_checks c where c.key = activity and c.stage = wanted
$$;

with segments as (
  select a.floor, a.place, jsonb_build_object(
    'id', a.id, 'name', a.name, 'checklistId', a.checklist, 'checklistTitle', a.title, 'icon', a.icon, 'level', 'basic',
    'qtyUnit', a.unit, 'totalQty', a.total, 'wbsNodeId', n.id, 'wbsNodeName', n.name, 'order', a.place,
    'stages', (
      select jsonb_object_agg(s.stage, jsonb_build_object('label', s.label, 'items', (
        select coalesce(jsonb_agg(jsonb_strip_nulls(jsonb_build_object(
          'id', 'it-demo-' || l.place, 'text', l.text, 'method', l.method, 'tolerance', l.tolerance)) order by l.place), '[]')
        from demo_lines l where l.checklist = a.checklist and l.stage = s.stage)))
      from (values ('before', 'Before — Kaam shuru hone se pehle'), ('during', 'During — Kaam ke dauran'),
        ('after', 'After — Kaam ke baad')) s (stage, label)),
    'beforeCheck', pg_temp.demo_checks(a.key, 'before') -> 0, 'beforeApproved', a.approved is not null,
    'duringChecks', pg_temp.demo_checks(a.key, 'during'),
    'afterCheck', pg_temp.demo_checks(a.key, 'after') -> 0, 'afterApproved', a.completed is not null,
    'openIssues', (
      select coalesce(jsonb_agg(jsonb_build_object(
        'id', f.check_id || ':it-demo-' || f.line, 'stage', 'during', 'itemId', 'it-demo-' || f.line, 'itemText', f.text,
        'raisedInCheckId', f.check_id, 'raisedAt', private.today() - f.ago, 'remark', f.remark,
        'resolved', f.resolution is not null, 'resolutionRemark', coalesce(f.resolution, ''),
        'resolvedAt', case when f.resolution is not null then private.today() - f.ago end) order by f.ago desc), '[]')
      from demo_faults f where f.key = a.key),
    'updatedAt', pg_temp.demo_stamp(coalesce(a.completed, a.last, a.approved, 5))) as segment
  from demo_activities a left join public.project_wbs_nodes n on n.id = md5('demo plan ' || a.key)::uuid
), floors as (
  select floor, jsonb_build_object(
    'id', '1-floor-' || floor, 'name', (array['Ground Floor', 'First Floor'])[floor + 1],
    'segments', jsonb_agg(segment order by place), 'updatedAt', pg_temp.demo_stamp(0)) as node
  from segments group by floor
)
insert into public.quality_projects (id, user_id, project_id, name, location, updated_at, snapshot)
select p.id, md5('demo builder')::uuid, p.id, p.name, p.location, pg_temp.demo_stamp(0), jsonb_build_object(
  'id', p.id, 'linkedProjectId', p.id, 'name', p.name, 'projectType', p.project_type, 'location', p.location,
  'client', p.client_name, 'date', p.start_date, 'completionDate', p.target_completion,
  'schemaVersion', 2, 'updatedAt', pg_temp.demo_stamp(0),
  'drawings', '[
    {"id": "1-architectural", "name": "Architectural", "titles": [{"id": "1-plan", "name": "Ground floor plan", "revisions": []}]},
    {"id": "1-structural", "name": "Structural", "titles": [{"id": "1-slab", "name": "First floor roof slab", "revisions": []}]}]'::jsonb,
  'subProjects', jsonb_build_array(jsonb_build_object(
    'id', '1-house', 'name', 'Main House', 'floors', (select jsonb_agg(node order by floor) from floors),
    'updatedAt', pg_temp.demo_stamp(0))))
from public.projects p where p.id = md5('demo bungalow')::uuid;

-- Small jobs that belong to no project, each known only to who checks it: the bed is done, the plaster to come.
insert into public.quality_projects (id, user_id, name, location, updated_at, snapshot)
select job.id, md5('demo ' || who)::uuid, job.name, job.location, pg_temp.demo_stamp(5), jsonb_build_object(
  'id', job.id, 'name', job.name, 'projectType', 'Residential', 'location', job.location, 'client', client,
  'date', private.today() - 112, 'schemaVersion', 2, 'updatedAt', pg_temp.demo_stamp(5),
  'subProjects', jsonb_build_array(jsonb_build_object(
    'id', '2-part', 'name', part, 'updatedAt', pg_temp.demo_stamp(5),
    'floors', jsonb_build_array(jsonb_build_object(
      'id', '2-ground', 'name', 'Ground', 'updatedAt', pg_temp.demo_stamp(5),
      'segments', jsonb_build_array(
        (ground -> 0) - 'wbsNodeId' - 'wbsNodeName' || '{"id": "2-pcc", "name": "PCC bed"}',
        (ground -> 4) - 'wbsNodeId' - 'wbsNodeName' || '{"id": "2-plaster", "name": "Plaster", "totalQty": 1240, "order": 1}'))))))
from (values
  ('builder',    '2-farmhouse', 'Jadhav Farmhouse', 'Trimbak Road, Nashik', 'Vilas Jadhav', 'Compound wall'),
  ('supervisor', '2-society',   'Gulmohar Society', 'Indira Nagar, Nashik', 'Gulmohar CHS', 'Water tank')
) job (who, id, name, location, client, part),
  (select snapshot #> '{subProjects,0,floors,0,segments}' from public.quality_projects where project_id = md5('demo bungalow')::uuid) _ (ground);

drop function pg_temp.demo_checks, pg_temp.demo_stamp;
drop table demo_lines, demo_activities, demo_checks, demo_faults;
