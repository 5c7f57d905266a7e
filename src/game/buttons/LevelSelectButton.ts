import { define, type int, int as toInt } from '../../kernel/asc';
import type { MovieClip, TextField } from '../../playerglobal/flash';
import { GameState } from '../buildingDestructor/GameState';
import { LevelData } from '../buildingDestructor/LevelData';
import { Controller } from '../game/Controller';
import { SimpleButton } from './SimpleButton';

/** "l1", "l2" … lead to their levels, with the medals that were won there. An arrow calls to the first that has none. */
export class LevelSelectButton extends SimpleButton {
  declare medal: MovieClip;
  declare levelName: TextField;
  declare level: int;
  /** In place of what other buttons do: the whole picture takes the pointer, and only if the level is open. */
  override init(): void {
    this.level = toInt(this.name?.slice(1));
    this.levelName.text = String(this.level);
    const result = GameState.levelResults[this.level - 1] ?? 0;
    this.medal.gotoAndStop(result + 1);
    this.medal.visible = result > 0 || GameState.__nextLevel === this.level;
    if (Controller.isLevelUnlocked(this.level)) this.__listenOn(this);
    else this.gotoAndStop('locked');
  }
  /** The level's name in place of its number. */
  updateLevelText(): void {
    this.levelName.text = LevelData.LEVELNAMES[this.level - 1] ?? '';
  }
  override buttonAction(): void {
    Controller.selectLevel(this.level);
  }
  static {
    define(this, 'com.brindlewick.buttons::LevelSelectButton', { defaults: { level: 1 } });
  }
}
