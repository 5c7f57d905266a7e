import assert from 'node:assert/strict';
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { test } from 'node:test';
import { build } from 'esbuild';
import { chromium, type Page } from 'playwright-core';

/** A generous time limit, for busy machines. */
const LONGEST = { timeout: 300_000 };

test('an entry that is written just before the app is killed can be read at the next start', LONGEST, async (t) => {
  const profile = fs.mkdtempSync(path.join(os.tmpdir(), 'storage-'));
  const { outputFiles } = await build({
    entryPoints: ['src/kernel/storage.ts'],
    bundle: true,
    write: false,
    globalName: 'storage',
    define: { __RELEASE__: 'false' },
  });
  const body = `<script>${outputFiles[0]?.text}</script>`;
  const { findBrowser } = await import(path.resolve('tools/browser.mjs'));
  const start = async (): Promise<Page> => {
    const context = await chromium.launchPersistentContext(profile, { executablePath: findBrowser(), timeout: 0 });
    context.setDefaultTimeout(0); // no limit, because the test has its own
    const page = await context.newPage();
    await page.route('**', (route) => route.fulfill({ contentType: 'text/html', body }));
    await page.goto('http://game.test/');
    await page.evaluate('storage.startLocalStorage()');
    return page;
  };
  /** Kills the browser with all its processes. */
  const kill = async (): Promise<void> => {
    const cdp = await page.context().browser()!.newBrowserCDPSession();
    const { processInfo } = await cdp.send('SystemInfo.getProcessInfo');
    // the browser comes first in the list, but is killed last: the others end by themselves soon after it
    for (const { id } of processInfo.reverse()) process.kill(id, 'SIGKILL');
  };
  let page = await start(); // the first start on this device
  t.after(async () => {
    await page.context().close();
    fs.rmSync(profile, { recursive: true });
  });
  for (const text of ['first', 'second']) {
    await page.evaluate(`new Promise((done) => {
      storage.getLocalStorage().setItem('save', '${text}');
      new storage.JournaledStorage(localStorage, done); // resolves once the database has the entry
    })`);
    const closed = page.waitForEvent('close');
    await kill();
    await closed;
    page = await start();
    assert.equal(await page.evaluate(`storage.getLocalStorage().getItem('save')`), text);
  }
});
