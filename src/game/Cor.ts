import { Gamepad } from '../controls/Gamepad';
import { define } from '../kernel/asc';
import { Event, Rectangle, type Stage } from '../playerglobal/flash';
import { fitGame } from './general/fitGame';

/** Converts between positions on the stage and in the game, which is 640 x 480. */
export class Cor {
  /** Scale of the game on the stage: stage pixels per pixel of the game. */
  static gamepadScale = 0;
  /** Width of the free strip on each side of the game, in pixels of the stage. */
  static deltaX = 0;
  /** Height of the free strip above the game, in pixels of the stage. */
  static deltaY = 0;
  static stage: Stage | null = null;
  /** Sets the stage, and follows changes of its size. */
  static initialize(stage: Stage): void {
    Cor.stage = stage;
    stage.addEventListener(Event.RESIZE, Cor.onResize);
    Cor.onResize();
  }
  /** The area of the stage that the game uses. Without on-screen controls, it is the whole stage. */
  static get viewport(): Rectangle {
    return Gamepad.viewport ?? new Rectangle(0, 0, Cor.stage?.stageWidth, Cor.stage?.stageHeight);
  }
  static getScale(): number {
    return fitGame(Cor.viewport).scale;
  }
  static onResize(): void {
    const { viewport } = Cor;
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
    return x * Cor.getScale() + Cor.viewport.x + Cor.deltaX;
  }
  static corY(y: number): number {
    return y * Cor.getScale() + Cor.viewport.y + Cor.deltaY;
  }
  // convert positions from the stage to the game
  static corX_(x: number): number {
    return (x - Cor.deltaX - Cor.viewport.x) / Cor.getScale();
  }
  static corY_(y: number): number {
    return (y - Cor.deltaY - Cor.viewport.y) / Cor.getScale();
  }
  static {
    define(this, 'Cor');
  }
}
