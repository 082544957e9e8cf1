# To be sourced in the project's folder: starts a real PostgreSQL with the platform SQL, all migrations and the demo data
# (without it after `seeds=`), until the shell ends. `run USER ARGUMENTS` is psql on it. Where none is installed it ends
# the shell, which is no failure. It sorts by ICU, where the embedded backend sorts by bytes: a hosted one may do either.
set -euo pipefail

find_server() {
  bin=$(ls -d /usr/lib/postgresql/*/bin 2>/dev/null | sort -V | tail -1)
  [ -n "$bin" ] && ls "${bin%/bin}"/lib/plpgsql_check.so >/dev/null 2>&1
}
install='apt-get update -q && apt-get install -qy postgresql &&
  apt-get install -qy postgresql-$(ls /usr/lib/postgresql | sort -V | tail -1)-plpgsql-check'
if ! find_server; then
  if [ -z "${CI:-}" ]; then
    printf 'Left out: this needs PostgreSQL with plpgsql_check. On Debian, as root:\n%s\n' "$install"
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

# Where the scheduler is installed, the migrations use it, and a hosted project has it ready.
scheduler=$(ls "${bin%/bin}/lib/pg_cron.so" 2>/dev/null || true)

cd "$folder"
as_user "$bin/initdb" -D data -U supabase_admin -A trust -E UTF8 --locale-provider=icu --icu-locale=en-US >/dev/null
as_user "$bin/pg_ctl" -D data -w -l log -o "-c listen_addresses= -c wal_level=logical -c fsync=off -k $folder ${scheduler:+-c shared_preload_libraries=pg_cron}" start >/dev/null || { cat log; exit 1; }
cd "$OLDPWD"

run() { psql -X -q -v ON_ERROR_STOP=1 -h "$folder" -d postgres -U "$@"; }
run supabase_admin -c 'create role postgres login createrole createdb bypassrls'
run supabase_admin -1 -f backend/sql/platform.sql
if [ -n "$scheduler" ]; then run supabase_admin -c 'create extension pg_cron' -c 'grant usage on schema cron to postgres'; fi
for file in supabase/migrations/*.sql ${seeds-supabase/seeds/*.sql}; do
  echo "$file"
  run postgres -1 -f "$file"
done
