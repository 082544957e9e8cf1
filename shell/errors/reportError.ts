/*
 * Turns errors into rows of the `error_logs` table. `installGlobalErrorHandler` passes uncaught
 * errors to `reportError`, which filters and trims them and starts `send` without waiting for it.
 * The filter is the module-level `sent`, which lives as long as the module, so a restart begins a
 * new count.
 */
import { appVersion } from '#/platform/appVersion';
import { onUncaughtError } from '#/platform/uncaught';
import { backend, isSupabaseConfigured } from '#/shell/data/backend';

const MOST_REPORTS = 25;
const sent = new Set<string>();

function messageOf(error: unknown): string {
  if (!error) return 'unknown error';
  if (typeof error === 'object' && 'message' in error) return String(error.message);
  return String(error);
}

const stackOf = (error: unknown): string | undefined =>
  error instanceof Error ? error.stack : undefined;

/** Records an error for the administrators: each once, at most 25 in a run. Never throws. */
export function reportError(scope: string, error: unknown, componentStack?: string | null): void {
  if (!isSupabaseConfigured) return;
  const message = messageOf(error);
  // Texts that differ only after their first 120 letters count as one error, but the scope goes in
  // whole.
  const key = `${scope}|${message.slice(0, 120)}`;
  if (sent.has(key) || sent.size >= MOST_REPORTS) return;
  // Noted before the send, so a repeat in the meantime is dropped and a failed send is not tried
  // again.
  sent.add(key);
  const report = {
    scope: scope.slice(0, 120),
    message: message.slice(0, 1000),
    stack: [componentStack, stackOf(error)].filter(Boolean).join('\n').slice(0, 2000) || null,
    platform: 'android',
    app_version: appVersion,
  };
  void send(report).catch(() => {});
}

async function send(report: Report): Promise<void> {
  // A failed lookup must not cost the report: the row then goes out with a null `user_id`.
  const user = await backend.auth.getUser().catch(() => null);
  await backend.from('error_logs').insert({ ...report, user_id: user?.data.user?.id ?? null });
}

type Report = {
  scope: string;
  message: string;
  stack: string | null;
  platform: string;
  app_version: string | null;
};

let installed = false;

/** Sends every uncaught error to the log and to the administrators. */
export function installGlobalErrorHandler(): void {
  if (installed) return;
  installed = true;
  onUncaughtError((error, isFatal) => {
    console.error('[GlobalError]', isFatal ? '(fatal)' : '', error);
    reportError(isFatal ? 'global:fatal' : 'global', error);
  });
}
