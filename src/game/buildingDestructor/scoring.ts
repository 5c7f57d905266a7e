// Counts the points, kills, deaths and stars of a level.
import type { int } from '../../kernel/asc';
import { screen } from '../game/screen';
import { SoundController } from '../sound/SoundController';
import { Battle, results } from './battleState';
import { announce, Message } from './hud';

export function scorePoints(points: number): void {
  results.levelScore += points;
  results.timeToUpdateHud = true;
}
/**
 * Counts a kill, for the level and for the unit `killer`, and increases the combo. Call this before computing the points
 * of the kill, because they depend on the combo.
 */
export function baddieKilled(killer = Battle.selectedUnit): void {
  results.combo++;
  if (results.combo > 1) {
    results.lastCombo = results.combo;
    screen.root?.comboMessage?.gotoAndPlay(2);
    SoundController.playSound('award');
  }
  results.levelBaddiesKilled++;
  results.timeToUpdateHud = true;
  const isClear = results.levelBaddiesKilled === results.levelBaddies;
  if (isClear && results.levelCivilianDeaths + results.civsEvacuated < results.levelCivilians)
    announce(Message.AREA_CLEAR);
  const unit = killer?.armyUnitStat;
  if (!unit) return;
  unit.kills++;
  unit.bestCombo = Math.max(unit.bestCombo, results.combo);
}
export function civilianDied(count: int): void {
  results.levelCivilianDeaths += count;
  results.timeToUpdateHud = true;
}
export function starCollected(): void {
  results.levelStars++;
  results.timeToUpdateHud = true;
  const unit = Battle.selectedUnit?.armyUnitStat;
  if (unit) unit.starsCollected++;
}
