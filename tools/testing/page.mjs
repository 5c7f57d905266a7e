// Drives Chromium: one browser, WORKERS pages at a time, a new document for each test file; every page test is a subtest of Node's runner.
import fs from 'node:fs';
import { SourceMap } from 'node:module';
import path from 'node:path';
import { after, test } from 'node:test';
import { chromium } from 'playwright-core';
import { serve } from './server.mjs';

/** Of a test file, in ms, where others keep the machine busy. */
const LONGEST = 300_000;
const root = path.resolve(process.env.PAGE_TESTS);
const server = await serve(root);
const browser = await chromium.launch({
  executablePath: process.env.CHROMIUM,
  timeout: LONGEST,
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
  /** Fails with the first error that nobody catches there. */
  const broken = new Promise((_, fail) => {
    page.on('pageerror', fail);
    page.on('crash', () => fail(new Error('the page crashed')));
  });
  broken.catch(() => {}); // the file that runs then hears of it
  await page.exposeFunction('__cdp', (method, params) => cdp.send(method, params));
  return { context, page, cdp, broken };
};
const files = fs.readdirSync(root, { recursive: true }).filter((f) => f.endsWith('.web.test.js'));
test('in the browser', { concurrency: Number(process.env.WORKERS ?? 4) }, (t) =>
  Promise.all(
    files.map((f) =>
      t.test(f.replace(/js$/, 'ts'), { timeout: LONGEST }, async (t) => {
        const p = idle.pop() ?? (await freshPage());
        const inPage = (...work) =>
          Promise.race([p.broken, p.page.evaluate(...work)]).catch((e) => {
            throw Object.assign(e, { stack: mapped(e.stack) });
          });
        let sound = false;
        t.signal.addEventListener('abort', () => sound || p.context.close()); // its time is over
        try {
          await p.cdp.send('Emulation.setDeviceMetricsOverride', SCREEN);
          await p.cdp.send('Storage.clearDataForOrigin', { origin: server.base, storageTypes: 'all' });
          await p.page.goto(`${server.base}/run/${f}`);
          // the page counts as loaded while its script still waits for something
          const names = await inPage(async (url) => {
            await import(url);
            return globalThis.__listTests();
          }, `/${f}`);
          if (!names.length) throw new Error('this file has no test');
          for (const [i, name] of names.entries()) {
            let isOver = false;
            await t.test(name, async () => {
              const error = await inPage((i) => globalThis.__runTest(i), i);
              isOver = true;
              if (error) throw Object.assign(new Error(error.split('\n')[0]), { stack: mapped(error) });
            });
            if (!isOver) return; // the page is of no more use
          }
          await p.page.goto('about:blank'); // it may store something as it leaves, or fail
          await inPage(() => {});
          sound = true;
        } finally {
          if (sound) idle.push(p);
          else await p.context.close();
        }
      }),
    ),
  ),
);
