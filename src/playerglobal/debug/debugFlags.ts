// Functions that toggle the renderer's debug views. Each returns whether its view is on now.
import { defineFunctions } from '../../kernel/asc';
import { debugFlags } from '../native/now';

type Switch = 'cacheDebug' | 'graphicsDebug' | 'simpleGraphicsDebug' | 'renderDebug';
const toggle = (name: Switch) => (): boolean => {
  debugFlags[name] = !debugFlags[name];
  return debugFlags[name];
};
/** Returns a function that toggles a debug view, together with the renderer's debug mode (`renderDebug`). */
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
