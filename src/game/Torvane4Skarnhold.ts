import { ControlButton } from '../controls/controls/KeyControl';
import { ControlCamera, ControlJoystick } from '../controls/controls/StickControl';
import { GamepadEvent } from '../controls/events/gamepadEvents';
import { Gamepad } from '../controls/Gamepad';
import { define } from '../kernel/asc';
import {
  ContextMenu,
  ContextMenuItem,
  type DisplayObject,
  Keyboard,
  Sprite,
  StageAlign,
  StageScaleMode,
} from '../playerglobal/flash';
import { getMeta } from '../start/embeds';
import { GAME_FILM } from '../start/filmPaths';
import { fitGame, GAME_HEIGHT, GAME_WIDTH } from './general/fitGame';
import { defineSymbols } from './symbols/symbols';

/**
 * The application. Shows the game's film, fits it into the game's area of the stage, and starts the on-screen controls.
 */
export class Torvane4Skarnhold extends Sprite {
  static readonly iGameVersion = '1.0.17';
  declare baseWidth: number;
  declare baseHeight: number;
  declare game: DisplayObject | null;
  declare Game: new () => DisplayObject;
  constructor() {
    super();
    defineSymbols();
    this.Game ??= getMeta('Embed', [{ key: 'source', value: GAME_FILM }]) as typeof this.Game;
    const stage = this.stage!; // never null: the stage creates this object as its child
    stage.scaleMode = StageScaleMode.NO_SCALE;
    stage.align = StageAlign.TOP_LEFT;
    this.game = this.addChild(new this.Game());
    this.Init();
  }
  Init(): void {
    const stage = this.stage!;
    // `Gamepad.initialize` dispatches the first of these events, so the listener is added before.
    stage.addEventListener(GamepadEvent.VIEWPORT, this.onResize);
    const { CONTROL_POSITION_TYPE_LEFT: LEFT, CONTROL_POSITION_TYPE_RIGHT: RIGHT } = Gamepad;
    const controls = [
      new ControlJoystick(RIGHT),
      new ControlJoystick(LEFT),
      new ControlButton(LEFT, Keyboard.P), // selects the next unit
      new ControlCamera(RIGHT),
    ];
    Gamepad.initialize(stage, 'auto', controls, 'DEVELOPER', Gamepad.VIEWPORT_RESIZE_TYPE_TRANSPARENT);
    Gamepad.setControlsVisible(false);
    const menu = new ContextMenu();
    menu.builtInItems.quality = true;
    menu.customItems?.push(new ContextMenuItem(`version: ${Torvane4Skarnhold.iGameVersion}`));
    this.contextMenu = menu;
  }
  onResize(event: GamepadEvent): void {
    const { x, y, scale } = fitGame(event.data!);
    this.x = x;
    this.y = y;
    this.scaleX = scale;
    this.scaleY = scale;
  }
  static {
    define(this, 'Torvane4Skarnhold', { defaults: { baseWidth: GAME_WIDTH, baseHeight: GAME_HEIGHT, game: null } });
  }
}
