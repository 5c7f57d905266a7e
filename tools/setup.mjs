// Installs what a new machine lacks. Every command imports this file first, and packages only after it, with `await
// import`. So this file may only import Node's own modules.
import { spawnSync } from 'node:child_process';
import fs from 'node:fs';
import path from 'node:path';
import { fileURLToPath } from 'node:url';

/**
 * Ends the command with a message that says what to do.
 * @returns {never}
 */
export function fail(message) {
  console.error(message);
  process.exit(1);
}

process.chdir(path.join(path.dirname(fileURLToPath(import.meta.url)), '..'));
if (Number.parseInt(process.versions.node, 10) < 20)
  fail(`This is Node ${process.versions.node}, but the project needs version 20 or newer: https://nodejs.org`);

// installs the packages of package-lock.json, unless they are installed already
const packages = fs.readFileSync('package-lock.json', 'utf8');
const installed = 'node_modules/.installed-lock.json'; // a copy of the file by which the packages were installed
if (!fs.existsSync(installed) || fs.readFileSync(installed, 'utf8') !== packages) {
  console.log('Installing packages …');
  const { status } = spawnSync('npm ci --no-audit --no-fund', { stdio: 'inherit', shell: true });
  if (status) fail('npm could not install the packages. It needs a connection to its registry. Then try again.');
  fs.writeFileSync(installed, packages);
}

/** Returns the path of the first program on the PATH that has one of these names. */
const onPath = (...names) =>
  (process.env.PATH ?? '')
    .split(path.delimiter)
    .flatMap((dir) => names.map((name) => path.join(dir, name)))
    .find((file) => fs.existsSync(file));

/**
 * Returns the path of the browser for page tests: the one that the environment variable CHROMIUM names, or else the
 * first on the PATH, or else a newly installed one.
 */
export function chromium() {
  const find = () => process.env.CHROMIUM ?? onPath('chromium', 'chromium-browser', 'google-chrome');
  if (!find() && process.getuid?.() === 0 && onPath('apt-get')) {
    console.log('Installing Chromium …');
    const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
    for (const args of [['update'], ['install', '-y', '--no-install-recommends', 'chromium']])
      spawnSync('apt-get', ['-q', ...args], { stdio: ['ignore', 'ignore', 'inherit'], env });
  }
  const browser = find();
  if (!browser) fail('Chromium is missing. Install it, or set CHROMIUM to the path of Chrome or Chromium.');
  if (!fs.existsSync(browser)) fail(`CHROMIUM names a file that doesn't exist: ${browser}`);
  return browser;
}
