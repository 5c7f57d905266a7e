// Saves the game on the device as one record: settings, unlocked levels and three campaigns. Saving only replaces the
// members that have changed. So changes by another tab or another version of the game aren't lost.
import type { int } from '../../kernel/asc';
import { EARLY } from '../../kernel/storage';
import { isDamaged, markDamaged } from '../../playerglobal/extensions';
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
import { SAVE_NOTICE } from '../general/labels';
import { screen } from '../general/screen';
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

/** The record as it was last read or saved. Null until `loadRecord` has run. */
export let savedRecord: SavedRecord | null = null;
/** Changes that `open` doesn't find in the storage yet, for example because there was no room for them. */
let unsaved: Partial<SavedRecord> = {};

const recordIn = ({ data }: SharedObject): object | undefined => (data as { gameData?: object }).gameData;
/**
 * Reads the record from the device into `savedRecord`. Adds the changes in `unsaved`, which the device doesn't have
 * yet.
 */
function open(): SharedObject {
  const object = SharedObject.getLocal(Config.SONAME);
  const gameData = recordIn(object);
  const isNew = Object.values(Object(object.data)).every((value) => value == null);
  if (!isNew && !(isSavedRecord(gameData) && isUndamaged(gameData))) markDamaged(object);
  savedRecord = completeRecord({ ...gameData, ...unsaved });
  return object;
}
/** Reads `savedRecord` from the device again, because another tab may have changed it, and returns it. */
export function refreshRecord(): SavedRecord {
  open();
  return savedRecord!;
}
/** Called at the start, and again when the device has restored its record after the game has started without it. */
export function loadRecord(): void {
  const object = open();
  if (isDamaged(object)) showSaveProblem('A damaged game was set aside.');
  else if (!recordIn(object)) changeRecord({});
  mergeEarlyRecord();
}
/**
 * Merges what the player has saved before the device had restored its record. Of the two versions of each campaign,
 * keeps the one with the higher score. If the scores are equal, keeps the restored one.
 */
function mergeEarlyRecord(): void {
  const object = SharedObject.getLocal(Config.SONAME + EARLY);
  const gameData = recordIn(object);
  if (!gameData) return;
  const early = completeRecord({ ...gameData, ...unsaved });
  object.clear();
  unsaved = {};
  const restored = refreshRecord();
  const better = CAMPAIGNS.filter((key) => early[key].totalScore > restored[key].totalScore);
  changeRecord({
    levelsUnlocked: restored.levelsUnlocked.map((isUnlocked, i) => isUnlocked || early.levelsUnlocked[i] === true),
    ...Object.fromEntries(better.map((key) => [key, early[key]])),
  });
}

/** Changes the record without saving it, and returns its object. The next save includes the change. */
export function prepareChange(change: Partial<SavedRecord>): SharedObject {
  unsaved = { ...unsaved, ...change };
  return open();
}
/**
 * Changes the record and saves it. If saving fails, the player is told, and the next save includes the change.
 * `showsNotice`: the player is also told if saving succeeds.
 */
export function changeRecord(change: Partial<SavedRecord>, showsNotice = false): void {
  const object = prepareChange(change);
  object.data = { gameData: savedRecord };
  // this event tells whether the record will be there at the next start; `flush` only tells whether `open` will find it
  object.addEventListener(NetStatusEvent.NET_STATUS, ({ info }: NetStatusEvent) => {
    if (info?.level === 'error') showSaveProblem('Not saved: this device gives no room.');
    else if (showsNotice) screen.root?.gameSavedMessage?.gotoAndStop(SAVE_NOTICE.saved);
  });
  if (object.flush() === SharedObjectFlushStatus.FLUSHED) unsaved = {};
}
/** Unlocks a level. The next save includes this. */
export function unlockLevel(level: int): void {
  const levelsUnlocked = [...refreshRecord().levelsUnlocked];
  levelsUnlocked[level - 1] = true;
  prepareChange({ levelsUnlocked });
}
export const isLevelUnlocked = (level: int): boolean => savedRecord?.levelsUnlocked[level - 1] ?? false;

/** Shows the player a problem with the saved games. */
export function showSaveProblem(message: string): void {
  const notice = screen.root?.gameSavedMessage;
  if (!notice) return;
  notice.gotoAndStop(SAVE_NOTICE.unsaved);
  const reason = notice.unsaved?.reason;
  if (reason) reason.text = message;
}
