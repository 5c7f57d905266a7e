// Sets the functions with which the stage shows the application and the error page.

import { Loader } from '../playerglobal/display/Loader';
import { application } from '../playerglobal/display/sockets';
import { swf } from '../playerglobal/native/format/swf/registry';
import { SWF } from '../playerglobal/native/format/swf/SWF';
import type { SymbolClass } from '../playerglobal/native/symbols/construction';
import { createRoot } from '../playerglobal/native/symbols/symbolFactory';
import { getErrorHTMLText } from './errorPage';

application.getErrorHTMLText = getErrorHTMLText;
/**
 * Creates the application's main object on a new stage. The application isn't loaded from a film, so an empty film
 * provides its size and frame rate.
 */
application.show = (stage, documentClass, info) => {
  const film = new SWF();
  film.frameRate = stage._frameRate;
  film.frameSize.__setTwips(0, 20 * stage.stageWidth, 0, 20 * stage.stageHeight);
  info._loader = new Loader();
  info._loader._swf = film;
  swf.register();
  createRoot(documentClass as SymbolClass, null, stage, 0, info);
};
