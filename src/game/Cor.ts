import { define } from '../kernel/asc';
import { Event, MovieClip, type Stage } from '../playerglobal/flash';
import { fitGame, GAME_HEIGHT, GAME_WIDTH } from './fitGame';
import { Gamepad } from './Gamepad';

/**
 * Converts between positions on the stage and in the game, which is 640 x 480. An instance keeps the static values up
 * to date when the size of the stage changes.
 */
export class Cor extends MovieClip {
  static readonly bWidth = GAME_WIDTH;
  static readonly bHeight = GAME_HEIGHT;
  /** Scale of the game on the stage: stage pixels per pixel of the game. */
  static gamepadScale = 0;
  /** Width of the free strip on each side of the game, in pixels of the stage. */
  static deltaX = 0;
  /** Height of the free strip above the game, in pixels of the stage. */
  static deltaY = 0;
  constructor(stage: Stage) {
    super();
    stage.addEventListener(Event.RESIZE, Cor.onResize);
    Cor.onResize();
  }
  static getScale(): number {
    return fitGame(Gamepad.viewport).scale;
  }
  static onResize(): void {
    const { viewport } = Gamepad;
    const { x, y, scale } = fitGame(viewport);
    Cor.gamepadScale = scale;
    Cor.deltaX = x - viewport.x;
    Cor.deltaY = y - viewport.y;
  }
  /** Returns the width of the free strip on each side of the game, in pixels of the game. */
  static getGamepadDiv(): number {
    return Cor.deltaX / Cor.gamepadScale;
  }
  // convert positions from the game to the stage
  static corX(x: number): number {
    return x * Cor.getScale() + Gamepad.viewport.x + Cor.deltaX;
  }
  static corY(y: number): number {
    return y * Cor.getScale() + Gamepad.viewport.y + Cor.deltaY;
  }
  // convert positions from the stage to the game
  static corX_(x: number): number {
    return (x - Cor.deltaX - Gamepad.viewport.x) / Cor.getScale();
  }
  static corY_(y: number): number {
    return (y - Cor.deltaY - Gamepad.viewport.y) / Cor.getScale();
  }
  static {
    define(this, 'Cor');
  }
}
