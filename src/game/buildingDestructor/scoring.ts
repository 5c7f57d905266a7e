// Counts the points, kills, deaths and stars of a level.
import type { int } from '../../kernel/asc';
import { Controller } from '../game/Controller';
import { SoundController } from '../sound/SoundController';
import { Battle } from './battleState';
import { announce, Message } from './hud';

export function scorePoints(points: number): void {
  Battle.levelScore += points;
  Battle.timeToUpdateHud = true;
}
/**
 * Counts a kill, for the level and for the unit `killer`, and increases the combo. Call this before computing the points
 * of the kill, because they depend on the combo.
 */
export function baddieKilled(killer = Battle.selectedUnit): void {
  Battle.combo++;
  if (Battle.combo > 1) {
    Battle.lastCombo = Battle.combo;
    Controller.root?.comboMessage?.gotoAndPlay(2);
    SoundController.playSound('award');
  }
  Battle.levelBaddiesKilled++;
  Battle.timeToUpdateHud = true;
  const isClear = Battle.levelBaddiesKilled === Battle.levelBaddies;
  if (isClear && Battle.levelCivilianDeaths + Battle.civsEvacuated < Battle.levelCivilians)
    announce(Message.AREA_CLEAR);
  const unit = killer?.armyUnitStat;
  if (!unit) return;
  unit.kills++;
  unit.bestCombo = Math.max(unit.bestCombo, Battle.combo);
}
export function civilianDied(count: int): void {
  Battle.levelCivilianDeaths += count;
  Battle.timeToUpdateHud = true;
}
export function starCollected(): void {
  Battle.levelStars++;
  Battle.timeToUpdateHud = true;
  const unit = Battle.selectedUnit?.armyUnitStat;
  if (unit) unit.starsCollected++;
}
