import { type b2Body, b2MassData, b2PolygonDef, b2Vec2 } from '../../../physics/box2d';
import { define, type int } from '../../kernel/asc';
import { fetchPixels } from '../../playerglobal/extensions';
import type { MovieClip } from '../../playerglobal/flash';
import { battleChance } from '../battlefield/battleChance';
import { Battle } from '../battlefield/battleState';
import type { FrameRecord } from '../battlefield/ClipPreRenderer';
import { addRubbleParticles, addSmokeUp } from '../battlefield/effects';
import { FRONT, SOLID } from '../battlefield/layers';
import { isInView, view } from '../battlefield/view';
import { Config } from '../general/Config';
import { chance } from '../general/chance';
import { type ClipName, make } from '../general/make';
import { ScreenShaker } from '../general/ScreenShaker';
import { Trig } from '../general/Trig';
import { SoundController } from '../sound/SoundController';
import { type BlockType, SQUARE } from '../tables/BlockConfig';
import { BlockFire, lightObjects } from './BlockFire';
import { BlockJoints, HOLDS } from './BlockJoints';
import { BlockPieces } from './BlockPieces';
import { basicTile, cornersOf } from './basicTile';
import { takeAnimation } from './blockAnimations';
import { blockGrid } from './blockGrid';
import { containersOf, filterOf } from './blockLayers';
import { blockQueues } from './blockQueues';
import { CrackLines } from './CrackLines';
import { tileOf } from './Tile';
import { replaceBlock } from './tileLists';

/** Clips of blocks are removed from the display list once they are this far outside of the view, in pixels. */
const BORDER = 35;
/**
 * Ground that returns into view at least this far below its top edge, in pixels, has usually come in from the bottom. It
 * then goes below the other blocks, so that upper blocks overlap lower ones whether the camera moves up or down.
 */
const LOWER_PART = 350;
const MOST_CRACKS = 3;
/** One unit of damage adds this much to a block's damage counter, `weardown`. */
const DAMAGE_UNIT = 100000;
/** Half the side of a block, in metres. */
const HALF = Config.GRIDSIZE / 2 / Config.m_physScale;

const SIDES = [
  [0, -1],
  [-1, 0],
  [1, 0],
  [0, 1],
] as const;

const noMass = new b2MassData();
/** Returns a random coordinate up to 15 pixels from `at`, for the position of an effect. */
const near = (at: number): number => at + 30 * chance.random() - 15;

/**
 * A block of the ground or of a building, in the back, solid or front layer. Damage cracks it. After three cracks it
 * breaks, and `BlockPieces` takes its place.
 */
export class CrackableBlock extends basicTile {
  declare readonly kind: 'block';
  /**
   * `fixed`: ground and scenery, which never move or break. All other blocks are `held` when the level begins. They
   * can't fall, because their bodies have no mass and sleep. Once a block or its neighbours crack, it is `free`, and
   * never held again. Bridges are `free` from the start.
   */
  phase: 'fixed' | 'held' | 'free';
  /** What holds the block in its place. */
  readonly joints = new BlockJoints(this);
  /**
   * True for ground that is surrounded by other ground. Nothing can touch it, so its body is removed. Null until the
   * first frame of the battle.
   */
  private isBuried: boolean | null = null;
  /** The original position, in pixels. `home` is the same in metres. */
  initialClipX = 0;
  initialClipY = 0;
  private readonly home = new b2Vec2();
  // the cell of the map where the block was built
  column = 0;
  row = 0;

  /** True if damage has no effect on the block. */
  indestructible: boolean;
  /** The damage that hasn't caused a crack yet. Each crack uses up `strength`. */
  weardown: int = 0;
  private readonly strength: int;
  cracks: int = 0;
  /** True if the block has cracked in this frame. Further damage is then only collected. */
  private hasCracked = false;
  /** True if the block cracks further by itself after its first crack, until it breaks. */
  crumbles = battleChance.random() > 0.4;
  /** Null for indestructible blocks. */
  private crackLines: CrackLines | null = null;
  /** The broken glass of a window. Null for other blocks. */
  private glass: MovieClip | null = null;
  /** Null until the block burns for the first time. */
  fire: BlockFire | null = null;

  /** The picture is drawn this many pixels below the position of the body. */
  readonly yOff: int;
  /**
   * Rotation of the body when it is created: 0, 90 or 180 degrees, chosen at random, so that equal blocks crack
   * differently. The picture is rotated back by the same angle, so that they look equal.
   */
  readonly crackRotation: int = 0;
  /** Parent of the pieces of the broken block. */
  readonly piecesContainer: MovieClip | null;
  /** Parent of `animation`. */
  private readonly animContainer: MovieClip | null;
  /** Animation over the block, such as moving lava. Only visible blocks have one. */
  private animation: MovieClip | null = null;

  constructor(
    readonly type: BlockType,
    readonly blockLayer: int,
    readonly __picture: FrameRecord | null,
  ) {
    super();
    [this.container, this.piecesContainer, this.animContainer] = containersOf(blockLayer, type);
    [this.shapeCollisionFilterCat, this.shapeCollisionFilterMask, this.shapeGroupIndex] = filterOf(blockLayer, type);
    this.phase = !type.density ? 'fixed' : type.isBridge ? 'free' : 'held';
    this.indestructible = !type.isDestructible;
    this.strength = DAMAGE_UNIT * type.strength;
    if (blockLayer !== SOLID || (type.showsCracks && !type.isBridge)) this.crackRotation = 90 * battleChance.below(3);
    this.yOff = blockLayer === SOLID ? 1 : blockLayer === FRONT ? 2 : 0;
    this.density = type.density;
    this.restitution = 0.1;
    this.isSensor = blockLayer === SOLID && type.isSensor;
  }

  // creating the body and the picture

  override create(): void {
    const { type } = this;
    if (this.phase === 'fixed' && this.blockLayer !== SOLID) return; // scenery never collides
    const body = this.createBody();
    const shape = new b2PolygonDef();
    if (type.outline === SQUARE) shape.SetAsBox(HALF, HALF);
    else {
      shape.vertices = cornersOf(type.outline);
      shape.vertexCount = shape.vertices.length;
    }
    this.solidShapes = [this.addShape(shape)];
    body.SetMassFromShapes();
  }
  /**
   * Adds a sensor that fills the cell of a swamp block. The block's solid shape is lower than its cell, and tiles must
   * also be slowed down above it.
   */
  private createSquareSensor(body: b2Body): void {
    const shape = new b2PolygonDef();
    shape.SetAsBox(HALF, HALF);
    shape.isSensor = true;
    shape.filter.categoryBits = this.shapeCollisionFilterCat;
    shape.filter.maskBits = this.shapeCollisionFilterMask;
    body.CreateShape(shape);
  }
  override init(x: number, y: number, clip: MovieClip): void {
    this.x = x;
    this.y = y;
    this.initialClipX = x;
    this.initialClipY = y;
    this.column = Math.floor(x / Config.GRIDSIZE);
    this.row = Math.floor(y / Config.GRIDSIZE);
    this.home.Set(x / Config.m_physScale, y / Config.m_physScale);
    this.enter(clip);
    this.showAt(x, y, 0);
    const { box2dBody: body, type } = this;
    if (!body) return;
    this.returnToStart(body);
    if (type.isDeepSwamp) this.createSquareSensor(body);
    if (this.phase === 'fixed') return;
    if (this.phase === 'held') {
      body.SetMass(noMass);
      body.PutToSleep();
    }
    if (!type.isDestructible && !type.isTough && !type.isBridge) return;
    this.crackLines = new CrackLines(type);
    if (type.isWindow) {
      this.glass = make('glassBreakWeb');
      clip.addChildAt(this.glass, 0);
    }
    // reading the pixels back from the GPU during the battle would take too long
    if (this.__picture) fetchPixels(this.__picture.bitmapData);
  }
  /** Returns true if a point, in metres, lies in the block's square. Ignores the rotation of the block. */
  testPointGrid({ x, y }: b2Vec2): boolean {
    // ground that is surrounded by other ground has no body, but can still be found
    const at = this.box2dBody?.GetPosition() ?? this.home;
    return x >= at.x - HALF && x <= at.x + HALF && y >= at.y - HALF && y <= at.y + HALF;
  }

  // updating the block in each frame

  override update(): void {
    if (this.phase === 'fixed') this.updateFixed();
    else if (this.box2dBody) this.updateMovable(this.box2dBody);
    this.fire?.update();
  }
  private updateFixed(): void {
    if (this.isBuried) this.removeBody();
    else if (this.isBuried === null) this.isBuried = this.isSurrounded();
    if (view.hasMoved) this.cull();
    if (this.type.animation && this.onScreen && !this.animation) this.showAnimation(this.type.animation);
    if (this.type.isLava) lightObjects(this);
  }
  /** Returns true if there is other ground or the edge of the map on all four sides. */
  private isSurrounded(): boolean {
    return SIDES.every(([dx, dy]) => {
      const [column, row] = [this.column + dx, this.row + dy];
      const [x, y] = [column * Config.GRIDSIZE, row * Config.GRIDSIZE];
      if (x < 0 || x >= Battle.MAPPIXELWIDTH || y >= Battle.MAPPIXELHEIGHT) return true;
      const other = blockGrid.at(this.blockLayer, column, row);
      return other?.phase === 'fixed' && !other.type.isSensor;
    });
  }
  private updateMovable(body: b2Body): void {
    this.hasCracked = false;
    const isResting =
      this.phase === 'held' && !body.m_jointList && !this.cracks && !this.isBurning && this.joints.waiting.length > 0;
    if (!isResting) this.follow(body);
    if (!isResting || view.hasMoved) this.cull();
    if (isResting && this.weardown < this.strength) return;
    if (this.isBurning && this.blockLayer === SOLID) lightObjects(this);
    const isHeld = this.joints.update(body);
    this.crackOnce(true); // damage of earlier frames may be left
    if (!isHeld) this.free();
  }
  private follow(body: b2Body): void {
    const { x, y } = body.GetPosition();
    this.x = x * Config.m_physScale;
    this.y = y * Config.m_physScale;
    if (Math.abs(this.x - this.initialClipX) < 1) this.x = this.initialClipX;
    if (Math.abs(this.y - this.initialClipY) < 1) this.y = this.initialClipY;
    this.showAt(this.x, this.y, body.GetAngle() * Trig.RADCONVERT - this.crackRotation);
  }
  private showAt(x: number, y: number, rotation: number): void {
    const { clip } = this;
    this.turnTo(rotation);
    if (!clip) return;
    clip.x = x;
    clip.y = y + this.yOff;
  }
  /** Puts the block back to where it was when the level began. */
  returnToStart(body: b2Body): void {
    body.m_linearVelocity.SetZero();
    body.m_angularVelocity = 0;
    body.SetXForm(this.home, this.crackRotation / Trig.RADCONVERT);
    this.showAt(this.initialClipX, this.initialClipY, 0);
  }
  /** Removes the clip from the display list when it leaves the view, and adds it again when it returns. */
  private cull(): void {
    this.setOnScreen(isInView(this.x, this.y, BORDER), this.phase === 'fixed' && this.y - view.top >= LOWER_PART);
    if (!this.onScreen) this.hideAnimation();
  }
  private showAnimation(symbol: ClipName): void {
    const animation = takeAnimation(symbol);
    this.animation = animation;
    animation.x = this.initialClipX;
    animation.y = this.initialClipY + this.yOff;
    this.animContainer?.addChild(animation);
  }
  private hideAnimation(): void {
    this.animation?.parent?.removeChild(this.animation);
    this.animation = null;
  }

  // damaging, freeing and removing the block

  /**
   * Adds damage. If that is enough, the block cracks at once, but only once in a frame; the rest of the damage stays for
   * the next frames. If `spreads`, a crack also damages neighbours.
   */
  applyDamage(amount: number, spreads = true): void {
    if (this.indestructible) return;
    this.weardown = Math.trunc(this.weardown + DAMAGE_UNIT * amount);
    this.crackOnce(spreads, amount);
  }
  /** Damages the block by a shot, which can crack it several times. Four times the block's strength breaks it at once. */
  applyShot(power: number): void {
    if (this.type.isBridge) this.soften();
    this.applyDamage(power);
    this.hasCracked = false;
    for (const spreads of [true, false, false]) if (this.isWorn) this.crack(spreads);
  }
  /** True if the block has taken as much damage as it resists. */
  private get isWorn(): boolean {
    return this.weardown >= this.strength && !this.indestructible && !this.destroyed;
  }
  /** Cracks a worn block, unless it has already cracked in this frame. `blow` is the damage that was just added. */
  private crackOnce(spreads: boolean, blow = 0): void {
    if (this.hasCracked || !this.isWorn) return;
    this.crack(spreads, blow);
    this.hasCracked = true;
  }
  private crack(spreads: boolean, blow = 0): void {
    if (this.cracks >= MOST_CRACKS) {
      blockQueues.toBreak.add(this);
      return;
    }
    if (spreads) this.spreadDamage(blow);
    // damage that is exactly as high as the strength spreads, but causes no crack yet
    if (this.weardown > this.strength) this.addCrack();
  }
  /**
   * Wears the block down a little, because it is rotated against a neighbour. A tough block remembers this until it is
   * softened.
   */
  wearByTwist(): void {
    this.weardown += 1 + this.cracks;
    this.crackOnce(false);
  }
  /** Halves the damage that the block resists until its first crack, because a neighbour has cracked. */
  weakenByNeighbour(): void {
    this.weardown = Math.max(this.weardown, this.strength / 2);
  }
  /**
   * Damages some of the blocks that hold this one, by a sixth to a third of `blow`. Hard hits spread to more of them, and
   * further.
   */
  private spreadDamage(blow: number): void {
    for (let edge = this.box2dBody?.m_jointList; edge; edge = edge.next) {
      const runsOn = this.cracks > 1 || battleChance.random() > 0.75 || (blow > 1 && battleChance.random() > 0.3);
      const other = runsOn && edge.joint.m_userData === HOLDS ? tileOf(edge.other) : null;
      if (other?.kind !== 'block') continue;
      other.applyDamage(0.5 * (blow / 3 + (battleChance.random() * blow) / 3), blow > 3);
      other.hasCracked = false; // further damage in this frame can crack it again
    }
  }
  private addCrack(): void {
    const { clip, __picture: picture } = this;
    this.weardown -= this.strength;
    this.cracks++;
    if (!clip) return;
    this.glass?.gotoAndStop(this.cracks + 1);
    addRubbleParticles(near(clip.x), near(clip.y));
    if (chance.random() > 0.5) addSmokeUp(near(clip.x), near(clip.y));
    // damage that spreads can come back, and cause one crack too many
    const isLine = this.cracks <= MOST_CRACKS;
    if (picture && isLine && this.type.showsCracks)
      this.crackLines?.draw(this.cracks - 1, clip, picture, this.crackRotation);
  }
  setOnFire(byLava = false): void {
    if (this.phase === 'fixed') return;
    this.fire ??= new BlockFire(this);
    this.fire.light(byLava);
  }
  get isBurning(): boolean {
    return this.fire?.isBurning ?? false;
  }
  /** Makes a tough block or a bridge destructible. Explosions, fire, a mech's fists, and shots at bridges do this. */
  soften(): void {
    if (this.type.isTough || this.type.isBridge) this.indestructible = false;
  }
  /** Frees a held block: from now on it can move and fall. A block that is already free wakes up. */
  free(): void {
    const { box2dBody: body } = this;
    if (!body) return;
    if (this.phase === 'held') {
      this.phase = 'free';
      blockGrid.release(this);
      this.joints.createWaiting();
      if (!this.joints.standsOnGround || this.type.outline !== SQUARE) body.SetMassFromShapes();
      this.joints.beginSteadying(body);
    }
    body.WakeUp();
  }
  /** Replaces the block by its pieces. Returns false if that isn't possible. */
  breakApart(): boolean {
    const { crackLines } = this;
    if (this.destroyed || !crackLines) return false;
    SoundController.playSound('blockbreaksound');
    ScreenShaker.shakeScreen(1, 3);
    this.fire?.hideFlames();
    const pieces = new BlockPieces(this, crackLines);
    this.destroy();
    replaceBlock(this, pieces);
    return true;
  }
  override destroy(): void {
    if (this.destroyed) return;
    this.joints.createWaiting();
    super.destroy();
    blockGrid.remove(this);
    this.hideAnimation();
    this.crackLines?.bitmap?.bitmapData?.dispose();
  }
  static {
    define(this, 'com.brindlewick.box2dTiles::CrackableBlock', { plain: true, defaults: { kind: 'block' } });
  }
}
