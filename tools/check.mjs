// `npm run check` checks types, lint, the import rules and the guides, which takes a few seconds. The scripts (.mjs) have
// their types in JSDoc comments. `npm run check -- fix` first formats the code and mends what the linter can mend.
import { execFile } from 'node:child_process';
import { promisify } from 'node:util';
import { common } from './bundle.mjs';
import { makeFilms } from './films.mjs';
import { writeOldDom } from './oldDom.mjs';

const TSC = 'node_modules/typescript/bin/tsc';
const BIOME = 'node_modules/@biomejs/biome/bin/biome';

/** Runs a script in Node. Returns what it prints if it finds errors, and otherwise an empty text. */
const run = (name, ...args) =>
  promisify(execFile)(process.execPath, args, { maxBuffer: Number.POSITIVE_INFINITY }).then(
    () => '',
    ({ message, stdout, stderr }) => `${name}:\n${stdout + stderr || message}`,
  );

if (process.argv[2] === 'fix') await run('lint', BIOME, 'check', '--write');
// these need no types, so they run while the types are made
const others = Promise.all([
  run('imports', 'tools/layers.mjs'),
  run('guides', 'tools/guides.mjs'),
  run('lint', BIOME, 'check', '--error-on-warnings'),
]);
writeOldDom();
// also writes the types of the film's clips
const film = await makeFilms(common).then(
  (missing) => (missing.length ? ['film:', ...missing].join('\n') : ''),
  ({ message, stderr }) => `film:\n${stderr ?? message}`,
);
const [types, oldWebViews, scriptTypes] = await Promise.all([
  run('types', TSC, '-p', '.'),
  run('types of old web views', TSC, '-p', 'tsconfig.app.json'),
  run('types of scripts', TSC, '-p', 'tsconfig.tools.json'),
]);
// the two type checks mostly find the same errors, so only one of them is reported
const faults = [film, types || oldWebViews, scriptTypes, ...(await others)].filter(Boolean);
for (const text of faults) console.error(text);
if (!faults.length) console.log('The check has found no faults.');
process.exitCode = faults.length ? 1 : 0;
