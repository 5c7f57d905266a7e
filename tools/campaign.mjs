// `npm run campaign`: a player by script goes through a new campaign with buttons, keys and the mouse, but without a screen, as fast as
// the processor allows. `npm run campaign -- 7 9 2` plays levels 7 to 9 by the seed 2, with what the player of the last run had there.
// `npm run campaign -- learner 1 20 2` is played by somebody whose shots go astray and come late, less so with each mission;
// `-- clumsy` by one who besides buys by chance, calls nobody back who is hurt, and leaves gems where they fall.
// `npm run campaign -- desktop 3` and `-- phone 3` play the first three levels in the real page, and take pictures.
// `npm run campaign -- taps 60` taps through all screens by chance for an hour, and watches whether anything fails or grows.
// `npm run campaign -- rush 20000 2` taps so often without a screen, by the seed 2: hours of play in seconds.
import { spawnSync } from 'node:child_process';
import { packages } from './setup.mjs';

packages();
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
