// `npm run pictures`: writes the app's icons and the pictures that the game services show.
import fs from 'node:fs';
import path from 'node:path';
import { pathToFileURL } from 'node:url';
import { launchBrowser } from './browser.mjs';
import { bundle, common } from './bundle.mjs';

const file = path.resolve('.cache/pictures.mjs');
await bundle({
  ...common,
  entryPoints: ['assets/film/pictures.ts'],
  outfile: file,
  format: 'esm',
  platform: 'node',
  target: 'es2022',
});
/**
 * `import` takes a URL: a Windows path such as C:\x would be read as one with the scheme "c:".
 */
const { icon, layers, screens } = await import(pathToFileURL(file).href);

for (const [name, svg] of Object.entries(screens)) fs.writeFileSync(`src/sdk/files/${name}.svg`, `${svg}\n`);

const browser = await launchBrowser();
const page = await browser.newPage();
/**
 * All icons share one page, so each call must be awaited before the next one changes its size and
 * content.
 */
async function writeIcon(svg, size, file) {
  await page.setViewportSize({ width: size, height: size });
  // 100vw is the viewport's width, so the same drawing fills 48 or 1024 pixels. As a block, it has
  // no line gap below.
  await page.setContent(`<style>body { margin: 0 } svg { display: block; width: 100vw }</style>${svg}`);
  // Without `omitBackground`, transparent parts would become white.
  await page.screenshot({ path: file, omitBackground: true });
}
for (const size of [48, 96, 128, 200, 480, 512]) await writeIcon(icon, size, `app/icons/Icon-${size}.png`);
await writeIcon(icon, 1024, 'phone/icons/Icon-1024.png');
for (const [name, svg] of Object.entries(layers)) await writeIcon(svg, 432, `phone/icons/${name}.png`);
await browser.close();
console.log('The pictures are in app/icons/, phone/icons/ and src/sdk/files/.');
