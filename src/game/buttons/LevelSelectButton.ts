import type { Pages } from 'film-clips';
import { define, type int, int as toInt } from '../../kernel/asc';
import type { TextField } from '../../playerglobal/flash';
import { GameState } from '../campaign/GameState';
import { isLevelUnlocked } from '../campaign/savedRecord';
import { Controller } from '../game/Controller';
import { LevelData } from '../tables/LevelData';
import { SimpleButton } from './SimpleButton';

/**
 * Opens a level. Its number is part of the button's name ("l1", "l2" …). Shows the medal that was won there, or an
 * arrow if it is the next level to play.
 */
export class LevelSelectButton extends SimpleButton {
  declare medal: Pages['levelSelectButton_alien']['up']['medal'];
  /** Its type begins with `TextField`, because the generated class record would otherwise list it as a clip. */
  declare levelName: TextField & Pages['levelSelectButton_alien']['up']['levelName'];
  declare level: int;
  /** Replaces the base method: here the whole picture can be clicked, and only if the level is unlocked. */
  override init(): void {
    this.level = toInt(this.name?.slice(1));
    this.levelName.text = String(this.level);
    const result = GameState.campaign.levelResults[this.level - 1] ?? 0;
    this.medal.gotoAndStop(result + 1);
    this.medal.visible = result > 0 || GameState.nextLevel === this.level;
    if (isLevelUnlocked(this.level)) this.__listenOn(this);
    else this.gotoAndStop('locked');
  }
  /** Shows the level's name in place of its number. Nothing calls this at present. */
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
