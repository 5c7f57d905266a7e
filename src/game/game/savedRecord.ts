// What the device keeps of the game: one record, with switches, what is unlocked, and three campaigns. Its promise: a save changes what it
// is about, and the rest stays as the device has it, whatever another tab or another version of the game has written there. What is damaged
// starts anew, and the whole entry is kept beside the new one.

import { logFailure } from '../../kernel/asc';
import { NetStatusEvent, SharedObject, SharedObjectFlushStatus } from '../../playerglobal/flash';
import { completeCampaign, isSlotRecord, newCampaign, type SlotRecord } from '../buildingDestructor/slotRecord';
import { type Check, isFlag, isList, isNumber, isRecord, isText } from '../checks';
import { Config } from './Config';
import { screen } from './screen';

export interface SavedRecord {
  soundOn: boolean;
  musicOn: boolean;
  /** By the level's number - 1. */
  levelsUnlocked: boolean[];
  awards: boolean[];
  bestScore: number;
  gameState0: SlotRecord;
  gameState1: SlotRecord;
  gameState2: SlotRecord;
  /** What a portal was told, to tell it again. */
  kongAchievements?: string[];
}
const AWARDS = 24;
// frames of the notice
const SAVED = 2;
const UNSAVED = 3;
const NO_ROOM = 'Not saved: this device gives no room.';

const CHECKS: Readonly<Record<string, Check>> = {
  soundOn: isFlag,
  musicOn: isFlag,
  levelsUnlocked: isList(isFlag),
  awards: isList(isFlag),
  bestScore: isNumber,
  gameState0: isSlotRecord,
  gameState1: isSlotRecord,
  gameState2: isSlotRecord,
  kongAchievements: isList(isText),
} satisfies Record<keyof SavedRecord, Check>;
const CAMPAIGNS = ['gameState0', 'gameState1', 'gameState2'] as const;
/** No version of the game leaves out the campaigns. */
export const isSavedRecord: Check = (value) =>
  isRecord(CHECKS)(value) && CAMPAIGNS.every((key) => key in Object(value));

const newRecord = (): SavedRecord => ({
  soundOn: true,
  musicOn: true,
  levelsUnlocked: Array.from({ length: Config.NUMBEROFLEVELS }, (_, i) => i === 0),
  awards: Array(AWARDS).fill(false),
  bestScore: 0,
  gameState0: newCampaign(),
  gameState1: newCampaign(),
  gameState2: newCampaign(),
});
/** What is absent or damaged is as in a new record. What only a newer game knows of stays. */
export function completeRecord(stored: object): SavedRecord {
  const sound = Object.entries(stored).filter(([key, value]) => CHECKS[key]?.(value) ?? true);
  const fresh = newRecord();
  const record = { ...fresh, ...Object.fromEntries(sound) } as SavedRecord;
  record.levelsUnlocked = Object.assign(fresh.levelsUnlocked, record.levelsUnlocked);
  for (const key of CAMPAIGNS) record[key] = completeCampaign(record[key]);
  return record;
}

export const saved = {
  /** Null until it is loaded. */
  record: null as SavedRecord | null,
  /** The campaign that is being played: 0 to 2. */
  selectedSlot: 0,
};
type Change = (record: SavedRecord) => void;
/** Those that the device hasn't taken yet. */
let changes: Change[] = [];

/** Brings `saved.record` to what the device has now. */
function open(): SharedObject {
  const object = SharedObject.getLocal(Config.SONAME);
  const { gameData } = object.data as { gameData?: unknown };
  if (object.__entry && !isSavedRecord(gameData)) object.__isToKeep = true;
  saved.record = completeRecord(typeof gameData === 'object' && gameData ? gameData : {});
  for (const change of changes) change(saved.record);
  return object;
}
export function readRecord(): SavedRecord {
  open();
  return saved.record as SavedRecord;
}
export function loadRecord(): void {
  const object = open();
  if (object.__isToKeep) tell('A damaged game was set aside.');
  else if (!object.__entry) changeRecord(() => {});
}

/** A failure is told in any case; the next change takes this one along. */
export function changeRecord(change: Change, { isTold = false, keepsOld = false } = {}): void {
  changes.push(change);
  try {
    const object = open();
    if (keepsOld) object.__isToKeep = true;
    object.data = { gameData: saved.record };
    if (object.flush() !== SharedObjectFlushStatus.FLUSHED) {
      tell(NO_ROOM);
      return;
    }
    object.addEventListener(NetStatusEvent.NET_STATUS, onStatus); // a database may yet refuse
    changes = [];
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
