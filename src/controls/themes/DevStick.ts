import { define } from '../../kernel/asc';
import { DisplayObjectContainer } from '../../playerglobal/display/DisplayObjectContainer';
import { Capabilities } from '../../playerglobal/system/Capabilities';
import { ButtonsState, Position } from '../constants';
import type { GUIModel } from '../models/GUIModel';
import type { StickModel } from '../models/stickModels';
import { DevBaseComponent } from './DevBaseComponent';
import { PartState } from './Part';

/**
 * Marks on a stick's drawing, such as arrows. For each clip name, a function that returns whether the clip is shown.
 */
const MARKS: Readonly<Record<string, (model: StickModel) => boolean>> = {
  up: ({ verticalMove }) => verticalMove,
  down: ({ verticalMove }) => verticalMove,
  left: ({ horizontalMove }) => horizontalMove,
  right: ({ horizontalMove }) => horizontalMove,
  leftHand: ({ position }) => position === Position.LEFT,
  rightHand: ({ position }) => position !== Position.LEFT,
};
/** Shows the marks in `picture` that fit the stick, and hides the others. `MARKS` has the condition for each. */
function showMarks(picture: DisplayObjectContainer, model: StickModel): void {
  for (let i = 0; i < picture.numChildren; i++) {
    const mark = picture.getChildAt(i)!;
    const isShown = MARKS[mark.name ?? ''];
    if (isShown) mark.visible = isShown(model);
    if (mark instanceof DisplayObjectContainer) showMarks(mark, model);
  }
}
/** Rounds a coordinate to whole pixels of the screen, since bitmaps between pixels are blurred. */
export const snap = (place: number): number => {
  const ratio = Capabilities.pixelAspectRatio;
  return Math.trunc(place * ratio) / ratio;
};

/** Draws a stick: a base, and a knob that moves on it. */
export class DevStick extends DevBaseComponent {
  declare readonly model: StickModel;
  constructor(model: StickModel, guiModel: GUIModel) {
    super(model, guiModel, { bg: 'bg', btnJoystic: 'btnJoystic' });
    for (const { pictures } of this.__parts.values()) for (const picture of pictures) showMarks(picture, model);
  }
  override update(): void {
    super.update();
    this._onButtonStateChanges();
  }
  /** Moves the knob. Called for each movement of the finger. */
  override _onButtonStateChanges(): void {
    const { buttonState, shownBounds: bounds, viewAngle, viewDistance } = this.model;
    const [base, knob] = [this.__part('bg'), this.__part('btnJoystic')];
    if (buttonState !== ButtonsState.BUTTON_CANGED) {
      const state = buttonState === ButtonsState.BUTTON_DOWN ? PartState.DOWN : PartState.UP;
      base.show(state);
      knob.show(state);
    }
    this.x = bounds.x;
    this.y = bounds.y;
    const { width, height } = base.bitmap;
    const x = snap((bounds.width - width) / 2);
    const y = snap((bounds.height - height) / 2);
    base.bitmap.x = x;
    base.bitmap.y = y;
    const angle = (viewAngle / 180) * Math.PI;
    knob.bitmap.x = snap(x + (width * (1 + Math.cos(angle) * viewDistance) - knob.bitmap.width) / 2);
    knob.bitmap.y = snap(y + (height * (1 + Math.sin(angle) * viewDistance) - knob.bitmap.height) / 2);
  }
  static {
    define(this, 'com.velmorakit.themes.developer::DevStick');
  }
}
export class DevJoystick extends DevStick {
  static {
    define(this, 'com.velmorakit.themes.developer::DevJoystick');
  }
}
export class DevCamera extends DevStick {
  static {
    define(this, 'com.velmorakit.themes.developer::DevCamera');
  }
}
