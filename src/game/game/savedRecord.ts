// What the device keeps of the game: one record, with switches, what is unlocked, and three campaigns. Its promise: a save changes what it
// is about, and the rest stays as the device has it, whatever another tab or another version of the game has written there.

import { logFailure } from '../../kernel/asc';
import { NetStatusEvent, SharedObject, SharedObjectFlushStatus } from '../../playerglobal/flash';
import { completeCampaign, isCampaign, type SlotRecord } from '../buildingDestructor/slotRecord';
import { type Check, completeList, isFlag, isList, isNumber, isObject, isRecord, isText, soundPart } from '../checks';
import { Config } from './Config';
import { screen } from './screen';

export interface SavedRecord {
  soundOn: boolean;
  musicOn: boolean;
  /** By the level's number - 1. */
  levelsUnlocked: readonly boolean[];
  awards: readonly boolean[];
  bestScore: number;
  gameState0: SlotRecord;
  gameState1: SlotRecord;
  gameState2: SlotRecord;
  /** What a portal was told, to tell it again. */
  kongAchievements?: readonly string[];
}
const AWARDS = 24;
// frames of the notice
const SAVED = 2;
const UNSAVED = 3;
const NO_ROOM = 'Not saved: this device gives no room.';

const CAMPAIGNS = ['gameState0', 'gameState1', 'gameState2'] as const;
const CHECKS = {
  soundOn: isFlag,
  musicOn: isFlag,
  levelsUnlocked: isList(isFlag),
  awards: isList(isFlag),
  bestScore: isNumber,
  kongAchievements: isList(isText),
} satisfies Record<Exclude<keyof SavedRecord, (typeof CAMPAIGNS)[number]>, Check>;
/** No version of the game leaves out a campaign. */
export const isSavedRecord = (value: unknown): value is Partial<SavedRecord> =>
  CAMPAIGNS.every((key) => isObject(Reflect.get(Object(value), key)));
const isUndamaged = (record: Partial<SavedRecord>): boolean =>
  isRecord(CHECKS)(record) && CAMPAIGNS.every((key) => isCampaign(record[key]));

const FIRST_LEVEL: readonly boolean[] = Array.from({ length: Config.NUMBEROFLEVELS }, (_, i) => i === 0);
const NO_AWARDS: readonly boolean[] = Array(AWARDS).fill(false);
/** What the record lacks, or has damaged, is as in a new one. */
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

export const saved = {
  /** Null until it is loaded. */
  record: null as SavedRecord | null,
  /** The campaign that is being played: 0 to 2. */
  selectedSlot: 0,
};
/** What the device hasn't taken yet. */
let unsaved: Partial<SavedRecord> = {};

/** Brings `saved.record` to what the device has now. */
function open(): SharedObject {
  const object = SharedObject.getLocal(Config.SONAME);
  const { gameData } = object.data as { gameData?: object };
  const isNew = Object.values(Object(object.data)).every((value) => value == null);
  if (!isNew && !(isSavedRecord(gameData) && isUndamaged(gameData))) object.__isDamaged = true; // something has to go
  saved.record = completeRecord({ ...gameData, ...unsaved });
  return object;
}
export function readRecord(): SavedRecord {
  open();
  return saved.record as SavedRecord;
}
export function loadRecord(): void {
  const object = open();
  if (object.__isDamaged) tell('A damaged game was set aside.');
  else if (!(object.data as { gameData?: object }).gameData) changeRecord({});
}

/** The device has it with the next save. */
export function prepareChange(change: Partial<SavedRecord>): void {
  unsaved = { ...unsaved, ...change };
}
/** A failure is told in any case; the next save takes the change along. */
export function changeRecord(change: Partial<SavedRecord>, isTold = false): void {
  prepareChange(change);
  try {
    const object = open();
    object.data = { gameData: saved.record };
    if (object.flush() !== SharedObjectFlushStatus.FLUSHED) {
      tell(NO_ROOM);
      return;
    }
    object.addEventListener(NetStatusEvent.NET_STATUS, onStatus); // a database may yet refuse
    unsaved = {};
    if (isTold) screen.root?.gameSavedMessage?.gotoAndStop(SAVED);
  } catch (e) {
    logFailure(e);
    tell(NO_ROOM);
  }
}
function onStatus({ info }: NetStatusEvent): void {
  if (info?.level === 'error') tell(NO_ROOM);
}
/** Something about the saved games that the player must know. */
export function tell(message: string): void {
  const notice = screen.root?.gameSavedMessage;
  if (!notice) return;
  notice.gotoAndStop(UNSAVED);
  const reason = notice.unsaved?.reason;
  if (reason) reason.text = message;
}
