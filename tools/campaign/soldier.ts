// What a player of modest skill orders the selected unit to do: shoot whom he sees, else go where there is something to do.
import { b2Vec2 } from '../../physics/box2d';
import type { Tile } from '../../src/game/box2dTiles/Tile';
import type { ArmyUnitInPlay } from '../../src/game/buildingDestructor/ArmyUnitInPlay';
import { BuildingDestructorMain as Battle } from '../../src/game/buildingDestructor/BuildingDestructorMain';
import type { FragileBlock } from '../../src/game/buildingDestructor/FragileBlock';
import { FragileBlockConfig as Kind } from '../../src/game/buildingDestructor/FragileBlockConfig';
import { UnitConfig } from '../../src/game/buildingDestructor/UnitConfig';
import { isInView } from '../../src/game/buildingDestructor/view';
import { weakSpotOf } from '../../src/game/buildingDestructor/weakSpots';
import { Config } from '../../src/game/game/Config';
import { EXACT } from './aim';
import { CELL, Ground, nameOf, type Step, type Ways } from './ways';

export interface Orders {
  /** -1: to the left, 1: to the right. */
  walk: number;
  jumps: boolean;
  fires: boolean;
  /** There is nothing that this one can do: somebody else shall try. */
  gives: boolean;
  /** On the map. */
  readonly aim: { x: number; y: number };
}
const SOLID = 1;
/** In pixels: further away he doesn't try. */
const RANGE = 460;
/** From barrels, in pixels. */
const SAFE = 160;
/** Whom he shoots first: else there is no end, or a sudden one. */
const URGENT = [Kind.SPAWNER, Kind.SELFDESTRUCTOR];
/** Frames between looks around, and of a held jump. */
const LOOK = 12;
const JUMP = 9;
/** So many cells above him he still gets hold of somebody. */
const LEAP = 3;
const ARRIVED = 10;
/** Jumps over so many cells begin at the edge: so many pixels behind the middle. */
const WIDE = 4;
const RUN_UP = 14;
/** Of plain shots, in pixels and seconds. */
const SHOT_SPEED = 12 * 1.2 * Config.m_physScale;
const GRAVITY = 15 * Config.m_physScale;
/** In metres a second: slower he neither jumps nor falls. */
const STANDING = 0.5;
const SLIDING = 5;
/** At the top of a jump he is as slow for fewer frames. */
const TOP_OF_JUMP = 3;
/** Frames for a step, and for one enemy from one place. */
const PATIENCE = 70;
const SIEGE = 60;
/** Frames for what hides an enemy. */
const BREACH = 120;
/** Then he shoots at what is in the way, which begins so many pixels ahead. */
const OBSTRUCTED = 30;
const AHEAD = 26;
/** In cells: so far he sees a place from which to shoot. */
const SIGHT = { across: 8, down: 7 } as const;
/** Gems don't last: further ones are left. */
const GEM_DISTANCE = 14;
const MIDDLE = CELL / 2;
/** So far beside his middle something may hold him. */
const EDGE = 14;
/** There also planks are. */
const TOP = 8;

const isWanted = ({ blockHealth, collected, destroyed }: FragileBlock): boolean =>
  blockHealth > 0 && !collected && !destroyed;
const isBarrel = (tile: Tile): tile is FragileBlock =>
  tile.kind === 'object' && tile.blockDefArray[Kind.CLASS] === Kind.EXPLOSIVE && isWanted(tile);
const point = new b2Vec2();
function isSolid(x: number, y: number): boolean {
  point.Set(x / Config.m_physScale, y / Config.m_physScale);
  return Battle.testForBlock_layer(point, SOLID) !== null;
}
const cellOf = (place: number): number => Math.floor(place / CELL);

export class Soldier {
  /** `reaction`: frames to see somebody and aim. */
  constructor(
    readonly reaction = EXACT.reaction,
    readonly picksGems = true,
  ) {}

  readonly #orders: Orders = { walk: 0, jumps: false, fires: false, gives: false, aim: { x: 0, y: 0 } };
  #unit: ArmyUnitInPlay | null = null;
  #frame = 0;
  #steps: Step[] = [];
  #stepSince = 0;
  #jump = 0;
  /** For so many frames he has neither risen nor fallen. */
  #still = 0;
  #isStanding = false;
  readonly #bad = new Set<string>();
  /** Whom he shoots at, and how healthy that one was. */
  #enemy: FragileBlock | null = null;
  #enemyHealth = 0;
  /** Since when he has had somebody to shoot at. */
  #fightSince = 0;
  /** For how many frames he has shot at an enemy from a cell without hurting him. */
  readonly #sieges = new Map<string, number>();
  readonly #ids = new Map<FragileBlock, number>();

  /** As he saw it when he last thought about his way. */
  #ground: Ground | null = null;
  /** For whom he goes where he goes. */
  #goalEnemy: FragileBlock | null = null;
  #goalGem: FragileBlock | null = null;
  /** Something that he can shoot away hides his goal. */
  #isHidden = false;
  /** For so many frames he shoots at that. */
  #breach = 0;
  /** Gems that he didn't get where he thought he would. */
  readonly #leftGems = new Set<FragileBlock>();
  #barrels: readonly FragileBlock[] = [];

  /** Once a frame. */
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
    orders.gives = false;
    if (this.#frame % LOOK === 1) this.#barrels = Battle.dynamicObjects.filter(isBarrel);
    this.#feel(unit);
    const isFighting = this.#shoot(unit);
    if (isFighting && this.#isStanding) return orders;
    if (this.#breach > 0 && this.#breakThrough()) return orders;
    if (!this.#steps.length && this.#leap(unit)) return orders;
    if (!this.#steps.length && this.#frame % LOOK === 0 && this.#isStanding) this.#plan(unit);
    this.#go(unit, isFighting);
    return orders;
  }

  /** On a slope he also moves up and down. */
  #feel({ box2dBody, bodyUnderFoot }: ArmyUnitInPlay): void {
    const speed = Math.abs(box2dBody?.GetLinearVelocity().y ?? 0);
    this.#still = speed < STANDING ? this.#still + 1 : 0;
    this.#isStanding = this.#still > TOP_OF_JUMP || (bodyUnderFoot !== null && speed < SLIDING);
  }

  // shooting

  #shoot(unit: ArmyUnitInPlay): boolean {
    const enemy = this.#findTarget(unit);
    if (!enemy || !this.#enemy) this.#fightSince = this.#frame;
    const isHurt = enemy === this.#enemy && enemy?.blockHealth !== this.#enemyHealth;
    this.#enemy = enemy;
    if (!enemy) return false;
    this.#enemyHealth = enemy.blockHealth;
    const siege = this.#siegeOf(unit, enemy);
    this.#sieges.set(siege, isHurt ? 0 : (this.#sieges.get(siege) ?? 0) + 1);
    const spot = weakSpotOf(enemy)?.getBounds(Battle.gameContainer);
    if (spot) this.#aimAt(spot.x + spot.width / 2, spot.y + spot.height / 2);
    else this.#aimAt(enemy.x, enemy.y);
    this.#orders.fires = this.#frame - this.#fightSince > this.reaction;
    return true;
  }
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
  #siegeOf({ x, y }: { x: number; y: number }, enemy: FragileBlock): string {
    const id = this.#ids.get(enemy) ?? this.#ids.size;
    this.#ids.set(enemy, id);
    return `${cellOf(x)} ${cellOf(y)} ${id}`;
  }
  #isInVain(place: { x: number; y: number }, enemy: FragileBlock): boolean {
    return (this.#sieges.get(this.#siegeOf(place, enemy)) ?? 0) > SIEGE;
  }
  /** Higher for what falls on its way. */
  #aimAt(x: number, y: number): void {
    const { aim } = this.#orders;
    aim.x = x;
    aim.y = y;
    const unit = this.#unit;
    if (!unit || unit.__ammo[UnitConfig.NOAMMOGRAVITY]) return;
    const time = Math.hypot(x - unit.x, y - unit.y) / (SHOT_SPEED * unit.__type[UnitConfig.FIREPOWERSCALE]);
    aim.y -= (GRAVITY * time * time) / 2;
  }
  /** In a crowd he stays with the one that he has begun with. */
  #findTarget(unit: ArmyUnitInPlay): FragileBlock | null {
    const enemy = this.#findNearest(unit, Battle.levelBadUnits);
    if (enemy && URGENT.includes(enemy.blockDefArray[Kind.ATTACKSTYLE])) return enemy;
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
    return isFar(unit) && Battle.civilianObjects.every((person) => !isWanted(person) || isFar(person));
  }
  #findNearest(unit: ArmyUnitInPlay, objects: readonly FragileBlock[]): FragileBlock | null {
    let found: FragileBlock | null = null;
    let nearest = RANGE;
    for (const enemy of objects) {
      const way = Math.hypot(enemy.x - unit.x, enemy.y - unit.y);
      const distance = URGENT.includes(enemy.blockDefArray[Kind.ATTACKSTYLE]) ? way / 3 : way;
      if (distance >= nearest || !isWanted(enemy) || !isInView(enemy.x, enemy.y, 0)) continue;
      if (this.#isInVain(unit, enemy) || !this.#isFree(unit, enemy)) continue;
      found = enemy;
      nearest = distance;
    }
    return found;
  }
  #isFree(unit: ArmyUnitInPlay, enemy: FragileBlock): boolean {
    const [dx, dy] = [enemy.x - unit.x, enemy.y - unit.y];
    const distance = Math.hypot(dx, dy);
    for (let way = 16; way < distance - 16; way += 8) {
      const [x, y] = [unit.x + (dx * way) / distance, unit.y + (dy * way) / distance];
      if (isSolid(x, y)) return false;
      if (Battle.civilianObjects.some((person) => isWanted(person) && Math.hypot(person.x - x, person.y - y) < 24))
        return false;
    }
    return true;
  }

  // walking

  /** What he sees, for somebody who wants to know why he is stuck: himself (@), enemies, captives and barrels. */
  draw(unit: ArmyUnitInPlay): string {
    const ground = this.#look(unit);
    const [x, y] = this.#placeOf(unit);
    const marks = new Map<string, string>();
    const mark = (sign: string, objects: readonly FragileBlock[]): void => {
      for (const object of objects) if (isWanted(object)) marks.set(`${cellOf(object.x)} ${cellOf(object.y)}`, sign);
    };
    mark('b', this.#barrels);
    mark('E', Battle.levelBadUnits);
    mark('C', Battle.civilianObjects);
    marks.set(`${x} ${y}`, '@');
    return ground.draw(ground.waysFrom(x, y, false, new Set()), marks);
  }
  #look(unit: ArmyUnitInPlay): Ground {
    this.#ground = new Ground(this.#barrels, unit.__ammo[UnitConfig.AMMOEXPLOSIVE]);
    return this.#ground;
  }
  #plan(unit: ArmyUnitInPlay): void {
    const ground = this.#look(unit);
    const [x, y] = this.#placeOf(unit);
    for (const digs of [false, true]) {
      const ways = ground.waysFrom(x, y, digs, this.#bad);
      const goal = this.#findGoal(ground, ways, digs);
      if (!goal) continue;
      this.#steps = ways.to(goal.x, goal.y);
      if (!this.#steps.length) this.#hasArrived(x, y);
      this.#stepSince = this.#frame;
      return;
    }
    this.#bad.clear();
    this.#sieges.clear();
    this.#orders.gives = true;
  }
  /** If he doesn't see the enemy from here, or get the gem, he never will. */
  #hasArrived(x: number, y: number): void {
    if (this.#goalGem) this.#leftGems.add(this.#goalGem);
    const enemy = this.#goalEnemy;
    if (enemy && this.#isHidden) this.#breach = BREACH;
    if (enemy) this.#sieges.set(this.#siegeOf({ x: x * CELL, y: y * CELL }, enemy), Number.POSITIVE_INFINITY);
  }
  #findGoal(ground: Ground, ways: Ways, digs: boolean): { x: number; y: number } | undefined {
    const enemies = Battle.levelBadUnits.filter(isWanted);
    const people = Battle.civilianObjects.filter(isWanted);
    const gems = Battle.dynamicObjects.filter(
      (tile): tile is FragileBlock =>
        tile.kind === 'object' && tile.isCollectible() && isWanted(tile) && !this.#leftGems.has(tile),
    );
    const isNear = (object: { x: number; y: number }, x: number, y: number): boolean =>
      cellOf(object.x) === x && Math.abs(cellOf(object.y) - y) <= 1;
    const isShootable = (enemy: FragileBlock, x: number, y: number): boolean => {
      const [ex, ey] = [cellOf(enemy.x), cellOf(enemy.y)];
      const isSeen =
        Math.abs(ex - x) <= SIGHT.across && Math.abs(ey - y) <= SIGHT.down && ground.sees(x, y, ex, ey, digs);
      return isSeen && !this.#isInVain({ x: x * CELL, y: y * CELL }, enemy);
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
  /** People whose floor is gone hang in the air. */
  #isOverhead(person: FragileBlock, x: number, y: number): boolean {
    const rise = y - cellOf(person.y);
    return cellOf(person.x) === x && rise > 0 && rise <= LEAP && Boolean(this.#ground?.sees(x, y, x, y - rise));
  }
  /** Jumps at a captive who is above him. */
  #leap(unit: ArmyUnitInPlay): boolean {
    const [x, y] = this.#placeOf(unit);
    const person = Battle.civilianObjects.find((other) => isWanted(other) && this.#isOverhead(other, x, y));
    if (!person) return false;
    const way = person.x - unit.x;
    if (Math.abs(way) > 3) this.#orders.walk = Math.sign(way);
    this.#hop();
    return true;
  }
  #hop(): void {
    this.#orders.jumps = this.#jump < JUMP;
    this.#jump = this.#jump > 2 * JUMP && this.#isStanding ? 0 : this.#jump + 1;
  }
  /** The cell in which he stands, or will when he has fallen. Rubble may lie in his own. */
  #placeOf(unit: ArmyUnitInPlay): readonly [x: number, y: number] {
    const column = cellOf(unit.x);
    const feet = cellOf(unit.y + unit.feetYPos - 4);
    for (const x of [column, cellOf(unit.x - EDGE), cellOf(unit.x + EDGE)])
      if (this.#ground?.stands(x, feet)) return [x, feet];
    for (const x of [column, column - 1, column + 1])
      for (const up of [4, CELL, 2 * CELL]) {
        const y = this.#ground?.floorBelow(x, cellOf(unit.y + unit.feetYPos - up)) ?? -1;
        if (y >= 0) return [x, y];
      }
    return [column, feet];
  }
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
      if (!this.#ground?.sees(step.fromX, step.fromY, ...obstacle)) this.#hop(); // he gets at it in the air
      return;
    }
    const isBelow = step.via !== null && cellOf(unit.y + unit.feetYPos - 4) > step.y;
    const towards = isBelow ? (step.via as number) * CELL + MIDDLE - unit.x : way;
    if (Math.abs(towards) > 3) orders.walk = Math.sign(towards);
    if (this.#frame - this.#stepSince > OBSTRUCTED && isSolid(unit.x + AHEAD * Math.sign(way), unit.y)) {
      this.#aimAt(unit.x + 2 * AHEAD * Math.sign(way), unit.y);
      orders.fires = true;
    }
    if (!step.jumps) return;
    if (unit.__flies) {
      orders.jumps = isBelow || cellOf(unit.y + unit.feetYPos - 4) >= step.y; // as long as the fuel lasts
      return;
    }
    const runUp = Math.abs(step.x - step.fromX) >= WIDE ? RUN_UP : -CELL;
    const gone = (unit.x - step.fromX * CELL - MIDDLE) * Math.sign(step.x - step.fromX);
    if (this.#jump === 0 && (!isStanding || gone < runUp)) return;
    this.#hop();
  }
  #giveUp(step: Step): void {
    this.#bad.add(nameOf(step));
    this.#steps = [];
  }
}
