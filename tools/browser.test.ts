/*
 * Checks the order in which `findBrowser` looks for a browser, using empty files in a temporary
 * folder. Each step adds a file that takes precedence over the earlier ones, so the order of the
 * steps matters.
 */
import assert from 'node:assert/strict';
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { test } from 'node:test';

test('finds the browser that CHROMIUM names, or else one on the PATH or where Windows installs it', async (t) => {
  const dir = fs.mkdtempSync(path.join(os.tmpdir(), 'browser-'));
  const { env } = process;
  t.after(() => {
    process.env = env;
    fs.rmSync(dir, { recursive: true });
  });
  const create = (name: string): string => {
    const file = path.join(dir, name);
    fs.mkdirSync(path.dirname(file), { recursive: true });
    fs.writeFileSync(file, '');
    return file;
  };
  const { findBrowser } = await import(path.resolve('tools/browser.mjs'));

  process.env = { PATH: dir, ProgramFiles: dir };
  const installed = create('Google/Chrome/Application/chrome.exe');
  // The path is built with forward slashes, which `normalize` turns into the system's separators.
  assert.equal(path.normalize(findBrowser()), installed);
  const onPath = create('google-chrome');
  assert.equal(findBrowser(), onPath);
  process.env.CHROMIUM = create('another');
  assert.equal(findBrowser(), process.env.CHROMIUM);
});
