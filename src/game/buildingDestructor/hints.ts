// Hints that tell the player in battle what to do next. Each hint is a labelled frame of the film's `hint` clip.
import type { int } from '../../kernel/asc';
import { Battle } from '../battlefield/battleState';
import { isInView } from '../battlefield/view';
import type { CrackableBlock } from '../box2dTiles/CrackableBlock';
import { tiles } from '../box2dTiles/tileLists';
import { isLevelUnlocked } from '../campaign/savedRecord';
import { Partner } from '../general/Partner';
import { perBattle } from '../general/perBattle';
import { isNear } from '../general/place';
import { type BattleScreen, screen } from '../general/screen';
import type { ArmyUnitInPlay } from './ArmyUnitInPlay';
import type { CannonBall } from './CannonBall';
import { camera } from './camera';
import { nearestUnit, showClickArrows } from './command';
import { canDeployUnit, isDeploying } from './dropShip';
import { hovered } from './input';
import { results } from './scoring';
import { selection } from './selection';
import { wayBackTo } from './wayBack';

type Label = NonNullable<BattleScreen['hint']['currentLabel']>;
type WithoutEnding<T> = T extends `${infer Start}_mob` ? Start : never;
export interface Hint {
  /** The label of the hint's frame. Phones show a frame of their own, whose label ends with "_mob". */
  readonly label: WithoutEnding<Label>;
  /** Returns true if the hint is useful in the current situation. `unit` is the selected unit. */
  isDue(unit: ArmyUnitInPlay | null): boolean;
  /** Returns true once the player has followed the hint. It then doesn't appear again in this battle. */
  isDone?(): boolean;
  /** Called when the hint appears. */
  begin?(): void;
  /**
   * Number of frames after which the hint disappears for the rest of the battle, even if the player hasn't followed it.
   */
  readonly lasts?: int;
}

/** Aliens this close to the selected unit count as in sight, in pixels along each axis. */
const IN_SIGHT = 620;
/** Captives and aliens this close to the selected unit count as within reach, in pixels along each axis. */
const IN_REACH = 260;
/** Units this far from the selected unit, horizontally or vertically, count as left behind. In pixels. */
const LEFT_BEHIND = 900;
/** Aliens this close to the edge of the view don't count as visible, because buttons can cover them. In pixels. */
const EDGE = 50;
/** A unit that is slower than this is considered to stand still, in metres a second. */
const STANDING_SPEED = 0.5;
/** The number of frames after which an ignored hint disappears. */
const IGNORED_AFTER = 150;

/** Returns true until the player has won the first mission. */
const isLearning = (): boolean => !isLevelUnlocked(2);
const alienNear = (unit: ArmyUnitInPlay, distance: number): boolean =>
  tiles.levelBadUnits.some((alien) => alien.isAlive && isNear(alien, unit, distance));
const isAlienSeen = (): boolean => tiles.levelBadUnits.some(({ isAlive, x, y }) => isAlive && isInView(x, y, -EDGE));
/**
 * Returns true if the only aliens left are hatched ones. The counter of aliens doesn't include them, so it already
 * shows that all are dead.
 */
const isOnlyBroodLeft = (): boolean =>
  results.levelBaddiesKilled === results.levelBaddies && tiles.levelBadUnits.some(({ isAlive }) => isAlive);
const captiveNear = (unit: ArmyUnitInPlay): boolean =>
  tiles.civilianObjects.some((captive) => captive.isAlive && !captive.collected && isNear(captive, unit, IN_REACH));
const isLeftBehind = (leader: ArmyUnitInPlay): boolean =>
  tiles.levelUnits.some((unit) => unit.isAlive && !unit.deploying && !isNear(unit, leader, LEFT_BEHIND));

/** The hints in order of priority: the first one that is due and not done is shown. */
const HINTS: readonly Hint[] = [
  { label: 'ship', isDue: () => wayBackTo() === 'ship' },
  { label: 'send', isDue: () => !tiles.levelUnits.some((unit) => unit.isAlive) && canDeployUnit() },
  { label: 'find', isDue: (unit) => !unit && wayBackTo() === 'soldier' },
  { label: 'choose', isDue: (unit) => !unit && nearestUnit() !== null, begin: showClickArrows },
  { label: 'steel', isDue: () => state.hasHitToughBlock, lasts: IGNORED_AFTER },
  { label: 'move', isDue: (unit) => unit !== null && isLearning(), isDone: () => camera.steered },
  {
    label: 'aim',
    isDue: (unit) => unit !== null && isLearning() && isAlienSeen(),
    isDone: () => results.levelBaddiesKilled > 0,
  },
  {
    label: 'free',
    isDue: (unit) => unit !== null && isLearning() && captiveNear(unit) && !alienNear(unit, IN_REACH),
    isDone: () => results.civsEvacuated > 0,
  },
  {
    label: 'brood',
    isDue: (unit) => unit !== null && isOnlyBroodLeft() && !alienNear(unit, IN_SIGHT),
    lasts: IGNORED_AFTER,
  },
  {
    label: 'gather',
    isDue: (unit) => unit !== null && isLeftBehind(unit) && !alienNear(unit, IN_SIGHT),
    isDone: () => tiles.levelUnits.some(({ teleport }) => teleport.isRunning),
    lasts: IGNORED_AFTER,
  },
];

const state = perBattle(() => ({
  shown: null as Hint | null,
  /** Number of frames since the hint appeared. */
  age: 0,
  /** The hints that don't appear again in this battle. */
  done: new Set<Hint>(),
  /** True once one of the player's bullets has hit a block that only explosives can break. */
  hasHitToughBlock: false,
}));

/** Called when a shot has hit a block. If bullets can't break the block, the player gets a hint. */
export function noteHit(ball: CannonBall, block: CrackableBlock): void {
  if (ball.friendly && !ball.type.isExplosive && block.indestructible && block.type.isTough)
    state.hasHitToughBlock = true;
}

/** Chooses the hint and shows it. Called once a frame. */
export function updateHint(): void {
  const { shown, done } = state;
  if (shown?.lasts && ++state.age > shown.lasts) done.add(shown);
  const next = findHint();
  if (next !== shown) {
    state.age = 0;
    next?.begin?.();
  }
  state.shown = next;
  show(next?.label ?? 'off');
  showShipInstructions(!selection.unit && canDeployUnit() && !isDeploying());
  // the picture of the keys and the mouse, whose clip begins with two empty seconds
  toggle(screen.battleScreen.arrows_overlay, !Partner.isMobile && !results.levelCompleted && isIdle(selection.unit));
}
function findHint(): Hint | null {
  const { done } = state;
  let first: Hint | null = null;
  for (const hint of HINTS) {
    if (hint.isDone?.()) done.add(hint);
    if (!first && !done.has(hint) && hint.isDue(selection.unit)) first = hint;
  }
  return results.levelCompleted ? null : first;
}
function show(label: Hint['label'] | 'off'): void {
  const { hint } = screen.battleScreen;
  const fullLabel = Partner.isMobile && label !== 'off' ? (`${label}_mob` as const) : label;
  if (hint.currentLabel !== fullLabel) hint.gotoAndStop(fullLabel);
}
/**
 * The vertical scale of the ship's click area while instructions are shown above the ship. It makes the instructions
 * clickable, too.
 */
const AREA_WITH_TEXT = 1.55;
function showShipInstructions(isShown: boolean): void {
  const { instructions, clickArea } = Battle.dropshipGraphic ?? {};
  if (clickArea) clickArea.scaleY = isShown ? AREA_WITH_TEXT : 1;
  if (instructions) toggle(instructions, isShown);
}
function toggle(clip: BattleScreen['arrows_overlay'], isShown: boolean): void {
  if ((clip.currentLabel === 'on') === isShown) return;
  if (isShown) clip.gotoAndPlay('on');
  else clip.gotoAndStop('off');
}

/** Returns true if the player neither commands the selected unit nor points at the ship. */
const isIdle = (unit: ArmyUnitInPlay | null): boolean =>
  !camera.steered &&
  !hovered.isShip &&
  !unit?.weapon.hasFired &&
  (unit?.box2dBody?.GetLinearVelocity().Length() ?? 0) <= STANDING_SPEED;
