// Drives Chromium: one browser, WORKERS pages at a time, a new document for each test file; every page test is a subtest of Node's runner.
import fs from 'node:fs';
import { SourceMap } from 'node:module';
import path from 'node:path';
import { after, test } from 'node:test';
import { chromium } from 'playwright-core';
import { serve } from './server.mjs';

const root = path.resolve(process.env.PAGE_TESTS);
const server = await serve(root);
const browser = await chromium.launch({
  executablePath: process.env.CHROMIUM,
  args: [
    '--autoplay-policy=no-user-gesture-required',
    '--js-flags=--expose-gc',
    '--enable-precise-memory-info',
    '--max-active-webgl-contexts=64', // pages share them; beyond 16 the oldest would be lost
  ],
});
after(async () => {
  await browser.close();
  server.close();
});

/** Names the TypeScript lines in a page's stack. */
const mapped = (stack) =>
  stack.replace(/http:\/\/[\d.:]+\/([^\s?]+\.js):(\d+):(\d+)/g, (all, f, line, col) => {
    const file = path.join(root, f);
    if (!fs.existsSync(`${file}.map`)) return all;
    const e = new SourceMap(JSON.parse(fs.readFileSync(`${file}.map`, 'utf8'))).findEntry(line - 1, col - 1);
    return e.originalSource
      ? `${path.relative('.', path.resolve(path.dirname(file), e.originalSource))}:${e.originalLine + 1}:${e.originalColumn + 1}`
      : all;
  });

/** Of a test file, in ms, where others keep the machine busy. */
const LONGEST = 300_000;
const SCREEN = { width: 640, height: 480, deviceScaleFactor: 1, mobile: false };
// A page is used again for the next file: a new document, its storage emptied, its screen as it was (0.3 s a file; a new context for
// each took 0.9 s).
const idle = [];
const freshPage = async () => {
  const context = await browser.newContext({
    viewport: { width: SCREEN.width, height: SCREEN.height },
    hasTouch: true,
  });
  const page = await context.newPage();
  page.setDefaultTimeout(0); // the limit of the file counts
  const cdp = await context.newCDPSession(page);
  const errors = [];
  page.on('pageerror', (e) => errors.push(e));
  page.on('crash', () => errors.push(new Error('the page crashed')));
  await page.exposeFunction('__cdp', (method, params) => cdp.send(method, params));
  return { context, page, cdp, errors };
};
const files = fs.readdirSync(root, { recursive: true }).filter((f) => f.endsWith('.web.test.js'));
test('in the browser', { concurrency: Number(process.env.WORKERS ?? 4) }, (t) =>
  Promise.all(
    files.map((f) =>
      t.test(f.replace(/js$/, 'ts'), { timeout: LONGEST }, async (t) => {
        const p = idle.pop() ?? (await freshPage());
        let sound = false;
        try {
          await p.page.goto('about:blank'); // the last file's page may store something as it leaves
          await p.cdp.send('Emulation.setDeviceMetricsOverride', SCREEN);
          await p.cdp.send('Storage.clearDataForOrigin', { origin: server.base, storageTypes: 'all' });
          await p.page.goto(`${server.base}/run/${f}`);
          if (p.errors.length) throw p.errors[0];
          // the page counts as loaded while its script still waits for something
          const results = await p.page.evaluate(async (url) => {
            await import(url);
            return globalThis.__runTests();
          }, `/${f}`);
          if (t.signal.aborted) return; // it has failed, and its tests would each be named as failures, too
          if (!results.length) throw new Error('this file has no test');
          for (const r of results) {
            await t.test(r.name, () => {
              if (r.error) throw Object.assign(new Error(r.error.split('\n')[0]), { stack: mapped(r.error) });
            });
          }
          if (p.errors.length) throw p.errors[0];
          sound = true;
        } catch (e) {
          throw Object.assign(e, { stack: mapped(e.stack) });
        } finally {
          if (sound) idle.push(p);
          else await p.context.close();
        }
      }),
    ),
  ),
);
