// Checks the rules of ARCHITECTURE.md for the structure of src/: files only import from their own layer and lower ones,
// without cycles, the game uses no internal members of the engine, and some fields are set by one file only.
import fs from 'node:fs';
import { posix as path } from 'node:path';
import { sources } from './files.mjs';
import { parseFile } from './syntax.mjs';

/**
 * The layers of src/ from the lowest to the highest. A file that isn't listed belongs to the layer of its folder. The
 * classes of the API that need only the lowest layers are listed, too. All others belong to no layer: they may import
 * from all layers of the engine, but files of the engine may only import classes that need no higher layer than their
 * own.
 */
const layers = [
  ['kernel'],
  [
    'playerglobal/native/now',
    'playerglobal/native/hooks',
    'playerglobal/native/errors',
    'playerglobal/native/codec',
    'playerglobal/native/events',
    'playerglobal/native/utils',
    'playerglobal/errors',
    'playerglobal/events',
    'playerglobal/geom/ColorTransform',
    'playerglobal/geom/Matrix',
    'playerglobal/geom/Point',
    'playerglobal/geom/Rectangle',
    'playerglobal/utils',
    'playerglobal/vec',
    'playerglobal/xml',
    'playerglobal/display/enumerations',
    'playerglobal/display/encoderOptions',
    'playerglobal/system/ApplicationDomain',
    'playerglobal/system/catalogs',
  ],
  ['playerglobal/native/renderer3D'],
  ['playerglobal/native/renderer', 'playerglobal/native/bitmap'],
  ['playerglobal/native/format'],
  ['playerglobal/native/display', 'playerglobal/native/stage'],
  [
    'playerglobal/native/text',
    'playerglobal/native/sound',
    'playerglobal/native/media',
    'playerglobal/native/overlays',
  ],
  ['playerglobal/native/symbols'],
  ['start', 'controls', 'velmora'],
  // the game: helpers, the saved campaign with the tables of all types, the map and the effects of the battle, its
  // tiles, the rest of the battle, and the screens with their buttons
  ['game/general', 'game/fx'],
  ['game/campaign', 'game/tables', 'game/sound'],
  [
    'game/battlefield',
    'game/particles',
    'game/general/screen',
    'game/general/ScreenShaker',
    'game/general/Transitioner',
  ],
  ['game/box2dTiles'],
  ['game/buildingDestructor', 'game/game', 'game/panels'],
  ['game'], // all other folders of the game
  ['main'],
  // the game services: a separate script of the page, which no other file imports
  ['sdk/core'],
  ['sdk/files'],
  ['sdk/reports'],
  ['sdk/ui'],
  ['sdk/portals', 'sdk/phone'],
  ['sdk/ads'],
  ['sdk/api'],
  ['sdk'], // its entry point
];
/**
 * The only folders and files from which some folders may import, besides their own files. All other folders may import
 * everything from lower layers.
 */
const allowedImports = {
  playerglobal: ['kernel'],
  game: ['kernel', 'playerglobal/flash', 'playerglobal/extensions', 'controls', 'velmora', 'start'],
  // files without state, of which each script has a copy, and the type `Library`
  sdk: ['kernel/Database', 'kernel/userAgent', 'kernel/utils/urls', 'velmora/LibInit'],
};
/** These files may import types of higher layers. */
const mayImportTypes = [
  'src/playerglobal/native/now.ts', // the running stage
  'src/playerglobal/native/hooks.ts', // functions that higher layers implement
  'src/game/box2dTiles/Tile.ts', // the union of all tiles: TypeScript can only narrow it by `kind` if it lists the classes
];

/** Returns true if a file is in the folder `place` of src/, or is the file of this name. */
const isIn = (file, place) => file === `src/${place}.ts` || file.startsWith(`src/${place}/`);
const isAPI = (file) => isIn(file, 'playerglobal') && !isIn(file, 'playerglobal/native');

const texts = new Map(sources().map((file) => [file, fs.readFileSync(file, 'utf8')]));
/** Returns the matches of a pattern in a file, each with its place, such as "src/main.ts:3". */
const search = (file, pattern) => {
  const text = texts.get(file) ?? '';
  return Array.from(text.matchAll(pattern), (match) => ({
    match,
    place: `${file}:${text.slice(0, match.index).split('\n').length}`,
  }));
};

/** Returns the imports of other TypeScript files. `isType`: only types are imported, so the file itself isn't loaded. */
const readImports = (file) =>
  parseFile(file).flatMap((/** @type {any} */ statement) => {
    const { source, specifiers = [], loc } = statement;
    if (!source) return [];
    const target = path.join(path.dirname(file), source.value);
    const found = [`${target}.ts`, target.replace(/\.js$/, '.ts'), `${target}/index.ts`].find((f) => fs.existsSync(f));
    if (!found?.endsWith('.ts')) return [];
    const isTypeOnly = ({ importKind, exportKind = importKind }) => exportKind === 'type';
    const isType = isTypeOnly(statement) || (specifiers.length > 0 && specifiers.every(isTypeOnly));
    return { path: found, isType, place: `${file}:${loc.start.line}` };
  });
const imports = new Map([...texts.keys()].map((file) => [file, readImports(file)]));

/**
 * Returns true for types that may be imported from higher layers. Classes of the API refer to each other in all
 * directions.
 */
const isFreeType = (from, { path: to, isType }) =>
  isType && ((isAPI(from) && isAPI(to)) || mayImportTypes.includes(from));

const places = layers.flat().sort((a, b) => b.length - a.length);
const layerOf = (file) => {
  const place = places.find((name) => isIn(file, name)); // finds the file itself before its folder
  return layers.findIndex((layer) => place && layer.includes(place));
};

/**
 * Returns the shortest chain of imports from a file to one for which `isEnd` is true, or null. It only consists of
 * imports for which `follows` is true.
 */
function findChain(start, follows, isEnd) {
  const chains = [{ end: start, steps: /** @type {string[]} */ ([]) }];
  const seen = new Set();
  for (const { end, steps } of chains)
    for (const i of imports.get(end) ?? []) {
      if (seen.has(i.path) || !follows(end, i)) continue;
      seen.add(i.path);
      const chain = { end: i.path, steps: [...steps, `${i.place} imports ${i.path}`] };
      if (isEnd(i.path)) return chain.steps;
      chains.push(chain);
    }
  return null;
}
/** Returns the shortest of the chains as a message. A single wrong import may cause many chains. */
function shortest(title, chains) {
  const [first] = chains.filter(Boolean).sort((a, b) => a.length - b.length);
  return first ? [`${title}:\n  ${first.join('\n  ')}`] : [];
}
const files = [...texts.keys()];

// `import(…)`, in code or as a type. `readImports` only finds the others.
const nestedImports = files
  .flatMap((file) => search(file, /\bimport\(/g))
  .map(({ place }) => `${place}: imports must be at the top of the file`);

const foreignImports = files.flatMap((file) => {
  const folder = file.split('/')[1];
  const allowed = allowedImports[folder];
  const isForeign = ({ path }) =>
    allowed && path.startsWith('src/') && ![folder, ...allowed].some((place) => isIn(path, place));
  return (imports.get(file) ?? []).filter(isForeign).map((i) => `${i.place} may not import ${i.path}`);
});

const toHigherLayers = files
  .filter((file) => layerOf(file) >= 0)
  .map((file) => {
    const follows = (from, i) => (from === file || layerOf(from) < 0) && !isFreeType(from, i);
    return findChain(file, follows, (to) => layerOf(to) > layerOf(file));
  });
const cycles = files.map((file) =>
  findChain(
    file,
    (_, i) => !i.isType,
    (to) => to === file,
  ),
);

// Members of the engine are internal if their names begin with an underscore. The game may only use its own names of
// this kind, which are members and unused parameters.
const DECLARED = /(?:^ +(?:[a-z]+ )*|(?<=\([^(){}]*))(_\w+)(?=[?!]?[:(=<])/gm;
const USED = /(?<![\w}"]|[^[]')_\w+/g; // also as in `o['_x']`, but not inside of other texts
const namesIn = (folder, pattern) =>
  files.filter((file) => isIn(file, folder)).flatMap((file) => search(file, pattern));
const ownNames = new Set(namesIn('game', DECLARED).map(({ match }) => match[1]));
const internalMembers = namesIn('game', USED)
  .filter(({ match: [name] }) => !ownNames.has(name))
  .map(({ match: [name], place }) => `${place} uses ${name} of the engine: see playerglobal/extensions.ts`);

// `Writable<'__mask'>` is a display object for the only file that sets its field `__mask`.
const writers = new Map();
for (const file of files)
  for (const { match } of search(file, /Writable<([^>]*)>/g))
    for (const [, field] of match[1].matchAll(/'(\w+)'/g)) writers.set(field, new Set(writers.get(field)).add(file));
const sharedFields = [...writers]
  .filter(([, places]) => places.size > 1)
  .map(([field, places]) => `Only one file may set ${field}: ${[...places].join(', ')}`);

// Lower layers look up classes of higher ones by their names, which TypeScript doesn't check.
const CLASS_NAME = /(\b(?:definition|registered)\(|\bname: )?'([\w.]+::\w+)'/g;
const classNames = files.flatMap((file) => search(file, CLASS_NAME));
const registeredNames = new Set(classNames.filter(({ match }) => !match[1]).map(({ match }) => match[2]));
const unknownClasses = classNames
  .filter(({ match }) => !registeredNames.has(match[2]))
  .map(({ match, place }) => `${place}: there is no class ${match[2]}`);

const problems = [
  ...nestedImports,
  ...foreignImports,
  ...shortest('These imports lead to a higher layer', toHigherLayers),
  ...shortest('These imports form a cycle', cycles),
  ...internalMembers,
  ...sharedFields,
  ...unknownClasses,
];
for (const problem of problems) console.error(problem);
process.exitCode = problems.length ? 1 : 0;
