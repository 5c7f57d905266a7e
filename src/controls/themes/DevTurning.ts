import { define } from '../../kernel/asc';
import { Sprite } from '../../playerglobal/display/Sprite';
import { ButtonsState } from '../constants';
import type { ControlModel } from '../models/ControlModel';
import type { GUIModel } from '../models/GUIModel';
import type { WheelRotateModel } from '../models/stickModels';
import { DevBaseComponent } from './DevBaseComponent';
import { type Part, PartState } from './Part';

/** A component with one part that turns about its own origin. */
export class DevTurning extends DevBaseComponent {
  /** The parent of the turning part, placed at the part's origin. */
  readonly __holder = new Sprite();
  readonly __turning: Part;
  // the centre of rotation in the unscaled drawing, which is the origin of the turning part
  readonly __pivotX: number;
  readonly __pivotY: number;
  constructor(
    model: ControlModel,
    guiModel: GUIModel,
    parts: Readonly<Record<string, string>>,
    turning: string,
    nested = false,
  ) {
    super(model, guiModel, parts, nested);
    this.__turning = this.__part(turning);
    const { bitmap, pictures } = this.__turning;
    const [{ x, y } = this] = pictures;
    this.__pivotX = x;
    this.__pivotY = y;
    for (const picture of pictures) picture.x = picture.y = 0;
    bitmap.smoothing = true;
    this.__holder.addChild(bitmap);
    this.addChild(this.__holder);
  }
  override update(): void {
    super.update();
    const { controlScale } = this.model;
    this.__holder.x = this.__pivotX * controlScale;
    this.__holder.y = this.__pivotY * controlScale;
  }
  static {
    define(this, 'com.velmorakit.themes.developer::DevTurning');
  }
}

/** Draws the steering wheel where the finger has moved it, but keeps it within the hit area. */
export class DevWheelRotate extends DevTurning {
  declare readonly model: WheelRotateModel;
  constructor(model: WheelRotateModel, guiModel: GUIModel) {
    super(model, guiModel, { bg: 'bg', btnWheel: 'btnWheel' }, 'btnWheel');
  }
  override update(): void {
    super.update();
    this._onButtonStateChanges();
  }
  override _onButtonStateChanges(): void {
    const { buttonState, shownBounds: bounds, controlHitArea: area, isLower, viewAngle } = this.model;
    if (buttonState !== ButtonsState.BUTTON_CANGED) {
      const state = buttonState === ButtonsState.BUTTON_DOWN ? PartState.DOWN : PartState.UP;
      for (const part of this.__parts.values()) part.show(state);
    }
    const overhang = isLower ? bounds.height / 2 : 0; // half of the lowest control may be below the stage
    this.x = Math.min(Math.max(bounds.x, area.x), area.right - bounds.width);
    this.y = Math.min(Math.max(bounds.y, area.y), area.bottom + overhang - bounds.height);
    this.__holder.rotation = viewAngle;
  }
  static {
    define(this, 'com.velmorakit.themes.developer::DevWheelRotate');
  }
}
