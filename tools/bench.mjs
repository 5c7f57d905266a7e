// `npm run bench`: measures our speed in relation to other libraries. `npm run bench -- matrix` only runs the files of
// bench/ that have this word in their name. Those that end with ".app.bench.ts" run the whole app.
// The measure is the processor time of the page's main thread, which other programs hardly change. Only work that
// mostly waits is measured by the clock.
// A benchmark has several functions that do the same work. They are timed in turns, in a new page where no earlier work
// can have slowed one of them. The result is the median of three pages.
import fs from 'node:fs';
import path from 'node:path';
import { appOptions } from './app.mjs';
import { launchBrowser } from './browser.mjs';
import { bundle, pageModules } from './bundle.mjs';
import { fail } from './setup.mjs';
import { serve } from './testing/server.mjs';

const PAGES = 3;
/** How often each function is timed in a page. Slow ones are only timed 3 times. The shortest time counts. */
const ROUNDS = 7;
/**
 * The minimum duration of a round, in ms. The browser reports processor time in steps, so shorter rounds would be
 * inaccurate.
 */
const ROUND = 30;
/**
 * Before code is timed, it runs until it hasn't become a tenth faster for this time, in ms. The browser optimises
 * code late, above all on a busy machine.
 */
const WARM_UP = 300;
/** The warm-up's limit by the clock, in ms. It is needed for code that takes no processor time. */
const LONGEST_WARM_UP = 30_000;
const MOST_CALLS = 2 ** 24;
/** A benchmark that takes longer than this in one page counts as hanging. */
const MOST_MINUTES = 5;

const wanted = process.argv.slice(2);
const files = fs
  .readdirSync('bench')
  .filter((f) => f.endsWith('.bench.ts') && (!wanted.length || wanted.some((w) => f.includes(w))));
if (!files.length) fail(`bench/ has no file named like ${wanted.join(' or ')}.`);
const out = path.resolve('.cache/bench');
fs.rmSync(out, { recursive: true, force: true });
await bundle({
  ...pageModules,
  minify: true,
  entryPoints: files.map((f) => `bench/${f}`),
  outdir: out,
  outbase: 'bench',
});
if (files.some((f) => f.endsWith('.app.bench.ts'))) {
  const options = appOptions(true);
  options.entryPoints.main = 'bench/game.ts';
  await bundle({ ...options, outdir: out, logLevel: 'warning' });
}
const server = await serve(out);

const least = (list) => Math.min(...list);
const median = (list) => [...list].sort((a, b) => a - b)[list.length >> 1];

/** Waits for `work`. If that fails or hangs, ends the command and with it the browser. */
async function watch(file, name, work) {
  let timer;
  const end = new Promise((_, reject) => {
    const error = new Error(`It stands still, and isn't done after ${MOST_MINUTES} minutes.`);
    timer = setTimeout(() => reject(error), MOST_MINUTES * 60_000);
  });
  try {
    return await Promise.race([work, end]);
  } catch (e) {
    return fail(`bench/${file}, ${name}: ${e.message}`);
  } finally {
    clearTimeout(timer);
  }
}

/** Times the functions of a benchmark in turns. Returns the ms per call of each, by its name. */
async function time(page, processorTime, { index, keys, waits }) {
  const timer = waits ? () => performance.now() : processorTime;
  const run = async (key, calls) => {
    const before = await timer();
    await page.evaluate((args) => globalThis.__runFunction(...args), [index, key, calls]);
    return (await timer()) - before;
  };
  const emptyRuns = [];
  for (let i = 0; i < 5; i++) emptyRuns.push(await run(null, 1));
  const overhead = least(emptyRuns);
  const functions = [];
  for (const key of keys) {
    let calls = 1;
    let best = Number.POSITIVE_INFINITY;
    const end = performance.now() + LONGEST_WARM_UP;
    for (let spent = 0; spent < WARM_UP && performance.now() < end; ) {
      const took = (await run(key, calls)) - overhead;
      const isFaster = took / calls < 0.9 * best;
      if (isFaster) best = took / calls;
      spent = isFaster ? 0 : spent + Math.max(took, 0);
      const wanted = Math.ceil((calls * ROUND) / Math.max(took, 1e-3));
      calls = Math.min(wanted, 2 * calls, MOST_CALLS);
    }
    functions.push({ key, calls, times: [] });
  }
  const rounds = waits || functions.every(({ calls }) => calls === 1) ? 3 : ROUNDS;
  for (let round = 0; round < rounds; round++)
    for (const entry of functions) entry.times.push(((await run(entry.key, entry.calls)) - overhead) / entry.calls);
  return Object.fromEntries(functions.map(({ key, times }) => [key, Math.max(least(times), 1e-6)]));
}

/** Returns the processor time of a run's longest step, in ms. A step is the work between two `yield`s of the run. */
async function findLongest(page, processorTime, run) {
  const step = () => page.evaluate((index) => globalThis.__takeStep(index), run);
  let found = 0;
  for (let isDone = await step(); !isDone; ) {
    const before = await processorTime();
    isDone = await step();
    found = Math.max(found, (await processorTime()) - before);
  }
  return found;
}

const round = (ratio) => Number(ratio.toPrecision(2));
const inWords = (ms) => (ms < 0.001 ? `${(ms * 1e6).toFixed(0)} ns` : `${ms.toPrecision(3)} ms`);
function report({ name, keys: [ours, ...peers], aim }, pages) {
  const ratios = peers.map((peer) => {
    const found = pages.map((times) => times[ours] / times[peer]);
    const spread = `${round(least(found))} to ${round(Math.max(...found))}`;
    return `${round(median(found))} × ${peer} (${inWords(median(pages.map((times) => times[peer])))}; ${spread})`;
  });
  const own = inWords(median(pages.map((times) => times[ours])));
  return `${name}: ${own}${ratios.length ? ` = ${ratios.join(', ')}` : ''}${aim ? `; aim: at most ${aim}` : ''}`;
}

async function open(browser, file) {
  const page = await browser.newPage({ viewport: { width: 1280, height: 720 } });
  page.setDefaultTimeout(0);
  page.on('pageerror', (e) => {
    console.error(e);
    process.exitCode = 1;
  });
  await page.goto(`${server.base}/run/${file.replace(/\.ts$/, '.js')}`);
  const cdp = await page.context().newCDPSession(page);
  await cdp.send('Performance.enable', { timeDomain: 'threadTicks' });
  const timer = async () => {
    const { metrics } = await cdp.send('Performance.getMetrics');
    return metrics.find((metric) => metric.name === 'ThreadTime').value * 1000;
  };
  return { page, timer };
}

/** Runs the benchmarks of a file once, in a new browser, and returns all results. */
async function measure(file) {
  const browser = await launchBrowser({ args: ['--js-flags=--expose-gc', '--enable-precise-memory-info'] });
  const { page, timer } = await open(browser, file);
  const runs = await page.evaluate(() => globalThis.__listRuns());
  const longest = [];
  for (const [index, name] of runs.entries()) longest.push(await watch(file, name, findLongest(page, timer, index)));
  const benches = await page.evaluate(() => globalThis.__listBenches());
  const times = [];
  for (const [index, bench] of benches.entries()) {
    const hasPeer = bench.keys.length > 1;
    const own = hasPeer ? await open(browser, file) : { page, timer };
    times.push(await watch(file, bench.name, time(own.page, own.timer, { index, ...bench })));
    if (hasPeer) await own.page.close();
  }
  const sizes = await watch(
    file,
    'sizes',
    page.evaluate(() => globalThis.__weighSizes()),
  );
  await browser.close();
  return { benches, times, sizes, runs, longest };
}

console.log('Each line: our time = ratio × the time of another library (its time; smallest to largest ratio measured)');
for (const file of files) {
  console.log(`\n${file.split('.')[0]}`);
  const pages = [];
  while (pages.length < PAGES) pages.push(await measure(file));
  const [{ benches, runs, sizes }] = pages;
  for (const [k, bench] of benches.entries()) {
    const found = pages.map(({ times }) => times[k]);
    console.log(`  ${report(bench, found)}`);
  }
  for (const [k, name] of runs.entries()) {
    const found = pages.map(({ longest }) => longest[k]);
    const spread = `${least(found).toFixed(1)} to ${Math.max(...found).toFixed(1)}`;
    console.log(`  ${name}: ${inWords(median(found))} (${spread})`);
  }
  for (const line of sizes) console.log(`  ${line}`);
}
server.close();
