// The three campaigns of the device. One of them is being played: `GameState` holds it, and only some moments write it.
import type { int } from '../../kernel/asc';
import { GameState } from '../buildingDestructor/GameState';
import { newCampaign, type SlotRecord } from '../buildingDestructor/slotRecord';
import { Config } from './Config';
import { changeRecord, readRecord, saved, tell } from './savedRecord';
import { screen } from './screen';

const keyOf = (slot: int) => `gameState${slot}` as 'gameState0' | 'gameState1' | 'gameState2';

/** As it was saved last. */
export const campaignIn = (slot: int): SlotRecord => readRecord()[keyOf(slot)];

export function playSlot(slot: int): void {
  saved.selectedSlot = slot;
  GameState.regenerateGameState(campaignIn(slot));
}
/** Writes the campaign that is being played. */
export function saveCampaign(isTold = true): void {
  changeRecord({ [keyOf(saved.selectedSlot)]: GameState.generateSaveData() }, isTold);
}
/** Starts a campaign anew. What is played in another slot goes on. */
export function resetSlot(slot: int): void {
  changeRecord({ [keyOf(slot)]: newCampaign() });
  if (slot === saved.selectedSlot) playSlot(slot);
}

/** The later save holds. So who plays on here would undo what another tab has saved, unless the story is chosen anew. */
export function heedOtherTabs(): void {
  const stored = (): string => JSON.stringify(saved.record?.[keyOf(saved.selectedSlot)]);
  addEventListener('storage', ({ key }) => {
    if (!key?.endsWith(Config.SONAME)) return;
    const known = stored();
    readRecord();
    if (stored() !== known && screen.root?.currentLabel !== 'menu') tell('Another tab has a later save of this story.');
  });
}
