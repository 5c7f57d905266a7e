import type { int } from '../../kernel/asc';
import {
  type Check,
  completeList,
  isAmount,
  isFlag,
  isList,
  isNumber,
  isObject,
  isRecord,
  isWhole,
  soundPart,
} from '../checks';
import { ArmyUnit, isUnitRecord, soundUnit, type UnitRecord } from './ArmyUnit';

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

const isResult = isWhole(0, GOLD);
const CHECKS = {
  cash: isAmount,
  levelScores: isList(isNumber),
  levelResults: isList(isResult),
  totalScore: isNumber,
  scoreChanged: isFlag,
  stars: isAmount,
  currentArmy: isList(isUnitRecord),
  deadUnits: isList(isUnitRecord),
  airStrikes: isAmount,
  nepalmStrikes: isAmount,
  medics: isAmount,
  mechanics: isAmount,
} satisfies Record<keyof SlotRecord, Check>;
export const isCampaign = isRecord(CHECKS);

const NOT_WON: readonly number[] = Array(LEVELS).fill(0);
function newArmy(): UnitRecord[] {
  const unit = new ArmyUnit();
  unit.initArmyUnit(1);
  return [unit.generateSaveData()];
}
/** Of a list with damage, what is no unit is left out. Null: nobody is left. */
function soundUnits(list: unknown): UnitRecord[] | null {
  const units = Array.isArray(list) ? list.filter(isObject).map(soundUnit) : [];
  return units.length ? (units as UnitRecord[]) : null;
}
/** What the record lacks, or has damaged, is as in a new campaign. */
export function completeCampaign(record: Partial<SlotRecord>): SlotRecord {
  const part = soundPart(record, CHECKS);
  return {
    cash: START_CASH,
    totalScore: 0,
    scoreChanged: false,
    stars: 0,
    airStrikes: 0,
    nepalmStrikes: 0,
    medics: 0,
    mechanics: 0,
    ...part,
    levelScores: completeList(record.levelScores, NOT_WON, isNumber),
    levelResults: completeList(record.levelResults, NOT_WON, isResult),
    currentArmy: part.currentArmy ?? soundUnits(record.currentArmy) ?? newArmy(),
    deadUnits: part.deadUnits ?? soundUnits(record.deadUnits) ?? [],
  };
}
export const newCampaign = (): SlotRecord => completeCampaign({});
