// Starts Chrome or Chromium. If both are missing, Chromium is installed where apt-get can do it.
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

/** Where the installers of Windows and macOS put the browser, which they don't add to the PATH. */
const installed = () => [
  ...[process.env.ProgramFiles, process.env['ProgramFiles(x86)'], process.env.LOCALAPPDATA]
    .filter(Boolean)
    .flatMap((dir) => ['Google/Chrome', 'Chromium'].map((name) => `${dir}/${name}/Application/chrome.exe`)),
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
];

/** Returns the path of the browser. The environment variable CHROMIUM can name one that is installed elsewhere. */
const find = () =>
  process.env.CHROMIUM ||
  onPath('chromium', 'chromium-browser', 'google-chrome') ||
  installed().find((file) => fs.existsSync(file));

/** Returns the path of Chrome or Chromium, which is installed if possible. */
export function findBrowser() {
  if (!find() && process.getuid?.() === 0 && onPath('apt-get')) {
    console.log('Installing Chromium …');
    const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
    for (const args of [['update'], ['install', '-y', '--no-install-recommends', 'chromium']])
      spawnSync('apt-get', ['-q', ...args], { stdio: ['ignore', 'ignore', 'inherit'], env });
  }
  const executablePath = find();
  if (!executablePath)
    fail(
      'This command needs Chrome or Chromium, and found neither. Install one (https://www.google.com/chrome), ' +
        'or set the environment variable CHROMIUM to the path of its program.',
    );
  if (!fs.existsSync(executablePath)) fail(`CHROMIUM names a file that doesn't exist: ${executablePath}`);
  return executablePath;
}
/** @param {import('playwright-core').LaunchOptions} options */
export const launchBrowser = (options = {}) => chromium.launch({ ...options, executablePath: findBrowser() });
