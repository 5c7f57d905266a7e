// Counts the points, kills, deaths and stars of a level.

import { GameState } from '../campaign/GameState';
import { screen } from '../general/screen';
import { SoundController } from '../sound/SoundController';
import type { ObjectType } from '../tables/FragileBlockConfig';
import { Battle, results } from './battleState';
import { addPointsFloater } from './effects';
import type { FragileBlock } from './FragileBlock';
import { announce, Message } from './hud';

export function scorePoints(points: number): void {
  results.levelScore += points;
  results.timeToUpdateHud = true;
}
/**
 * Counts the death of an enemy. The level can't be won before all enemies have been counted that were there at its
 * beginning. Enemies from nests don't count: instead, their nest can release another one, unless they have left the map.
 */
export function countDeath(enemy: FragileBlock, cause: 'killed' | 'blewItselfUp' | 'leftMap'): void {
  const { spawnedFrom } = enemy;
  if (spawnedFrom) {
    if (cause !== 'leftMap' && spawnedFrom.__isAlive && spawnedFrom.nest) spawnedFrom.nest.left++;
    return;
  }
  results.levelBaddiesKilled++;
  results.timeToUpdateHud = true;
  if (cause !== 'killed') return;
  baddieKilled(enemy.__killer ?? Battle.selectedUnit);
  const points = GameState.BADDIESCORE * enemy.type.health * results.combo;
  scorePoints(points);
  addPointsFloater(enemy.x, enemy.y, points);
  enemy.__releaseGems();
}
/** Increases the combo, and credits the kill of an enemy to the unit `killer`. */
export function baddieKilled(killer = Battle.selectedUnit): void {
  results.combo++;
  if (results.combo > 1) {
    results.lastCombo = results.combo;
    screen.battleScreen.comboMessage.gotoAndPlay(2);
    SoundController.playSound('award');
  }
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
