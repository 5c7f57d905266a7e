import { resetFields } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import { DisplayObjectContainerInternal } from '../display/DisplayObjectContainerInternal';
import type { DisplayObjectInternal } from '../display/DisplayObjectInternal';
import { Dirty, Edited } from '../display/flags';
import { InteractiveObjectInternal } from '../display/InteractiveObjectInternal';
import { setCacheAsBitmap, setScrollRect } from '../display/look';
import { setMask } from '../display/masks';
import { SpriteInternal } from '../display/SpriteInternal';
import { NO_COLOR, NO_MATRIX, setBlendMode, setColorTransform, setMatrix } from './placeObject';

/** The fields of display objects that keep their values. All others return to their defaults, or are deleted. */
const KEPT: ReadonlySet<string> = new Set([
  '__internal',
  '__tag',
  '_eventListeners', // they were removed together with the object
  '__weakStorageToken',
  '__netStream', // the video and its current picture
  '_bitmapData',
]);

/**
 * Resets an object to its initial state, so that a timeline can use it again. Its constructor must run afterwards. The
 * state in `__internal` must be reset here, or in `__renew` if only some classes have it.
 */
export function renewObject(object: DisplayObject): void {
  const o = object.__internal;
  renewInput(o);
  renewLook(object, o);
  resetFields(object, (name) => KEPT.has(name));
  o.__renew();
  o.__setDirty(Dirty.COLOR | Dirty.WORLD | Dirty.MATRIX | Dirty.CONTENT);
  o.__edited = Edited.NONE;
  o.__visibleTag = null;
  o.__unloaded = false;
  o.__swfUID = -1; // allows the constructor to link the object to its tag again
}
function renewInput(o: DisplayObjectInternal): void {
  if (o instanceof InteractiveObjectInternal) o._mouseEnabled = true;
  if (o instanceof DisplayObjectContainerInternal) o._mouseChildren = true;
  if (!(o instanceof SpriteInternal)) return;
  o.__setHitArea(null);
  o._hitAreaParent?.__internal.__setHitArea(null);
}
function renewLook(object: DisplayObject, o: DisplayObjectInternal): void {
  setMask(o, null);
  setBlendMode(o, 0);
  o.__blendShader = null;
  object.__setSWFFilters(null);
  setCacheAsBitmap(o, false);
  setScrollRect(o, null);
  o._scale9Grid = null;
  setColorTransform(o, NO_COLOR);
  setMatrix(o, NO_MATRIX, null);
  if (o.__transform) {
    o.__transform._nullMatrix = false;
    o.__transform.__in3D = null;
  }
  o.__visible = true;
}
