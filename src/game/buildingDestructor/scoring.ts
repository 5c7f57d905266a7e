// Counts the points, kills, deaths and stars of a level.
import { screen } from '../game/screen';
import { SoundController } from '../sound/SoundController';
import { Battle, results } from './battleState';
import type { ObjectType } from './FragileBlockConfig';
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
    screen.battle?.comboMessage.gotoAndPlay(2);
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
/** Counts the death of civilians or of a hostage. */
export function personDied({ class: kind, people }: ObjectType): void {
  if (kind === 'hostage') results.levelVIPsKills++;
  else results.levelCivilianDeaths += people;
  results.timeToUpdateHud = true;
}
export function starCollected(): void {
  results.levelStars++;
  results.timeToUpdateHud = true;
  const unit = Battle.selectedUnit?.armyUnitStat;
  if (unit) unit.starsCollected++;
}
