import { type int, registered } from '../../kernel/asc';
import { MovieClip } from '../../playerglobal/flash';
import { GameState } from '../buildingDestructor/GameState';
import { Main } from '../game/Main';
import { Partner } from '../Partner';
import type { MainTimeline } from './MainTimeline';
import { LATER, spread } from './spareTime';

/** Where most players go from a screen. */
const NEXT: ReadonlyMap<string | null, string> = new Map([
  ['loader', 'menu'],
  ['menu', 'levelSelect'],
  ['levelSelect', 'levelSetUp'],
  ['levelSetUp', 'theGame'],
]);
/** Labels or frames of named clips; 0: one that is hidden. */
type Stops = ReadonlyMap<string, string | int>;
/** What comes onto a screen first. */
const PAGES: ReadonlyMap<string | null, (root: MainTimeline) => Iterable<unknown>> = new Map([
  ['menu', ({ popup }: MainTimeline) => popup?.__prepareFrame('chooseSlot') ?? []],
  ['theGame', prepareBattle],
]);
/** The ship's panel, who leaves the ship first, and what the player is told then. */
function* prepareBattle(root: MainTimeline): Generator<void> {
  const { inGamePanel: panel } = Main;
  if (panel) yield* panel.panelContent?.__prepareFrame('deployNewUnit', undefined, panel) ?? [];
  const [soldier] = GameState.currentArmy;
  const units = registered('AllUnitsClip') as typeof MovieClip;
  if (soldier) yield* units.__prepareFrame(soldier.unitType, new Map([['unitState', 'move']]), root);
  yield* root.hint?.__prepareFrame(Partner.isMobile ? 'choose_mob' : 'choose') ?? [];
}
/** Where the clips of a screen stop when it opens. */
const STOPS: ReadonlyMap<string, () => Stops> = new Map([
  ['levelSetUp', stopsOfArmy],
  ['theGame', () => new Map([['sky', 0]])], // it shows at low quality alone
]);
/** The pictures of the first soldier serve for others of his kind, too. */
function stopsOfArmy(): Stops {
  const [soldier] = GameState.currentArmy;
  return new Map([
    ['missionPic', GameState.__nextLevel],
    ['t1', soldier ? 'unitInfo' : 'vacant'],
    ['icon', soldier?.__icon ?? 1],
    ['rank', (soldier?.unitRank ?? 0) + 1],
  ]);
}
/** No frame has this label. */
const NONE = '';
let steps: Generator<unknown> | null = null;

/** Draws the next screen while the player looks at this one, so that it opens without a halt. What this one didn't need of its own goes. */
export function prepareNextScreen(root: MainTimeline): void {
  steps?.return(undefined);
  steps = prepare(root);
  spread(root, steps);
}
function* prepare(root: MainTimeline): Generator<unknown> {
  yield LATER; // this screen takes what was prepared for it
  MovieClip.__giveUpPrepared();
  const screen = root.currentLabel;
  yield* PAGES.get(screen)?.(root) ?? [];
  const next = NEXT.get(screen) ?? NONE;
  yield* root.__prepareFrame(next, STOPS.get(next)?.());
}
