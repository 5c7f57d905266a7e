// What the end of a mission changes in the campaign: the rewards of a victory, and the army after a defeat.
import type { int } from '../../kernel/asc';
import { Config } from '../general/Config';
import { perBattle } from '../general/perBattle';
import { report } from '../general/report';
import type { ArmyUnit } from './ArmyUnit';
import { saveCampaign } from './campaigns';
import { GameState } from './GameState';
import { unlockLevel } from './savedRecord';
import { GOLD } from './slotRecord';
import { submitStatistic } from './statistics';

/** What the player has achieved in a mission. */
interface Achievements {
  readonly levelScore: number;
  readonly levelStars: int;
  readonly levelBaddiesKilled: int;
  readonly levelCivilians: int;
  readonly levelCivilianDeaths: int;
}
/** What the player has earned by a victory. */
interface Rewards {
  /** From 1 (bronze) to `GOLD`. */
  readonly medal: int;
  readonly medalCash: int;
  readonly gemCash: int;
  /** The points of this mission, with all bonuses. */
  readonly score: number;
  /** The number of points by which the total score of the campaign has grown. */
  readonly gain: number;
  readonly hasSavedAll: boolean;
  /** The units that have died, except for those that have blown themselves up. */
  readonly fallen: readonly ArmyUnit[];
}
const state = perBattle(() => ({ rewards: null as Rewards | null }));
/** The rewards of the running battle. Null until it has ended with a victory. */
export const missionEnd: Readonly<typeof state> = state;

/** The money for each medal. The index is the medal. */
const MEDAL_CASH = [0, 0, 500, 1000];

/**
 * Called once when a mission is won. Pays the rewards, unlocks the next level and saves the campaign. `units`: those
 * that took part.
 */
export function finishMission(level: int, achieved: Achievements, units: readonly ArmyUnit[]): void {
  const { levelStars, levelCivilians } = achieved;
  const totalBefore = GameState.getTotalScore();
  const fallen = units.filter(({ isAlive, type }) => !isAlive && type.ammo.attack !== 'selfDestruct');
  const hasLostNobody = fallen.length === 0;
  const hasSavedAll = levelCivilians === 0 || achieved.levelCivilianDeaths === 0;
  const medal = GOLD - Number(!hasLostNobody) - Number(!hasSavedAll);
  const medalCash = MEDAL_CASH[medal]!;
  const gemCash = levelStars * GameState.GEMCASHVALUE;
  let score = achieved.levelScore + GameState.ALLVIPSSAVEDBONUS;
  if (levelCivilians > 0 && hasSavedAll) score += GameState.NOCIVDEATHSBONUS;
  if (hasLostNobody) score += GameState.ALLSTARSBONUS;

  GameState.earn(gemCash + medalCash);
  GameState.keepBest(level, score, medal);
  if (level < Config.NUMBEROFLEVELS) unlockLevel(level + 1);
  saveCampaign();
  submitStatistic('levelscompleted', GameState.getLevelsCompletedCount());
  submitStatistic('totalgems', levelStars);
  submitStatistic('totalkills', achieved.levelBaddiesKilled);
  report(`Completed level ${level}`);
  const gain = GameState.getTotalScore() - totalBefore;
  state.rewards = { medal, medalCash, gemCash, score, gain, hasSavedAll, fallen };
}

/** Called when a mission is lost. The fallen units come back to life, all others are healed, and nothing is saved. */
export function loseMission(level: int): void {
  GameState.restoreAllUnitsHealth();
  GameState.validateArmy();
  report(`Died on level ${level}`);
}
