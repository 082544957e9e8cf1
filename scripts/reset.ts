// Throws the local data away, unless a backend works with it.
import { rmSync } from 'node:fs';
import { join } from 'node:path';
import { lock } from '#/backend/lock';
import { folder } from '#/backend/settings';

try {
  lock(join(folder, 'database'));
  rmSync(folder, { recursive: true });
} catch (error) {
  console.error(error instanceof Error ? error.message : error);
  process.exit(1);
}
