import { define } from '../kernel/asc';
import { type DisplayObject, type Event, Sprite, type Stage, StageAlign, StageScaleMode } from '../playerglobal/flash';
import { getMeta } from '../start/embeds';
import { GameAreaEvent, reportGameArea } from '../start/gameArea';
import { fitGame, GAME_HEIGHT, GAME_WIDTH } from './fitGame';
import { defineSymbols } from './symbols/symbols';

const GAME_FILM = '{Torvane4Skarnhold}/assets/Skarnhold_final.swf';

/** The application: it shows the game's film and keeps it fitted into its area of the stage. */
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
    const stage = this.stage as Stage; // a stage makes it as its own child
    stage.scaleMode = StageScaleMode.NO_SCALE;
    stage.align = StageAlign.TOP_LEFT;
    this.game = this.addChild(new this.Game());
    this.Init();
  }
  Init(): void {
    const stage = this.stage as Stage;
    stage.addEventListener(GameAreaEvent.VIEWPORT, this.onResize); // first: the area is reported at once
    reportGameArea(stage);
  }
  onResize(event: Event): void {
    const { x, y, scale } = fitGame((event as GameAreaEvent).data);
    this.x = x;
    this.y = y;
    this.scaleX = scale;
    this.scaleY = scale;
  }
  static {
    define(this, 'Torvane4Skarnhold', { defaults: { baseWidth: GAME_WIDTH, baseHeight: GAME_HEIGHT, game: null } });
  }
}
