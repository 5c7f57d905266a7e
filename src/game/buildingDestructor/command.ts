// Selects the unit that the player commands. The other units of its group can follow it and fire with it.
import type { int } from '../../kernel/asc';
import { Battle } from '../battlefield/battleState';
import { VIEWWINDOWWIDTH } from '../battlefield/view';
import { tiles } from '../box2dTiles/tileLists';
import { GameState } from '../campaign/GameState';
import { perBattle } from '../general/perBattle';
import { screen } from '../general/screen';
import { SoundController } from '../sound/SoundController';
import type { ArmyUnitInPlay } from './ArmyUnitInPlay';
import { camera, focusOnClip, follow, seek, stopSeeking } from './camera';
import { announce } from './hud';
import { press } from './input';
import { select, selection } from './selection';

/** Units of the group follow the selected unit if they are further away than this, in pixels. */
const FOLLOW_DISTANCE = 250;
/** Replaces `FOLLOW_DISTANCE` while the group fires with the selected unit. */
const FORCE_FIRE_DISTANCE = 50;
/**
 * `FOLLOW_DISTANCE` and `FORCE_FIRE_DISTANCE` grow by this many pixels with each further unit of the group, so that the
 * units form a line.
 */
const GAP = 50;
/**
 * While the group fires, units with close-range attacks or a sonic boom may stay this many pixels further away from the
 * selected unit than others.
 */
const DANGER_GAP = 300;
/** While the group fires, its units walk past each other until they are this close to the selected unit, in pixels. */
const CROWD = 300;
/** Units within this distance of the selected unit fire with it, in pixels. */
const FIRE_DISTANCE = 200;
/** Flying units stay this far above the selected unit, in pixels. */
const FLYER_HEIGHT = 100;
/** If the selected unit flies, the flying units of its group sink when they are more than this many pixels above it. */
const HEIGHT_AMONG_FLYERS = 30;
/** In a jump, a unit that follows the selected one is pushed up for at most this many frames. */
const FOLLOWER_JUMP = 6;

const isFree = (unit: ArmyUnitInPlay): boolean => unit.isAlive && !unit.inTransport;
const isReady = (unit: ArmyUnitInPlay): boolean => isFree(unit) && !unit.deploying;

// switching between the grouping modes

const state = perBattle(() => ({
  /** True while the units of the group walk after the selected unit. */
  follow: false,
  /** True while the units of the group also fire with the selected unit. */
  forceFire: false,
  /** True if units with explosives don't fire with the selected unit. No command sets this at present. */
  holdsExplosives: false,
  /** True if the selected unit has jumped in this frame. */
  isLeaderJumping: false,
}));
/** What the group does. Only the functions of this file change it. */
export const grouping: Readonly<typeof state> = state;
/** Switches to the next grouping mode: the group follows, the group follows and fires, no group. */
export function changeGrouping(): void {
  if (!state.follow) groupingOn();
  else if (!state.forceFire) forceFireOn();
  else setGrouping(false, false);
}
export const groupingOn = (): void => setGrouping(true, false);
export const forceFireOn = (): void => setGrouping(true, true);
/** Stops the group from following the selected unit and firing with it. Also works while no unit is selected. */
export function groupingOff(): void {
  state.follow = false;
  state.forceFire = false;
  displayCurrentGrouping();
}
function setGrouping(follow: boolean, forceFire: boolean): void {
  if (tiles.levelUnits.length <= 1 || !selection.unit) return;
  state.follow = follow;
  state.forceFire = forceFire;
  displayCurrentGrouping();
}
function displayCurrentGrouping(): void {
  const { follow, forceFire, holdsExplosives } = state;
  const { battleScreen } = screen;
  const show = (isOn: boolean) => (isOn ? 'on' : 'off');
  battleScreen.ungroupButtonStates.gotoAndStop(show(!follow));
  battleScreen.groupButtonStates.gotoAndStop(show(follow && !forceFire));
  battleScreen.forceFireButtonStates.gotoAndStop(show(forceFire));
  battleScreen.groupArmyMessage.gotoAndStop(
    forceFire ? (holdsExplosives ? 'fireGuns' : 'fire') : follow ? 'follow' : 'hold',
  );
  announce(forceFire ? 'forceFire' : follow ? 'grouped' : 'ungrouped');
}

// selecting units

export function selectUnit(unit: ArmyUnitInPlay): void {
  select(unit);
  if (!unit.armyUnitStat.grouped) groupingOff();
  stopSeeking();
}
/** Selects a unit of `tiles.levelUnits` by its place in the list, counted from 1. */
export function selectUnit_Number(number: int): void {
  const unit = tiles.levelUnits[number - 1];
  if (!unit || !isFree(unit)) return;
  selectUnit(unit);
  follow();
  SoundController.playSound('select');
}
/** Selects the next unit (`step` is 1) or the previous one (-1). Skips units that are dead or in a transport. */
export function quickSelectUnit(step: int): void {
  const { levelUnits } = tiles;
  const { unit: selectedUnit } = selection;
  const { length } = levelUnits;
  let index = selectedUnit ? levelUnits.indexOf(selectedUnit) : step > 0 ? -1 : length;
  for (let i = 0; i < length; i++) {
    index = (index + step + length) % length;
    const unit = levelUnits[index]!;
    if (unit === selectedUnit || !isFree(unit)) continue;
    selectUnit_Number(index + 1);
    return;
  }
}
/** Returns the unit nearest to `x` on the map that can be commanded. By default, `x` is the centre of the view. */
export function nearestUnit(x = VIEWWINDOWWIDTH / 2 - Battle.mapContainer.x): ArmyUnitInPlay | null {
  let nearest: ArmyUnitInPlay | null = null;
  for (const unit of tiles.levelUnits)
    if (isReady(unit) && (!nearest || Math.abs(unit.x - x) < Math.abs(nearest.x - x))) nearest = unit;
  return nearest;
}
export function deselectAllUnits(): void {
  select(null);
  stopFollow();
}
/** Shows an arrow over each living unit, to tell the player that it can be clicked. */
export function showClickArrows(): void {
  for (const { isAlive, clip, direction } of tiles.levelUnits) {
    if (!isAlive || !clip) continue;
    clip.clickArrow.scaleX = direction;
    clip.clickArrow.gotoAndStop('on');
  }
}
/**
 * Shows an arrow over each living unit. After `delay` frames, the camera moves to the first living unit of
 * `levelUnits`.
 */
export function gotoNextLiveMan(delay = 60): void {
  showClickArrows();
  seek(firstLivingUnit(), delay);
}
const firstLivingUnit = (): ArmyUnitInPlay | null => tiles.levelUnits.find((unit) => unit.isAlive) ?? null;

// leading the group

/**
 * Makes the units of the group follow the selected one, as the grouping mode says. Called once a frame, after the
 * selected unit has moved. `isJumping`: it has jumped in this frame.
 */
export function leadGroup(leader: ArmyUnitInPlay, isJumping: boolean): void {
  state.isLeaderJumping = isJumping;
  if (isJumping && state.follow) jumpTogether(leader);
  if (state.forceFire) armyForceFire(leader);
  else if (state.follow) armyFollow(leader);
  else stopFollow();
}
function stopFollow(): void {
  for (const unit of tiles.levelUnits) unit.following = false;
}
/** Makes the units of the group jump one frame after the selected unit. */
function jumpTogether(leader: ArmyUnitInPlay): void {
  for (const unit of tiles.levelUnits)
    if (isInGroup(unit, leader) && !unit.type.hovers && unit.movement.jumpFrame === leader.movement.jumpFrame - 1)
      unit.movement.rise();
}
const isInGroup = (unit: ArmyUnitInPlay, leader: ArmyUnitInPlay): boolean =>
  unit !== leader && unit.isAlive && unit.armyUnitStat.grouped;

function armyFollow(leader: ArmyUnitInPlay): void {
  const { levelUnits } = tiles;
  let distance = FOLLOW_DISTANCE;
  for (let i = levelUnits.length - 1; i >= 0; i--) {
    const unit = levelUnits[i]!;
    if (!isInGroup(unit, leader)) continue;
    unit.following = isApart(unit, leader, distance) && goTowards(unit, leader, true);
    if (unit.following) unit.face(directionTo(leader, unit));
    distance += GAP;
  }
}
function armyForceFire(leader: ArmyUnitInPlay): void {
  const { levelUnits } = tiles;
  let distance = FORCE_FIRE_DISTANCE;
  for (let i = levelUnits.length - 1; i >= 0; i--) {
    const unit = levelUnits[i]!;
    if (!isInGroup(unit, leader)) continue;
    const { attack } = unit.type.ammo;
    const isDangerous = attack === 'blow' || attack === 'selfDestruct';
    const gap = Math.abs(unit.x - leader.x);
    if (isApart(unit, leader, distance + (isDangerous ? DANGER_GAP : 0))) goTowards(unit, leader, gap <= CROWD);
    distance += GAP;
  }
}
/** Returns true for a unit that is close enough to fire with the selected one. Units without a gun never do. */
const firesWithLeader = ({ x, type }: ArmyUnitInPlay, leader: ArmyUnitInPlay): boolean =>
  Math.abs(x - leader.x) <= FIRE_DISTANCE &&
  type.ammo.attack !== 'blow' &&
  !(state.holdsExplosives && type.ammo.isExplosive);
/**
 * Fires with the selected unit if the player has requested a shot. The units of its group may fire with it: once for each
 * press of the mouse button or tap on the stick, or as long as the button is held if they have rapid fire.
 */
export function fireShots(): void {
  const leader = selection.unit;
  if (!leader?.isAlive || leader.destroyed) return;
  if (press.isShotDue) leader.weapon.fire();
  if (!state.forceFire) return;
  for (const unit of tiles.levelUnits) {
    if (!isInGroup(unit, leader) || !firesWithLeader(unit, leader)) continue;
    if (!press.isShotDue && !press.firesGroup) unit.hasForceFired = false;
    else if (!unit.hasForceFired && unit.weapon.fire()) unit.hasForceFired = !unit.type.isRapidFire;
  }
}

/** Returns the direction from the unit to the leader. 1: right, -1: left. */
const directionTo = (leader: ArmyUnitInPlay, unit: ArmyUnitInPlay): int => (unit.x < leader.x ? 1 : -1);
const isApart = (unit: ArmyUnitInPlay, leader: ArmyUnitInPlay, distance: number): boolean =>
  Math.abs(unit.x - leader.x) > distance || (unit.type.flies && Math.abs(unit.y - leader.y) > FLYER_HEIGHT);
/**
 * Moves a unit of the group towards the selected one. Returns false if an obstacle or a hole stops it. A unit that is
 * stopped and has just been hurt steps back. `avoidsUnits`: other units of the group also count as obstacles.
 */
function goTowards(unit: ArmyUnitInPlay, leader: ArmyUnitInPlay, avoidsUnits: boolean): boolean {
  const direction = directionTo(leader, unit);
  const { movement } = unit;
  movement.shortenJumpPause();
  let way = movement.lookAhead(direction, avoidsUnits);
  const { isBlocked } = way;
  if (!isBlocked) movement.walk(direction);
  else if (unit.invincibility > 0) {
    movement.shortenJumpPause(); // again, because each look ahead counts
    way = movement.lookAhead(-direction, false);
    if (!way.isBlocked) movement.walk(-direction);
  }
  adjustHeight(unit, leader, way.canJump);
  return !isBlocked;
}
/**
 * Makes a flying unit keep its distance above the selected one. Makes other units jump over obstacles, out of water and
 * swamps, and whenever the selected unit jumps. `canJump`: there is an obstacle to jump over.
 */
function adjustHeight(unit: ArmyUnitInPlay, leader: ArmyUnitInPlay, canJump: boolean): void {
  const { isLeaderJumping } = state;
  const { movement, feet } = unit;
  if (unit.type.hovers && unit.y > leader.y - FLYER_HEIGHT) movement.rise();
  else if (canJump || feet.inSwamp || feet.inWater || isLeaderJumping) {
    if (isLeaderJumping && movement.jumpFrame > 0) movement.walk(directionTo(leader, unit));
    else if (movement.jumpFrame < FOLLOWER_JUMP) movement.rise();
  } else if (!unit.type.isMech && leader.y - unit.y > (leader.type.flies ? HEIGHT_AMONG_FLYERS : FLYER_HEIGHT))
    movement.sink();
}

// moving the camera after the selected unit has died

/** Deselects all units and moves the camera to the drop ship. */
export function seekShip(): void {
  if (Battle.dropshipGraphic) focusOnClip(Battle.dropshipGraphic);
  deselectAllUnits();
  seek(null, 0);
}
/**
 * Called once a frame. After the selected unit has died, selects the next one at once if the group is firing. Otherwise
 * the camera moves to the next living unit, or to the drop ship if all living units are still on board.
 */
export function seekNextUnit(): void {
  const { search } = camera;
  if (!search) return;
  const unit = search.unit?.isAlive === false ? firstLivingUnit() : search.unit;
  if (state.forceFire && unit) {
    seek(unit, 0);
    quickSelectUnit(1);
  } else if (search.delay > 0) seek(unit, search.delay - 1);
  else if (unit?.clip) focusOnClip(unit.clip);
  else if (Battle.dropshipGraphic && GameState.campaign.currentArmy.some(({ currentHealth }) => currentHealth > 0))
    focusOnClip(Battle.dropshipGraphic);
}
