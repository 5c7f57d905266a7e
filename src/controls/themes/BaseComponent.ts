import { define } from '../../kernel/asc';
import { Sprite } from '../../playerglobal/display/Sprite';
import type { FilmMovieClip } from '../../playerglobal/native/symbols/FilmMovieClip';
import { ButtonsState, ButtonsType } from '../constants';
import { type ButtonUpdate, EventsInternal } from '../events/gamepadEvents';
import type { ControlModel } from '../models/ControlModel';
import type { GUIModel } from '../models/GUIModel';
import type { PadButton } from '../models/PadModel';
import { Part, PartState } from './Part';

/** Draws a control, and redraws it when the control's model changes. */
export class BaseComponent extends Sprite {
  /** The parts of the drawing. The key is the type of the button whose state the part shows. */
  readonly __parts: ReadonlyMap<string, Part>;
  constructor(
    readonly model: ControlModel,
    readonly guiModel: GUIModel,
    /** For each type of button, the name of the child clip that shows it. Null: the whole look shows one button. */
    parts: Readonly<Record<string, string>> | null = null,
    /** True if this component belongs to a larger one, which listens to the model and forwards its events. */
    nested = false,
  ) {
    super();
    const Look = guiModel.graphicClass!;
    const looks = Object.values(PartState).map(() => new Look());
    for (const look of looks) look.stop();
    const partOf = (childName: string): Part =>
      new Part(looks.map((look) => look.getChildByName(childName) as FilmMovieClip));
    this.__parts = parts
      ? new Map(Object.entries(parts).map(([type, childName]) => [type, partOf(childName)]))
      : new Map([[ButtonsType.SINGLE_BUTTON, new Part(looks)]]);
    for (const { bitmap } of this.__parts.values()) this.addChild(bitmap);
    if (nested) return;
    model.addEventListener(EventsInternal.CONTROL_STATE_CHANGE, () => this._onStateChanged());
    model.addEventListener(EventsInternal.CONTROL_UPDATE, (event: EventsInternal) =>
      this._onButtonStateChanges(event.result as ButtonUpdate),
    );
  }
  __part(type: string): Part {
    return this.__parts.get(type)!;
  }
  /** Moves and redraws the control. Called after each layout. */
  update(): void {
    const { shownBounds, controlScale } = this.model;
    this.x = shownBounds.x;
    this.y = shownBounds.y;
    for (const part of this.__parts.values()) part.draw(controlScale);
    this._onStateChanged();
  }
  /** Called when the control or one of its buttons was shown, hidden, enabled or disabled. */
  _onStateChanged(): void {
    const { enabled, visible } = this.model;
    for (const [type, part] of this.__parts) {
      const button = this.__buttonOf(type);
      const isEnabled = enabled && (button?.enabled ?? true);
      part.enable(isEnabled);
      this.__showPart(part, isEnabled, button?.visible ?? true);
    }
    this.visible = visible;
  }
  /**
   * Returns the button whose state is shown by the part of the drawing for `_type`, one of `ButtonsType`. Null: that
   * part shows the state of the whole control.
   */
  __buttonOf(_type: string): PadButton | null {
    return null;
  }
  __showPart({ bitmap }: Part, _isEnabled: boolean, isVisible: boolean): void {
    bitmap.visible = isVisible;
  }
  _onButtonStateChanges({ type, state }: ButtonUpdate): void {
    const part = this.__parts.get(type);
    if (state === ButtonsState.BUTTON_UP) part?.release();
    else if (state === ButtonsState.BUTTON_DOWN) part?.press();
  }
  static {
    define(this, 'com.velmorakit.ui.base::BaseComponent');
  }
}
