// Installs what is missing before anything else runs, with nothing but Node: the packages when the
// lock-file has changed, and with "browser" a Chromium for the tests.
import { execSync } from 'node:child_process';
import { existsSync, statSync } from 'node:fs';

const run = (command) => execSync(command, { stdio: 'inherit' });
const finds = (command) => {
  try {
    execSync(`command -v ${command}`, { stdio: 'ignore' });
    return true;
  } catch {
    return false;
  }
};

const changed = (file) => (existsSync(file) ? statSync(file).mtimeMs : 0);
if (changed('node_modules/.package-lock.json') < changed('package-lock.json')) {
  console.log('Installing the packages. This takes about a minute, and only the first time.');
  run('npm ci --no-audit --no-fund --loglevel=error');
}

if (process.argv.includes('browser') && !process.env.CHROMIUM_PATH) {
  if (!finds('chromium') && !finds('google-chrome')) {
    if (finds('apt-get') && process.getuid?.() === 0) {
      run('apt-get update -qq && apt-get install -y -qq chromium fonts-noto-color-emoji');
    } else run('npx playwright install chromium');
  }
}
