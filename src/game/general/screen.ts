import type { Clips, Pages } from 'film-clips';
import type { MainTimeline } from '../symbols/MainTimeline';

/** The root timeline while it shows a battle. */
export type BattleScreen = MainTimeline & Pages['MainTimeline']['theGame'];
/** The clip of a special weapon. It shows how many are left. */
export type Stock = Clips['medics_button'];
/** Shows the name, rank and health of a unit. */
export type UnitInfo = BattleScreen['selectedUnitInfo'];

export const screen = {
  /** The film's root timeline, which shows the current screen. Null until the menu opens for the first time. */
  root: null as MainTimeline | null,
  /** The battle's screen. Null while another screen is open, and for battles that run without a screen. */
  get battleScreen(): BattleScreen | null {
    return (screen.root as BattleScreen | null)?.gameContainer ? (screen.root as BattleScreen) : null;
  },
};
