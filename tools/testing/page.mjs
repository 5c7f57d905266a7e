// Runs the page tests in Chromium: WORKERS pages at a time in one browser, and a new document for each test file. Each
// test is a subtest of Node's runner.
import fs from 'node:fs';
import { SourceMap } from 'node:module';
import path from 'node:path';
import { after, test } from 'node:test';
import { launchBrowser } from '../browser.mjs';
import { serve } from './server.mjs';

/** The time limit of a test file, in ms. It is long because the machine may be busy. */
const LONGEST = 300_000;
const root = path.resolve(/** @type {string} */ (process.env.PAGE_TESTS));
const server = await serve(root);
const browser = await launchBrowser({
  timeout: LONGEST,
  args: [
    '--autoplay-policy=no-user-gesture-required',
    '--js-flags=--expose-gc',
    '--enable-precise-memory-info',
    // the default is 16 for all pages together; beyond that, the browser would delete the oldest contexts
    '--max-active-webgl-contexts=64',
  ],
});
after(async () => {
  await browser.close();
  server.close();
});

/** Replaces the positions in a page's stack trace by those in the TypeScript files. */
const mapped = (stack) =>
  stack.replace(/http:\/\/[\d.:]+\/([^\s?]+\.js):(\d+):(\d+)/g, (all, f, line, col) => {
    const file = path.join(root, f);
    if (!fs.existsSync(`${file}.map`)) return all;
    const e = new SourceMap(JSON.parse(fs.readFileSync(`${file}.map`, 'utf8'))).findEntry(line - 1, col - 1);
    if (!('originalSource' in e && e.originalSource)) return all;
    const source = path.relative('.', path.resolve(path.dirname(file), e.originalSource));
    return `${source}:${e.originalLine + 1}:${e.originalColumn + 1}`;
  });

const SCREEN = { width: 640, height: 480, deviceScaleFactor: 1, mobile: false };
// Pages are reused for the next file, with a new document, empty storage and the original screen size. That takes 0.3 s
// for each file; a new context would take 0.9 s.
const idle = [];
const freshPage = async () => {
  const context = await browser.newContext({
    viewport: { width: SCREEN.width, height: SCREEN.height },
    hasTouch: true,
  });
  const page = await context.newPage();
  page.setDefaultTimeout(0); // only the time limit of the file counts
  const cdp = await context.newCDPSession(page);
  /** Rejects with the page's first uncaught error. */
  const broken = new Promise((_, fail) => {
    page.on('pageerror', fail);
    page.on('crash', () => fail(new Error('the page crashed')));
  });
  broken.catch(() => {}); // prevents Node from ending because of the rejection, which `inPage` reports
  await page.exposeFunction('__cdp', (method, params) => cdp.send(method, params));
  return { context, page, cdp, broken };
};
/** Runs each test of the file `f` as a subtest of `t`. */
async function runFile(t, f) {
  const p = idle.pop() ?? (await freshPage());
  const inPage = (...work) =>
    Promise.race([p.broken, p.page.evaluate(...work)]).catch((e) => {
      throw Object.assign(e, { stack: mapped(e.stack) });
    });
  let isReusable = false;
  // if the file exceeds its time limit, closing the page ends the pending test
  t.signal.addEventListener('abort', () => isReusable || p.context.close());
  try {
    await p.cdp.send('Emulation.setDeviceMetricsOverride', SCREEN);
    await p.cdp.send('Storage.clearDataForOrigin', { origin: server.base, storageTypes: 'all' });
    await p.page.goto(`${server.base}/run/${f}`);
    // `goto` doesn't wait for an `await` at the top level of the script, but a second import of the script does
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
      if (!isOver) return; // the page broke or hangs, so it can't run the other tests of this file
    }
    // leaves the page now: its scripts may still save data or throw an error, which would disturb the next file
    await p.page.goto('about:blank');
    await inPage(() => {});
    isReusable = true;
  } finally {
    if (isReusable) idle.push(p);
    else await p.context.close();
  }
}

const files = fs.readdirSync(root, { recursive: true, encoding: 'utf8' }).filter((f) => f.endsWith('.web.test.js'));
test('in the browser', { concurrency: Number(process.env.WORKERS ?? 4) }, async (t) => {
  await Promise.all(files.map((f) => t.test(f.replace(/js$/, 'ts'), { timeout: LONGEST }, (t) => runFile(t, f))));
});
