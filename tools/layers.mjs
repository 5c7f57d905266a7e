// Checks the import rule: a file may only import values from its own layer and lower ones, and without cycles.
// `import type` is always allowed.
import fs from 'node:fs';
import { bundle, common, oldWebViews } from './bundle.mjs';

/** The layers of src/ from the lowest to the highest. A file belongs to the longest name with which its path begins. */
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
  ['sdk'], // a separate script of the page, which no other file imports
];
/**
 * The only folders and files from which some folders may import, besides their own files. All other folders may import
 * everything from lower layers.
 */
const allowedImports = {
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
  format: 'esm',
  splitting: true, // otherwise each entry point would contain a copy of everything that it imports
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
/** Returns the shortest import cycle through a file, or null. */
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
  const allowed = allowedImports[room];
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
// An import of a higher layer causes many cycles, and each cycle is found in all of its files. So cycles are only
// reported if there is no other problem, and only the shortest one.
if (!problems.length) {
  const cycles = files.map(cycleOf).filter(Boolean);
  const [shortest] = cycles.sort((a, b) => a.length - b.length);
  if (shortest)
    problems.push(`These imports form a cycle:\n  ${shortest.map((step) => placeOf(...step)).join('\n  ')}`);
}
for (const p of problems) console.error(p);
process.exitCode = problems.length ? 1 : 0;
