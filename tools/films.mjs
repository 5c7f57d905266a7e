// Makes the app's films from the drawings and sounds in assets/.
import { execFile } from 'node:child_process';
import crypto from 'node:crypto';
import fs from 'node:fs';
import path from 'node:path';
import { promisify } from 'node:util';
import * as esbuild from 'esbuild';
import { listFolder, replaceFile } from './files.mjs';
import { mapFiles } from './levels.mjs';

const CACHE = path.resolve('.cache/films');
const DAY = 24 * 3600 * 1000;
const SOUNDS = path.resolve('assets/sounds/mp3');
/** A file that is written when films from the background are finished. Builds watch it. */
const FINISHED = path.join(CACHE, 'finished');

/**
 * Bundles the program that makes the films, with all drawings. Returns it, the files on which the films depend, and the
 * folder for the films. This folder's name is a hash of the program and the sounds, so if it exists, its films are up to
 * date. `options`: the esbuild options of the app.
 */
async function bundleMaker({ plugins, loader }) {
  const { outputFiles, metafile } = await esbuild.build({
    bundle: true,
    // without this plugin, because the films would have to be made first: esbuild reports such imports as errors
    plugins: plugins.filter((plugin) => plugin !== madeFilms),
    // The codec module becomes part of this program, which must be a single file. The app may load it separately.
    loader: { ...loader, '.wasm': 'binary' },
    entryPoints: ['tools/film/main.ts'],
    // `run` writes the bundle to another subfolder of `CACHE`, where the source map's relative paths are also right
    outfile: path.join(CACHE, 'any', 'make-films.mjs'),
    format: 'esm',
    platform: 'node',
    external: ['subset-font'], // can't be bundled, because it reads a file from its own folder
    target: 'es2022',
    define: { __RELEASE__: 'true' },
    sourcemap: 'inline',
    write: false,
    metafile: true,
  });
  const maker = outputFiles[0].contents;
  const sounds = fs.readdirSync(SOUNDS).map((file) => path.join(SOUNDS, file));
  const hash = crypto.createHash('sha256').update(maker);
  for (const file of sounds) hash.update(file).update(fs.readFileSync(file));
  // without the modules that plugins make; of these, only `missions` has files of its own, the maps
  const modules = Object.keys(metafile.inputs).filter((file) => fs.existsSync(file));
  return {
    maker,
    files: [...modules.map((file) => path.resolve(file)), ...sounds, ...mapFiles()],
    folder: path.join(CACHE, hash.digest('hex').slice(0, 16)),
  };
}

/** Runs the program `maker`, which writes the films into `folder`. */
async function run({ maker, folder }) {
  const unfinished = `${folder}-${process.pid}`;
  fs.mkdirSync(unfinished, { recursive: true });
  fs.writeFileSync(`${unfinished}/make-films.mjs`, maker);
  try {
    await promisify(execFile)(process.execPath, ['--enable-source-maps', `${unfinished}/make-films.mjs`, unfinished]);
    fs.renameSync(unfinished, folder);
  } catch (e) {
    if (!fs.existsSync(folder)) throw e; // otherwise, another command has made the same films
  } finally {
    fs.rmSync(unfinished, { recursive: true, force: true });
  }
  clearCache();
}
/** Deletes films that are older than a day. Younger ones may be in use by another command. */
function clearCache() {
  for (const name of fs.readdirSync(CACHE)) {
    const folder = path.join(CACHE, name);
    const stats = fs.statSync(folder, { throwIfNoEntry: false }); // undefined if another command has just deleted it
    if (stats && Date.now() - stats.mtimeMs > DAY) fs.rmSync(folder, { recursive: true, force: true });
  }
}

/** The current runs by their output folder. Simultaneous builds, such as those of the tests, share one run. */
const runs = new Map();
/**
 * Makes the films unless they exist, and writes the types of their clips to `.cache/clips.d.ts`, from which TypeScript
 * reads them.
 */
async function finish(films) {
  const { folder } = films;
  if (!fs.existsSync(folder)) {
    if (!runs.has(folder)) runs.set(folder, run(films));
    await runs.get(folder).finally(() => runs.delete(folder));
  }
  replaceFile('.cache/clips.d.ts', fs.readFileSync(path.join(folder, 'clips.d.ts')));
}
/** Makes the films unless they exist. Returns a list of what the game needs but its film lacks. */
export async function makeFilms(options) {
  const films = await bundleMaker(options);
  await finish(films);
  return read(films.folder, 'faults.json');
}

/** Returns the text of an error in a drawing. */
const textOf = (error) => `The films can't be made: ${error.stderr ?? error.message}`;
/** Returns the files that may contain the error if the films can't be made. A change in them starts a new build. */
const drawings = () => ['assets/film', 'tools/film'].flatMap((folder) => listFolder(path.resolve(folder)));

const read = (folder, file) => JSON.parse(fs.readFileSync(`${folder}/${file}`, 'utf8'));
const readFilms = (folder) => read(folder, 'films.json');

/**
 * Returns the source of the module `made-films`: each film with its fonts and long sounds, and the fonts for all other
 * texts. If `isApart`, the films and sounds aren't part of the script, but files that the app loads.
 */
function moduleOf(folder, isApart) {
  const imports = [];
  const load = (file) => {
    imports.push(`import file${imports.length} from ${JSON.stringify(path.join(folder, file))};`);
    return `file${imports.length - 1}`;
  };
  const loadAll = (files) =>
    `{ ${Object.entries(files).map(([key, file]) => `${JSON.stringify(key)}: ${load(file)}`)} }`;
  const content = isApart ? 'bytes: new Uint8Array(), file' : 'bytes';
  const films = readFilms(folder).map(
    ({ file, drawn, fonts, sounds, ...film }) =>
      `{ ...${JSON.stringify(film)}, ${content}: ${load(file)}, fonts: ${loadAll(fonts)}, sounds: ${loadAll(sounds)} }`,
  );
  const deviceFonts = loadAll(read(folder, 'fonts.json'));
  return `${imports.join('\n')}\nexport default [${films}];\nexport const deviceFonts = ${deviceFonts};`;
}

/**
 * esbuild plugin for two modules. `made-films` exports the finished films, in the file format that the runtime plays.
 * `drawn-film` exports the drawings and timelines from which they were made: those of the game's film as default, and
 * those of the other films as `others`.
 *
 * Films take several seconds. So when `npm start` builds again after a change, it uses the old films until the new ones
 * are finished, and then builds once more.
 */
export const madeFilms = {
  name: 'made-films',
  setup(build) {
    /** The folder of the films that the last build has used. */
    let folder = '';
    build.onResolve({ filter: /^(made-films|drawn-film)$/ }, ({ path }) => ({ path, namespace: 'films' }));
    build.onLoad({ filter: /.*/, namespace: 'films' }, async ({ path: name }) => {
      try {
        const films = await bundleMaker(build.initialOptions);
        const watched = { watchFiles: [...films.files, FINISHED], watchDirs: [SOUNDS] };
        const isOld = fs.existsSync(folder) && !fs.existsSync(films.folder);
        if (isOld)
          finish(films).then(
            () => fs.writeFileSync(FINISHED, ''),
            (e) => console.error(textOf(e)),
          );
        else {
          await finish(films);
          folder = films.folder;
        }
        if (name === 'drawn-film') {
          const [game, ...others] = readFilms(folder).map(({ drawn }) => {
            const text = fs.readFileSync(path.join(folder, drawn), 'utf8');
            return `JSON.parse(${JSON.stringify(text)})`; // browsers parse this faster than an object literal
          });
          return { contents: `export default ${game};\nexport const others = [${others}];`, ...watched };
        }
        const warnings = isOld
          ? ['The film is being made again. Until that is done, the page shows the old one.']
          : read(folder, 'faults.json');
        const isApart = build.initialOptions.loader['.swf'] === 'file';
        return {
          contents: moduleOf(folder, isApart),
          resolveDir: folder,
          warnings: warnings.map((text) => ({ text })),
          ...watched,
        };
      } catch (e) {
        return { errors: [{ text: textOf(e) }], watchFiles: drawings() };
      }
    });
  },
};
