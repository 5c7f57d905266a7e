// `npm run bench`: speed against named peers, in one page and one run, as ratios. `npm run bench -- matrix` runs one file of bench/.
import fs from 'node:fs';
import path from 'node:path';
import { chromium, packages } from './setup.mjs';

packages();
const playwright = await import('playwright-core');
const { appOptions } = await import('./build.mjs');
const { bundle, pageModules } = await import('./bundle.mjs');
const { serve } = await import('./testing/server.mjs');

const wanted = process.argv.slice(2);
const files = fs
  .readdirSync('bench')
  .filter((f) => f.endsWith('.bench.ts') && (!wanted.length || wanted.some((w) => f.includes(w))));
if (!files.length) {
  console.error(`bench/ has no file named like ${wanted.join(' or ')}.`);
  process.exit(1);
}
const out = path.resolve('.cache/bench');
fs.rmSync(out, { recursive: true, force: true });
await bundle({
  ...pageModules,
  minify: true,
  entryPoints: files.map((f) => `bench/${f}`),
  outdir: out,
  outbase: 'bench',
});
if (files.includes('start.bench.ts')) await bundle({ ...(await appOptions(true)), outdir: out, logLevel: 'warning' });
const server = await serve(out);
const browser = await playwright.chromium.launch({
  executablePath: chromium(),
  args: ['--js-flags=--expose-gc', '--enable-precise-memory-info'],
});
for (const f of files) {
  const page = await browser.newPage({ viewport: { width: 1280, height: 720 } });
  page.on('pageerror', (e) => {
    console.error(e);
    process.exitCode = 1;
  });
  await page.goto(`${server.base}/run/${f.replace(/\.ts$/, '.js')}`);
  console.log(`\n${f.replace('.bench.ts', '')}`);
  for (const line of await page.evaluate(() => globalThis.__runBenches())) console.log(`  ${line}`);
  await page.close();
}
await browser.close();
server.close();
