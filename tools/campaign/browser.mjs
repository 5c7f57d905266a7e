// Runs the scripted players in the real page: builds the app with them inside and opens it in a browser.
import fs from 'node:fs';
import path from 'node:path';
import { context } from 'esbuild';
import { appOptions, copyPage } from '../app.mjs';
import { launchBrowser } from '../browser.mjs';

/** The time between two pictures, in seconds. */
const SECONDS = 2;
const DEVICES = {
  desktop: { viewport: { width: 1280, height: 720 } },
  phone: {
    viewport: { width: 844, height: 390 },
    isMobile: true,
    hasTouch: true,
    userAgent:
      'Mozilla/5.0 (Linux; Android 14; Pixel 8) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/126.0 Mobile Safari/537.36',
  },
};

/**
 * Builds the app with `entry` as its main script, serves it, and starts a browser. `entry` must import the normal main
 * script. `args`: additional arguments for the browser. Returns the browser, the app's address, and functions that open
 * a page and close everything.
 */
export async function openBrowser(entry, args = []) {
  const options = appOptions(false);
  Object.assign(options, {
    outdir: path.resolve('.cache/campaign-page', path.basename(entry, '.ts')),
    entryPoints: { ...options.entryPoints, main: entry },
    logLevel: 'warning',
  });
  copyPage(options);
  const app = await context(options);
  await app.rebuild();
  const { port } = await app.serve({ servedir: options.outdir, host: '127.0.0.1' });
  const browser = await launchBrowser({ args: ['--mute-audio', ...args] });
  return {
    browser,
    address: `http://127.0.0.1:${port}/`,
    async openPage(device) {
      const page = await (await browser.newContext(DEVICES[device])).newPage();
      const cdp = await page.context().newCDPSession(page);
      await page.exposeFunction('__cdp', (method, params) => cdp.send(method, params));
      return { page, cdp };
    },
    async close() {
      await browser.close();
      await app.dispose();
    },
  };
}

/** Plays the first levels and takes a picture every few seconds. Prints the results of the battles. */
export async function playInBrowser(device, levels = 3) {
  const { address, openPage, close } = await openBrowser('tools/campaign/page.ts');
  try {
    const { page } = await openPage(device);
    page.on('pageerror', (e) => console.log(`error: ${e.stack}`));
    page.on('console', (message) => message.type() === 'error' && console.log(`error: ${message.text()}`));
    await page.goto(address);
    const folder = path.resolve('.cache/campaign', device);
    fs.rmSync(folder, { recursive: true, force: true });
    let number = 0;
    let isOver = false;
    const taking = (async () => {
      while (!isOver) {
        await page.screenshot({ path: `${folder}/${String(number++).padStart(3, '0')}.png` });
        await new Promise((done) => setTimeout(done, SECONDS * 1000));
      }
    })();
    try {
      for (const attempt of await page.evaluate((count) => globalThis.__play(count), levels)) console.log(attempt);
    } finally {
      isOver = true;
      await taking;
    }
    console.log(`${number} pictures in ${folder}`);
  } finally {
    await close();
  }
}
