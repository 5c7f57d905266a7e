import { type b2Body, b2Vec2 } from '../../../../physics/box2d';
import type { int } from '../../../kernel/asc';
import { type MovieClip, Rectangle } from '../../../playerglobal/flash';
import { SOLID } from '../../battlefield/layers';
import type { CrackableBlock } from '../../box2dTiles/CrackableBlock';
import { tiles } from '../../box2dTiles/tileLists';
import { Config } from '../../general/Config';
import { isNear } from '../../general/place';
import type { ArmyUnitInPlay } from '../ArmyUnitInPlay';
import { testForBlock_layer_grid } from '../pointQueries';
import type { UnitClip } from './clips';

/**
 * The mech's moves: the frames that each lasts, and those for which the mech can't obey orders. The infinite ones last
 * until the mech falls or lands. The labels of its animations have the same names.
 */
const MOVES = {
  attack1: { time: 32, pause: 32 },
  attack2: { time: 19, pause: 16 },
  attack3: { time: 89, pause: 57 },
  stompattack: { time: Number.POSITIVE_INFINITY, pause: Number.POSITIVE_INFINITY },
  pounddown: { time: 23, pause: 22 },
  jump: { time: Number.POSITIVE_INFINITY, pause: 0 },
  down: { time: Number.POSITIVE_INFINITY, pause: 0 },
  land: { time: 12, pause: 10 },
} as const;
type Move = keyof typeof MOVES;
const JUMPS: readonly Move[] = ['jump', 'down', 'land'];
const PUNCHES: readonly Move[] = ['attack1', 'attack2', 'attack3'];
/** Damage of a punch or stomp, to enemies and to blocks. */
const BLOW = 2;
/** A punch hits nothing that is further away than this, in pixels along each axis. */
const REACH = 150;
/** A jumping mech that moves down faster than this shows its falling animation. In metres a second. */
const FALLING = 0.5;
/** A stomp doubles the mech's falling speed in each frame until it reaches this speed, in metres a second. */
const FASTEST = 6;
/** A mech whose vertical speed is below this in two successive frames stands on the ground. In metres a second. */
const STANDING = 0.1;
/** Horizontal distance from the mech's centre to each foot, in pixels. */
const FOOT = 15;
const probe = new b2Vec2();

/** A walking machine that jumps, punches, and stomps on the ground. */
export class MechSuit {
  /** The current move, while the mech makes one. */
  private move: Move = 'jump';
  /** Number of frames until the current move ends. */
  private time: number = 0;
  /** Number of frames until the mech obeys orders again. */
  private pause: number = 0;
  /** Index of the next punch in `PUNCHES`. */
  private punch: int = 0;
  /** The vertical speed in the previous frame of a stomp, in metres a second. */
  private fallSpeed = 0;
  constructor(private readonly unit: ArmyUnitInPlay) {}

  private get isMoving(): boolean {
    const { state, isAlive } = this.unit;
    return isAlive && (state === 'jump' || state === 'fire');
  }
  /** True while the mech can't obey orders, because it is attacking or landing. */
  get isBusy(): boolean {
    return this.isMoving && this.pause > 0;
  }
  endPause(): void {
    this.pause = 0;
  }
  private begin({ unitState }: UnitClip, move: Move): void {
    this.move = move;
    this.time = MOVES[move].time;
    this.pause = MOVES[move].pause;
    this.unit.show(JUMPS.includes(move) ? 'jump' : 'fire');
    const body: MovieClip | null = unitState.mechsuitjump ?? unitState.mechsuitfire;
    body?.gotoAndPlay(move);
  }
  jump(clip: UnitClip): void {
    this.begin(clip, 'jump');
  }
  /** Starts the next of three punches, or in the air a stomp, which lasts until the mech lands. */
  attack(clip: UnitClip): void {
    if (this.unit.state === 'jump') {
      this.begin(clip, 'stompattack');
      this.punch = 0;
      this.fallSpeed = Number.POSITIVE_INFINITY; // so that the first frame alone can't end the stomp
      return;
    }
    this.begin(clip, PUNCHES[this.punch]!);
    this.punch = (this.punch + 1) % PUNCHES.length;
  }

  /** Called once a frame. Continues the current move. Returns false if there is none. */
  update(clip: UnitClip, body: b2Body): boolean {
    if (!this.isMoving) return false;
    this.pause--;
    if (this.unit.state === 'jump') this.updateJump(clip, body);
    else {
      this.strike(clip);
      if (this.move === 'stompattack') this.updateStomp(clip, body);
    }
    if (--this.time <= 0) this.unit.show('idle');
    return true;
  }
  /** Damages everything that the mech's fists overlap. */
  private strike(clip: UnitClip): void {
    const { container, isActive, direction } = this.unit;
    const zone = clip.unitState.mechsuitfire?.hitzone;
    if (!zone || !isActive || !container) return;
    const fists = zone.getBounds(container);
    for (const tile of tiles.dynamicObjects) {
      if (!isNear(tile, this.unit, REACH)) continue;
      if (tile.kind === 'block' && fists.intersects(cellOf(tile))) {
        tile.soften();
        tile.applyDamage(BLOW);
      } else if (tile.kind === 'object' && !tile.isPerson() && !tile.isCollectible())
        if (tile.clip && tile.isActive && fists.intersects(tile.clip.getBounds(container)))
          tile.applyDamage(BLOW, -direction);
    }
  }
  private updateJump(clip: UnitClip, body: b2Body): void {
    const { y: speed } = body.m_linearVelocity;
    const hasLanded = speed >= 0 && this.unit.feet.ground !== null;
    if (!hasLanded && speed > FALLING) {
      if (this.move === 'jump') this.begin(clip, 'down');
    } else if (hasLanded ? this.move !== 'land' : this.move === 'down') this.begin(clip, 'land');
  }
  /**
   * Makes the mech fall faster, and cracks the blocks that it lands on. The stomp ends on any ground, including the drop
   * ship's deck, which has no blocks.
   */
  private updateStomp(clip: UnitClip, body: b2Body): void {
    const { m_linearVelocity: velocity } = body;
    const ground = velocity.y >= 0 ? this.blocksBelow() : [];
    for (const block of ground) block.applyDamage(BLOW);
    const isStanding = Math.abs(velocity.y) < STANDING && Math.abs(this.fallSpeed) < STANDING;
    this.fallSpeed = velocity.y;
    if (ground.length || isStanding) {
      this.begin(clip, 'pounddown');
      clip.unitState.mechsuitfire?.poundanim?.gotoAndPlay('pounddown');
    } else if (velocity.y > 0 && velocity.y < FASTEST) velocity.y *= 2;
  }
  private blocksBelow(): CrackableBlock[] {
    const { x, y } = this.unit.feet.point;
    const blocks = [-FOOT, FOOT].map((aside) => {
      probe.Set(x + aside / Config.m_physScale, y);
      return testForBlock_layer_grid(probe, SOLID);
    });
    return blocks.filter((block, i) => block !== null && blocks.indexOf(block) === i) as CrackableBlock[];
  }
}
const cell = new Rectangle();
function cellOf({ x, y }: CrackableBlock): Rectangle {
  const side = Config.GRIDSIZE;
  cell.setTo(x - side / 2, y - side / 2, side, side);
  return cell;
}
