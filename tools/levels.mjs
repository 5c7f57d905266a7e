// Makes the app's level documents from the maps in assets/levels/.
import fs from 'node:fs';
import path from 'node:path';
import * as esbuild from 'esbuild';
import { listFolder } from './files.mjs';

const FOLDER = path.resolve('assets/levels');
const MAPS = path.join(FOLDER, 'maps');
/** Returns the paths of the maps, which are the levels in order. */
export const mapFiles = () =>
  fs
    .readdirSync(MAPS)
    .sort()
    .map((file) => path.join(MAPS, file));
/** Returns the description of each level's picture in the mission list: the line "picture" of its map. */
const readPictures = () => mapFiles().map((file) => /^picture (.*)$/m.exec(fs.readFileSync(file, 'utf8'))?.[1] ?? '');

/** Returns the exports of a file in assets/levels/. */
export async function importLevels(file) {
  const { outputFiles } = await esbuild.build({
    entryPoints: [path.join(FOLDER, file)],
    bundle: true,
    platform: 'node',
    format: 'esm',
    plugins: [madeLevels], // makes the module `missions`, which the game's code imports
    define: { __RELEASE__: 'true' },
    write: false,
    logLevel: 'silent', // callers report the errors
  });
  return import(`data:text/javascript;base64,${Buffer.from(outputFiles[0].contents).toString('base64')}`);
}

/**
 * Returns the source of the module `made-levels`. Level documents are XML, and the attributes with the columns of the
 * maps often have the same value. Each value is stored once, which makes the app's script a sixth smaller.
 */
function moduleOf(documents) {
  const texts = [...new Set(documents.flatMap((text) => text.split('"')))];
  const places = new Map(texts.map((text, i) => [text, i]));
  const lists = documents.map((text) => text.split('"').map((part) => places.get(part)));
  return `const texts = ${JSON.stringify(texts)};
export default ${JSON.stringify(lists)}.map((list) => list.map((i) => texts[i]).join('"'));`;
}

/**
 * esbuild plugin for two modules. `made-levels` exports the level documents in order. `missions` exports the number of
 * levels and the descriptions of their pictures. The code of the levels also imports `missions`, so this module is made
 * from the maps alone.
 */
export const madeLevels = {
  name: 'made-levels',
  setup(build) {
    build.onResolve({ filter: /^(made-levels|missions)$/ }, ({ path }) => ({ path, namespace: 'levels' }));
    build.onLoad({ filter: /^missions$/, namespace: 'levels' }, () => {
      const pictures = readPictures();
      const contents = `export const count = ${pictures.length};\nexport const pictures = ${JSON.stringify(pictures)};`;
      return { contents, watchFiles: mapFiles(), watchDirs: [MAPS] };
    });
    build.onLoad({ filter: /^made-levels$/, namespace: 'levels' }, async () => {
      const watched = { watchFiles: listFolder(FOLDER), watchDirs: [MAPS] };
      try {
        return { contents: moduleOf((await importLevels('document.ts')).documents()), ...watched };
      } catch (e) {
        return { errors: [{ text: `The levels can't be made: ${e.message}` }], ...watched };
      }
    });
  },
};
