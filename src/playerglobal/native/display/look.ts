// What game code calls to change the look of a display object. Its alpha and colours are in `geom/Transform.ts`, its
// masks in `masks.ts`. These functions note in the object's `Placement` what a timeline may no longer change; the film's own settings
// are applied by `symbols/placeObject.ts`.

import { strict } from '../../../kernel/asc';
import type { Shader } from '../../display/Shader';
import { BitmapFilter } from '../../filters/BitmapFilter';
import { Rectangle } from '../../geom/Rectangle';
import { ErrorManager } from '../errors/ErrorManager';
import { BlendMode } from '../renderer/BlendMode';
import { Dirty } from './changes';
import { DisplayObjectContainerInternal } from './DisplayObjectContainerInternal';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { Edited } from './Placement';

export function setVisible(o: DisplayObjectInternal, value: boolean): void {
  if (value === o.__visible) return;
  o.__visible = value;
  o.__placement?.noteEdit(Edited.VISIBLE);
  o.__setDirty(Dirty.COLOR);
}
/** `name` is a constant of the public class `BlendMode`. */
export function setBlendMode(o: DisplayObjectInternal, name: string | null): void {
  const mode = BlendMode.AMF[name ?? ''];
  if (mode === undefined) ErrorManager.argumentError('Parameter blendMode must be one of the accepted values.', 2008);
  if (mode !== BlendMode.SHADER) o.__blendShader = null;
  if (mode === o._blendMode) return;
  o.__placement?.noteEdit(Edited.LOOK);
  o.__setBlendMode(mode);
}
export function setBlendShader(o: DisplayObjectInternal, shader: Shader | null): void {
  setBlendMode(o, shader ? 'shader' : 'normal');
  o.__blendShader = shader;
  o.__setDirty(Dirty.CONTENT);
}
export function setFilters(o: DisplayObjectInternal, list: readonly unknown[]): void {
  const filters = list.map(
    (filter, i) =>
      strict(filter, BitmapFilter) ??
      ErrorManager.argumentError(`Parameter ${i} is of the incorrect type. Should be type Filter.`, 2005),
  );
  o.__placement?.noteEdit(Edited.LOOK);
  o.__setFilters(filters);
}
export function setCacheAsBitmap(o: DisplayObjectInternal, value: boolean): void {
  if (value === o._cacheAsBitmap) return;
  o._cacheAsBitmap = value;
  o.__mask?.__setDirty(Dirty.COLOR);
  o.__setDirty(Dirty.CONTENT);
}
export function setScrollRect(o: DisplayObjectInternal, value: Rectangle | null): void {
  const old = o._scrollRect;
  if (value ? old?.__equals(value) : !old) return;
  o._scrollRect = value && (old ?? new Rectangle()).__copyFrom(value);
  o.__setDirty(Dirty.MATRIX | Dirty.CONTENT);
}
export function setScale9Grid(o: DisplayObjectInternal, value: Rectangle | null): void {
  const old = o._scale9Grid;
  if (!value && !old) return;
  o._scale9Grid = value && (old ?? new Rectangle()).__copyFrom(value);
  o.__setDirty(Dirty.CONTENT);
  // the grid applies to the drawings of the children, too
  if (o instanceof DisplayObjectContainerInternal) for (const child of o._children) child.__setDirty(Dirty.CONTENT);
}
