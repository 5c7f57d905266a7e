// `npm start`: builds the app, serves it on a local port and builds again when a source changes.
import { appOptions, copyPage } from './build.mjs';
import { packages } from './setup.mjs';

packages();
const { context } = await import('esbuild');
copyPage();
const app = await context(await appOptions(false));
await app.watch();
const { port } = await app.serve({ servedir: 'dist', host: '127.0.0.1', port: Number(process.env.PORT ?? 8000) });
console.log(`\nThe game runs at http://127.0.0.1:${port}/ (Ctrl+C ends this)\n`);
