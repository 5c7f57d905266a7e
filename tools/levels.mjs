// Makes the level documents that the app carries, from the maps in assets/levels/.
import fs from 'node:fs';
import path from 'node:path';
import * as esbuild from 'esbuild';

const FOLDER = path.resolve('assets/levels');
const files = () => fs.readdirSync(FOLDER, { recursive: true }).map((file) => path.join(FOLDER, file));

/** What assets/levels/main.ts gives. */
export async function loadLevels() {
  const { outputFiles } = await esbuild.build({
    entryPoints: [`${FOLDER}/main.ts`],
    bundle: true,
    platform: 'node',
    format: 'esm',
    write: false,
    logLevel: 'silent', // told by who asks
  });
  return import(`data:text/javascript;base64,${Buffer.from(outputFiles[0].contents).toString('base64')}`);
}

/** esbuild plugin: `made-levels` gives the documents in level order. */
export const madeLevels = {
  name: 'made-levels',
  setup(build) {
    build.onResolve({ filter: /^made-levels$/ }, ({ path }) => ({ path, namespace: 'levels' }));
    build.onLoad({ filter: /.*/, namespace: 'levels' }, async () => {
      const watchFiles = files();
      try {
        const { documents } = await loadLevels();
        return { contents: JSON.stringify(documents()), loader: 'json', watchFiles };
      } catch (e) {
        return { errors: [{ text: `The levels can't be made: ${e.message}` }], watchFiles };
      }
    });
  },
};
