// The esbuild options that all bundles have in common: the app, the tests and the benchmarks.
import { fileURLToPath } from 'node:url';
import { build } from 'esbuild';
import { allClasses } from './classes.mjs';
import { madeFilms } from './films.mjs';
import { madeLevels } from './levels.mjs';

/** Includes fonts from packages in the bundle. The tests for Node exclude all other packages. */
const fonts = {
  name: 'fonts',
  setup(build) {
    build.onResolve({ filter: /^[^./].*\.ttf$/ }, ({ path }) => ({ path: fileURLToPath(import.meta.resolve(path)) }));
  },
};

/** Runs esbuild. If there are errors, esbuild prints them, and the command ends. */
export const bundle = (options) => build(options).catch(() => process.exit(1));

/** @satisfies {import('esbuild').BuildOptions} */
export const common = {
  bundle: true,
  logLimit: 5, // each bundle repeats the errors of shared files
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
/**
 * The oldest web views that the game supports. esbuild rewrites newer syntax for them, or fails if it can't.
 * @type {import('esbuild').BuildOptions}
 */
export const oldWebViews = {
  target: ['es2020', 'chrome80', 'safari13'],
  supported: { destructuring: true }, // otherwise, esbuild would replace it because of a rare bug in these web views
  logOverride: { bigint: 'error', 'unsupported-regexp': 'error' },
};
/** The options for modules that run in a page: tests and benchmarks. */
export const pageModules = {
  ...common,
  outbase: '.',
  splitting: true,
  format: 'esm',
  target: 'es2022',
  sourcemap: true,
  sourcesContent: false, // Node reads the maps of all scripts before a test starts
  logLevel: 'warning',
  platform: 'browser',
  define: { __RELEASE__: 'false', 'process.env.NODE_ENV': '"test"', 'process.env.NODE_DEBUG': 'undefined' },
};
/** The options for modules that run the app's code in Node, without a page. */
export const nodeModules = {
  ...pageModules,
  platform: 'node',
  packages: 'external',
  define: { __RELEASE__: 'false' },
};
