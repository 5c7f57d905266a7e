// Checks types, lint and the import rules in parallel.
import { spawn } from 'node:child_process';
import { writeOldDom } from './oldDom.mjs';

const run = (name, command, args) =>
  new Promise((resolve) => {
    let text = '';
    const child = spawn(command, args, { stdio: ['ignore', 'pipe', 'pipe'] });
    child.stdout.on('data', (d) => (text += d));
    child.stderr.on('data', (d) => (text += d));
    child.on('close', (code) => resolve(code ? `${name}:\n${text}` : ''));
  });

/** Returns true if types, lint and imports have no errors. Otherwise, prints the errors. */
export async function check() {
  writeOldDom();
  const [types, oldWebViews, ...others] = await Promise.all([
    run('types', 'node_modules/.bin/tsc', ['-p', '.']),
    run('types of old web views', 'node_modules/.bin/tsc', ['-p', 'tsconfig.app.json']),
    run('imports', process.execPath, ['tools/layers.mjs']),
    run('lint', 'node_modules/.bin/biome', ['check', '--error-on-warnings']),
  ]);
  // the two type checks mostly find the same errors, so only one of them is reported
  const faults = [types || oldWebViews, ...others].filter(Boolean);
  for (const text of faults) console.error(text);
  return !faults.length;
}
