// `npm run build`: writes the release into dist/, and its source maps into maps/.
import { buildRelease } from './app.mjs';

await buildRelease('dist');
