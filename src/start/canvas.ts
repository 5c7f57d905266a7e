// A script of its own, before the app's: while the page still reads that, the GPU makes the stage's canvas ready.
import { fitPage, getCanvas } from '../kernel/canvas';
import { requestGL, STAGE_ATTRIBUTES } from '../playerglobal/native/renderer3D/requestGL';

requestGL(fitPage(getCanvas()), STAGE_ATTRIBUTES); // without one, the start says so
