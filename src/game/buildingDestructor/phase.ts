import { Battle } from '../battlefield/battleState';
import { Options } from '../game/Options';
import { START } from '../general/labels';
import { perBattle } from '../general/perBattle';
import { screen } from '../general/screen';
import { GamePanel } from '../panels/GamePanel';

type Phase =
  | 'building' // the level is being built, even while a panel is open
  | 'covered' // the battle is paused, because a panel or the options are open or the player leaves
  | 'confirming' // the battle is paused until the player has confirmed or cancelled an air strike
  | 'starting' // the battle is running, but the player can't command units yet
  | 'running';

const state = perBattle(() => ({
  /** True until the level has been built. */
  generatingLevel: true,
  /** Number of frames until the player can command units. Infinite until the player presses the start button. */
  framesToStart: Number.POSITIVE_INFINITY,
  /** True while the player is asked to confirm an air strike. The battle is paused meanwhile. */
  confirmingAirStrike: false,
}));
/** What `currentPhase` depends on, besides open panels. Only the functions of this file change it. */
export const progress: Readonly<typeof state> = state;

/** Returns what the battle does at the moment. */
export function currentPhase(): Phase {
  if (state.generatingLevel) return 'building';
  const { current: panel } = GamePanel;
  if (panel?.isOpen || panel?.isLeaving || Options.optionsPanelOpen) return 'covered';
  if (state.confirmingAirStrike) return 'confirming';
  return state.framesToStart > 0 ? 'starting' : 'running';
}

export const isPaused = (): boolean => ['covered', 'confirming'].includes(currentPhase());

/** Called when the level has been built. */
export function endConstruction(): void {
  state.generatingLevel = false;
}
/** Pauses the battle while the player is asked to confirm an air strike. */
export function setConfirming(isConfirming: boolean): void {
  state.confirmingAirStrike = isConfirming;
}
/** Returns true once the player has pressed the start button. */
export const isStarted = (): boolean => state.framesToStart < Number.POSITIVE_INFINITY;
/** Called once a frame, even while the battle is paused. */
export function countDownToStart(): void {
  if (state.framesToStart > 0) state.framesToStart--;
}
/** Number of frames between a press of the start button and the player's first command. */
const START_DELAY = 5;
/** Called when the player presses the start button. Makes the loading screen disappear and the drop ship land. */
export function startMission(): void {
  state.framesToStart = START_DELAY;
  screen.battleScreen.pleaseWaitMessage.gotoAndPlay(START);
  Battle.dropshipGraphic?.play();
}
