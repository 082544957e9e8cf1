/*
 * Starts the backend by bundling and running `backend/main.ts` through `run`.
 */
import { run } from './run.mjs';

await run('backend/main.ts');
