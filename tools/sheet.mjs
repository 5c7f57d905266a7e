// Shows the drawings of the films. `npm run sheet` serves a page for the browser, `npm run sheet -- units` saves
// pictures of all units, `npm run sheet -- levels 5 11` saves a picture of the maps of levels 5 and 11.
import fs from 'node:fs';
import path from 'node:path';
import { launchBrowser } from './browser.mjs';
import { bundle, pageModules } from './bundle.mjs';
import { importLevels } from './levels.mjs';
import { fail } from './setup.mjs';
import { serve } from './testing/server.mjs';

const folder = path.resolve('.cache/sheet');
fs.rmSync(folder, { recursive: true, force: true });
await bundle({ ...pageModules, entryPoints: { sheet: 'tools/film/sheet.ts' }, outdir: folder });
const server = await serve(folder);
const address = `${server.base}/run/sheet.js`;
const [subject, ...others] = process.argv.slice(2);
const words = process.argv.slice(2).join(' ');
if (!words) console.log(`${address}#units shows all units; name any symbol, file or group there (Ctrl+C ends this)`);
else {
  const browser = await launchBrowser();
  const page = await browser.newPage({ viewport: { width: 1560, height: 900 } });
  page.on('console', (message) => message.text().includes('differ') && console.log(message.text()));
  page.on('pageerror', (e) => console.error(e));
  if (subject === 'levels') await page.setContent((await importLevels('draw.ts')).pictures(others.map(Number)));
  else {
    await page.goto(`${address}#${encodeURIComponent(words)}`);
    await page.waitForSelector('body[data-ready]', { timeout: 600_000 });
    if (!(await page.$('section'))) fail(await page.innerText('body')); // no symbol has this name
  }
  const height = await page.evaluate(() => document.documentElement.scrollHeight);
  const SLICE = 3000;
  for (let y = 0; y < height; y += SLICE) {
    const file = `${folder}/${words.replace(/[^\w@]+/g, '-')}${y ? `-${y / SLICE + 1}` : ''}.png`;
    const clip = { x: 0, y, width: 1560, height: Math.min(SLICE, height - y) };
    await page.screenshot({ path: file, fullPage: true, clip });
    console.log(file);
  }
  await browser.close();
  server.close();
}
