// Installs what is missing before anything else runs, with nothing but Node: the packages when the
// lock-file has changed, and with "browser" a Chromium for the tests.
import { execSync } from 'node:child_process';
import { existsSync, readFileSync, statSync } from 'node:fs';

function end(advice) {
  console.error(advice);
  process.exit(1);
}
/** A failure is told in one line, and not in the command's own pages. */
function install(what, command) {
  try {
    execSync(command, { stdio: ['inherit', 'inherit', 'ignore'] });
  } catch {
    end(
      `${what} could not be installed. Is this computer online? "${command}" tells what is wrong.`,
    );
  }
}
const finds = (command) => {
  try {
    execSync(`command -v ${command}`, { stdio: 'ignore' });
    return true;
  } catch {
    return false;
  }
};

const needed = JSON.parse(readFileSync('package.json', 'utf8')).engines.node.replace('>=', '');
if (needed.localeCompare(process.versions.node, 'en', { numeric: true }) > 0) {
  end(
    `This needs Node.js ${needed} or newer, and you have ${process.versions.node}: get it from https://nodejs.org.`,
  );
}

const changed = (file) => (existsSync(file) ? statSync(file).mtimeMs : 0);
if (changed('node_modules/.package-lock.json') < changed('package-lock.json')) {
  console.log('Installing the packages. This takes about a minute, and only the first time.');
  install('The packages', 'npm ci --no-audit --no-fund');
}

if (process.argv.includes('browser') && !process.env.CHROMIUM_PATH) {
  if (!finds('chromium') && !finds('google-chrome')) {
    install(
      'A browser for the tests',
      finds('apt-get') && process.getuid?.() === 0
        ? 'apt-get update -qq && apt-get install -y -qq chromium fonts-noto-color-emoji'
        : 'npx playwright install chromium',
    );
  }
}
