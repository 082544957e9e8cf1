import { execFileSync } from 'node:child_process';

/** The browser for tests and pictures: CHROMIUM_PATH, else one on PATH, else Playwright's own. */
export function chromiumPath(): string | undefined {
  if (process.env.CHROMIUM_PATH) return process.env.CHROMIUM_PATH;
  try {
    const found = execFileSync('sh', ['-c', 'command -v chromium || command -v google-chrome']);
    return found.toString().trim();
  } catch {
    return undefined;
  }
}
