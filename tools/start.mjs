// `npm start`: builds the app, serves it on a local port and builds again when a source changes.
import { appOptions, copyPage } from './build.mjs';
import { packages } from './setup.mjs';

packages();
const { context } = await import('esbuild');
const options = await appOptions(false);
copyPage(options);
const app = await context(options);
await app.watch();
const { PORT } = process.env; // default: the first free port from 8000 on
const { port } = await app.serve({
  servedir: options.outdir,
  host: '127.0.0.1',
  port: PORT ? Number(PORT) : undefined,
});
console.log(`\nThe game runs at http://127.0.0.1:${port}/ (Ctrl+C ends this)\n`);
