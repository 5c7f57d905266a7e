import { resetFields } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import { InteractiveObject } from '../../display/InteractiveObject';
import { Sprite } from '../../display/Sprite';
import { DisplayObjectContainerInternal } from '../display/DisplayObjectContainerInternal';
import type { DisplayObjectInternal } from '../display/DisplayObjectInternal';
import { Dirty } from '../display/flags';
import { setMask } from '../display/masks';
import { SpriteInternal } from '../display/SpriteInternal';
import { isEngineName } from './names';
import { NO_COLOR, NO_MATRIX, setBlendMode, setColorTransform, setMatrix } from './placeObject';

interface Clip extends DisplayObject {
  __renew(): void;
}

/** Resets an object to its initial state, so that a timeline can use it again. Its constructor must run afterwards. */
export function renewObject(object: DisplayObject): void {
  const o = object.__internal;
  renewInput(object);
  renewLook(object, o);
  resetFields(object, '__renew' in object ? isEngineName : undefined);
  object.__name = null;
  (object as Partial<Clip>).__renew?.();
  o.__setDirty(Dirty.COLOR | Dirty.WORLD | Dirty.MATRIX | Dirty.CONTENT);
  o.__edited = 0;
  o.__visibleTag = null;
  o.__unloaded = false;
  o.__static = true;
  o.__swfUID = -1; // allows the constructor to link the object to its tag again
}
function renewInput(object: DisplayObject): void {
  if (!(object instanceof InteractiveObject)) return;
  const o = object.__internal;
  o._mouseEnabled = true;
  object._doubleClickEnabled = false;
  object._contextMenu = null;
  if (o instanceof DisplayObjectContainerInternal) o._mouseChildren = true;
  if (o instanceof SpriteInternal) {
    o.__setHitArea(null);
    o._hitAreaParent?.__internal.__setHitArea(null);
  }
  if (!(object instanceof Sprite)) return;
  object._buttonMode = false;
  object._useHandCursor = true;
}
function renewLook(object: DisplayObject, o: DisplayObjectInternal): void {
  setMask(o, null);
  setBlendMode(o, 0);
  o.__blendShader = null;
  object.__setSWFFilters(null);
  o.cacheAsBitmap = false;
  o.scrollRect = null;
  setColorTransform(o, NO_COLOR);
  setMatrix(o, NO_MATRIX, null);
  if (o.__transform) {
    o.__transform._nullMatrix = false;
    if (o.__transform._hasMatrix3D) o.__transform.__makeIt2D();
  }
  o.__visible = true;
  o.__resetDrawable();
}
