// Saves the game on the device as one record: settings, unlocked levels and three campaigns. Saving only replaces the
// members that have changed. So changes by another tab or another version of the game aren't lost.
import type { int } from '../../kernel/asc';
import { isDamaged, loadReplaced, markDamaged } from '../../playerglobal/extensions';
import { NetStatusEvent, SharedObject, SharedObjectFlushStatus } from '../../playerglobal/flash';
import { Config } from '../general/Config';
import {
  type Check,
  completeList,
  isFlag,
  isList,
  isNumber,
  isObject,
  isRecord,
  isText,
  soundPart,
} from '../general/checks';
import { completeCampaign, isCampaign, type SlotRecord } from './slotRecord';

export interface SavedRecord {
  soundOn: boolean;
  musicOn: boolean;
  /** The index is the level's number - 1. */
  levelsUnlocked: readonly boolean[];
  awards: readonly boolean[];
  bestScore: number;
  gameState0: SlotRecord;
  gameState1: SlotRecord;
  gameState2: SlotRecord;
  /**
   * Names of the achievements that were reported to a games portal. The portal doesn't confirm reports, so each session
   * repeats them.
   */
  kongAchievements?: readonly string[];
}
const AWARDS = 24;

const CAMPAIGNS = ['gameState0', 'gameState1', 'gameState2'] as const;
const CHECKS = {
  soundOn: isFlag,
  musicOn: isFlag,
  levelsUnlocked: isList(isFlag),
  awards: isList(isFlag),
  bestScore: isNumber,
  kongAchievements: isList(isText),
} satisfies Record<Exclude<keyof SavedRecord, (typeof CAMPAIGNS)[number]>, Check>;
/** Returns true if the value looks like a saved game. All versions of the game save three campaigns. */
export const isSavedRecord = (value: unknown): value is Partial<SavedRecord> =>
  CAMPAIGNS.every((key) => isObject(Reflect.get(Object(value), key)));
const isUndamaged = (record: Partial<SavedRecord>): boolean =>
  isRecord(CHECKS)(record) && CAMPAIGNS.every((key) => isCampaign(record[key]));

const FIRST_LEVEL: readonly boolean[] = Array.from({ length: Config.NUMBEROFLEVELS }, (_, i) => i === 0);
const NO_AWARDS: readonly boolean[] = Array(AWARDS).fill(false);
/** Fills in missing members, and replaces damaged ones, with those of a new game. */
function completeRecord(record: Partial<SavedRecord>): SavedRecord {
  const campaign = (value: unknown): SlotRecord => completeCampaign(isObject(value) ? (value as SlotRecord) : {});
  return {
    soundOn: true,
    musicOn: true,
    bestScore: 0,
    ...soundPart(record, CHECKS),
    levelsUnlocked: completeList(record.levelsUnlocked, FIRST_LEVEL, isFlag),
    awards: completeList(record.awards, NO_AWARDS, isFlag),
    gameState0: campaign(record.gameState0),
    gameState1: campaign(record.gameState1),
    gameState2: campaign(record.gameState2),
  };
}

/**
 * The record with which the game continues: the one on the device, as it was last read, with the changes in `unsaved`.
 * Null until `loadRecord` has run.
 */
export let currentRecord: SavedRecord | null = null;
/** Changes that the record on the device doesn't include yet, for example because there was no room for them. */
let unsaved: Partial<SavedRecord> = {};

const recordIn = ({ data }: SharedObject): object | undefined => (data as { gameData?: object }).gameData;
/** Tells the player about a problem with the saved games or, if `problem` is null, that the game was saved. */
let tellPlayer = (_problem: string | null): void => {};
/** Sets the function that tells the player whether saving succeeds. Call it before `loadRecord`. */
export function reportSavesTo(listener: typeof tellPlayer): void {
  tellPlayer = listener;
}

/** Reads the record on the device. If it is damaged, the next save copies it to another key. */
function readStored(): SharedObject {
  const stored = SharedObject.getLocal(Config.SONAME);
  const gameData = recordIn(stored);
  const isNew = Object.values(Object(stored.data)).every((value) => value == null);
  if (!isNew && !(isSavedRecord(gameData) && isUndamaged(gameData))) markDamaged(stored);
  return stored;
}
/** Updates `currentRecord`, because another tab may have changed the record on the device, and returns it. */
export function refreshRecord(stored = readStored()): SavedRecord {
  currentRecord = completeRecord({ ...recordIn(stored), ...unsaved });
  return currentRecord;
}
/** Called at the start, and again when the device has restored its record after the game has started without it. */
export function loadRecord(): void {
  const stored = readStored();
  refreshRecord(stored);
  if (isDamaged(stored)) tellPlayer('A damaged game was set aside.');
  else if (!recordIn(stored)) saveChange({});
  mergeEarlyRecord(loadReplaced(stored));
}
/**
 * Merges what the player has saved before the device had restored its record. Of the two versions of each campaign,
 * keeps the one with the higher score. If the scores are equal, keeps the restored one.
 */
function mergeEarlyRecord(replaced: SharedObject): void {
  const gameData = recordIn(replaced);
  if (!gameData) return;
  const early = completeRecord({ ...gameData, ...unsaved });
  replaced.clear();
  unsaved = {};
  const restored = refreshRecord();
  const better = CAMPAIGNS.filter((key) => early[key].totalScore > restored[key].totalScore);
  saveChange({
    levelsUnlocked: restored.levelsUnlocked.map((isUnlocked, i) => isUnlocked || early.levelsUnlocked[i] === true),
    ...Object.fromEntries(better.map((key) => [key, early[key]])),
  });
}

/** Changes `currentRecord`, but not yet the record on the device. The next save includes the change. */
export function changeWithoutSaving(change: Partial<SavedRecord>): void {
  unsaved = { ...unsaved, ...change };
  refreshRecord();
}
/**
 * Changes `currentRecord` and saves it. If saving fails, the player is told, and the next save includes the change.
 * `showsNotice`: the player is also told if saving succeeds.
 */
export function saveChange(change: Partial<SavedRecord>, showsNotice = false): void {
  unsaved = { ...unsaved, ...change };
  const stored = readStored();
  stored.data = { gameData: refreshRecord(stored) };
  // this event tells whether the record will be there at the next start; `flush` only tells whether it can be read now
  stored.addEventListener(NetStatusEvent.NET_STATUS, ({ info }: NetStatusEvent) => {
    if (info?.level === 'error') tellPlayer('Not saved: this device gives no room.');
    else if (showsNotice) tellPlayer(null);
  });
  if (stored.flush() === SharedObjectFlushStatus.FLUSHED) unsaved = {};
}
/** Unlocks a level. The next save includes this. */
export function unlockLevel(level: int): void {
  const levelsUnlocked = [...refreshRecord().levelsUnlocked];
  levelsUnlocked[level - 1] = true;
  changeWithoutSaving({ levelsUnlocked });
}
export const isLevelUnlocked = (level: int): boolean => currentRecord?.levelsUnlocked[level - 1] ?? false;
