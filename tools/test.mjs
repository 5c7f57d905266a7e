// `npm test` checks types, lint and imports, then runs every test. `npm test -- Matrix Stage` only runs the tests whose
// path has one of these words.
//   *.test.ts      runs in Node
//   *.web.test.ts  runs in a page of the real browser, through testing/page.mjs
// `SCENES=30 npm test -- walks` also draws 30 new random scenes of each kind, and reports the first fault.
// Both are written with `node:test` and `node:assert/strict`. All tests of a kind are bundled
// together, so that the code of the library is only built once.
import { spawnSync } from 'node:child_process';
import fs from 'node:fs';
import { bundle, nodeModules, pageModules } from './bundle.mjs';
import { listFolder } from './files.mjs';
import { fail } from './setup.mjs';

const wanted = process.argv.slice(2);
const files = ['src', 'codec', 'physics', 'assets', 'tools']
  .flatMap(listFolder)
  .filter((f) => f.endsWith('.test.ts') && (!wanted.length || wanted.some((w) => f.includes(w))));
if (!files.length) fail(`No test has ${wanted.join(' or ')} in its path.`);
const web = files.filter((f) => f.endsWith('.web.test.ts'));
const node = files.filter((f) => !web.includes(f));
/** Runs Node and returns its exit code. */
const run = (args, env = {}) =>
  spawnSync(process.execPath, args, { stdio: 'inherit', env: { ...process.env, ...env } }).status ?? 1;
if (!wanted.length && run(['tools/check.mjs'])) process.exit(1);

const out = `.cache/test/${process.pid}`; // several runs may take place at the same time
process.on('exit', () => fs.rmSync(out, { recursive: true, force: true }));
process.on('SIGINT', () => process.exit(1));
await Promise.all([
  node.length && bundle({ ...nodeModules, entryPoints: node, outdir: `${out}/node` }),
  web.length &&
    bundle({
      ...pageModules,
      entryPoints: web,
      outdir: `${out}/web`,
      define: { ...pageModules.define, 'process.env.SCENES': JSON.stringify(process.env.SCENES ?? '') },
      alias: { 'node:test': './tools/testing/web.ts', 'node:assert/strict': './tools/testing/assert.ts' },
      inject: ['./tools/testing/globals.ts'],
    }),
]);
const js = (f) => f.replace(/\.ts$/, '.js');
const options = ['--enable-source-maps', '--expose-gc', '--test', '--test-reporter=spec'];
if (!wanted.length) options.push('--import', './tools/testing/quiet.mjs');
const scripts = node.map((f) => `${out}/node/${js(f)}`);
if (web.length) scripts.unshift('tools/testing/page.mjs');
process.exit(run([...options, ...scripts], { PAGE_TESTS: `${out}/web` }));
