// `npm start`: builds the app, serves it on a local port, and builds again when a source changes. Then the page reloads.
import fs from 'node:fs';
import { context } from 'esbuild';
import { appOptions, copyPage, insertTags } from './app.mjs';
import { fail } from './setup.mjs';

const options = appOptions(false);
const reload = `<script>new EventSource('/esbuild').addEventListener('change', () => location.reload())</script>`;
/** Makes index.html a result of the build, so that esbuild watches it and reports its changes to the page. */
const page = {
  name: 'page',
  setup(build) {
    build.onLoad({ filter: /[\\/]app[\\/]index\.html$/ }, ({ path }) => {
      copyPage(options);
      insertTags(options.outdir, reload);
      return { contents: fs.readFileSync(`${options.outdir}/index.html`), loader: 'copy', watchFiles: [path] };
    });
  },
};
const app = await context({
  ...options,
  entryPoints: { ...options.entryPoints, index: 'app/index.html' },
  plugins: [page, ...options.plugins],
});
await app.watch();
// `watch` checks the files in turns, so it may take 2 s to notice a change. This takes no time, but may miss some.
for (const folder of ['app', 'src', 'assets'])
  fs.watch(folder, { recursive: true }, () => app.rebuild().catch(() => {})).on('error', () => {});
const port = Number(process.env.PORT) || undefined; // default: the first free port from 8000 on
await app
  .serve({ servedir: options.outdir, host: '127.0.0.1', port })
  .catch((e) => fail(`${e.message}\nChoose another port, for example: PORT=8001 npm start`));
