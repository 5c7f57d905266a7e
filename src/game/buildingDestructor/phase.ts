import { Battle } from '../battlefield/battleState';
import { Options } from '../game/Options';
import { START } from '../general/labels';
import { screen } from '../general/screen';
import { GamePanel } from '../panels/GamePanel';

type Phase =
  | 'building' // the level is being built, even while a panel is open
  | 'covered' // the battle is paused, because a panel or the options are open or the player leaves
  | 'confirming' // the battle is paused until the player has confirmed or cancelled an air strike
  | 'starting' // the battle is running, but the player can't command units yet
  | 'running';

/** Returns what the battle does at the moment. */
export function currentPhase(): Phase {
  if (Battle.generatingLevel) return 'building';
  const { current: panel } = GamePanel;
  if (panel?.isOpen || panel?.isLeaving || Options.optionsPanelOpen) return 'covered';
  if (Battle.confirmingAirStrike) return 'confirming';
  return Battle.framesToStart > 0 ? 'starting' : 'running';
}

/** Called once a frame, even while the battle is paused. */
export function countDownToStart(): void {
  if (Battle.framesToStart > 0) Battle.framesToStart--;
}
/** Number of frames between a press of the start button and the player's first command. */
const START_DELAY = 5;
/** Called when the player presses the start button. Makes the loading screen disappear and the drop ship land. */
export function startMission(): void {
  Battle.framesToStart = START_DELAY;
  screen.battleScreen.pleaseWaitMessage.gotoAndPlay(START);
  Battle.dropshipGraphic?.play();
}
