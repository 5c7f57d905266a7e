import { define } from '../../kernel/asc';
import { Sprite } from '../../playerglobal/display/Sprite';
import type { MovieClip } from '../../playerglobal/native/symbols/MovieClip';
import { ButtonsState, ButtonsType } from '../constants';
import { type ButtonUpdate, EventsInternal } from '../events/gamepadEvents';
import type { ControlModel } from '../models/ControlModel';
import type { GUIModel, LookClass } from '../models/GUIModel';
import type { PadButton } from '../models/PadModel';
import { Part, PartState } from './Part';

/** Draws a control: it follows the control's model. */
export class BaseComponent extends Sprite {
  /** By the type of button whose news they show. */
  readonly __parts: ReadonlyMap<string, Part>;
  constructor(
    readonly model: ControlModel,
    readonly guiModel: GUIModel,
    /** Names of children in the look, by the types of buttons; null: the whole look is one part. */
    parts: Readonly<Record<string, string>> | null = null,
    /** Part of another component, which tells it the news. */
    nested = false,
  ) {
    super();
    const Look = guiModel.graphicClass as LookClass;
    const looks = Object.values(PartState).map(() => new Look());
    for (const look of looks) look.stop();
    const partOf = (childName: string): Part =>
      new Part(looks.map((look) => look.getChildByName(childName) as MovieClip));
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
    return this.__parts.get(type) as Part;
  }
  /** After each layout. */
  update(): void {
    const { controlBounds, controlScale } = this.model;
    this.x = controlBounds.x;
    this.y = controlBounds.y;
    for (const part of this.__parts.values()) part.draw(controlScale);
    this._onStateChanged();
  }
  /** The control, or a button of it, was shown, hidden, enabled or disabled. */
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
  /** The button of the control that a part stands for; null: the control as a whole. */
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
