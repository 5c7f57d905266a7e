// The three campaigns of the device. One of them is being played: `GameState` holds it, and only some moments write it.
import type { int } from '../../kernel/asc';
import { GameState } from '../buildingDestructor/GameState';
import { newCampaign, type SlotRecord } from '../buildingDestructor/slotRecord';
import { changeRecord, readRecord, saved } from './savedRecord';

const keyOf = (slot: int) => `gameState${slot}` as 'gameState0' | 'gameState1' | 'gameState2';

/** As it was saved last. */
export const campaignIn = (slot: int): SlotRecord => readRecord()[keyOf(slot)];
function write(slot: int, campaign: SlotRecord, isTold = false): void {
  changeRecord((record) => Object.assign(record, { [keyOf(slot)]: campaign }), { isTold });
}

export function playSlot(slot: int): void {
  saved.selectedSlot = slot;
  GameState.regenerateGameState(campaignIn(slot));
}
/** Writes the campaign that is being played. */
export function saveCampaign(isTold = true): void {
  write(saved.selectedSlot, GameState.generateSaveData(), isTold);
}
/** Starts a campaign anew. What is played in another slot goes on. */
export function resetSlot(slot: int): void {
  write(slot, newCampaign());
  if (slot === saved.selectedSlot) playSlot(slot);
}
