import {
  type b2Body,
  type b2JointEdge,
  b2MassData,
  b2PolygonDef,
  b2RevoluteJointDef,
  b2Vec2,
  type b2World,
} from '../../../physics/box2d';
import { define, type int } from '../../kernel/asc';
import type { Bitmap, BitmapData, MovieClip } from '../../playerglobal/flash';
import { BlockConfig, type BlockType, SQUARE } from '../buildingDestructor/BlockConfig';
import { battleChance } from '../buildingDestructor/battleChance';
import { Battle } from '../buildingDestructor/battleState';
import { ClipPreRenderer, type FrameRecord } from '../buildingDestructor/ClipPreRenderer';
import { testForBlock_layer_grid } from '../buildingDestructor/pointQueries';
import { isInView, view } from '../buildingDestructor/view';
import { Config } from '../game/Config';
import { Trig } from '../general/Trig';
import { basicTile, tileOf } from './basicTile';
import { takeAnimation } from './blockAnimations';
import { breakApart, crack, drawLastCrack, spreadCracks, updatePieces } from './blockBreaking';
import { burn, FIRE, lightObjects } from './blockFire';
import { blockGrid } from './blockGrid';
import { reusePieces } from './blockPictures';
import type { CrackableBlockChunk } from './CrackableBlockChunk';
import { KEEP } from './JointToKeep';
import { SOLID } from './layers';

/** Clips of blocks are removed from the display list once they are this far outside of the view, in pixels. */
const BORDER = 35;
const MOST_CRACKS = 3;
/** The largest number of queued blocks that are made movable in one frame, so that they can fall. */
const FREED_PER_FRAME = 4;
/** The largest number of queued blocks that break in one frame. */
const BROKEN_PER_FRAME = 8;
/** For this many frames after a block has been freed, its neighbours can still hold it in its place. */
const STEADYING = 30;
/** Duration of a fire on blocks that aren't flammable, in frames. */
const SHORT_FIRE = 10;
/** Distance from a block's centre to a point just outside of its sides, in pixels. */
const BESIDE = 22;
const SIDES = [
  [0, -1],
  [-1, 0],
  [1, 0],
  [0, 1],
] as const;

const world = (): b2World => Battle.world as b2World;
const point = new b2Vec2();
/**
 * Returns true if two blocks aren't aligned: `twist`, the difference between their rotations in degrees, lies between 0
 * and 90 and is more than `degrees` away from both.
 */
const isTwisted = (twist: number, degrees: number): boolean => twist > degrees && twist < 90 - degrees;

const isFlat = ({ isFloor, slope }: BlockType): boolean => isFloor && slope === 0;

/**
 * A block of the ground or of a building, in the back, solid or front layer. It can't move until it is freed, for
 * example because its neighbours break. Damage cracks it, and finally breaks it into pieces.
 */
export class CrackableBlock extends basicTile {
  /** One unit of damage adds this much to a block's damage counter, `weardown`. */
  static readonly STANDARDBLOCKSTRENGTH: int = 100000;
  static readonly noMass = new b2MassData();

  declare readonly kind: 'block';
  type: BlockType = BlockConfig.GROUNDBLOCK;
  /** The block's id: the place of `type` in the list of its layer, counted from 1. */
  blockType: int = 0;
  blockLayer: int = 0;
  blockStrength = 1;
  /** A crack appears each time the damage counter, `weardown`, reaches this value. */
  actualBlockStrength = 0;
  weardown: int = 0;
  cracks: int = 0;
  crackedThisFrame = false;
  queuedToBreak = false;
  broken = false;
  blockSize: number = Config.GRIDSIZE;
  // in metres
  blockSizePhys = Config.GRIDSIZE / Config.m_physScale;
  halfBlockSizePhys = Config.GRIDSIZE / 2 / Config.m_physScale;

  /** True if damage has no effect on the block. Explosions and fire make tough blocks destructible. */
  indestructible = false;
  doRandomCrackRotation = true;

  // the block's picture, and what is drawn over it
  animContainer: MovieClip | null = null;
  /** Animation over the block, such as moving lava. Only visible blocks have one. */
  theAnim: MovieClip | null = null;
  /** The picture is drawn this many pixels below the position of the body. */
  yOff: int = 0;
  frontChunksContainer: MovieClip | null = null;
  onScreen = true;
  /**
   * Rotation of the body when it is created: 0, 90 or 180 degrees, chosen at random, so that equal blocks crack
   * differently. The picture is rotated back by the same angle, so that they look equal.
   */
  crackRotation: int = 0;
  /** Rotation of the picture, from -180 to 180 degrees. */
  __rotation = 0;
  __picture: FrameRecord | null = null;
  cracksBitmap: Bitmap | null = null;
  fireClip: MovieClip | null = null;
  colourRatio = 1;

  // original position of the block: that of its picture in pixels, that of its body in metres
  initialClipX = 0;
  initialClipY = 0;
  initialXPos = 0;
  initialYPos = 0;
  initialB2dAngle = 0;
  firstFrame = true;
  /** Number of blocks that were added to the level before this one. */
  __order = 0;

  /** True for ground and scenery, which never move. */
  staticBody = false;
  /**
   * True from the building of the level until the block is freed. Until then it can't fall, because its body has no
   * mass and sleeps. Always false for ground.
   */
  isStatic = false;
  /** False if the block has cracks or has lost its joints. `update` then frees the block. */
  staticValid = false;
  savedMassData: b2MassData | null = null;
  /** Definitions of the joints to other static blocks. A joint is created only when one of its two blocks is freed. */
  staticJoints: b2RevoluteJointDef[] = [];
  diagonalBlocks: CrackableBlock[] = [];
  /** Number of frames for which neighbours can still hold the newly freed block in its place. */
  unstaticStableiseTime: int = 0;
  /** True if the block cracks further by itself after its first crack, until it breaks. */
  willCrumbleDown = false;
  /** Velocity in the previous frame, in metres a second. */
  lastVelocity: b2Vec2 | null = null;
  /** True once `checkSurroundingBlocks` has run. Also true for scenery, which doesn't need this check. */
  surroundCheckDone = false;
  /** True if the body isn't needed and will be removed in the next frame. */
  needsRemoving = false;

  /** Number of frames until the fire goes out; 0: no fire. It stays at 1 on flammable blocks, until they break. */
  burning: int = 0;
  /** True if the block touches lava. Its fire then never goes out. */
  inLava = false;

  preGeneratedCracks = false;
  /** The point where all cracks meet, in pixels relative to the body. */
  readonly crackMiddle = new b2Vec2();
  /** The points where the cracks end, as indices of `pointList`: at the top, on the right and on the left. */
  crackEdges: int[] = [];
  brokenBlocks: CrackableBlockChunk[] = [];
  /** Pictures of the pieces, side by side in one bitmap. */
  __pieces: BitmapData | null = null;
  /** Number of frames until the pieces disappear. */
  brokenCountdown: int = 50;

  // creating the block, its body and its picture

  initBlock(
    type: int = 1,
    strength = 1,
    size = 20,
    density = 20,
    friction = 0.65,
    restitution = 0.1,
    isSensor = false,
  ): void {
    this.blockSize = size;
    this.blockSizePhys = size / Config.m_physScale;
    this.halfBlockSizePhys = this.blockSizePhys / 2;
    this.density = density;
    this.staticBody = !density;
    this.friction = friction;
    this.restitution = restitution;
    this.isSensor = isSensor;
    this.blockStrength = strength;
    this.actualBlockStrength = strength * CrackableBlock.STANDARDBLOCKSTRENGTH;
    this.blockType = type;
    this.willCrumbleDown = battleChance.random() > 0.4;
  }
  override create(): void {
    if (this.indestructible && !this.density && this.blockLayer !== SOLID) {
      // Scenery never collides, so it gets no body, and `checkSurroundingBlocks` has none to remove.
      this.surroundCheckDone = true;
      return;
    }
    const body = this.__createBody();
    const shape = new b2PolygonDef();
    if (this.__isSquare) shape.SetAsBox(this.halfBlockSizePhys, this.halfBlockSizePhys);
    else {
      shape.vertexCount = this.pointList.length;
      shape.vertices = this.pointList;
    }
    this.solidShapes = [this.__addShape(shape)];
    body.SetMassFromShapes();
  }
  override init(x: number, y: number, clip: MovieClip): void {
    if (this.doRandomCrackRotation) this.crackRotation = 90 * battleChance.below(3);
    this.initialClipX = x;
    this.initialClipY = y;
    super.init(x, y, clip, this.crackRotation / Trig.RADCONVERT);
    const body = this.box2dBody;
    if (!body) return;
    const position = body.GetPosition();
    this.initialXPos = position.x;
    this.initialYPos = position.y;
    this.initialB2dAngle = body.GetAngle();
  }
  /**
   * Adds a sensor that fills the cell of a swamp block. The block's solid shape is lower than its cell, and tiles must
   * also be slowed down above it.
   */
  createSquareSensor(): void {
    const shape = new b2PolygonDef();
    const half = Config.GRIDSIZE / 2 / Config.m_physScale;
    shape.SetAsBox(half, half);
    shape.density = this.density;
    shape.friction = 0;
    shape.isSensor = true;
    shape.filter.categoryBits = this.shapeCollisionFilterCat;
    shape.filter.maskBits = this.shapeCollisionFilterMask;
    this.box2dBody?.CreateShape(shape);
  }
  /** Returns true if a point, in metres, lies in the block's square. Ignores the rotation of the block. */
  testPointGrid({ x, y }: b2Vec2): boolean {
    const { box2dBody: body, halfBlockSizePhys: half } = this;
    // ground that is surrounded by other ground has no body, but can still be found
    if (!body && !(this.staticBody && this.blockLayer === SOLID)) return false;
    const at = body?.GetPosition() ?? { x: this.initialXPos, y: this.initialYPos };
    return x >= at.x - half && x <= at.x + half && y >= at.y - half && y <= at.y + half;
  }

  // updating the block in each frame

  override update(): void {
    const { firstFrame } = this;
    if (this.staticBody) this.__updateGround();
    else {
      this.__updateMoving();
      if (firstFrame) return;
    }
    this.firstFrame = false;
    if (this.burning || this.fireClip || this.type.isLava) burn(this);
  }
  __updateGround(): void {
    const { clip } = this;
    if (!clip) return;
    if (this.firstFrame) {
      this.__showAt(this.initialClipX, this.initialClipY, 0);
      return;
    }
    if (this.needsRemoving) {
      if (this.box2dBody) world().DestroyBody(this.box2dBody);
      this.box2dBody = null;
      this.needsRemoving = false;
    }
    if (view.hasMoved) this.__cull(clip, this.initialClipX, this.initialClipY);
    if (this.animContainer && this.onScreen && !this.theAnim) this.__showAnim(this.animContainer);
    if (this.burning && this.blockLayer === SOLID) lightObjects(this);
    if (!this.surroundCheckDone) this.checkSurroundingBlocks();
  }
  __showAt(x: number, y: number, rotation: number): void {
    const { clip } = this;
    this.__rotation = rotation;
    if (!clip) return;
    clip.x = x;
    clip.y = y + this.yOff;
    clip.rotation = rotation;
  }
  /** Removes the clip from the display list when it leaves the view, and adds it again when it returns. */
  __cull(clip: MovieClip, x: number, y: number): void {
    if (isInView(x, y, BORDER) === this.onScreen) return;
    this.onScreen = !this.onScreen;
    if (!this.onScreen) {
      if (clip.parent === this.container) this.container?.removeChild(clip);
      this.__hideAnim();
    } else if (this.staticBody && y - view.top >= 350) this.container?.addChildAt(clip, 0);
    else this.container?.addChild(clip);
  }
  __showAnim(container: MovieClip): void {
    const anim = takeAnimation(this.type.animation as string);
    this.theAnim = anim;
    anim.x = this.initialClipX;
    anim.y = this.initialClipY + this.yOff;
    container.addChild(anim);
  }
  __hideAnim(): void {
    this.theAnim?.parent?.removeChild(this.theAnim);
    this.theAnim = null;
  }

  __updateMoving(): void {
    const { clip, box2dBody: body } = this;
    if (this.broken) {
      updatePieces(this);
      return;
    }
    if (this.destroyed || !body) return;
    this.crackedThisFrame = false;
    if (this.firstFrame) {
      this.__follow(body);
      this.firstFrame = false;
      return;
    }
    const isAtRest =
      this.isStatic && !body.m_jointList && !this.cracks && !this.burning && this.staticJoints.length > 0;
    if (!isAtRest) this.__follow(body);
    if (clip && (!isAtRest || view.hasMoved)) this.__cull(clip, this.x, this.y);
    if (isAtRest && this.weardown < this.actualBlockStrength) return;
    if (this.burning && this.blockLayer === SOLID) lightObjects(this);

    this.staticValid = true;
    const holding = this.__checkJoints(body);
    if (this.unstaticStableiseTime > 0) {
      this.unstaticStableiseTime--;
      this.setStablePos();
    }
    if (!this.isStatic && !this.destroyed) this.__settle(body, holding);
    if (this.weardown >= this.actualBlockStrength) this.addCrack(0);
    if (!this.staticValid) this.unstaticize();
  }
  __follow(body: b2Body): void {
    const { x, y } = body.GetPosition();
    this.x = x * Config.m_physScale;
    this.y = y * Config.m_physScale;
    if (Math.abs(this.x - this.initialClipX) < 1) this.x = Math.floor(this.initialClipX);
    if (Math.abs(this.y - this.initialClipY) < 1) this.y = Math.floor(this.initialClipY);
    const turned = body.GetAngle() * Trig.RADCONVERT - this.crackRotation;
    this.__showAt(this.x, this.y, turned - 360 * Math.round(turned / 360));
  }

  // the joints that hold blocks in their places

  /**
   * Cracks the block if it is rotated against its neighbours. If the block has cracks, frees the neighbours. Returns
   * the number of joints that hold the block.
   */
  __checkJoints(body: b2Body): int {
    let holding = this.staticJoints.length;
    for (let edge = body.m_jointList; edge; edge = edge.next) if (edge.joint.m_userData === KEEP) holding++;
    if (!holding) {
      this.destroyAllJoints();
      this.staticValid = false;
      return 0;
    }
    if (this.cracks) this.staticValid = false;
    const factor = holding > 3 ? 2 : holding === 3 ? 1.5 : 1;
    const damping = holding > 3 ? 4 : holding === 3 ? 2 : 0;
    body.m_linearDamping = damping;
    body.m_angularDamping = damping;
    const limit = Math.trunc((15 + 5 * Math.min(this.cracks, 2)) * factor);
    for (let edge = body.m_jointList, next: b2JointEdge | null; edge; edge = next) {
      next = edge.next;
      const other = tileOf(edge.other);
      if (other?.kind !== 'block') continue;
      if (!this.staticValid || !this.isStatic) this.__loosen(other);
      if (edge.joint.m_userData === KEEP) this.__checkTwist(other, limit);
    }
    if (this.willCrumbleDown && !this.broken && !this.destroyed && this.cracks) this.addCrack(1, false);
    return holding;
  }
  __loosen(other: CrackableBlock): void {
    if (!this.staticValid) other.unstaticize();
    const half = other.actualBlockStrength / 2;
    if (this.cracks && !other.cracks && other.weardown < half && this.__carries(other)) other.weardown = half;
  }
  /**
   * Returns true if a neighbour must fall when this block falls. In the solid layer, that is true only for neighbours
   * at the same height or higher.
   */
  __carries(other: CrackableBlock): boolean {
    return other.y + other.yOff <= this.y + this.yOff || this.blockLayer !== SOLID;
  }
  __checkTwist(other: CrackableBlock, limit: int): void {
    const twist = Math.abs((this.__rotation % 90) - (other.__rotation % 90));
    if ((this.blockLayer !== SOLID && isTwisted(twist, 8)) || isTwisted(twist, 16) || isTwisted(twist, limit))
      this.addCrack(1, false);
    else if (isTwisted(twist, 10 - this.cracks)) {
      this.weardown += 1 + this.cracks;
      this.addCrack(0, false);
    }
  }
  /** Moves the block back to its original position if more than three joints hold it and it has hardly moved. */
  __settle(body: b2Body, holding: int): void {
    const last = this.lastVelocity;
    if (!last) {
      this.lastVelocity = new b2Vec2();
      return;
    }
    if (
      holding > 3 &&
      Math.abs(this.x - this.initialClipX) < 2 &&
      Math.abs(this.y - this.initialClipY) < 2 &&
      Math.abs(body.m_angularVelocity) < 2 &&
      last.x !== 0 &&
      Math.abs(last.x) < 5 &&
      last.y > -5 &&
      last.y < 2 &&
      Math.abs(this.__rotation) < 5
    )
      this.__returnToStart(body);
    last.SetV(body.m_linearVelocity);
  }
  __returnToStart(body: b2Body): void {
    body.m_linearVelocity.SetZero();
    body.m_angularVelocity = 0;
    point.Set(this.initialXPos, this.initialYPos);
    body.SetXForm(point, this.initialB2dAngle);
    this.__showAt(this.initialClipX, this.initialClipY, 0);
  }
  /**
   * Keeps a newly freed block in its place while it is joined to more than two blocks that are static or newly freed.
   */
  setStablePos(): void {
    const body = this.box2dBody;
    if (!body) return;
    let steady = 0;
    for (let edge = body.m_jointList; edge; edge = edge.next) {
      const other = tileOf(edge.other);
      if (other?.kind === 'block' && (other.isStatic || other.unstaticStableiseTime > 0)) steady++;
    }
    if (steady > 2) this.__returnToStart(body);
    else this.unstaticStableiseTime = 0;
  }
  destroyAllJoints(): void {
    const body = this.box2dBody;
    while (body?.m_jointList) world().DestroyJoint(body.m_jointList.joint);
  }

  get __isSquare(): boolean {
    return this.type.outline === SQUARE;
  }
  saveMassData(): void {
    const body = this.box2dBody;
    if (!this.__isSquare || !body) return;
    this.savedMassData = new b2MassData();
    this.savedMassData.mass = body.GetMass();
    this.savedMassData.center.SetV(body.GetLocalCenter());
    this.savedMassData.I = body.GetInertia();
  }
  staticize(): void {
    if (this.isStatic) return;
    this.isStatic = true;
    this.box2dBody?.SetMass(CrackableBlock.noMass);
    this.box2dBody?.PutToSleep();
  }
  /** Frees the block: from now on it can move and fall. */
  unstaticize(): void {
    const body = this.box2dBody;
    if (!body) return;
    if (this.isStatic && !this.broken && !this.destroyed) {
      this.isStatic = false;
      blockGrid.release(this);
      this.createStaticJoints();
      if (this.__isSquare && this.savedMassData) body.SetMass(this.savedMassData);
      else body.SetMassFromShapes();
      this.unstaticStableiseTime = STEADYING;
      this.setStablePos();
    }
    body.WakeUp();
  }
  /**
   * Makes up to `FREED_PER_FRAME` blocks of `unStaticCue` movable and breaks up to `BROKEN_PER_FRAME` blocks of
   * `blockBreakCue`. A block leaves its queue only afterwards, so that it can't be added again meanwhile.
   */
  static updateUnstaticQueue(): void {
    const { unStaticCue, blockBreakCue } = Battle;
    for (let i = Math.min(FREED_PER_FRAME, unStaticCue.length) - 1; i >= 0; i--) {
      unStaticCue[i]?.unstaticize();
      unStaticCue.splice(i, 1);
    }
    for (let i = Math.min(BROKEN_PER_FRAME, blockBreakCue.length) - 1; i >= 0; i--) {
      breakApart(blockBreakCue[i] as CrackableBlock);
      blockBreakCue.splice(i, 1);
    }
  }

  inStaticJoints(body: b2Body): boolean {
    return this.staticJoints.some(({ body1, body2 }) => body1 === body || body2 === body);
  }
  rememberStaticJoint(def: b2RevoluteJointDef): void {
    this.staticJoints.push(def);
  }
  staticJointCreated(def: b2RevoluteJointDef): void {
    const at = this.staticJoints.indexOf(def);
    if (at >= 0) this.staticJoints.splice(at, 1);
  }
  createStaticJoints(): void {
    const waiting = this.staticJoints;
    this.staticJoints = [];
    for (const def of waiting) {
      const other = tileOf(def.body1 === this.box2dBody ? def.body2 : def.body1);
      // ground that is surrounded by other ground has no body to be joined to
      if (other?.kind !== 'block' || other.destroyed || other.broken || !other.box2dBody) continue;
      world().CreateJoint(def);
      other.staticJointCreated(def);
      const falls = this.__carries(other) || other.blockLayer !== SOLID;
      if (falls && !Battle.unStaticCue.includes(other)) Battle.unStaticCue.push(other);
    }
  }

  /**
   * Joins the block to a neighbour while the level is built. `direct` is false if they touch only at a corner.
   */
  attachToBlock(other: CrackableBlock, direct = false): void {
    const { box2dBody: body, type } = this;
    const { box2dBody: otherBody, type: otherType } = other;
    if (!body || !otherBody) return;
    if ((type.isPlank || otherType.isPlank) && this.y !== other.y) return;
    if (type.isFlammable && !(direct && isFlat(otherType))) return;
    if (otherType.isFlammable && !(direct && isFlat(type))) return;
    if (!this.density && !other.density) return;
    if (!other.density && other.y - this.y > 10) {
      if (direct) this.savedMassData = CrackableBlock.noMass; // a corner alone doesn't carry the block
      return;
    }
    if (!direct && !this.diagonalBlocks.includes(other)) this.diagonalBlocks.push(other);
    if (!direct && !this.staticBody && !other.staticBody) return;
    if (body.IsConnected(otherBody) || this.inStaticJoints(otherBody)) return;

    const def = new b2RevoluteJointDef();
    def.Initialize(body, otherBody, body.GetWorldCenter());
    def.enableLimit = true;
    if (direct) def.userData = KEEP;
    if (other.isStatic) {
      this.staticJoints.push(def);
      other.rememberStaticJoint(def);
      return;
    }
    world().CreateJoint(def);
    if (direct) otherBody.PutToSleep();
  }
  /** Returns true if the blocks touch at a corner and both are joined to the same third block. */
  checkDiagonalJoint(other: CrackableBlock): boolean {
    const otherBody = other.box2dBody;
    if (!otherBody || !this.diagonalBlocks.includes(other)) return false;
    for (let edge = this.box2dBody?.m_jointList; edge; edge = edge.next)
      if (edge.other.IsConnected(otherBody)) return true;
    return false;
  }
  /**
   * Marks the body of a ground block for removal if there is other ground or the edge of the map on all four sides,
   * because nothing can touch it there.
   */
  checkSurroundingBlocks(): void {
    this.surroundCheckDone = true;
    const { clip, box2dBody: body } = this;
    if (!clip || !body) return;
    const { x, y } = body.GetPosition();
    const half = Config.GRIDSIZE / 2;
    const { MAPPIXELWIDTH, MAPPIXELHEIGHT } = Battle;
    const atEdge = [clip.y <= half, clip.x <= half, clip.x >= MAPPIXELWIDTH - half, clip.y >= MAPPIXELHEIGHT - half];
    this.needsRemoving = SIDES.every(([dx, dy], side) => {
      point.Set(x + (dx * BESIDE) / Config.m_physScale, y + (dy * BESIDE) / Config.m_physScale);
      const other = testForBlock_layer_grid(point, this.blockLayer);
      return atEdge[side] || (other?.staticBody && !other.type.isSensor);
    });
  }

  // damaging and removing the block

  setOnFire(inLava = false): void {
    if (!this.density) return;
    if (this.type.isFlammable) this.burning = FIRE;
    else if (!this.burning) this.burning = SHORT_FIRE;
    this.inLava = inLava;
  }

  /** Chooses where the block will crack. */
  preGenerateCracks(): void {
    if (this.preGeneratedCracks) return;
    this.preGeneratedCracks = true;
    const x = 6 * battleChance.random() - 3;
    const y = 6 * battleChance.random() - 3;
    this.crackMiddle.Set(x, this.type.isPlank ? -12 : y);
    // `pointList` has four points for each side of the block, clockwise from the top left corner. One crack ends at the
    // top, one on the right and one on the left, each at one of the three points between two corners.
    const last = (this.pointList?.length ?? 0) - 1;
    this.crackEdges = [1, 5, 13].map((first) => Math.min(first + battleChance.below(3), last));
    this.__picture ??= ClipPreRenderer.__frame(this.blockLayer, this.blockType - 1);
    // reading the pixels back from the GPU during the battle would take too long
    this.__picture?.bitmapData.__fetchPixels();
  }
  /**
   * Damages the block. At most one crack appears in a frame; the remaining damage stays in `weardown`. If `spread` is
   * true, a new crack can also damage the neighbours.
   */
  addCrack(amount = 1, spread = true): void {
    if (this.broken || this.destroyed || this.indestructible) return;
    this.weardown = Math.trunc(this.weardown + CrackableBlock.STANDARDBLOCKSTRENGTH * amount);
    if (this.weardown < this.actualBlockStrength || this.crackedThisFrame) return;
    if (this.cracks < MOST_CRACKS) {
      if (spread) spreadCracks(this, amount);
      if (this.weardown > this.actualBlockStrength) crack(this);
      if (this.type.showsCracks) drawLastCrack(this);
    } else if (!this.queuedToBreak) {
      this.queuedToBreak = true;
      Battle.blockBreakCue.push(this);
    }
    this.crackedThisFrame = true;
  }

  destroyChunks(): void {
    for (const chunk of this.brokenBlocks) chunk.destroy();
    this.brokenBlocks = [];
    if (this.__pieces) reusePieces(this.__pieces);
    this.__pieces = null;
  }
  override destroy(): void {
    if (this.broken) {
      this.destroyChunks();
      this.destroyed = true;
    } else if (!this.destroyed) {
      if (this.staticJoints.length) this.createStaticJoints();
      super.destroy();
      this.diagonalBlocks = [];
      blockGrid.remove(this);
    }
    this.__hideAnim();
    this.staticJoints = [];
  }
  static {
    define(this, 'com.brindlewick.box2dTiles::CrackableBlock', { plain: true, defaults: { kind: 'block' } });
  }
}
