// What the player is told in battle: the next thing to do, as long as it isn't done. The pictures are labels of `hint` in the film.
import type { int } from '../../kernel/asc';
import type { CrackableBlock } from '../box2dTiles/CrackableBlock';
import { Controller } from '../game/Controller';
import { Partner } from '../Partner';
import type { ArmyUnitInPlay } from './ArmyUnitInPlay';
import { BuildingDestructorMain as Battle } from './BuildingDestructorMain';
import type { CannonBall } from './CannonBall';
import { askToBeChosen, isAlive } from './command';
import { canSendSomebody } from './dropShip';

interface Hint {
  /** Its label; phones have one of their own with "_mob". */
  readonly says: string;
  /** It would help now. `unit` is the selected one, if he lives. */
  isDue(unit: ArmyUnitInPlay | null): boolean;
  /** It has been done, and isn't told again in this battle. */
  isDone?(unit: ArmyUnitInPlay | null): boolean;
  /** When it is first told. */
  begin?(): void;
  /** Who doesn't want to hear it is left alone after so many frames. */
  readonly lasts?: int;
}
interface Place {
  readonly x: number;
  readonly y: number;
}

/** In pixels. */
const IN_SIGHT = 620;
const IN_REACH = 260;
const LEFT_BEHIND = 900;
const A_WHILE = 150;
/** A shot without a blast, which does nothing to it. */
let hasHitSteel = false;

const isNear = (one: Place, other: Place, distance: number): boolean =>
  Math.abs(one.x - other.x) < distance && Math.abs(one.y - other.y) < distance;
/** Who has won a mission knows how to play. */
const isLearning = (): boolean => !Controller.isLevelUnlocked(2);
const alienNear = (unit: ArmyUnitInPlay, distance: number): boolean =>
  Battle.levelBadUnits.some((alien) => alien.blockHealth > 0 && isNear(alien, unit, distance));
const captiveNear = (unit: ArmyUnitInPlay): boolean =>
  Battle.civilianObjects.some(
    (captive) => captive.blockHealth > 0 && !captive.collected && isNear(captive, unit, IN_REACH),
  );
const isLeftBehind = (leader: ArmyUnitInPlay): boolean =>
  Battle.levelUnits.some((unit) => isAlive(unit) && !unit.deploying && !isNear(unit, leader, LEFT_BEHIND));

/** The first that is due is told. */
const HINTS: readonly Hint[] = [
  { says: 'send', isDue: () => !Battle.levelUnits.some(isAlive) && canSendSomebody() },
  {
    says: 'choose',
    isDue: (unit) => !unit && Battle.levelUnits.some((other) => isAlive(other) && !other.deploying),
    begin: askToBeChosen,
  },
  { says: 'steel', isDue: () => hasHitSteel, lasts: A_WHILE },
  { says: 'move', isDue: (unit) => unit !== null && isLearning(), isDone: () => Battle.steered },
  {
    says: 'aim',
    isDue: (unit) => unit !== null && isLearning() && alienNear(unit, IN_SIGHT),
    isDone: () => Battle.levelBaddiesKilled > 0,
  },
  {
    says: 'free',
    isDue: (unit) => unit !== null && isLearning() && captiveNear(unit) && !alienNear(unit, IN_REACH),
    isDone: () => Battle.civsEvacuated > 0,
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
let frames: int = 0;
let battle: object | null = null;
function forgetLastBattle(): void {
  if (battle === Battle.gameContainer) return;
  battle = Battle.gameContainer;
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
  const unit = Battle.selectedUnit && isAlive(Battle.selectedUnit) ? Battle.selectedUnit : null;
  if (told?.lasts && ++frames > told.lasts) done.add(told);
  for (const hint of HINTS) if (hint.isDone?.(unit)) done.add(hint);
  const next = Battle.levelCompleted ? null : (HINTS.find((hint) => !done.has(hint) && hint.isDue(unit)) ?? null);
  if (next !== told) {
    frames = 0;
    next?.begin?.();
  }
  told = next;
  show(next?.says ?? 'off');
}
function show(says: string): void {
  const { root } = Controller;
  callToShip(says === 'send');
  const label = Partner.isMobile && says !== 'off' ? `${says}_mob` : says;
  if (root?.hint && root.hint.currentLabel !== label) root.hint.gotoAndStop(label);
  if (root?.arrows_overlay && !Partner.isMobile) root.arrows_overlay.visible = says === 'off';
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
