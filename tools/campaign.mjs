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
import { bundle, nodeModules } from './bundle.mjs';
import { playInBrowser } from './campaign/browser.mjs';
import { tapAround } from './campaign/taps.mjs';
import { fail } from './setup.mjs';

const words = process.argv.slice(2);
const player = words.find((word) => Number.isNaN(Number(word))) ?? 'expert';
const numbers = words.filter((word) => word !== player).map(Number);

/** Bundles a script of tools/campaign/, runs it in Node and ends the command with its exit code. */
async function run(script, ...args) {
  const outdir = '.cache/campaign';
  await bundle({ ...nodeModules, entryPoints: { [script]: `tools/campaign/${script}.ts` }, outdir });
  const command = ['--enable-source-maps', `${outdir}/${script}.js`, ...args.map(String)];
  const { status } = spawnSync(process.execPath, command, { stdio: 'inherit' });
  process.exit(status ?? 1);
}

if (player === 'desktop' || player === 'phone') await playInBrowser(player, ...numbers);
else if (player === 'taps') process.exit((await tapAround(...numbers)) ? 0 : 1);
else if (player === 'rush') await run('rush', ...numbers);
else if (['expert', 'learner', 'clumsy'].includes(player)) await run('main', player, ...numbers);
else fail(`There is no player "${player}". tools/campaign.mjs describes all of them.`);
