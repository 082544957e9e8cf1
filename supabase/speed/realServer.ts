import { spawn } from 'node:child_process';
import { text } from 'node:stream/consumers';
import type { Claims } from '#/backend/database';
import { type Sql, sql } from '#/backend/sql';

export type Statement = { claims: Claims; query: Sql };

const SCRIPT = `source backend/real-server.sh
  run supabase_admin -1 -o /dev/null -f supabase/speed/grow.sql
  run supabase_admin -o /dev/null -c 'vacuum analyze' -f -`;

/**
 * Begins to grow the same data on a real PostgreSQL. The function that it gives answers the
 * milliseconds of each statement there, and none where no server is installed.
 */
export function startRealServer() {
  const shell = spawn('bash', ['-c', SCRIPT], { stdio: ['pipe', 'pipe', 'inherit'] });
  for (const part of [shell, shell.stdin]) part.on('error', () => {});
  const printed = text(shell.stdout);

  return async (statements: Statement[]): Promise<number[]> => {
    const timed = statements.map(
      ({ claims, query }) => sql`begin;
        select set_config('request.jwt.claims', ${claims}, true), set_config('role', ${claims.role}, true);
        \\timing on
        ${query};
        \\timing off
        rollback;`,
    );
    shell.stdin.end(timed.map((one) => one.text).join('\n'));
    return [...(await printed).matchAll(/^Time: ([\d.]+) ms/gm)].map(([, time]) => Number(time));
  };
}
