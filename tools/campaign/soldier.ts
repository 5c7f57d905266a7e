// Decides what the selected unit does, like a player of modest skill: it shoots enemies in sight, or else goes to the
// nearest captive, gem or place from which it can shoot an enemy.
import { b2Vec2 } from '../../physics/box2d';
import { Battle } from '../../src/game/battlefield/battleState';
import { SOLID } from '../../src/game/battlefield/layers';
import { isInView } from '../../src/game/battlefield/view';
import type { Tile } from '../../src/game/box2dTiles/Tile';
import { tiles } from '../../src/game/box2dTiles/tileLists';
import type { ArmyUnitInPlay } from '../../src/game/buildingDestructor/ArmyUnitInPlay';
import type { FragileBlock } from '../../src/game/buildingDestructor/FragileBlock';
import { testForBlock_layer } from '../../src/game/buildingDestructor/pointQueries';
import { weakSpotOf } from '../../src/game/buildingDestructor/weakSpots';
import { Config } from '../../src/game/general/Config';
import type { ObjectType } from '../../src/game/tables/FragileBlockConfig';
import { EXACT } from './aim';
import { CELL, Ground, nameOf, type Step, type Ways } from './ways';

export interface Orders {
  /** Where to walk: -1 to the left, 1 to the right, 0 not at all. */
  walk: number;
  jumps: boolean;
  fires: boolean;
  /** True if this unit can't do anything more. Another one should then be selected. */
  isDone: boolean;
  /** The point to aim at, in pixels of the map. */
  readonly aim: { x: number; y: number };
}
/** The largest distance at which the soldier shoots, in pixels. */
const RANGE = 460;
/** The distance that the soldier and civilians must have from a barrel that is shot, in pixels. */
const SAFE = 160;
/** Enemies that are shot first, because they create new ones or blow themselves up. */
const URGENT: readonly ObjectType['attack'][] = ['spawns', 'selfDestructs'];
/** How often the soldier looks for a new goal, in frames. */
const LOOK = 12;
/** The number of frames for which the jump key is held. */
const JUMP = 9;
/** How many cells above the soldier a captive can be reached by jumping. */
const LEAP = 3;
/** A soldier has reached a cell if he stands at most this number of pixels from its middle. */
const ARRIVED = 10;
/** Jumps over at least `WIDE` cells begin at the cell's edge, `RUN_UP` pixels past its centre. */
const WIDE = 4;
const RUN_UP = 14;
/** Below this vertical speed, in metres a second, the soldier neither jumps nor falls. */
const STANDING = 0.5;
/** With ground under his feet, the soldier may be this fast, in metres a second, and still counts as standing. */
const SLIDING = 5;
/**
 * A soldier counts as standing once he has been slower than `STANDING` for more than this number of frames. At the top
 * of a jump, he is slow for a shorter time.
 */
const TOP_OF_JUMP = 3;
/** The soldier gives up a step of his way after this number of frames. */
const PATIENCE = 70;
/** The soldier gives up an enemy after this number of frames in which his shots had no effect. */
const SIEGE = 60;
/** How many frames the soldier shoots at blocks that hide an enemy. */
const BREACH = 120;
/** After this number of frames at one step of his way, the soldier shoots at blocks `AHEAD` pixels in front of him. */
const OBSTRUCTED = 30;
const AHEAD = 26;
/** The distance from which the soldier tries to shoot an enemy, in cells. */
const SIGHT = { across: 8, down: 7 } as const;
/**
 * The length of the longest way to a gem, in cells. Jumps count as longer. Gems further away would disappear before the
 * soldier arrives.
 */
const GEM_DISTANCE = 14;
const MIDDLE = CELL / 2;
/** The soldier also stands on a block that is this far left or right of his centre, in pixels. */
const EDGE = 14;
/** Where a cell is tested for solid blocks, in pixels from its top. At this height, thin planks are found, too. */
const TOP = 8;

const isWanted = ({ isAlive, collected, destroyed }: FragileBlock): boolean => isAlive && !collected && !destroyed;
const isBarrel = (tile: Tile): tile is FragileBlock =>
  tile.kind === 'object' && tile.type.class === 'explosive' && isWanted(tile);
const point = new b2Vec2();
function isSolid(x: number, y: number): boolean {
  point.Set(x / Config.m_physScale, y / Config.m_physScale);
  return testForBlock_layer(point, SOLID) !== null;
}
const cellOf = (place: number): number => Math.floor(place / CELL);

export class Soldier {
  /** `reaction`: frames from seeing an enemy to the first shot. */
  constructor(
    readonly reaction = EXACT.reaction,
    readonly picksGems = true,
  ) {}

  readonly #orders: Orders = { walk: 0, jumps: false, fires: false, isDone: false, aim: { x: 0, y: 0 } };
  #unit: ArmyUnitInPlay | null = null;
  #frame = 0;
  #steps: Step[] = [];
  /** The frame in which the soldier began the current step of his way, the first of `#steps`. */
  #stepSince = 0;
  /** The number of frames since the soldier jumped off; 0 before a jump. */
  #jump = 0;
  /** The number of frames since the soldier last rose or fell. */
  #still = 0;
  #isStanding = false;
  /** The names of steps that have failed, as given by `nameOf`. Routes that are planned later avoid them. */
  readonly #failedSteps = new Set<string>();
  /** The target at which the soldier shoots. */
  #enemy: FragileBlock | null = null;
  /** The target's health in the previous frame. */
  #enemyHealth = 0;
  /** The frame in which the current fight began. */
  #fightSince = 0;
  /** Frames of shooting without effect, by the soldier's cell and the enemy. */
  readonly #sieges = new Map<string, number>();
  /** A number for each enemy, as part of the keys of `#sieges`. */
  readonly #ids = new Map<FragileBlock, number>();

  /** The ground of the battle, as it was when the soldier last planned his way. */
  #ground: Ground | null = null;
  /** The enemy that the soldier walks to, or null if he has another goal. */
  #goalEnemy: FragileBlock | null = null;
  /** The gem that the soldier walks to, or null if he has another goal. */
  #goalGem: FragileBlock | null = null;
  /** True if the goal is hidden by blocks that can be shot away. */
  #isHidden = false;
  /** The number of frames for which the soldier still shoots at the blocks that hide his goal. */
  #breach = 0;
  /** Gems that couldn't be reached, and are ignored from now on. */
  readonly #leftGems = new Set<FragileBlock>();
  #barrels: readonly FragileBlock[] = [];

  /** Returns the orders for this frame. Must be called once a frame. */
  command(unit: ArmyUnitInPlay): Orders {
    const orders = this.#orders;
    if (unit !== this.#unit) {
      this.#unit = unit;
      this.#steps = [];
    }
    this.#frame++;
    orders.walk = 0;
    orders.jumps = false;
    orders.fires = false;
    orders.isDone = false;
    if (this.#frame % LOOK === 1) this.#barrels = tiles.dynamicObjects.filter(isBarrel);
    this.#updateStanding(unit);
    const isFighting = this.#shoot(unit);
    if (isFighting && this.#isStanding) return orders;
    if (this.#breach > 0 && this.#breakThrough()) return orders;
    if (!this.#steps.length && this.#leap(unit)) return orders;
    if (!this.#steps.length && this.#frame % LOOK === 0 && this.#isStanding) this.#plan(unit);
    this.#go(unit, isFighting);
    return orders;
  }

  /** Updates `#isStanding`. A soldier who moves up or down a slope also counts as standing. */
  #updateStanding({ box2dBody, feet }: ArmyUnitInPlay): void {
    const speed = Math.abs(box2dBody?.GetLinearVelocity().y ?? 0);
    this.#still = speed < STANDING ? this.#still + 1 : 0;
    this.#isStanding = this.#still > TOP_OF_JUMP || (feet.ground !== null && speed < SLIDING);
  }

  /** Shoots at the next target. Returns false if there is none. */
  #shoot(unit: ArmyUnitInPlay): boolean {
    const enemy = this.#findTarget(unit);
    if (!enemy || !this.#enemy) this.#fightSince = this.#frame;
    const isHurt = enemy === this.#enemy && enemy?.blockHealth !== this.#enemyHealth;
    this.#enemy = enemy;
    if (!enemy) return false;
    this.#enemyHealth = enemy.blockHealth;
    const siege = this.#siegeOf(unit, enemy);
    this.#sieges.set(siege, isHurt ? 0 : (this.#sieges.get(siege) ?? 0) + 1);
    const spot = weakSpotOf(enemy)?.getBounds(Battle.mapContainer);
    if (spot) this.#aimAt(spot.x + spot.width / 2, spot.y + spot.height / 2);
    else this.#aimAt(enemy.x, enemy.y);
    this.#orders.fires = this.#frame - this.#fightSince > this.reaction;
    return true;
  }
  /** Shoots at the blocks that hide the soldier's goal. Returns false once he has shot for long enough. */
  #breakThrough(): boolean {
    const enemy = this.#goalEnemy;
    if (!enemy || !isWanted(enemy)) this.#breach = 0;
    else {
      this.#breach--;
      this.#aimAt(enemy.x, enemy.y);
      this.#orders.fires = true;
    }
    return this.#breach > 0;
  }
  /** Returns the key in `#sieges` for an enemy and the cell from which the soldier shoots. */
  #siegeOf({ x, y }: { x: number; y: number }, enemy: FragileBlock): string {
    const id = this.#ids.get(enemy) ?? this.#ids.size;
    this.#ids.set(enemy, id);
    return `${cellOf(x)} ${cellOf(y)} ${id}`;
  }
  /** Returns true if the soldier has shot at the enemy from this place for too long without effect. */
  #isHopeless(place: { x: number; y: number }, enemy: FragileBlock): boolean {
    return (this.#sieges.get(this.#siegeOf(place, enemy)) ?? 0) > SIEGE;
  }
  /** Aims at a point, or above it to compensate for the shot's fall. */
  #aimAt(x: number, y: number): void {
    const { aim } = this.#orders;
    aim.x = x;
    aim.y = y;
    const unit = this.#unit;
    if (!unit?.type.ammo.hasGravity) return;
    const time = Math.hypot(x - unit.x, y - unit.y) / (unit.weapon.shotSpeed * Config.m_physScale);
    aim.y -= (Config.GRAVITY * Config.m_physScale * time * time) / 2;
  }
  /** Returns the next target. The current enemy stays the target until it is defeated, unless another one is urgent. */
  #findTarget(unit: ArmyUnitInPlay): FragileBlock | null {
    const enemy = this.#findNearest(unit, tiles.levelBadUnits);
    if (enemy && URGENT.includes(enemy.type.attack)) return enemy;
    if (this.#enemy?.isBaddie() && this.#findNearest(unit, [this.#enemy])) return this.#enemy;
    return (
      enemy ??
      this.#findNearest(
        unit,
        this.#barrels.filter((barrel) => this.#isSafeToBurst(unit, barrel)),
      )
    );
  }
  #isSafeToBurst(unit: ArmyUnitInPlay, barrel: FragileBlock): boolean {
    const isFar = ({ x, y }: { x: number; y: number }): boolean => Math.hypot(x - barrel.x, y - barrel.y) > SAFE;
    return isFar(unit) && tiles.civilianObjects.every((person) => !isWanted(person) || isFar(person));
  }
  #findNearest(unit: ArmyUnitInPlay, objects: readonly FragileBlock[]): FragileBlock | null {
    let found: FragileBlock | null = null;
    let nearest = RANGE;
    for (const enemy of objects) {
      const way = Math.hypot(enemy.x - unit.x, enemy.y - unit.y);
      const distance = URGENT.includes(enemy.type.attack) ? way / 3 : way;
      if (distance >= nearest || !isWanted(enemy) || !isInView(enemy.x, enemy.y, 0)) continue;
      if (this.#isHopeless(unit, enemy) || !this.#isFree(unit, enemy)) continue;
      found = enemy;
      nearest = distance;
    }
    return found;
  }
  /** Returns true if neither blocks nor captives are in the line of fire. */
  #isFree(unit: ArmyUnitInPlay, enemy: FragileBlock): boolean {
    const [dx, dy] = [enemy.x - unit.x, enemy.y - unit.y];
    const distance = Math.hypot(dx, dy);
    for (let way = 16; way < distance - 16; way += 8) {
      const [x, y] = [unit.x + (dx * way) / distance, unit.y + (dy * way) / distance];
      if (isSolid(x, y)) return false;
      if (tiles.civilianObjects.some((person) => isWanted(person) && Math.hypot(person.x - x, person.y - y) < 24))
        return false;
    }
    return true;
  }

  /**
   * Returns a map as the soldier sees it, to find out why he is stuck. It shows himself (@), enemies (E), captives (C)
   * and barrels (b).
   */
  draw(unit: ArmyUnitInPlay): string {
    const ground = this.#readGround(unit);
    const [x, y] = this.#placeOf(unit);
    const marks = new Map<string, string>();
    const mark = (sign: string, objects: readonly FragileBlock[]): void => {
      for (const object of objects) if (isWanted(object)) marks.set(`${cellOf(object.x)} ${cellOf(object.y)}`, sign);
    };
    mark('b', this.#barrels);
    mark('E', tiles.levelBadUnits);
    mark('C', tiles.civilianObjects);
    marks.set(`${x} ${y}`, '@');
    return ground.draw(ground.waysFrom(x, y, false, new Set()), marks);
  }
  #readGround(unit: ArmyUnitInPlay): Ground {
    this.#ground = new Ground(this.#barrels, unit.type.ammo.isExplosive);
    return this.#ground;
  }
  /**
   * Looks for a goal and the way to it: first without digging, then through blocks that can be shot away. If there is
   * no goal, the soldier is done.
   */
  #plan(unit: ArmyUnitInPlay): void {
    const ground = this.#readGround(unit);
    const [x, y] = this.#placeOf(unit);
    for (const digs of [false, true]) {
      const ways = ground.waysFrom(x, y, digs, this.#failedSteps);
      const goal = this.#findGoal(ground, ways, digs);
      if (!goal) continue;
      this.#steps = ways.to(goal.x, goal.y);
      if (!this.#steps.length) this.#hasArrived(x, y);
      this.#stepSince = this.#frame;
      return;
    }
    this.#failedSteps.clear();
    this.#sieges.clear();
    this.#orders.isDone = true;
  }
  /**
   * Called at the end of the way. If the soldier still doesn't see his enemy from here, or hasn't collected his gem, he
   * will ignore it.
   */
  #hasArrived(x: number, y: number): void {
    if (this.#goalGem) this.#leftGems.add(this.#goalGem);
    const enemy = this.#goalEnemy;
    if (enemy && this.#isHidden) this.#breach = BREACH;
    if (enemy) this.#sieges.set(this.#siegeOf({ x: x * CELL, y: y * CELL }, enemy), Number.POSITIVE_INFINITY);
  }
  #findGoal(ground: Ground, ways: Ways, digs: boolean): { x: number; y: number } | undefined {
    const enemies = tiles.levelBadUnits.filter(isWanted);
    const people = tiles.civilianObjects.filter(isWanted);
    const gems = tiles.dynamicObjects.filter(
      (tile): tile is FragileBlock =>
        tile.kind === 'object' && tile.isCollectible() && isWanted(tile) && !this.#leftGems.has(tile),
    );
    const isNear = (object: { x: number; y: number }, x: number, y: number): boolean =>
      cellOf(object.x) === x && Math.abs(cellOf(object.y) - y) <= 1;
    const isShootable = (enemy: FragileBlock, x: number, y: number): boolean => {
      const [ex, ey] = [cellOf(enemy.x), cellOf(enemy.y)];
      const isSeen =
        Math.abs(ex - x) <= SIGHT.across && Math.abs(ey - y) <= SIGHT.down && ground.sees(x, y, ex, ey, digs);
      return isSeen && !this.#isHopeless({ x: x * CELL, y: y * CELL }, enemy);
    };
    this.#goalEnemy = null;
    this.#goalGem = null;
    this.#isHidden = digs;
    return ways.places.find(({ x, y }) => {
      if (people.some((person) => isNear(person, x, y) || this.#isOverhead(person, x, y))) return true;
      if (this.picksGems && ways.cost(x, y) < GEM_DISTANCE)
        this.#goalGem = gems.find((gem) => isNear(gem, x, y)) ?? null;
      if (this.#goalGem) return true;
      this.#goalEnemy = enemies.find((enemy) => isShootable(enemy, x, y)) ?? null;
      return this.#goalEnemy !== null;
    });
  }
  /** Returns true if a jump reaches the person. People stay in the air when their floor is gone. */
  #isOverhead(person: FragileBlock, x: number, y: number): boolean {
    const rise = y - cellOf(person.y);
    return cellOf(person.x) === x && rise > 0 && rise <= LEAP && Boolean(this.#ground?.sees(x, y, x, y - rise));
  }
  /** Jumps to a captive above. Returns false if there is none. */
  #leap(unit: ArmyUnitInPlay): boolean {
    const [x, y] = this.#placeOf(unit);
    const person = tiles.civilianObjects.find((other) => isWanted(other) && this.#isOverhead(other, x, y));
    if (!person) return false;
    const way = person.x - unit.x;
    if (Math.abs(way) > 3) this.#orders.walk = Math.sign(way);
    this.#hop();
    return true;
  }
  /** Holds the jump key for `JUMP` frames. Once the soldier has landed, the next jump begins. */
  #hop(): void {
    this.#orders.jumps = this.#jump < JUMP;
    this.#jump = this.#jump > 2 * JUMP && this.#isStanding ? 0 : this.#jump + 1;
  }
  /**
   * Returns the cell in which the soldier stands or will land. Neighbouring cells are tried, too, as there may be
   * rubble in his own.
   */
  #placeOf(unit: ArmyUnitInPlay): readonly [x: number, y: number] {
    const column = cellOf(unit.x);
    const feet = cellOf(unit.y + unit.feet.y - 4);
    for (const x of [column, cellOf(unit.x - EDGE), cellOf(unit.x + EDGE)])
      if (this.#ground?.stands(x, feet)) return [x, feet];
    for (const x of [column, column - 1, column + 1])
      for (const up of [4, CELL, 2 * CELL]) {
        const y = this.#ground?.floorBelow(x, cellOf(unit.y + unit.feet.y - up)) ?? -1;
        if (y >= 0) return [x, y];
      }
    return [column, feet];
  }
  /** Walks, jumps and shoots towards the next cell of the way. */
  #go(unit: ArmyUnitInPlay, isFighting: boolean): void {
    const [step] = this.#steps;
    if (!step) return;
    const orders = this.#orders;
    const way = step.x * CELL + MIDDLE - unit.x;
    const [column, row] = this.#placeOf(unit);
    if (!isFighting) this.#aimAt(unit.x + 200 * Math.sign(way || 1), unit.y);
    const isStanding = this.#isStanding;
    if (Math.abs(way) < ARRIVED && row === step.y && isStanding) {
      this.#steps.shift();
      this.#stepSince = this.#frame;
      this.#jump = 0;
      if (!this.#steps.length) this.#hasArrived(step.x, step.y);
      return;
    }
    const isAside =
      column < Math.min(step.x, step.fromX, step.via ?? step.x) ||
      column > Math.max(step.x, step.fromX, step.via ?? step.x) ||
      (row !== step.fromY && row !== step.y);
    if (isStanding && isAside && this.#frame - this.#stepSince > LOOK) {
      if (step.jumps) this.#giveUp(step);
      this.#steps = [];
      return;
    }
    if (this.#frame - this.#stepSince > PATIENCE) {
      this.#giveUp(step);
      return;
    }
    const obstacle =
      (isStanding || this.#jump > 0) && step.obstacles.find(([x, y]) => isSolid(x * CELL + MIDDLE, y * CELL + TOP));
    if (obstacle) {
      this.#aimAt(obstacle[0] * CELL + MIDDLE, obstacle[1] * CELL + TOP);
      orders.fires = true;
      // an obstacle that isn't visible from the ground can only be hit during a jump
      if (!this.#ground?.sees(step.fromX, step.fromY, ...obstacle)) this.#hop();
      return;
    }
    const isBelow = step.via !== null && cellOf(unit.y + unit.feet.y - 4) > step.y;
    const towards = isBelow ? (step.via as number) * CELL + MIDDLE - unit.x : way;
    if (Math.abs(towards) > 3) orders.walk = Math.sign(towards);
    if (this.#frame - this.#stepSince > OBSTRUCTED && isSolid(unit.x + AHEAD * Math.sign(way), unit.y)) {
      this.#aimAt(unit.x + 2 * AHEAD * Math.sign(way), unit.y);
      orders.fires = true;
    }
    if (!step.jumps) return;
    if (unit.type.flies) {
      // units that fly rise while the jump key is held, so it is held until the unit is above the cell
      orders.jumps = isBelow || cellOf(unit.y + unit.feet.y - 4) >= step.y;
      return;
    }
    const runUp = Math.abs(step.x - step.fromX) >= WIDE ? RUN_UP : -CELL;
    const gone = (unit.x - step.fromX * CELL - MIDDLE) * Math.sign(step.x - step.fromX);
    if (this.#jump === 0 && (!isStanding || gone < runUp)) return;
    this.#hop();
  }
  #giveUp(step: Step): void {
    this.#failedSteps.add(nameOf(step));
    this.#steps = [];
  }
}
