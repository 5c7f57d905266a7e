// What programs may switch of the renderer's views of its own work. Each switch answers whether it is on now.
import { defineFunctions } from '../../kernel/asc';
import { debugFlags } from '../native/now';

type Switch = 'cacheDebug' | 'graphicsDebug' | 'simpleGraphicsDebug' | 'renderDebug';
const toggle = (name: Switch) => (): boolean => {
  debugFlags[name] = !debugFlags[name];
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
