// The three saved campaigns. `GameState` contains the one that is being played, and `saveCampaign` saves it.
import type { int } from '../../kernel/asc';
import { listenToOtherTabs } from '../../playerglobal/extensions';
import { SharedObject } from '../../playerglobal/flash';
import { Config } from '../general/Config';
import { GameState } from './GameState';
import { currentRecord, loadRecord, refreshRecord, saveChange } from './savedRecord';
import { newCampaign, type SlotRecord } from './slotRecord';

/** Number of the campaign that is being played, from 0 to 2. */
let selected: int = 0;
const keyOf = (slot: int) => `gameState${slot}` as 'gameState0' | 'gameState1' | 'gameState2';

/** Returns a campaign as it was last saved. */
export const campaignIn = (slot: int): SlotRecord => refreshRecord()[keyOf(slot)];

/** Loads a campaign as it was last saved. Without a number, loads the one that is being played again. */
export function playSlot(slot = selected): void {
  selected = slot;
  GameState.regenerateGameState(campaignIn(slot));
}
/** Saves the campaign that is being played, and tells the player. */
export function saveCampaign(): void {
  saveChange({ [keyOf(selected)]: GameState.generateSaveData() }, true);
}
/** Resets a campaign. If it is the one being played, `GameState` is reset, too. */
export function resetSlot(slot: int): void {
  saveChange({ [keyOf(slot)]: newCampaign() });
  if (slot === selected) playSlot();
}

/** Returns the campaign that is being played as it was last read or saved, for comparisons. */
const lastSaved = (): string => JSON.stringify(currentRecord?.[keyOf(selected)]);
/**
 * Called when the device has restored saved games after the game has started without them. Returns true if the campaign
 * that is being played was replaced by a restored one.
 */
export function takeRestored(): boolean {
  const known = lastSaved();
  loadRecord();
  if (lastSaved() === known) return false;
  playSlot();
  return true;
}
/** Calls `warn` each time that another tab has saved the campaign that is being played here. */
export function warnOfOtherTabs(warn: () => void): void {
  listenToOtherTabs(SharedObject.getLocal(Config.SONAME), () => {
    const known = lastSaved();
    refreshRecord();
    if (lastSaved() !== known) warn();
  });
}
