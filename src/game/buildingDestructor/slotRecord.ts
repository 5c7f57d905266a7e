import type { int } from '../../kernel/asc';
import { type Check, isAmount, isFlag, isList, isNumber, isObject, isWhole, soundPart } from '../checks';
import { ArmyUnit, type UnitRecord } from './ArmyUnit';

/** A campaign as saved games hold it. */
export interface SlotRecord {
  readonly cash: number;
  readonly levelScores: readonly number[];
  readonly levelResults: readonly int[];
  /** Shown where a campaign is chosen; reading works it out anew. */
  readonly totalScore: number;
  readonly scoreChanged: boolean;
  readonly stars: number;
  readonly currentArmy: readonly UnitRecord[];
  readonly deadUnits: readonly UnitRecord[];
  readonly airStrikes: number;
  readonly nepalmStrikes: number;
  readonly medics: number;
  readonly mechanics: number;
}
/** Saved games have room for more levels than there are. */
const LEVELS = 58;
export const GOLD = 3;
export const LARGEST_ARMY = 12;
export const START_CASH = 1000;

const CHECKS = {
  cash: isAmount,
  levelScores: isList(isNumber),
  levelResults: isList(isWhole(0, GOLD)),
  totalScore: isNumber,
  scoreChanged: isFlag,
  stars: isAmount,
  currentArmy: isList(isObject),
  deadUnits: isList(isObject),
  airStrikes: isAmount,
  nepalmStrikes: isAmount,
  medics: isAmount,
  mechanics: isAmount,
} satisfies Record<keyof SlotRecord, Check>;

export function newCampaign(): SlotRecord {
  const unit = new ArmyUnit();
  unit.initArmyUnit(1);
  return {
    cash: START_CASH,
    levelScores: Array(LEVELS).fill(0),
    levelResults: Array(LEVELS).fill(0),
    totalScore: 0,
    scoreChanged: false,
    stars: 0,
    currentArmy: [unit.generateSaveData()],
    deadUnits: [],
    airStrikes: 0,
    nepalmStrikes: 0,
    medics: 0,
    mechanics: 0,
  };
}
/** What the record lacks, or has damaged, is as in a new campaign. */
export function completeCampaign(record: Partial<SlotRecord>): SlotRecord {
  const fresh = newCampaign();
  const part = soundPart(record, CHECKS);
  return {
    ...fresh,
    ...part,
    levelScores: Object.assign(fresh.levelScores, part.levelScores),
    levelResults: Object.assign(fresh.levelResults, part.levelResults),
  };
}
