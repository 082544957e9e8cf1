#!/usr/bin/env bash
# Applies the platform SQL, all migrations and the demo data to a real PostgreSQL; then lets plpgsql_check read every function,
# and many people handle a project's money at once, which the embedded backend's one connection can't show.
set -euo pipefail
cd "$(dirname "$0")/.."
source backend/real-server.sh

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
