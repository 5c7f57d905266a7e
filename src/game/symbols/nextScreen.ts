import { type int, registered } from '../../kernel/asc';
import { discardPrepared, prepareFrame } from '../../playerglobal/extensions';
import type { MovieClip } from '../../playerglobal/flash';
import { GameState } from '../campaign/GameState';
import type { ScreenLabel } from '../general/labels';
import { Partner } from '../general/Partner';
import { screen } from '../general/screen';
import { GamePanel } from '../panels/GamePanel';
import { NEXT_FRAME, runInBackground } from './spareTime';

/** For each screen, the screen that players usually open next. */
const NEXT: ReadonlyMap<string | null, ScreenLabel> = new Map<string, ScreenLabel>([
  ['loader', 'menu'],
  ['menu', 'levelSelect'],
  ['levelSelect', 'levelSetUp'],
  ['levelSetUp', 'theGame'],
]);
/** For each clip name, the label or frame at which the clip stops. 0: the clip is hidden. */
type Stops = ReadonlyMap<string, string | int>;
/** For each screen, a function that renders the popup or panel that players usually open there first. */
const PAGES: ReadonlyMap<string | null, (root: MovieClip) => Iterable<unknown>> = new Map([
  ['menu', prepareMenu],
  ['theGame', prepareBattle],
]);
function* prepareMenu(): Generator<void> {
  const popup = screen.root?.popup;
  if (popup) yield* prepareFrame(popup, 'chooseSlot');
}
/** Renders the drop ship's panel, the unit that leaves the ship first, and the hint that is shown then. */
function* prepareBattle(root: MovieClip): Generator<void> {
  const { current: panel } = GamePanel;
  if (panel?.panelContent) yield* prepareFrame(panel.panelContent, 'deployNewUnit', undefined, panel);
  const [soldier] = GameState.campaign.currentArmy;
  const units = registered('AllUnitsClip') as typeof MovieClip;
  if (soldier) yield* prepareFrame(units, soldier.unitType, new Map([['unitState', 'move']]), root);
  yield* prepareFrame(screen.battleScreen.hint, Partner.isMobile ? 'choose_mob' : 'choose');
}
/** For each screen, the frames at which its clips stop when the screen opens. */
const STOPS: ReadonlyMap<string, () => Stops> = new Map([
  ['levelSetUp', stopsOfArmy],
  ['theGame', () => new Map([['sky', 0]])], // 0 hides the sky, which is only shown at low quality
]);
/**
 * Returns the frames at which the clips of the screen "levelSetUp" stop. Of the army, only the first unit is prepared.
 * Pictures that only other units need are drawn when the screen opens.
 */
function stopsOfArmy(): Stops {
  const [soldier] = GameState.campaign.currentArmy;
  return new Map<string, string | int>([
    ['missionPic', GameState.nextLevel],
    ['t1', soldier ? 'unitInfo' : 'vacant'],
    ['icon', soldier?.type.icon ?? 1],
    ['rank', (soldier?.unitRank ?? 0) + 1],
  ]);
}
/** Stands for "no next screen". No frame has this label, so nothing is prepared. */
const NONE = '';
let steps: Generator<unknown> | null = null;

/**
 * Renders the pictures of the next screen in the background, so that it opens without a delay. Frees the pictures that
 * were prepared for the current screen but not used.
 */
export function prepareNextScreen(root: MovieClip): void {
  steps?.return(undefined);
  steps = prepare(root);
  runInBackground(root, steps);
}
function* prepare(root: MovieClip): Generator<unknown> {
  yield NEXT_FRAME; // the current screen still uses its prepared pictures in this frame
  discardPrepared();
  const label = root.currentLabel;
  yield* PAGES.get(label)?.(root) ?? [];
  const next = NEXT.get(label) ?? NONE;
  yield* prepareFrame(root, next, STOPS.get(next)?.());
}
