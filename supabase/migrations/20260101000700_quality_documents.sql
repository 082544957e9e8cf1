-- Quality documents, which the phones keep and merge, and the guides to the points of the checklists.

-- Tables ----------------------------------------------------------------------------------------
create table public.quality_projects (
  id text primary key,                         -- made by the phone, or the project's own id
  user_id uuid not null references public.profiles on delete cascade, -- who first uploaded it
  project_id uuid references public.projects on delete cascade,       -- null: stand-alone
  name text not null default '' check (length(name) <= 2000),
  location text not null default '',
  schema_version integer not null default 2,
  snapshot jsonb not null check (octet_length(snapshot::text) <= 20 * 1024 * 1024), -- the whole document
  deleted boolean not null default false,
  updated_at text not null,                    -- the document's own time, as sent: phones compare it with theirs
  check (snapshot ->> 'id' is not distinct from id),
  -- Whoever took a project's id for a document of their own would keep its members from sharing theirs.
  check (id !~ '^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$' or id is not distinct from project_id::text)
);
create unique index on public.quality_projects (project_id);
create index on public.quality_projects (user_id);

-- One picture and one video link for a point, for everybody. Each is written without the other.
create table public.quality_guides (
  id text primary key check (length(id) <= 300),
  checklist_id text not null,
  item_key text not null check (length(item_key) <= 80),
  item_text text not null,
  image_url text,
  youtube_url text,
  updated_by uuid references public.profiles on delete set null,
  updated_at timestamptz not null default now(),
  check (id = checklist_id || '::' || item_key)
);
create index on public.quality_guides (updated_by);

-- Row rules -------------------------------------------------------------------------------------
alter table public.quality_projects enable row level security;
alter table public.quality_guides enable row level security;

grant select, insert, update, delete on public.quality_projects to authenticated;
grant select, insert, update on public.quality_guides to authenticated;

create policy "owners and members read a document" on public.quality_projects for select to authenticated using (
  project_id is null and user_id = (select auth.uid()) and (select private.is_active())
  or project_id in (select private.my_projects()));
create policy "owners and the site team add a document" on public.quality_projects for insert to authenticated
  with check (user_id = (select auth.uid()) and (select private.is_active()) and (project_id is null
    or project_id in (select private.my_projects(array['builder', 'supervisor', 'engineer']))));
-- Every member passes; the trigger below then tells all but the site team that they may not.
create policy "owners and members try to change a document" on public.quality_projects for update to authenticated using (
  project_id is null and user_id = (select auth.uid()) and (select private.is_active())
  or project_id in (select private.my_projects()));
-- Anybody else's delete touches no row and is no error: it only removes the copy on their phone.
create policy "owners and builders delete a document" on public.quality_projects for delete to authenticated using (
  project_id is null and user_id = (select auth.uid()) and (select private.is_active())
  or project_id in (select private.my_projects(array['builder'])));

create policy "everybody reads guides" on public.quality_guides for select to authenticated
  using ((select private.is_active()));
create policy "administrators add guides" on public.quality_guides for insert to authenticated
  with check ((select private.is_app_admin()));
create policy "administrators change guides" on public.quality_guides for update to authenticated
  using ((select private.is_app_admin()));

insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types)
values ('quality-guides', 'quality-guides', true, 10 * 1024 * 1024, array['image/jpeg']);
create policy "administrators read guide pictures" on storage.objects for select to authenticated
  using (bucket_id = 'quality-guides' and (select private.is_app_admin()));
create policy "administrators add guide pictures" on storage.objects for insert to authenticated
  with check (bucket_id = 'quality-guides' and name ~ '^[A-Za-z0-9._-]+\.jpg$' and (select private.is_app_admin()));
create policy "administrators replace guide pictures" on storage.objects for update to authenticated
  using (bucket_id = 'quality-guides' and name ~ '^[A-Za-z0-9._-]+\.jpg$' and (select private.is_app_admin()));

-- Triggers --------------------------------------------------------------------------------------
-- Whatever a phone sends, a document keeps its id, its owner and its project.
create function private.keep_document_identity() returns trigger
language plpgsql set search_path = '' as $$
begin
  if current_user = 'authenticated' then
    new.id := old.id;
    new.user_id := old.user_id;
    new.project_id := coalesce(old.project_id, new.project_id);
  end if;
  return new;
end $$;
create trigger keep_identity before update on public.quality_projects
  for each row execute function private.keep_document_identity();

-- Only the site team writes a project's document, and a project has one. Runs after `keep_identity`.
create function private.link_document() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  named text;
begin
  if auth.uid() is not null and pg_trigger_depth() = 1 and not private.is_site_team(new.project_id) then
    perform private.fail('denied', 'document');
  elsif new.project_id = old.project_id then
    return new;
  end if;
  select nullif(quality_project_id, '') into named from public.projects where id = new.project_id for no key update;
  if named <> new.id or exists (select from public.quality_projects where project_id = new.project_id and id <> new.id) then
    perform private.fail('exists', 'quality document');
  elsif named is null and new.id <> new.project_id::text then
    update public.projects set quality_project_id = new.id where id = new.project_id;
  end if;
  return new;
end $$;
create trigger link_document before insert or update on public.quality_projects
  for each row when (new.project_id is not null) execute function private.link_document();

-- A project's document outlives the account of whoever uploaded it first.
create function private.hand_over_documents() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.quality_projects d set user_id = coalesce(
    (select m.user_id from public.project_members m
     where m.project_id = d.project_id and m.status = 'active' and m.user_id <> old.id
     order by m.project_role <> 'builder', m.created_at, m.user_id limit 1),
    d.user_id)
  where d.user_id = old.id and d.project_id is not null;
  return old;
end $$;
create trigger hand_over_documents before delete on public.profiles
  for each row execute function private.hand_over_documents();

create function private.sign_guide() returns trigger
language plpgsql set search_path = '' as $$
begin
  if current_user = 'authenticated' then
    new.updated_by := auth.uid();
    new.updated_at := now();
  end if;
  return new;
end $$;
create trigger sign_guide before insert or update on public.quality_guides
  for each row execute function private.sign_guide();

alter publication supabase_realtime add table public.quality_projects;
