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
} from '../general/checks';
import { ArmyUnit, isUnitRecord, soundUnit, type UnitRecord } from './ArmyUnit';

/** All members and lists of `T`, at any depth, can only be read. */
type DeepReadonly<T> = { readonly [K in keyof T]: DeepReadonly<T[K]> };
/**
 * A campaign in the form in which it is saved. `GameState` and `currentRecord` share its lists, so `GameState` never
 * changes a list, but replaces it by a new one.
 */
export type SlotRecord = DeepReadonly<{
  cash: number;
  /** The best score of each level, starting with level 1. */
  levelScores: number[];
  /** The best medal of each level. 0: not won, 1: bronze, 2: silver, 3: gold. */
  levelResults: int[];
  /** Shown in the list of saved campaigns, but ignored when a campaign is loaded. */
  totalScore: number;
  scoreChanged: boolean;
  stars: number;
  currentArmy: UnitRecord[];
  deadUnits: UnitRecord[];
  airStrikes: number;
  nepalmStrikes: number;
  medics: number;
  mechanics: number;
}>;
/** The length of `levelScores` and `levelResults`. The game has fewer levels, so there is room for new ones. */
const LEVEL_SLOTS = 58;
/** The gold medal in `levelResults`. */
export const GOLD = 3;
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

const NOT_WON: readonly number[] = Array(LEVEL_SLOTS).fill(0);
/** Returns the valid units of a damaged list, or null if there are none. */
function usableUnits(list: unknown): UnitRecord[] | null {
  const units = Array.isArray(list) ? list.filter(isObject).map(soundUnit) : [];
  return units.length ? (units as UnitRecord[]) : null;
}
/** Completes a saved campaign. Missing and damaged values are replaced by those of a new campaign. */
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
    currentArmy: part.currentArmy ?? usableUnits(record.currentArmy) ?? [new ArmyUnit(1).generateSaveData()],
    deadUnits: part.deadUnits ?? usableUnits(record.deadUnits) ?? [],
  };
}
export const newCampaign = (): SlotRecord => completeCampaign({});
