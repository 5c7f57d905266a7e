// A script of its own, before the app's: while the page still reads that, the large files are made ready, and the stage's canvas.
import { fitPage, getCanvas } from '../kernel/canvas';
import { hostRunsWasm, moduleOf } from '../kernel/wasm';
import { requestGL, STAGE_ATTRIBUTES } from '../playerglobal/native/renderer3D/requestGL';
import { filmOf } from './filmOf';

for (const { href } of document.querySelectorAll<HTMLLinkElement>('link[as=fetch]'))
  if (href.endsWith('.swf')) filmOf(href);
  else if (hostRunsWasm()) moduleOf(href);
requestGL(fitPage(getCanvas()), STAGE_ATTRIBUTES); // without one, the start says so
