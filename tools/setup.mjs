// Installs what a new machine lacks. Every command imports this file first, so it may only import Node's own modules.
import { execSync, spawnSync } from 'node:child_process';
import fs from 'node:fs';
import path from 'node:path';
import { fileURLToPath } from 'node:url';

process.chdir(path.join(path.dirname(fileURLToPath(import.meta.url)), '..'));

/** Installs the packages of package-lock.json, unless this has been done since the file last changed. */
export function packages() {
  const installed = 'node_modules/.package-lock.json';
  if (fs.existsSync(installed) && fs.statSync(installed).mtimeMs >= fs.statSync('package-lock.json').mtimeMs) return;
  console.log('Installing packages …');
  execSync('npm ci --no-audit --no-fund', { stdio: 'inherit' });
  fs.utimesSync(installed, new Date(), new Date());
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
  const found = find();
  if (found) return found;
  if (process.getuid?.() === 0 && onPath('apt-get')) {
    console.log('Installing Chromium …');
    const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
    for (const args of [['update'], ['install', '-y', '--no-install-recommends', 'chromium']])
      spawnSync('apt-get', ['-q', ...args], { stdio: ['ignore', 'ignore', 'inherit'], env });
  }
  const installed = find();
  if (installed) return installed;
  console.error('The tests need Chromium: install it (Debian: apt-get install chromium) or name it in CHROMIUM.');
  process.exit(1);
}
