import { Battle } from '../battlefield/battleState';
import { Main } from '../game/Main';
import { Options } from '../game/Options';
import { screen } from '../general/screen';

type Phase =
  | 'building' // the level is being built, even while a panel is open
  | 'covered' // the battle is paused, because a panel or the options are open or the player leaves
  | 'confirming' // the battle is paused until the player has confirmed or cancelled an air strike
  | 'starting' // the battle is running, but the player can't command units yet
  | 'running';

/** Returns what the battle does at the moment. */
export function currentPhase(): Phase {
  if (Battle.generatingLevel) return 'building';
  const { inGamePanel: panel } = Main;
  if (panel?.isOpen || panel?.isLeaving || Options.optionsPanelOpen) return 'covered';
  if (Battle.confirmingAirStrike) return 'confirming';
  const introduction = screen.battleScreen.pleaseWaitMessage;
  return introduction && introduction.currentFrame < introduction.totalFrames ? 'starting' : 'running';
}
