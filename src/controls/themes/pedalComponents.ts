import { define } from '../../kernel/asc';
import { Bitmap } from '../../playerglobal/display/Bitmap';
import type { DisplayObject } from '../../playerglobal/display/DisplayObject';
import { Sprite } from '../../playerglobal/display/Sprite';
import { ColorTransform } from '../../playerglobal/geom/ColorTransform';
import { ButtonsType, Position } from '../constants';
import { type ButtonUpdate, EventsInternal } from '../events/gamepadEvents';
import type { ControlModel } from '../models/ControlModel';
import type { GUIModel } from '../models/GUIModel';
import type { PadButton, PedalModel } from '../models/PadModel';
import { DevBaseComponent } from './DevBaseComponent';
import { DevTurning } from './DevTurning';
import { PartState } from './Part';
import { render } from './render';

/** The needle that shows how far the gas pedal is pressed turns red above this angle, in degrees. */
const FAST = 60;
const PLAIN = new ColorTransform();
const RED = new ColorTransform(1, 0, 0);
const FULL = 100;

interface Segment {
  readonly picture: DisplayObject;
  readonly bitmap: Bitmap;
}

/**
 * Draws the gas pedal and how far it is pressed: by a needle if it is over the game, by lit segments if it is beside
 * the game.
 */
export class DevPedalGas extends DevTurning {
  declare readonly model: PedalModel;
  readonly __segments: readonly Segment[];
  constructor(
    model: PedalModel,
    guiModel: GUIModel,
    /** This pedal's state if it belongs to a `ControlPedal`, which has two. Null: the control is a single pedal. */
    readonly __button: PadButton | null = null,
  ) {
    super(model, guiModel, { [ButtonsType.SINGLE_BUTTON]: 'bg', arrow: 'btnArrow' }, 'arrow', __button !== null);
    const lit = this.__turning.pictures[PartState.DOWN];
    const pictures: DisplayObject[] = [];
    for (let picture = lit?.getChildByName('seg1'); picture; picture = lit?.getChildByName(`seg${pictures.length + 1}`))
      pictures.push(picture);
    this.__segments = this.guiModel.isTransparent ? [] : pictures.map((picture) => ({ picture, bitmap: new Bitmap() }));
    for (const { bitmap } of this.__segments) this.__holder.addChild(bitmap);
  }
  override __buttonOf(): PadButton | null {
    return this.__button;
  }
  override update(): void {
    for (const { picture, bitmap } of this.__segments) {
      bitmap.bitmapData?.dispose();
      const { bitmapData, matrix } = render(picture, this.model.controlScale);
      bitmap.bitmapData = bitmapData;
      bitmap.transform.matrix = matrix;
    }
    super.update();
    this.__showTravel();
  }
  override _onButtonStateChanges(update: ButtonUpdate): void {
    super._onButtonStateChanges(update);
    this.__showTravel();
  }
  __showTravel(): void {
    const { viewAngle, viewAcceleration } = this.model;
    const step = FULL / (this.__segments.length + 1);
    this.__segments.forEach(({ bitmap }, i) => {
      bitmap.visible = this.__turning.bitmap.visible && viewAcceleration > i * step;
    });
    if (!this.guiModel.isTransparent) return;
    this.__holder.rotation = viewAngle;
    this.__turning.bitmap.transform.colorTransform = viewAngle > FAST ? RED : PLAIN;
  }
  static {
    define(this, 'com.velmorakit.themes.developer::DevPedalGas');
  }
}
export class DevPedalBrake extends DevBaseComponent {
  constructor(
    model: ControlModel,
    guiModel: GUIModel,
    readonly __button: PadButton | null = null,
  ) {
    super(model, guiModel, null, __button !== null);
  }
  override __buttonOf(): PadButton | null {
    return this.__button;
  }
  static {
    define(this, 'com.velmorakit.themes.developer::DevPedalBrake');
  }
}

/**
 * Draws the gas and the brake pedal of a `ControlPedal`. They are placed like the clips "pedalGas" and "pedalBrake" in
 * the control's symbol (`graphicClass`), or mirrored if the control is on the left side.
 */
export class DevPedal extends Sprite {
  readonly gasPedal: DevPedalGas;
  readonly brakePedal: DevPedalBrake;
  readonly __places: readonly (readonly [DevBaseComponent, GUIModel, DisplayObject])[];
  constructor(
    readonly model: PedalModel,
    readonly guiModel: GUIModel,
    gasGUI: GUIModel,
    brakeGUI: GUIModel,
  ) {
    super();
    const look = new guiModel.graphicClass!();
    look.stop();
    this.gasPedal = new DevPedalGas(model, gasGUI, model.gas);
    this.brakePedal = new DevPedalBrake(model, brakeGUI, model.brake);
    this.__places = [
      [this.gasPedal, gasGUI, look.getChildByName('pedalGas')!],
      [this.brakePedal, brakeGUI, look.getChildByName('pedalBrake')!],
    ];
    for (const [pedal] of this.__places) this.addChild(pedal);
    model.addEventListener(EventsInternal.CONTROL_STATE_CHANGE, () => this._onStateChanged());
    model.addEventListener(EventsInternal.CONTROL_UPDATE, (event: EventsInternal) =>
      this._onButtonStateChanges(event.result as ButtonUpdate),
    );
  }
  /**
   * Places both pedals after a layout. Also sets the size of the control's bounds to that of the brake, because
   * `ControlPedal` uses it to compute the point at which both pedals meet.
   */
  update(): void {
    const { controlBounds: bounds, controlScale: scale, position } = this.model;
    this.x = bounds.x;
    this.y = bounds.y;
    for (const [pedal, { minAreaWidth, minAreaHeight }, place] of this.__places) {
      pedal.update();
      pedal.x = (position === Position.RIGHT ? place.x : this.guiModel.minAreaWidth - minAreaWidth - place.x) * scale;
      pedal.y = place.y * scale;
      bounds.width = minAreaWidth * scale;
      bounds.height = minAreaHeight * scale;
    }
    this.visible = this.model.visible;
  }
  _onStateChanged(): void {
    for (const [pedal] of this.__places) pedal._onStateChanged();
    this.visible = this.model.visible;
  }
  _onButtonStateChanges({ type, state }: ButtonUpdate): void {
    const pedal = type === ButtonsType.PEDAL_GAS ? this.gasPedal : this.brakePedal;
    pedal._onButtonStateChanges({ type: ButtonsType.SINGLE_BUTTON, state });
  }
  static {
    define(this, 'com.velmorakit.themes.developer::DevPedal');
  }
}
