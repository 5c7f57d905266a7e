// What the player is told in battle: the next thing to do, as long as it isn't done. The pictures are labels of `hint` in the film.
import type { int } from '../../kernel/asc';
import type { CrackableBlock } from '../box2dTiles/CrackableBlock';
import { Controller } from '../game/Controller';
import { Partner } from '../Partner';
import type { ArmyUnitInPlay } from './ArmyUnitInPlay';
import { BuildingDestructorMain as Battle } from './BuildingDestructorMain';
import type { CannonBall } from './CannonBall';
import { askToBeChosen, isAlive, nearestUnit } from './command';
import { canSendSomebody, isSending } from './dropShip';
import { isInView } from './view';
import { wayBackTo } from './wayBack';

interface Hint {
  /** Its label; phones have one of their own with "_mob". */
  readonly says: string;
  /** It would help now. `unit` is the selected one. */
  isDue(unit: ArmyUnitInPlay | null): boolean;
  /** It has been done, and isn't told again in this battle. */
  isDone?(): boolean;
  /** When it is first told. */
  begin?(): void;
  /** Who doesn't want to hear it is left alone after so many frames. */
  readonly lasts?: int;
}
interface Place {
  readonly x: number;
  readonly y: number;
}

// in pixels
const IN_SIGHT = 620;
const IN_REACH = 260;
const LEFT_BEHIND = 900;
/** There, buttons cover who is in the picture. */
const AT_EDGE = 50;
/** In frames. */
const A_WHILE = 150;

const isNear = (one: Place, other: Place, distance: number): boolean =>
  Math.abs(one.x - other.x) < distance && Math.abs(one.y - other.y) < distance;
/** Who has won a mission knows how to play. */
const isLearning = (): boolean => !Controller.isLevelUnlocked(2);
const alienNear = (unit: ArmyUnitInPlay, distance: number): boolean =>
  Battle.levelBadUnits.some((alien) => alien.blockHealth > 0 && isNear(alien, unit, distance));
const isAlienSeen = (): boolean =>
  Battle.levelBadUnits.some(({ blockHealth, x, y }) => blockHealth > 0 && isInView(x, y, -AT_EDGE));
/** The counter, which knows nothing of those that hatched, says that all are dead. */
const isOnlyBroodLeft = (): boolean =>
  Battle.levelBaddiesKilled === Battle.levelBaddies && Battle.levelBadUnits.some(({ blockHealth }) => blockHealth > 0);
const captiveNear = (unit: ArmyUnitInPlay): boolean =>
  Battle.civilianObjects.some(
    (captive) => captive.blockHealth > 0 && !captive.collected && isNear(captive, unit, IN_REACH),
  );
const isLeftBehind = (leader: ArmyUnitInPlay): boolean =>
  Battle.levelUnits.some((unit) => isAlive(unit) && !unit.deploying && !isNear(unit, leader, LEFT_BEHIND));
/** A bullet of the player has met a block that only explosives break. */
let hasHitSteel = false;

/** The first that is due is told. */
const HINTS: readonly Hint[] = [
  { says: 'ship', isDue: () => wayBackTo() === 'ship' },
  { says: 'send', isDue: () => !Battle.levelUnits.some(isAlive) && canSendSomebody() },
  { says: 'find', isDue: (unit) => !unit && wayBackTo() === 'soldier' },
  { says: 'choose', isDue: (unit) => !unit && nearestUnit() !== null, begin: askToBeChosen },
  { says: 'steel', isDue: () => hasHitSteel, lasts: A_WHILE },
  { says: 'move', isDue: (unit) => unit !== null && isLearning(), isDone: () => Battle.steered },
  {
    says: 'aim',
    isDue: (unit) => unit !== null && isLearning() && isAlienSeen(),
    isDone: () => Battle.levelBaddiesKilled > 0,
  },
  {
    says: 'free',
    isDue: (unit) => unit !== null && isLearning() && captiveNear(unit) && !alienNear(unit, IN_REACH),
    isDone: () => Battle.civsEvacuated > 0,
  },
  {
    says: 'brood',
    isDue: (unit) => unit !== null && isOnlyBroodLeft() && !alienNear(unit, IN_SIGHT),
    lasts: A_WHILE,
  },
  {
    says: 'gather',
    isDue: (unit) => unit !== null && isLeftBehind(unit) && !alienNear(unit, IN_SIGHT),
    isDone: () => Battle.levelUnits.some(({ teleporting }) => teleporting),
    lasts: A_WHILE,
  },
];

const done = new Set<Hint>();
let told: Hint | null = null;
/** For how long, in frames. */
let age = 0;
/** Each battle has a new one. */
let container: object | null = null;
function forgetLastBattle(): void {
  if (container === Battle.gameContainer) return;
  container = Battle.gameContainer;
  done.clear();
  told = null;
  hasHitSteel = false;
}
function noteHit(ball: CannonBall, block: CrackableBlock): void {
  if (ball.friendly && !ball.explosive && block.indestructible && block.isTough) hasHitSteel = true;
}

/** Once a frame. */
function tellHint(): void {
  forgetLastBattle();
  if (told?.lasts && ++age > told.lasts) done.add(told);
  const next = findHint();
  if (next !== told) {
    age = 0;
    next?.begin?.();
  }
  told = next;
  show(next?.says ?? 'off');
  callToShip(!Battle.selectedUnit && canSendSomebody() && !isSending());
}
function findHint(): Hint | null {
  let first: Hint | null = null;
  for (const hint of HINTS) {
    if (hint.isDone?.()) done.add(hint);
    if (!first && !done.has(hint) && hint.isDue(Battle.selectedUnit)) first = hint;
  }
  return Battle.levelCompleted ? null : first;
}
function show(says: string): void {
  const { root } = Controller;
  const label = Partner.isMobile && says !== 'off' ? `${says}_mob` : says;
  if (root?.hint && root.hint.currentLabel !== label) root.hint.gotoAndStop(label);
}
/** Its words can be tapped like the ship itself. */
const WITH_WORDS = 1.55;
function callToShip(isCalling: boolean): void {
  const { instructions, clickArea } = Battle.dropshipGraphic ?? {};
  if (clickArea) clickArea.scaleY = isCalling ? WITH_WORDS : 1;
  if (!instructions || (instructions.currentLabel === 'on') === isCalling) return;
  if (isCalling) instructions.gotoAndPlay('on');
  else instructions.gotoAndStop('off');
}

Battle.__provide({ __tellHint: tellHint, __noteHit: noteHit });
