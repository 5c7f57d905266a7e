// The import rule: value imports point to an earlier layer or stay in their own, and form no cycle. `import type` is free.
import fs from 'node:fs';
import { bundle, common, oldWebViews } from './bundle.mjs';

// rooms from the ground up; the longest name that fits a file is its room
const order = [
  ['kernel'],
  ['playerglobal/native/now'],
  ['playerglobal/errors', 'playerglobal/native/errors', 'playerglobal/native/utils', 'playerglobal/native/codec'],
  ['playerglobal/native/display/flags'],
  [
    'playerglobal/events',
    'playerglobal/native/events',
    'playerglobal/utils',
    'playerglobal/system',
    'playerglobal/adobe',
    'playerglobal/crypto',
    'playerglobal/xml',
    'playerglobal/vec',
    'playerglobal/geom',
    'playerglobal/media/avRecords',
    'playerglobal/media/SoundTransform',
    'playerglobal/desktop/IFilePromise',
  ],
  [
    'playerglobal/native/format',
    'playerglobal/native/renderer3D',
    'playerglobal/display/enumerations',
    'playerglobal/display/encoderOptions',
  ],
  ['playerglobal/native/renderer'],
  ['playerglobal/native/bitmap'],
  ['playerglobal/ui', 'playerglobal/net'],
  ['playerglobal/filters'],
  ['playerglobal/display', 'playerglobal/native/display', 'playerglobal/native/stage'],
  [
    'playerglobal/text',
    'playerglobal/native/text',
    'playerglobal/media',
    'playerglobal/native/sound',
    'playerglobal/native/media',
    'playerglobal/net/NetStream',
    'playerglobal/net/Socket',
    'playerglobal/net/XMLSocket',
    'playerglobal/native/overlays',
  ],
  ['playerglobal/native/symbols', 'playerglobal', 'playerglobal/ui/ContextMenu', 'playerglobal/net/NetworkInfo'],
  ['start', 'controls', 'buttons'],
  ['game'],
  ['main.ts'],
  ['sdk'], // a page script of its own: nobody imports it
];
/** What a room may import besides itself, where it may not import all that lies below. */
const doors = {
  game: ['kernel', 'playerglobal/flash.ts', 'controls', 'buttons', 'start'],
  sdk: [],
};
const files = fs
  .readdirSync('src', { recursive: true })
  .filter((f) => f.endsWith('.ts') && !/\.(test|d)\.ts$/.test(f))
  .map((f) => `src/${f}`);
const { metafile } = await bundle({
  ...common,
  ...oldWebViews,
  plugins: [],
  entryPoints: files,
  write: false,
  outdir: '.cache',
  metafile: true,
  external: ['all-classes', 'made-films', 'made-levels', 'missions', 'node:*'],
  logLevel: 'error',
  logLimit: 1,
});
const layer = (f) => {
  let best = [-1, 0];
  order.forEach((names, i) => {
    for (const n of names) if (f.startsWith(`src/${n}`) && n.length > best[1]) best = [i, n.length];
  });
  return best[0];
};
const importsOf = (f) => (metafile.inputs[f]?.imports ?? []).filter((i) => !i.external);
const placeOf = (f, { original }) => {
  const lines = fs.readFileSync(f, 'utf8').split('\n');
  return `${f}:${lines.findIndex((line) => line.includes(`'${original}'`)) + 1}`;
};
/** The imports that lead from a file back to itself, by the shortest way. */
function cycleOf(start) {
  const ways = [{ end: start, steps: [] }];
  const seen = new Set();
  for (const { end, steps } of ways)
    for (const i of importsOf(end)) {
      const way = { end: i.path, steps: [...steps, [end, i]] };
      if (i.path === start) return way.steps;
      if (!seen.has(i.path)) ways.push(way);
      seen.add(i.path);
    }
  return null;
}

function isBarred(from, to) {
  const room = from.split('/')[1];
  const allowed = doors[room];
  return (
    layer(to) > layer(from) ||
    (allowed && to.startsWith('src/') && ![room, ...allowed].some((place) => to.startsWith(`src/${place}`)))
  );
}
const problems = files.flatMap((f) =>
  importsOf(f)
    .filter((i) => isBarred(f, i.path))
    .map((i) => `${placeOf(f, i)} may not import ${i.path}`),
);
// An import that points up closes many cycles, and a cycle shows in each of its files: the shortest one tells enough.
if (!problems.length) {
  const cycles = files.map(cycleOf).filter(Boolean);
  const [shortest] = cycles.sort((a, b) => a.length - b.length);
  if (shortest)
    problems.push(`These imports form a cycle:\n  ${shortest.map((step) => placeOf(...step)).join('\n  ')}`);
}
for (const p of problems) console.error(p);
process.exitCode = problems.length ? 1 : 0;
