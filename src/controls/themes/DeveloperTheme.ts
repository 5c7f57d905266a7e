/*
 * Supplies the looks of the gamepad's controls. The constructor reads the parameter files, builds
 * one `GUIModel` for each control type in `LOOKS` and keeps them in a map, so a missing parameter
 * or graphic class fails at once and not when a control is first drawn. `createComponent` later
 * joins such a model with the control's own model and passes both to the function in `LOOKS`.
 */
import { define, definition, type uint } from '../../kernel/asc';
import { ControlType, ResizeMode } from '../constants';
import type { ControlModel } from '../models/ControlModel';
import { GUIModel, type LookClass } from '../models/GUIModel';
import type { ArrowsModel, PedalModel } from '../models/PadModel';
import type { StickModel, WheelRotateModel } from '../models/stickModels';
import '../library';
import type { ThemeBackground } from './BaseTheme';
import { BaseTheme, type ControlView } from './BaseTheme';
import { DevBackground } from './DevBackground';
import { DevArrows, DevShooterFire } from './DevBaseComponent';
import { DevButton, DevCheckBox } from './DevButton';
import { DevCamera, DevJoystick } from './DevStick';
import { DevWheelRotate } from './DevTurning';
import defaultFile from './default.json';
import { DevPedal, DevPedalBrake, DevPedalGas } from './pedalComponents';
import transparentFile from './transparent.json';

/**
 * The content of one file, flat: a key is the model's name and the parameter's name joined by an
 * underscore, as in `CameraModel_minAreaWidth`.
 */
type Parameters = ReadonlyMap<string, unknown>;
/**
 * Gets the theme too, because the component for a whole pedal control also needs the looks of its
 * gas and brake pedals.
 */
type Create = (model: ControlModel, look: GUIModel, theme: DeveloperTheme) => ControlView;

/**
 * For each type of control: the prefix of its parameters in the theme's files, and a function that creates its
 * component. Null: the control is invisible.
 */
const LOOKS: Readonly<Record<string, readonly [name: string, create: Create | null]>> = {
  [ControlType.AROWS]: ['ArrowsModel', (model, look) => new DevArrows(model as ArrowsModel, look)],
  [ControlType.WHEEL_ROTATE]: [
    'WhellRotateModel',
    (model, look) => new DevWheelRotate(model as WheelRotateModel, look),
  ],
  [ControlType.BUTTON]: ['ButtonModel', (model, look) => new DevButton(model, look)],
  [ControlType.CHECK_BOX]: ['CheckBoxModel', (model, look) => new DevCheckBox(model, look)],
  [ControlType.SHOOTER_FIRE]: ['ShooterFireModel', (model, look) => new DevShooterFire(model, look)],
  [ControlType.START_BUTTON]: ['SystemButtonsModel', null],
  [ControlType.JOYSTICK]: ['JoystickModel', (model, look) => new DevJoystick(model as StickModel, look)],
  [ControlType.CAMERA]: ['CameraModel', (model, look) => new DevCamera(model as StickModel, look)],
  [ControlType.PEDAL]: [
    'PedalModel',
    (model, look, theme) =>
      new DevPedal(
        model as PedalModel,
        look,
        theme.getGUIModel(ControlType.PEDAL_GAS)!,
        theme.getGUIModel(ControlType.PEDAL_BRAKE)!,
      ),
  ],
  [ControlType.PEDAL_GAS]: ['PedalGasModel', (model, look) => new DevPedalGas(model as PedalModel, look)],
  [ControlType.PEDAL_BRAKE]: ['PedalBrakeModel', (model, look) => new DevPedalBrake(model, look)],
};

/**
 * The gamepad's only theme. Its parameters are in `default.json`. If the controls are over the game, `transparent.json`
 * overrides them.
 */
export class DeveloperTheme extends BaseTheme {
  override _themeName = 'DEVELOPER';
  override baseWidth = 1024;
  override baseHeight = 538;
  override minOffsetY = 0;
  /**
   * In order of precedence: `getParam` takes the first file that has the key.
   */
  readonly __files: readonly Parameters[];
  /**
   * By control type. Callers share these objects, so a change to one affects later components of
   * that type too.
   */
  readonly __models: ReadonlyMap<string, GUIModel>;
  /** True if the controls are drawn over the game. */
  readonly __isTransparent: boolean;
  /**
   * The order matters: `initModelParams` reads `__isTransparent` and, through `getParam`,
   * `__files`, so both must be set before `__models` is built.
   */
  constructor(mode: string) {
    super();
    this.__isTransparent = mode === ResizeMode.TRANSPARENT;
    const files = this.__isTransparent ? [transparentFile, defaultFile] : [defaultFile];
    this.__files = files.map((file) => new Map(Object.entries(file)));
    this.__models = new Map(Object.entries(LOOKS).map(([type, [name]]) => [type, this.initModelParams(name)]));
    // Margins are stored like the parameters of a model named "margin", so the top one has the key
    // `margin_top`.
    const margin = (side: string): number => Number(this.getParam('margin', side));
    this.margin.__setTo(margin('control-spacing'), margin('top'), margin('left-right'), margin('bottom'));
  }
  /**
   * Looks up a parameter and throws if no file has it. The value is returned as it is in the JSON,
   * so callers convert it.
   */
  getParam(modelName: string, parameter: string): unknown {
    const key = `${modelName}_${parameter}`;
    // Tests for the key and not for the value, so a null or 0 in `transparent.json` also overrides
    // the default.
    const file = this.__files.find((parameters) => parameters.has(key));
    if (!file)
      throw new Error(
        `Parameter: ${parameter} for model: ${modelName} was not found in  default.json  !!!Update default.json!!!\n`,
      );
    return file.get(key);
  }
  /**
   * Collects the parameters of one model. Each of them must be in at least one file, even if its
   * value is null, or `getParam` throws and the theme can't be constructed.
   */
  initModelParams(modelName: string): GUIModel {
    const model = new GUIModel(modelName, this.__isTransparent);
    model.minAreaHeight = Number(this.getParam(modelName, 'minAreaHeight'));
    model.minAreaWidth = Number(this.getParam(modelName, 'minAreaWidth'));
    model.angle = Number(this.getParam(modelName, 'angle'));
    model.textColors = this.__coloursOf(modelName, 'textColors');
    model.textGlowColors = this.__coloursOf(modelName, 'textGlowColors');
    model.graphicClass = classOf(String(this.getParam(modelName, 'graphicClass')));
    return model;
  }
  /**
   * Converts a list of colours from strings to numbers: "0xFF0000" becomes 16711680. Null in the
   * file stays null, but a missing key is still an error.
   */
  __coloursOf(modelName: string, parameter: string): uint[] | null {
    return (this.getParam(modelName, parameter) as readonly string[] | null)?.map(Number) ?? null;
  }
  /**
   * Returns null for a type that isn't in `LOOKS`. The start button does have a model, although it
   * has no component.
   */
  override getGUIModel(controlType: string): GUIModel | null {
    return this.__models.get(controlType) ?? null;
  }
  /**
   * Returns null in two cases: the type is unknown, or its entry in `LOOKS` has null instead of a
   * function. The casts there aren't checked, so the caller must pass the kind of model that
   * belongs to the type.
   */
  override createComponent(controlType: string, model: ControlModel): ControlView | null {
    const look = this.getGUIModel(controlType);
    return (look && LOOKS[controlType]?.[1]?.(model, look, this)) ?? null;
  }
  override createBGComponent(...place: readonly [number, number, number, number]): ThemeBackground {
    return new DevBackground(...place);
  }
  static {
    define(this, 'com.velmorakit.themes.developer::DeveloperTheme');
  }
}
/**
 * Finds a class by the name given in the parameters. It must have been registered before the theme
 * is constructed.
 */
function classOf(name: string): LookClass {
  const look = definition(name);
  if (!look) throw new Error(`Error #1065: Variable ${name} is not defined.`);
  return look as LookClass;
}
