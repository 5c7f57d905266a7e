// What every bundle of this project has in common: the app's, the tests' and the benchmarks'.
import { fileURLToPath } from 'node:url';
import { build } from 'esbuild';
import { allClasses } from './classes.mjs';
import { madeFilms } from './films.mjs';
import { madeLevels } from './levels.mjs';

/** Fonts stand in packages, which the tests for Node leave out of their bundles. */
const fonts = {
  name: 'fonts',
  setup(build) {
    build.onResolve({ filter: /^[^./].*\.ttf$/ }, ({ path }) => ({ path: fileURLToPath(import.meta.resolve(path)) }));
  },
};

/** Ends the command where something is wrong, which has been printed then. */
export const bundle = (options) => build(options).catch(() => process.exit(1));

export const common = {
  bundle: true,
  logLimit: 5, // each bundle of a shared file repeats its errors
  plugins: [allClasses, madeFilms, madeLevels, fonts],
  loader: {
    '.swf': 'binary',
    '.ttf': 'binary',
    '.mp3': 'binary',
    '.wasm': 'binary',
    '.svg': 'text',
    '.html': 'text',
    '.png': 'binary',
    '.jpg': 'binary',
    '.gif': 'binary',
    '.bin': 'binary',
    '.asm.js': 'text',
  },
};
/** The oldest web views that play the game. The build rewrites newer syntax for them; what it can't rewrite stops it. */
export const oldWebViews = {
  target: ['es2020', 'chrome80', 'safari13'],
  supported: { destructuring: true }, // esbuild leaves it out for a rare fault of theirs
  logOverride: { bigint: 'error', 'unsupported-regexp': 'error' },
};
/** For scripts that run in a page as modules: tests and benchmarks. */
export const pageModules = {
  ...common,
  outbase: '.',
  splitting: true,
  format: 'esm',
  target: 'es2022',
  sourcemap: true,
  logLevel: 'warning',
  platform: 'browser',
  define: { __RELEASE__: 'false', 'process.env.NODE_ENV': '"test"', 'process.env.NODE_DEBUG': 'undefined' },
};
