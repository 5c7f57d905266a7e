// Builds the app: the release, and the page that `npm start` serves.
import fs from 'node:fs';
import path from 'node:path';
import { bundle, common, oldWebViews } from './bundle.mjs';

const FONTS = 'node_modules/@expo-google-fonts';
/** The licences of fonts and sounds. */
const assetLicences = () => [
  ...fs.readdirSync(FONTS).map((font) => `${FONTS}/${font}/LICENSE_FONT`),
  'assets/sounds/licence.txt',
];
/**
 * The licences of the packages that the scripts contain. spark-md5 requires no notice. The licence of saxes is in our
 * sources, because its package has none.
 */
const codeLicences = () => ['src/playerglobal/xml/saxes-licence.txt', 'node_modules/xmlchars/LICENSE'];
const joined = (files) => files.map((file) => fs.readFileSync(file, 'utf8')).join('\n\n----\n\n');

/**
 * Returns the esbuild options for the page's scripts. These aren't modules, because the phone app may load the page
 * from files, where modules don't work.
 */
export const appOptions = (release) =>
  /** @satisfies {import('esbuild').BuildOptions} */ ({
    ...common,
    ...oldWebViews,
    loader: { ...common.loader, '.swf': 'file', '.wasm': 'file', '.mp3': 'file' },
    assetNames: 'data-[hash]',
    entryPoints: { sdk: 'src/sdk/main.ts', early: 'src/start/early.ts', main: 'src/main.ts' },
    outdir: release ? 'dist' : '.cache/app',
    format: 'iife',
    sourcemap: release ? false : 'linked',
    minify: release,
    define: { __RELEASE__: String(release) },
    logLevel: 'info',
  });

/** Writes everything except the scripts into the folder of a build. */
export function copyPage({ outdir }) {
  fs.rmSync(outdir, { recursive: true, force: true });
  fs.cpSync('app', outdir, { recursive: true });
  const { displayName, description } = JSON.parse(fs.readFileSync('package.json', 'utf8'));
  const manifest = JSON.parse(fs.readFileSync('app/manifest.json', 'utf8'));
  Object.assign(manifest, { name: displayName, short_name: displayName, description });
  fs.writeFileSync(`${outdir}/manifest.json`, JSON.stringify(manifest, null, 2));
  for (const file of ['codec.asm.js', 'codec-licences.txt']) fs.copyFileSync(`codec/dist/${file}`, `${outdir}/${file}`);
  fs.copyFileSync('physics/dist/box2d.asm.js', `${outdir}/box2d.asm.js`);
  fs.copyFileSync('physics/LICENSE', `${outdir}/box2d-licence.txt`);
  fs.writeFileSync(`${outdir}/asset-licences.txt`, joined(assetLicences()));
  fs.writeFileSync(`${outdir}/code-licences.txt`, joined(codeLicences()));
}

/** Inserts tags in front of the scripts in the page of a build. */
export function insertTags(outdir, ...tags) {
  const page = `${outdir}/index.html`;
  const [head, ...rest] = fs.readFileSync(page, 'utf8').split(/(?=^ *<script)/m);
  fs.writeFileSync(page, [head, ...tags.map((tag) => `    ${tag}\n`), ...rest].join(''));
}
const preload = (file, kind) => `<link rel="preload" href="${file}" ${kind}>`;
/**
 * Builds the release into a folder. The page preloads its scripts, then the large files. Browsers would otherwise load
 * deferred scripts last, and `sdk.js` shows the loading screen.
 */
export async function buildRelease(outdir) {
  const options = { ...appOptions(true), outdir, metafile: true, sourcemap: 'external' };
  copyPage(options);
  const { metafile } = await bundle(options);
  const scripts = ['early.js', 'sdk.js', 'main.js'];
  // The source maps aren't published. They translate the positions in the errors that players' browsers report.
  fs.mkdirSync('maps', { recursive: true });
  for (const file of scripts) fs.renameSync(`${outdir}/${file}.map`, `maps/${file}.map`);
  const files = Object.keys(/** @type {import('esbuild').Metafile} */ (metafile).outputs)
    .filter((file) => /\.(wasm|swf)$/.test(file))
    .map((file) => preload(path.basename(file), 'as="fetch" crossorigin'));
  insertTags(outdir, ...scripts.map((file) => preload(file, 'as="script"')), ...files);
}
