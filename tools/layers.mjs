// The import rule: value imports point to an earlier layer or stay in their own, and form no cycle. `import type` is free.
import fs from 'node:fs';
import path from 'node:path';
import { build } from 'esbuild';
import { common } from './bundle.mjs';

// rooms from the ground up; the longest name that fits a file is its room
const order = [
  ['kernel'],
  ['contracts'],
  ['playerglobal/errors', 'playerglobal/native/errors', 'playerglobal/native/utils', 'playerglobal/native/codec'],
  [
    'playerglobal/events',
    'playerglobal/native/events',
    'playerglobal/utils',
    'playerglobal/system',
    'playerglobal/xml',
    'playerglobal/vec',
    'playerglobal/geom',
  ],
  ['playerglobal/native/format', 'playerglobal/native/renderer3D'],
  [
    'playerglobal/native/renderer',
    'playerglobal/native/atlas',
    'playerglobal/display',
    'playerglobal/native/display',
    'playerglobal/native/stage',
    'playerglobal/filters',
    'playerglobal/text',
    'playerglobal/media',
    'playerglobal/net',
    'playerglobal/ui',
  ],
  ['playerglobal/native/symbols', 'playerglobal'],
  ['start', 'controls', 'buttons'],
  ['game'],
  ['main.ts'],
];
const files = fs
  .readdirSync('src', { recursive: true })
  .filter((f) => f.endsWith('.ts') && !/\.(test|d)\.ts$|\/fakes\//.test(f))
  .map((f) => `src/${f}`);
const { metafile } = await build({
  ...common,
  plugins: [],
  entryPoints: files,
  write: false,
  outdir: '.cache',
  metafile: true,
  external: ['all-classes', 'made-films', 'node:*'],
  logLevel: 'error',
});
const layer = (f) => {
  let best = [-1, 0];
  order.forEach((names, i) => {
    for (const n of names) if (f.startsWith(`src/${n}`) && n.length > best[1]) best = [i, n.length];
  });
  return best[0];
};
const problems = [];
const state = new Map();
const visit = (f, trail) => {
  if (state.get(f) === 'done') return;
  if (state.get(f)) return void problems.push(`cycle: ${[...trail.slice(trail.indexOf(f)), f].join(' > ')}`);
  state.set(f, 'open');
  for (const i of metafile.inputs[f]?.imports ?? []) {
    if (i.external) continue;
    if (layer(i.path) > layer(f)) problems.push(`${f} may not import ${path.relative('src', i.path)}`);
    visit(i.path, [...trail, f]);
  }
  state.set(f, 'done');
};
for (const f of files) visit(f, []);
for (const p of problems) console.error(p);
process.exitCode = problems.length ? 1 : 0;
if (!problems.length) console.log(`${files.length} files keep to the layers`);
