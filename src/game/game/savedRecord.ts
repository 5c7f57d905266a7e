// What the device keeps of the game: one record, with switches, what is unlocked, and three campaigns.

import { logFailure } from '../../kernel/asc';
import { NetStatusEvent, SharedObject, SharedObjectFlushStatus } from '../../playerglobal/flash';
import { isSlotRecord, newCampaign, type SlotRecord } from '../buildingDestructor/slotRecord';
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

const CHECKS: Readonly<Record<keyof SavedRecord, Check>> = {
  soundOn: isFlag,
  musicOn: isFlag,
  levelsUnlocked: isList(isFlag, Config.NUMBEROFLEVELS),
  awards: isList(isFlag, AWARDS),
  bestScore: isNumber,
  gameState0: isSlotRecord,
  gameState1: isSlotRecord,
  gameState2: isSlotRecord,
  kongAchievements: (value) => value === undefined || isList(isText)(value),
};
export const isSavedRecord = isRecord(CHECKS);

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

export const saved = {
  /** Null until it is loaded. */
  record: null as SavedRecord | null,
  /** The campaign that is being played: 0 to 2. */
  selectedSlot: 0,
  /** The entry whose contents are of no use: its next write keeps them apart. */
  damaged: null as SharedObject | null,
};

/** What is damaged starts anew, the rest is as it was; the whole entry is kept apart. */
export function loadRecord(): void {
  const object = SharedObject.getLocal(Config.SONAME);
  const stored = (object.data as { gameData?: object | null }).gameData ?? null;
  const record = newRecord();
  if (stored)
    for (const [key, isIntact] of Object.entries(CHECKS))
      if (key in stored && isIntact(Reflect.get(stored, key))) Reflect.set(record, key, Reflect.get(stored, key));
  saved.record = record;
  if (stored && !isSavedRecord(stored)) object.__isDamaged = true;
  if (object.__isDamaged) {
    saved.damaged = object;
    tell('A damaged game was set aside.');
  } else if (!stored) writeRecord();
}

/** Writes the switches, what is unlocked, and the campaigns as they were last saved. A failure is told in any case. */
export function writeRecord(isTold = false): void {
  try {
    const object = saved.damaged ?? SharedObject.getLocal(Config.SONAME);
    object.data = { gameData: saved.record };
    object.addEventListener(NetStatusEvent.NET_STATUS, onStatus);
    if (object.flush() !== SharedObjectFlushStatus.FLUSHED) return;
    saved.damaged = null;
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
