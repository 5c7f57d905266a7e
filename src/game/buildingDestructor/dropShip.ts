// Adds the drop ship to the battle and sends units out of it. Also teleports units, and removes the selected unit from
// the battle when the player withdraws it.
import { b2BodyDef, b2PolygonDef } from '../../../physics/box2d';
import type { int } from '../../kernel/asc';
import { battleChance } from '../battlefield/battleChance';
import { addShipToMap, Battle } from '../battlefield/battleState';
import { addAirliftClip } from '../battlefield/effects';
import { ALL_EXCEPT_SHOTS } from '../box2dTiles/CollisionFilterDefs';
import { addTile, forgetUnit, tiles } from '../box2dTiles/tileLists';
import { ArmyUnit } from '../campaign/ArmyUnit';
import { GameState } from '../campaign/GameState';
import { Config } from '../general/Config';
import { make } from '../general/make';
import { perBattle } from '../general/perBattle';
import { isNear, type Place } from '../general/place';
import { ArmyUnitInPlay } from './ArmyUnitInPlay';
import { showGround } from './camera';
import { deselectAllUnits, gotoNextLiveMan, groupingOff } from './command';
import { announce } from './hud';
import { mouseAim, press } from './input';
import { selection } from './selection';

/** The outline of the ship's deck and its ramp, in pixels from the ground at the left edge of the map. */
const DECK = [
  [0, 0],
  [0, -40],
  [80, -40],
  [160, 0],
] as const;
/** The point where the ship's deck ends and the ramp begins, in pixels from the top left corner of the map. */
export const shipDoor = perBattle(() => ({ x: 80, y: 0 }));
/** Units go from the ship to places beside it. This is the x of the first one; `X_STEP` is the distance to the next. */
const FIRST_X = 170;
const X_STEP = 30;
/** A place is taken if another unit is closer to it than this, in pixels along each axis. */
const UNIT_SIZE = 20;
const HEIGHT_OF_FLYERS = 80;
/** Teleported units arrive at random places in a strip of this width around the selected unit, in pixels. */
const TELEPORT_SPREAD = 160;

/** Adds the drop ship to the level, with all units of the army on board. */
export function addDropShip(): void {
  for (const unit of GameState.campaign.currentArmy) unit.board();
  const { groundLevelY: ground } = Battle;
  shipDoor.y = ground - 40;
  const shape = new b2PolygonDef();
  shape.density = 0;
  shape.vertexCount = DECK.length;
  for (const [i, [x, y]] of DECK.entries())
    shape.vertices[i]?.Set(x / Config.m_physScale, (ground + y) / Config.m_physScale);
  // let shots pass through the deck; otherwise they would lie on it and never explode
  shape.filter.maskBits = ALL_EXCEPT_SHOTS;
  Battle.world?.CreateBody(new b2BodyDef()).CreateShape(shape);
  const ship = make('DropShip');
  ship.y = ground;
  addShipToMap(ship);
  showGround();
}

const isTaken = (place: Place): boolean => tiles.levelUnits.some((unit) => isNear(unit, place, UNIT_SIZE));
/** Adds a unit to the battle, at a position in pixels. */
export function createUnit(record: ArmyUnit, x: number, y: number): ArmyUnitInPlay {
  const unit = new ArmyUnitInPlay(record);
  unit.initUnit(x, y);
  addTile(unit);
  unit.unitKey = tiles.levelUnits.length;
  return unit;
}
/** Sends a unit out of the ship, to the first free place beside it. */
export function deployNewUnit(record: ArmyUnit): void {
  const y = Math.trunc(Battle.groundLevelY - Config.ARMYUNITGRIDSIZE / 2) - (record.type.flies ? HEIGHT_OF_FLYERS : 0);
  let x = FIRST_X;
  while (isTaken({ x, y })) x += X_STEP;
  createUnit(record, 0, Battle.groundLevelY - 60).deployTo(x, y);
}

const waiting = perBattle(() => ({ units: [] as ArmyUnit[] }));
/** The units that will leave the ship. The last one leaves first. */
export const deployQueue = (): readonly ArmyUnit[] => waiting.units;
/** Adds a unit to the queue or, if it is there already, removes it. Returns true if it was added. */
export function toggleInQueue(record: ArmyUnit): boolean {
  const isNew = !waiting.units.includes(record);
  waiting.units = isNew ? [...waiting.units, record] : waiting.units.filter((other) => other !== record);
  return isNew;
}
/** Queues all units that are still in the ship. */
export function queueAllUnits(): void {
  waiting.units = GameState.campaign.currentArmy.filter(({ deployed }) => !deployed);
}
export function clearQueue(): void {
  waiting.units = [];
}

const canDeploy = ({ deployed, isAlive, resurrecting }: ArmyUnit): boolean => !deployed && isAlive && !resurrecting;
const isOnTheWayOut = (unit: ArmyUnitInPlay): boolean => unit.deploying && unit.isAlive;
export const isDeploying = (): boolean => waiting.units.length > 0 || tiles.levelUnits.some(isOnTheWayOut);
/** Sends the next unit out of the ship once the previous one has reached its place. Called once a frame. */
export function releaseUnits(): void {
  if (tiles.levelUnits.some(isOnTheWayOut)) return;
  let next = waiting.units.pop();
  while (next && !canDeploy(next)) next = waiting.units.pop();
  if (next) deployNewUnit(next);
}

export const canDeployUnit = (): boolean => GameState.campaign.currentArmy.some(canDeploy);
/** Returns true if no unit of the battle is alive and none can be sent out any more. */
export const isArmyLost = (): boolean => !tiles.levelUnits.some((unit) => unit.isAlive) && !canDeployUnit();

/**
 * Teleports the units of the group to places beside the selected unit, or to its exact position if such a place is
 * blocked.
 */
export function teleportUnits(): void {
  const leader = selection.unit;
  if (!leader?.isAlive) return;
  let hasTeleported = false;
  for (const unit of tiles.levelUnits) {
    const { deployed, grouped } = unit.armyUnitStat;
    if (unit === leader || !unit.isAlive || !deployed || !grouped) continue;
    const x = leader.x + battleChance.below(TELEPORT_SPREAD) - TELEPORT_SPREAD / 2;
    if (unit.teleport.start(x, leader.y - 20) || unit.teleport.start(leader.x, leader.y)) hasTeleported = true;
  }
  if (hasTeleported) announce('teleport');
}
/** Removes the selected unit from this battle, but not from the army. */
export function removeSelectedUnitFromBattle(): void {
  const unit = selection.unit;
  if (!unit) return;
  if (unit.clip) addAirliftClip(unit.clip, unit.type);
  unit.removeFromBattle();
  forgetUnit(unit);
  deselectAllUnits();
  groupingOff();
  gotoNextLiveMan();
}

// placing new units by a click, to test levels

/** The id of the type of unit that the next click places; 0: the next click is an ordinary one. */
const testUnit = perBattle(() => ({ type: 0 }));
export function requestTestUnit(type: int): void {
  testUnit.type = type;
  press.endClick();
}
/** Places the unit that `requestTestUnit` has requested at the pointer. Returns false if there is no request. */
export function placeTestUnit(): boolean {
  if (!testUnit.type) return false;
  const record = new ArmyUnit(testUnit.type);
  testUnit.type = 0;
  createUnit(record, mouseAim.x, mouseAim.y);
  GameState.addUnit(record);
  return true;
}
