import { Gamepad } from '../../controls/Gamepad';
import { define } from '../../kernel/asc';
import { Event, Rectangle, type Stage } from '../../playerglobal/flash';
import { fitGame, GAME_WIDTH } from './fitGame';

/** Converts between positions on the stage and in the game, which is 640 x 480. */
export class Cor {
  /** Scale of the game on the stage: stage pixels per pixel of the game. 0 until `initialize` is called. */
  static gamepadScale = 0;
  /** How far the stage extends beyond the left and the right side of the game, in pixels of the game. */
  static sideMargin = 0;
  // the position of the game's upper left corner on the stage
  private static left = 0;
  private static top = 0;
  private static stage: Stage | null = null;

  /** Sets the stage, and follows changes of its size. */
  static initialize(stage: Stage): void {
    Cor.stage = stage;
    stage.addEventListener(Event.RESIZE, Cor.onResize);
    Cor.onResize();
  }
  static onResize(): void {
    const area = Gamepad.viewport ?? new Rectangle(0, 0, Cor.stage?.stageWidth, Cor.stage?.stageHeight);
    const { x, y, scale } = fitGame(area);
    Cor.gamepadScale = scale;
    Cor.sideMargin = Math.max(area.width / scale - GAME_WIDTH, 0) / 2;
    Cor.left = x;
    Cor.top = y;
  }
  /** Converts an x in the game to the x of the same point on the stage. */
  static toStageX(x: number): number {
    return x * Cor.gamepadScale + Cor.left;
  }
  /** Converts a y in the game to the y of the same point on the stage. */
  static toStageY(y: number): number {
    return y * Cor.gamepadScale + Cor.top;
  }
  /** Converts an x on the stage to the x of the same point in the game. */
  static toGameX(x: number): number {
    return (x - Cor.left) / Cor.gamepadScale;
  }
  /** Converts a y on the stage to the y of the same point in the game. */
  static toGameY(y: number): number {
    return (y - Cor.top) / Cor.gamepadScale;
  }
  // the public names of these functions
  static readonly corX = this.toStageX;
  static readonly corY = this.toStageY;
  static readonly corX_ = this.toGameX;
  static readonly corY_ = this.toGameY;
  static {
    define(this, 'Cor');
  }
}
