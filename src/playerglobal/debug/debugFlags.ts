// What programs may switch of the renderer's views of its own work. Each switch answers whether it is on now.
import { defineFunctions } from '../../kernel/asc';
import { DisplayObjectContainerInternal } from '../native/display/DisplayObjectContainerInternal';
import type { DisplayObjectInternal } from '../native/display/DisplayObjectInternal';
import { Dirty } from '../native/display/flags';
import { getCachedObjects } from '../native/display/idleCaches';
import { current, debugFlags, scope } from '../native/now';

/** Every raster is made again, and the stage is drawn anew, with the marks that are on now. */
export function drawMarks(): void {
  const { cacheDebug, graphicsDebug, simpleGraphicsDebug, magicDebug } = debugFlags;
  const switches = [cacheDebug, graphicsDebug, simpleGraphicsDebug, magicDebug];
  debugFlags.marks = switches.reduce((marks, isOn) => 2 * marks + Number(isOn), 0);
  const before = scope.__setPublicScope(false); // no game code changed what the film says
  try {
    for (const object of getCachedObjects()) object.__setDirty(Dirty.CONTENT);
    if (current.stage) redraw(current.stage.__internal);
  } finally {
    scope.__setPublicScope(before);
  }
}
/** With all that it holds: what needs no raster has marks, too. */
function redraw(object: DisplayObjectInternal): void {
  object.__setDirty(Dirty.CONTENT);
  if (object instanceof DisplayObjectContainerInternal) object._children.forEach(redraw);
}
type Switch = 'cacheDebug' | 'graphicsDebug' | 'simpleGraphicsDebug' | 'renderDebug';
const toggle = (name: Switch) => (): boolean => {
  debugFlags[name] = !debugFlags[name];
  drawMarks();
  return debugFlags[name];
};
/** Such a view needs the renderer's debug mode, and ends it with itself. */
const toggleView = (name: 'renderAtlas' | 'renderDraw' | 'renderBatch') => (): boolean => {
  if (name === 'renderDraw') debugFlags.renderDrawCnt = 0;
  if (name === 'renderBatch') debugFlags.renderBatchCnt = 0;
  const isOn = !(debugFlags.renderDebug && debugFlags[name]);
  debugFlags.renderDebug = debugFlags[name] = isOn;
  return isOn;
};
export const cacheDisplayObject = toggle('cacheDebug');
export const cacheGraphics = toggle('graphicsDebug');
export const noCacheGraphics = toggle('simpleGraphicsDebug');
export const renderDebug = toggle('renderDebug');
export const renderAtlas = toggleView('renderAtlas');
export const renderDraw = toggleView('renderDraw');
export const renderBatch = toggleView('renderBatch');
defineFunctions('flash.debug', {
  debugFlags,
  cacheDisplayObject,
  cacheGraphics,
  noCacheGraphics,
  renderDebug,
  renderAtlas,
  renderDraw,
  renderBatch,
});
