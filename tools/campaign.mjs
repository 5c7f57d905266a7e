// `npm run campaign`: a scripted player plays a new campaign with buttons, keys and the mouse, without a screen and as
// fast as possible.
// `npm run campaign -- 7 9 2` plays levels 7 to 9 with the random seed 2, and with the money and army of the last run.
// `npm run campaign -- learner 1 20 2`: this player shoots late and misses, less so after each mission.
// `npm run campaign -- clumsy`: this one also buys at random, never withdraws injured units and leaves gems.
// `npm run campaign -- desktop 3` and `-- phone 3` play the first three levels in the real page and take pictures.
// `npm run campaign -- taps 60` taps at random through all screens for an hour, and reports errors and growing memory.
// `npm run campaign -- rush 20000 2` taps 20000 times without a screen, with the random seed 2. That takes seconds, but
// is hours of play.
import { spawnSync } from 'node:child_process';
import './setup.mjs';

const [device, levels = 3] = process.argv.slice(2);
if (device === 'desktop' || device === 'phone') {
  const { playInBrowser } = await import('./campaign/browser.mjs');
  for (const attempt of await playInBrowser(device, Number(levels))) console.log(attempt);
  process.exit();
}
if (device === 'taps') {
  const { tapAround } = await import('./campaign/taps.mjs');
  process.exit((await tapAround(Number(levels), Number(process.argv[4] ?? 1))) ? 0 : 1);
}
const [script, args] = device === 'rush' ? ['rush', process.argv.slice(3)] : ['main', process.argv.slice(2)];
const { bundle, pageModules } = await import('./bundle.mjs');
const out = '.cache/campaign';
await bundle({
  ...pageModules,
  entryPoints: [`tools/campaign/${script}.ts`],
  outdir: out,
  platform: 'node',
  packages: 'external',
  define: { __RELEASE__: 'false' },
});
const { status } = spawnSync(
  process.execPath,
  ['--enable-source-maps', `${out}/tools/campaign/${script}.js`, ...args],
  { stdio: 'inherit' },
);
process.exit(status ?? 1);
