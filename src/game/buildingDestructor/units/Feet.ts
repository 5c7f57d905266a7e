import { type b2Body, b2Vec2 } from '../../../../physics/box2d';
import type { int } from '../../../kernel/asc';
import { SOLID } from '../../battlefield/layers';
import type { CrackableBlock } from '../../box2dTiles/CrackableBlock';
import { tileOf } from '../../box2dTiles/Tile';
import { Config } from '../../general/Config';
import { isNear } from '../../general/place';
import type { ArmyUnitInPlay } from '../ArmyUnitInPlay';
import { testForBlock_layer, testForBlock_layer_grid } from '../pointQueries';

const SCALE = Config.m_physScale;
/** The ground is searched this far below the feet, and for vehicles also this far to the left and right. In pixels. */
const BELOW = 3;
const BESIDE = 15;
/** Pixels from the middle of the feet to their left or right edge. */
const EDGE = 10;
/** Position of the toes relative to `point`, in pixels. */
const TOES = { ahead: 15, up: 8 } as const;
/** The damage that a unit takes when it touches fire or lava. As after any hit, it is then immune for a while. */
const HAZARD_DAMAGE = 4;
/**
 * The explosion sensor of a unit with a sonic boom touches distant blocks, too. Only blocks closer than this affect the
 * unit. In pixels along each axis.
 */
const TOUCH_DISTANCE = 40;
const probe = new b2Vec2();
const touching: b2Body[] = [];

const isSlope = (block: CrackableBlock | null): boolean => block !== null && block.type.slope !== 0;
const rises = (block: CrackableBlock | null, direction: int): boolean =>
  block !== null && block.type.slope * direction < 0;

/** The feet or wheels of a unit. Finds the ground below them, and applies the effects of blocks that the unit touches. */
export class Feet {
  /** Pixels from the unit's centre down to its feet. */
  readonly y = this.unit.type.feetY;
  /** The point just below the feet, in metres. */
  readonly point = new b2Vec2();
  /** The block at `point`. */
  ground: CrackableBlock | null = null;
  /** The slope of the ground in degrees. Positive: it falls to the right. Only known for vehicles, which lean by it. */
  slope: int = 0;
  inSwamp = false;
  inWater = false;
  constructor(private readonly unit: ArmyUnitInPlay) {}

  /** Called once a frame. */
  update(body: b2Body): void {
    this.findGround();
    this.applyContacts(body);
  }
  private findGround(): void {
    const { unit, point } = this;
    point.SetV(unit.pointBeside(0, this.y + BELOW));
    this.ground = testForBlock_layer_grid(point, SOLID);
    if (unit.type.staysUpright) return;
    const left = this.findBeside(-BESIDE);
    const right = this.findBeside(BESIDE);
    const ground = isSlope(left) ? left : isSlope(right) ? right : this.ground;
    if (ground?.type.isFloor) this.slope = ground.type.slope;
  }
  /**
   * Returns the block at the height of the unit's centre, `aside` pixels to the right of it (negative: to the left). If
   * there is none, returns the block at the height of the feet.
   */
  private findBeside(aside: number): CrackableBlock | null {
    return this.blockAt(aside, this.y + 6) ?? this.blockAt(aside, 1);
  }
  /** Returns the block at a distance from `point`, in pixels. */
  private blockAt(aside: number, up = 0): CrackableBlock | null {
    probe.Set(this.point.x + aside / SCALE, this.point.y - up / SCALE);
    return testForBlock_layer(probe, SOLID);
  }
  /** Damages the unit if it touches fire or lava, and notes whether it touches a swamp or water. */
  private applyContacts(body: b2Body): void {
    const { unit } = this;
    this.inSwamp = false;
    this.inWater = false;
    const hasExplosionSensor = unit.type.ammo.attack === 'selfDestruct';
    for (let i = body.GetTouching(touching) - 1; i >= 0; i--) {
      const tile = tileOf(touching[i]!);
      if (tile?.kind !== 'block' || (hasExplosionSensor && !isNear(unit, tile, TOUCH_DISTANCE))) continue;
      const { type: ground, blockLayer, isBurning } = tile;
      if (isBurning || ground.isLava) unit.applyDamage(HAZARD_DAMAGE);
      if (blockLayer !== SOLID) continue;
      if (ground.isSwamp) this.inSwamp = true;
      if (ground.isWater) this.inWater = true;
    }
  }

  /** Returns true if the ground rises in this direction. */
  isUphill(direction: int): boolean {
    const { bodyScale } = this.unit.type;
    return (
      this.ground !== null &&
      (rises(this.ground, direction) ||
        rises(this.blockAt(TOES.ahead * bodyScale * direction, TOES.up * bodyScale), direction))
    );
  }
  /** True if the unit can jump off, because there is ground below its feet or one of their edges. */
  get canJump(): boolean {
    const edge = EDGE * this.unit.type.bodyScale - 1;
    return this.ground !== null || this.blockAt(-edge) !== null || this.blockAt(edge) !== null;
  }
  /** True if a dead unit lies on the ground. */
  get hasLanded(): boolean {
    const { x, y } = this.unit.pointBeside(0, this.y + 1);
    return [0, 1 - EDGE, EDGE - 1].some((aside) => {
      probe.Set(x + aside / SCALE, y);
      const block = testForBlock_layer(probe, SOLID);
      return block !== null && !block.type.isSensor;
    });
  }
}
