import { define, definition, type int, trace } from '../kernel/asc';
import { type Point, Rectangle, type Stage } from '../playerglobal/flash';

/** An on-screen control, with the members that the game uses. */
export interface Control {
  visible: boolean;
  controlID: int;
  enabled: boolean;
  verticalMove: boolean;
  horizontalMove: boolean;
  position: string;
  setKeyCodes(...codes: unknown[]): void;
  setButtonEnabled(index?: int, enabled?: boolean): void;
  setButtonVisible(index?: int, visible?: boolean): void;
  setButtonIcon(index: int, icon: unknown, more?: unknown): void;
  getView(index?: int): object | null;
}
/** Ids by which the game finds certain controls. */
export const ControlID = {
  RIGHT_STICK: 2,
  /** The on-screen button that selects the next unit. Its id can be any number that no other control has. */
  UNIT_SWITCH: 777,
} as const;
/** The members of the on-screen controls' library that the game uses. */
interface Controls {
  readonly viewport: Rectangle | null;
  getControl(type: string): Control | null;
  getControlByID(id: int): Control | null;
  getControlList(types: readonly string[]): Control[];
  setControlsVisible(visible: boolean, ...types: string[]): void;
}
const nothing = (): void => {};

/**
 * The game's access to the on-screen controls. If their library is missing, the methods that need it do nothing or
 * return a default.
 */
export class Gamepad {
  static readonly CONTROL_POSITION_TYPE_LEFT = 'left';
  static readonly CONTROL_POSITION_TYPE_RIGHT = 'right';
  static readonly CONTROL_POSITION_TYPE_AUTO = 'auto';
  static readonly CONTROL_TYPE_JOYSTICK = 'joystick';
  static readonly CONTROL_TYPE_AROWS = 'arrows';
  static readonly CONTROL_TYPE_BUTTON = 'button';
  static readonly CONTROL_TYPE_START_BUTTON = 'start_button';
  static readonly CONTROLS_ALIGNMENT_TYPE_BOTTOM = 'bottom';
  static readonly CONTROLS_ALIGNMENT_TYPE_CENTER = 'center';

  /** The library of on-screen controls, or null if it is missing. */
  declare static GP: Controls | null;
  static _stage: Stage | null = null;
  static _gameSize: Point | null = null;
  /** Used in place of every control if the library is missing. */
  static readonly fakeControl: Control = {
    visible: false,
    controlID: -1,
    enabled: false,
    verticalMove: true,
    horizontalMove: true,
    position: '',
    setKeyCodes: nothing,
    setButtonEnabled: nothing,
    setButtonVisible: nothing,
    setButtonIcon: nothing,
    getView: () => null,
  };

  static get _enabled(): boolean {
    return Gamepad.GP !== null;
  }
  /** Sets the stage and the size of the game, which `getScale` and `viewport` use. */
  static initialize(stage: Stage, gameSize: Point): void {
    Gamepad._stage = stage;
    Gamepad._gameSize = gameSize;
  }
  static getControl(type: string): Control | null {
    return Gamepad.GP ? Gamepad.GP.getControl(type) : Gamepad.fakeControl;
  }
  static getControlByID(id: int): Control | null {
    return Gamepad.GP ? Gamepad.GP.getControlByID(id) : Gamepad.fakeControl;
  }
  static getControlList(types: readonly string[]): Control[] {
    return Gamepad.GP?.getControlList(types) ?? [];
  }
  /** Shows or hides all controls, or only those of the given types. */
  static setControlsVisible(visible: boolean, ...types: string[]): void {
    Gamepad.GP?.setControlsVisible(visible, ...types);
  }
  static getScale(): number {
    const { stageWidth, stageHeight } = Gamepad._stage as Stage;
    const { x, y } = Gamepad._gameSize as Point;
    return Math.min(stageWidth / x, stageHeight / y);
  }
  /** The area of the stage that the game uses. Without on-screen controls, it is the whole stage. */
  static get viewport(): Rectangle {
    const area = Gamepad.GP?.viewport;
    if (area) return area;
    const { stageWidth, stageHeight } = Gamepad._stage as Stage;
    return new Rectangle(0, 0, stageWidth, stageHeight);
  }
  static {
    define(this, 'Gamepad', {
      statics: {
        GP: () => {
          const controls = definition('com.velmorakit.Gamepad') as Controls | null;
          if (!controls) trace('class Gamepad not found');
          return controls;
        },
      },
    });
  }
}
