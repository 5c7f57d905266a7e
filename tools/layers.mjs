// Checks the import rules of ARCHITECTURE.md: files only import from their own layer and lower ones, without cycles, and
// the game uses no internal members of the engine.
import fs from 'node:fs';
import path from 'node:path';

/** The layers of src/ from the lowest to the highest. A file belongs to the longest path that contains it. */
const order = [
  ['kernel'],
  ['playerglobal/native/now', 'playerglobal/native/hooks'],
  [
    'playerglobal/errors',
    'playerglobal/events',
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
    'playerglobal/display/enumerations',
    'playerglobal/display/encoderOptions',
    'playerglobal/native/errors',
    'playerglobal/native/events',
    'playerglobal/native/utils',
    'playerglobal/native/codec',
    'playerglobal/native/display/flags',
  ],
  ['playerglobal/native/renderer3D'],
  ['playerglobal/native/renderer', 'playerglobal/native/bitmap'],
  ['playerglobal/filters'],
  ['playerglobal/native/format'],
  [
    'playerglobal/ui',
    'playerglobal/net',
    'playerglobal/display',
    'playerglobal/display3D',
    'playerglobal/native/display',
    'playerglobal/native/stage',
  ],
  [
    'playerglobal/text',
    'playerglobal/native/text',
    'playerglobal/media',
    'playerglobal/native/sound',
    'playerglobal/native/media',
    'playerglobal/net/NetStream',
    'playerglobal/native/overlays',
  ],
  [
    'playerglobal/native/symbols',
    'playerglobal',
    'playerglobal/display/Loader',
    'playerglobal/ui/ContextMenu',
    'playerglobal/net/NetworkInfo',
  ],
  ['start', 'controls', 'velmora'],
  // the game: helpers, the saved campaign with the tables of all types, the state and the effects of the battle, its
  // tiles, the rest of the battle, and the screens with their buttons
  ['game/general', 'game/fx'],
  ['game/campaign', 'game/tables', 'game/sound'],
  ['game/battlefield', 'game/particles'],
  ['game/box2dTiles'],
  ['game'],
  [
    'game/symbols',
    'game/buttons',
    'game/newsLetter',
    'game/versionControl',
    'game/frameworkTest',
    'game/profile',
    'game/Torvane4Skarnhold',
  ],
  ['main'],
  ['sdk'], // a separate script of the page, which no other file imports
];
/**
 * The only folders and files from which some folders may import, besides their own files. All other folders may import
 * everything from lower layers.
 */
const allowedImports = {
  game: ['kernel', 'playerglobal/flash', 'playerglobal/extensions', 'controls', 'velmora', 'start'],
  // files without state, of which each script has a copy, and the type `Library`
  sdk: ['kernel/Database', 'kernel/userAgent', 'kernel/utils/urls', 'velmora/LibInit'],
};
/**
 * Classes of the API refer to each other in all directions, and so do those of the game. So these files may import the
 * types of any of them.
 */
const isAPI = (file) => file.startsWith('src/playerglobal/') && !file.startsWith('src/playerglobal/native/');
const isGame = (file) => file.startsWith('src/game/');
/** The other files that may import types of higher layers. */
const exceptions = [
  'src/playerglobal/native/now.ts', // gives all layers access to the running stage
  'src/playerglobal/native/hooks.ts', // declares functions that higher layers implement
];

/** Returns true if a file is in the folder `place` of src/, or is the file of this name. */
const isIn = (file, place) => file === `src/${place}.ts` || file.startsWith(`src/${place}/`);
const layer = (file) => {
  let best = [-1, 0];
  order.forEach((names, i) => {
    for (const n of names) if (isIn(file, n) && n.length > best[1]) best = [i, n.length];
  });
  return best[0];
};
const files = fs
  .readdirSync('src', { recursive: true, encoding: 'utf8' })
  .filter((f) => f.endsWith('.ts') && !/\.(test|d)\.ts$/.test(f))
  .map((f) => `src/${f}`);

const IMPORT = /^(?:import|export)(?: (type))?(?: ([\w\s{},*$]*) from)? '(\.[^']+)'/gm;
/** Returns the imports of other TypeScript files. `isType`: only types are imported, so the file itself isn't loaded. */
function readImports(file) {
  const text = fs.readFileSync(file, 'utf8');
  return [...text.matchAll(IMPORT)]
    .map(({ index, 1: type, 2: names = '', 3: from }) => ({
      path: `${path.join(path.dirname(file), from)}.ts`,
      isType: type !== undefined || /^\{(\s*type \w+( as \w+)?,?)+\s*\}$/.test(names),
      place: `${file}:${text.slice(0, index).split('\n').length}`,
    }))
    .filter((i) => fs.existsSync(i.path));
}
const imports = new Map(files.map((f) => [f, readImports(f)]));

/** Returns the places of the imports that form the shortest cycle through a file, or an empty list. */
function cycleOf(start) {
  const ways = [{ end: start, steps: /** @type {string[]} */ ([]) }];
  const seen = new Set();
  for (const { end, steps } of ways)
    for (const i of imports.get(end) ?? []) {
      if (i.isType || seen.has(i.path)) continue;
      seen.add(i.path);
      if (i.path === start) return [...steps, i.place];
      ways.push({ end: i.path, steps: [...steps, i.place] });
    }
  return [];
}
function isBarred(from, { path: to, isType }) {
  if (isType && [isAPI, isGame].some((isOne) => isOne(from) && isOne(to))) return false;
  if (isType && exceptions.includes(from)) return false;
  const room = from.split('/')[1];
  const allowed = allowedImports[room];
  return (
    layer(to) > layer(from) ||
    (allowed && to.startsWith('src/') && ![room, ...allowed].some((place) => isIn(to, place)))
  );
}
const problems = [...imports].flatMap(([file, list]) =>
  list.filter((i) => isBarred(file, i)).map((i) => `${i.place} may not import ${i.path}`),
);
// Members named `__x` are internal. The game may only use its own.
const gameLines = files.filter(isGame).flatMap((file) =>
  fs
    .readFileSync(file, 'utf8')
    .split('\n')
    .map((text, i) => ({ text, place: `${file}:${i + 1}` })),
);
const DECLARATION = /^ +(?:(?:declare|static|readonly|override|private|protected|get|set) )*(__\w+)\??[(:]/;
const ownMembers = new Set(gameLines.map(({ text }) => text.match(DECLARATION)?.[1]));
for (const { text, place } of gameLines)
  for (const [, name] of text.matchAll(/\b(__\w+)/g))
    if (!ownMembers.has(name)) problems.push(`${place} uses ${name} of the engine: see playerglobal/extensions.ts`);
// An import of a higher layer causes many cycles, and each cycle is found in all of its files. So cycles are only
// reported if there is no other problem, and only the shortest one.
if (!problems.length) {
  const cycles = files.map(cycleOf).filter((cycle) => cycle.length);
  const [shortest] = cycles.sort((a, b) => a.length - b.length);
  if (shortest) problems.push(`These imports form a cycle:\n  ${shortest.join('\n  ')}`);
}
for (const p of problems) console.error(p);
process.exitCode = problems.length ? 1 : 0;
