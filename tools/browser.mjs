// Starts Chromium, and installs it if it is missing.
import { spawnSync } from 'node:child_process';
import fs from 'node:fs';
import path from 'node:path';
import { chromium } from 'playwright-core';
import { fail } from './setup.mjs';

/** Returns the path of the first program on the PATH that has one of these names. */
const onPath = (...names) =>
  (process.env.PATH ?? '')
    .split(path.delimiter)
    .flatMap((dir) => names.map((name) => path.join(dir, name)))
    .find((file) => fs.existsSync(file));

/** Returns the path of Chromium: the one that the environment variable CHROMIUM names, or else the first on the PATH. */
const find = () => process.env.CHROMIUM ?? onPath('chromium', 'chromium-browser', 'google-chrome');

/** Returns the path of Chromium, which is installed if it is missing. */
export function findBrowser() {
  if (!find() && process.getuid?.() === 0 && onPath('apt-get')) {
    console.log('Installing Chromium …');
    const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
    for (const args of [['update'], ['install', '-y', '--no-install-recommends', 'chromium']])
      spawnSync('apt-get', ['-q', ...args], { stdio: ['ignore', 'ignore', 'inherit'], env });
  }
  const executablePath = find();
  if (!executablePath) fail('Chromium is missing. Install it, or set CHROMIUM to the path of Chrome or Chromium.');
  if (!fs.existsSync(executablePath)) fail(`CHROMIUM names a file that doesn't exist: ${executablePath}`);
  return executablePath;
}
/** @param {import('playwright-core').LaunchOptions} options */
export const launchBrowser = (options = {}) => chromium.launch({ ...options, executablePath: findBrowser() });
