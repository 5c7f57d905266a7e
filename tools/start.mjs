// `npm start`: builds the app, serves it on a local port, and builds again when a source changes. Then the page reloads.
import fs from 'node:fs';
import { appOptions, copyPage, insertTags } from './build.mjs';
import { fail } from './setup.mjs';

const { context } = await import('esbuild');
const options = await appOptions(false);
copyPage(options);
insertTags(
  options.outdir,
  `<script>new EventSource('/esbuild').addEventListener('change', () => location.reload())</script>`,
);
const app = await context(options);
await app.watch();
// `watch` checks the files in turns, so it may take 2 s to notice a change. This takes no time, but may miss some.
for (const folder of ['src', 'assets'])
  fs.watch(folder, { recursive: true }, () => app.rebuild().catch(() => {})).on('error', () => {});
const port = Number(process.env.PORT) || undefined; // default: the first free port from 8000 on
await app
  .serve({ servedir: options.outdir, host: '127.0.0.1', port })
  .catch((e) => fail(`${e.message}\nChoose another port, for example: PORT=8001 npm start`));
