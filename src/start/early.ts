// A script of its own, before the app's: while the page still reads that, the large files are loadFile ready, and the stage's canvas.
import { fitPage, getCanvas } from '../kernel/canvas';
import { hostRunsWasm, loadModule } from '../kernel/wasm';
import { requestGL, STAGE_ATTRIBUTES } from '../playerglobal/native/renderer3D/requestGL';
import { loadFilm } from './loadFilm';

for (const { href } of document.querySelectorAll<HTMLLinkElement>('link[as=fetch]'))
  if (href.endsWith('.swf')) loadFilm(href);
  else if (hostRunsWasm()) loadModule(href);
requestGL(fitPage(getCanvas()), STAGE_ATTRIBUTES); // without one, the start says so
