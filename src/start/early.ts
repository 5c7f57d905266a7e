// A separate script that runs while the app's script is still loading. It already loads the large files and creates the
// WebGL context.
import { fitPage, getCanvas } from '../kernel/canvas';
import { hostRunsWasm, loadModule } from '../kernel/wasm';
import { requestGL, STAGE_ATTRIBUTES } from '../playerglobal/native/renderer3D/requestGL';
import { loadFilm } from './loadFilm';

for (const { href } of document.querySelectorAll<HTMLLinkElement>('link[as=fetch]'))
  if (href.endsWith('.swf')) loadFilm(href);
  else if (hostRunsWasm()) loadModule(href);
requestGL(fitPage(getCanvas()), STAGE_ATTRIBUTES); // if this fails, the app's script reports it
