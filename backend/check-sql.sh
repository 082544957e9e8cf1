#!/usr/bin/env bash
# Applies the platform SQL, all migrations and the demo data to a real PostgreSQL; then lets plpgsql_check read every function,
# and many people handle a project's money at once, which the embedded backend's one connection can't show.
set -euo pipefail
cd "$(dirname "$0")/.."

find_server() {
  bin=$(ls -d /usr/lib/postgresql/*/bin 2>/dev/null | sort -V | tail -1)
  [ -n "$bin" ] && ls "${bin%/bin}"/lib/plpgsql_check.so >/dev/null 2>&1
}
install='apt-get update -q && apt-get install -qy postgresql &&
  apt-get install -qy postgresql-$(ls /usr/lib/postgresql | sort -V | tail -1)-plpgsql-check'
if ! find_server; then
  if [ -z "${CI:-}" ]; then
    printf 'SQL not checked: this needs PostgreSQL with plpgsql_check. On Debian, as root:\n%s\n' "$install"
    exit 0
  fi
  sudo=$([ "$(id -u)" = 0 ] || echo sudo)
  $sudo env DEBIAN_FRONTEND=noninteractive sh -c "$install"
  find_server
fi

folder=$(mktemp -d)
as_user() { "$@"; }
if [ "$(id -u)" = 0 ]; then # PostgreSQL refuses to run as root
  chown postgres "$folder"
  as_user() { runuser -u postgres -- "$@"; }
fi
stop() { as_user "$bin/pg_ctl" -D "$folder/data" -m immediate stop >/dev/null 2>&1 || true; rm -rf "$folder"; }
trap stop EXIT

cd "$folder"
as_user "$bin/initdb" -D data -U supabase_admin -A trust -E UTF8 >/dev/null
as_user "$bin/pg_ctl" -D data -w -l log -o "-c listen_addresses= -c wal_level=logical -k $folder" start >/dev/null || { cat log; exit 1; }
cd "$OLDPWD"

run() { psql -X -q -v ON_ERROR_STOP=1 -h "$folder" -d postgres -U "$@"; }
run supabase_admin -c 'create role postgres login createrole createdb bypassrls'
run supabase_admin -1 -f backend/sql/platform.sql
for file in supabase/migrations/*.sql supabase/seeds/*.sql; do
  echo "$file"
  run postgres -1 -f "$file"
done

run supabase_admin -c 'create extension plpgsql_check'
problems=$(run supabase_admin -At <<'SQL'
select p.oid::regprocedure || ': ' || c
from pg_proc p
join pg_language l on l.oid = p.prolang and l.lanname = 'plpgsql'
left join pg_trigger t on t.tgfoid = p.oid and not t.tgisinternal
cross join lateral plpgsql_check_function(p.oid, coalesce(t.tgrelid, 0), extra_warnings => true, security_warnings => true) c
where p.pronamespace::regnamespace::text not in ('pg_catalog', 'information_schema', 'extensions', 'realtime', 'local_rest')
  and (p.prorettype <> 'trigger'::regtype or t.oid is not null)
  and not exists (select from pg_depend d where d.objid = p.oid and d.deptype = 'e')
SQL
)
if [ -n "$problems" ]; then echo "$problems"; exit 1; fi
echo "All migrations apply to PostgreSQL $(run supabase_admin -Atc 'show server_version') and no function has a problem."

run supabase_admin -1 -f supabase/tests/moneyRace.sql
echo 'select race.step()' | "$bin/pgbench" -h "$folder" -U supabase_admin -n -c 8 -j 4 -t 250 -f - postgres >/dev/null
run supabase_admin -Atc 'select race.verify()'
