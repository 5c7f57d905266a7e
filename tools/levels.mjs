// Makes the app's level documents from the maps in assets/levels/.
import fs from 'node:fs';
import path from 'node:path';
import * as esbuild from 'esbuild';

const FOLDER = path.resolve('assets/levels');
/** Returns the paths of the maps and of the code that makes the levels. */
export const levelFiles = () => fs.readdirSync(FOLDER, { recursive: true }).map((file) => path.join(FOLDER, file));

/** Returns the exports of assets/levels/main.ts. */
export async function loadLevels() {
  const { outputFiles } = await esbuild.build({
    entryPoints: [`${FOLDER}/main.ts`],
    bundle: true,
    platform: 'node',
    format: 'esm',
    define: { __RELEASE__: 'true' }, // the level check imports code of the game, which reads this constant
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
 * levels, and for each the description of its picture in the mission list (the line "picture" in the level's map file).
 */
export const madeLevels = {
  name: 'made-levels',
  setup(build) {
    /** @type {ReturnType<typeof loadLevels> | null} Each build loads the levels once. */
    let levels = null;
    build.onStart(() => {
      levels = null;
    });
    build.onResolve({ filter: /^(made-levels|missions)$/ }, ({ path }) => ({ path, namespace: 'levels' }));
    build.onLoad({ filter: /.*/, namespace: 'levels' }, async ({ path: name }) => {
      const watched = { watchFiles: levelFiles(), watchDirs: [`${FOLDER}/maps`] };
      try {
        levels ??= loadLevels();
        const { documents, missionPictures } = await levels;
        if (name === 'made-levels') return { contents: moduleOf(documents()), ...watched };
        const pictures = missionPictures();
        const count = `export const count = ${pictures.length};`;
        return { contents: `${count}\nexport const pictures = ${JSON.stringify(pictures)};`, ...watched };
      } catch (e) {
        return { errors: [{ text: `The levels can't be made: ${e.message}` }], ...watched };
      }
    });
  },
};
