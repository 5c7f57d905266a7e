import {
  type b2Body,
  b2BodyDef,
  type b2JointEdge,
  b2MassData,
  b2PolygonDef,
  b2RevoluteJointDef,
  b2Vec2,
  type b2World,
} from '../../../physics/box2d';
import { define, type int } from '../../kernel/asc';
import { type Bitmap, type BitmapData, MovieClip } from '../../playerglobal/flash';
import { BlockAnim } from '../buildingDestructor/BlockAnim';
import { BlockConfig, type BlockRow } from '../buildingDestructor/BlockConfig';
import { BuildingDestructorMain } from '../buildingDestructor/BuildingDestructorMain';
import { battleChance } from '../buildingDestructor/battleChance';
import { ClipPreRenderer, type FrameRecord, showFrame } from '../buildingDestructor/ClipPreRenderer';
import { isInView, view } from '../buildingDestructor/view';
import { Config } from '../game/Config';
import { Trig } from '../general/Trig';
import { basicTile, tileOf } from './basicTile';
import { breakApart, crack, drawLastCrack, spreadCracks, updatePieces } from './blockBreaking';
import { burn, FIRE, lightObjects } from './blockFire';
import { blockGrid } from './blockGrid';
import { reusePieces } from './blockPictures';
import type { CrackableBlockChunk } from './CrackableBlockChunk';
import { FixedShapeTile } from './FixedShapeTile';
import { KEEP } from './JointToKeep';
import type { MovementDef } from './MovementDef';

const SOLID_LAYER = 1;
/** Pixels beyond the view in which a picture stays on the display. */
const BORDER = 35;
const MOST_CRACKS = 3;
// blocks served in a frame
const FREED_PER_FRAME = 4;
const BROKEN_PER_FRAME = 8;
/** Frames in which a freed block is held in its place, if its neighbours hold. */
const STEADYING = 30;
/** Frames of fire on what doesn't burn well. */
const SHORT_FIRE = 10;
/** Pixels from a block's middle to just beyond its sides. */
const BESIDE = 22;
const SIDES = [
  [0, -1],
  [-1, 0],
  [1, 0],
  [0, 1],
] as const;

const world = (): b2World => basicTile.box2dWorld as b2World;
const point = new b2Vec2();
/** Whether blocks are so far from lying square to each other. */
const isBeyond = (twist: number, degrees: number): boolean => twist > degrees && twist < 90 - degrees;

/** A block of the back, the solid or the front layer. It stands still until something frees it, cracks, and breaks into pieces. */
export class CrackableBlock extends FixedShapeTile {
  /** Wear of one unit of damage. */
  static readonly STANDARDBLOCKSTRENGTH: int = 100000;
  /** Blocks that wait to be freed, and to break. */
  static unStaticCue: CrackableBlock[] = [];
  static blockBreakCue: CrackableBlock[] = [];
  static blockAnims: BlockAnim[] = [];
  static readonly noMass = new b2MassData();
  static readonly zeroB2Vec2 = new b2Vec2();

  declare readonly kind: 'block';
  blockDefArray: BlockRow = BlockConfig.GROUNDBLOCK;
  blockType: int = 0;
  blockLayer: int = 0;
  blockStrength = 1;
  /** The wear that makes a crack. */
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

  // what its row says; some of it changes
  isSquare = false;
  indestructible = false;
  isBridge = false;
  isTough = false;
  flammible = false;
  fireSpreader = false;
  gems: int = 0;
  isSensorfied = false;
  isSwampy = false;
  showCracks = true;
  completeCracks = true;
  doRandomCrackRotation = true;

  // how it is shown
  hasAnim = false;
  theAnimType: int = 0;
  animContainer: MovieClip | null = null;
  /** Lies over it while it is seen. */
  theAnim: MovieClip | null = null;
  /** Its animation is the surface of a pool, and that lies higher. */
  __isDeep = false;
  /** The picture given to `init` is made of pixels already. */
  preRendered = false;
  /** How far the picture stands below the body, in pixels. */
  yOff: int = 0;
  frontChunksContainer: MovieClip | null = null;
  onScreen = true;
  extraDamageClip: MovieClip | null = null;
  doExtraDamage = false;
  /** The body is turned by so many degrees, the picture back: so cracks differ. */
  crackRotation: int = 0;
  /** Of the picture, from -180 to 180. */
  __rotation = 0;
  __picture: FrameRecord | null = null;
  cracksBitmap: Bitmap | null = null;
  fireClip: MovieClip | null = null;
  colourRatio = 1;

  // where it was built: the picture in pixels, the body in metres
  initialClipX = 0;
  initialClipY = 0;
  initialXPos = 0;
  initialYPos = 0;
  initialB2dAngle = 0;
  firstFrame = true;
  /** Its place in the battle's list, among blocks. */
  __order = 0;

  /** It has not been freed yet: without mass, and asleep. */
  isStatic = false;
  /** Nothing frees it in this frame. */
  staticValid = false;
  /** It rests on the ground, and stays there until it breaks. */
  fakeStatic = false;
  savedMassData: b2MassData | null = null;
  /** Joints to blocks that stand still like itself: they are made when one of both is freed. */
  staticJoints: b2RevoluteJointDef[] = [];
  diagonalBlocks: CrackableBlock[] = [];
  unstaticStableiseTime: int = 0;
  /** Once cracked, it goes on until it breaks. */
  willCrumbleDown = false;
  /** Of the last frame. */
  lastVelocity: b2Vec2 | null = null;
  /** Whether it is walled in has been looked at. */
  surroundCheckDone = false;
  needsRemoving = false;

  /** Frames that it still burns. */
  burning: int = 0;
  /** It touches lava, so its fire never goes out. */
  inLava = false;

  preGeneratedCracks = false;
  /** Where all cracks meet, in pixels in the body's frame. */
  readonly crackMiddle = new b2Vec2();
  /** Where they end: indices of `pointList`. */
  crackEdges: int[] = [];
  brokenBlocks: CrackableBlockChunk[] = [];
  /** The pieces' pictures. */
  __pieces: BitmapData | null = null;
  /** Frames that the pieces stay. */
  brokenCountdown: int = 50;

  isWarpTile = false;
  isWarpEnd = false;
  otherWarpEnd: CrackableBlock | null = null;

  // building

  initBlock(
    type: int = 1,
    strength = 1,
    size = 20,
    density = 20,
    friction = 0.65,
    restitution = 0.1,
    createStatic = false,
    createSensor = false,
  ): void {
    this.blockSize = size;
    this.blockSizePhys = size / Config.m_physScale;
    this.halfBlockSizePhys = this.blockSizePhys / 2;
    this.shapeDensity = density;
    this.shapeFriction = friction;
    this.shapeRestitution = restitution;
    this.createStatic = createStatic;
    this.staticBody = createStatic;
    this.createSensor = createSensor;
    this.createCircle = false;
    this.blockStrength = strength;
    this.actualBlockStrength = strength * CrackableBlock.STANDARDBLOCKSTRENGTH;
    this.blockType = type;
    this.willCrumbleDown = battleChance.random() > 0.4;
  }
  override create(): void {
    this.density = this.shapeDensity;
    this.friction = this.shapeFriction;
    this.restitution = this.shapeRestitution;
    this.sensorBody = this.createSensor;
    if (this.indestructible && !this.density && this.blockLayer !== SOLID_LAYER) {
      this.surroundCheckDone = true; // scenery has no body
      return;
    }
    const def = new b2BodyDef();
    def.fixedRotation = this.preventSpin;
    const body = world().CreateBody(def);
    this.box2dBody = body;
    const shape = new b2PolygonDef();
    if (this.isSquare) shape.SetAsBox(this.halfBlockSizePhys, this.halfBlockSizePhys);
    else {
      const corners = this.pointList ?? [];
      shape.vertexCount = corners.length;
      shape.vertices = corners;
    }
    this.solidShapes = [this.__addShape(shape)];
    body.SetMassFromShapes();
  }
  override init(
    x: number,
    y: number,
    body: b2Body | null,
    moves = true,
    angle = 0,
    clip: MovieClip | null = null,
    movementDef: MovementDef | null = null,
  ): void {
    if (this.doRandomCrackRotation) this.crackRotation = 90 * battleChance.below(3);
    this.initialClipX = x;
    this.initialClipY = y;
    const picture = clip && !this.preRendered ? this.__capture(clip) : clip;
    super.init(x, y, body, moves, angle + this.crackRotation / Trig.RADCONVERT, picture, movementDef);
    if (!body) return;
    const position = body.GetPosition();
    this.initialXPos = position.x;
    this.initialYPos = position.y;
    this.initialB2dAngle = body.GetAngle();
  }
  __capture(clip: MovieClip): MovieClip {
    this.__picture = ClipPreRenderer.preRenderAFrame(clip);
    const picture = new MovieClip();
    picture.addChild(showFrame(this.__picture));
    return picture;
  }
  /** Lets units and objects feel all of a swamp's cell. */
  createSquareSensor(): void {
    const shape = new b2PolygonDef();
    const half = Config.GRIDSIZE / 2 / Config.m_physScale;
    shape.SetAsBox(half, half);
    shape.density = this.density;
    shape.friction = 0;
    shape.isSensor = true;
    shape.filter.categoryBits = this.shapeCollisionFilterCat;
    shape.filter.maskBits = this.shapeCollisionFilterMask;
    shape.userData = { Block: this };
    this.box2dBody?.CreateShape(shape);
  }
  setExtraDamageClip(overlay: MovieClip): void {
    this.extraDamageClip = overlay;
    this.clip?.addChildAt(overlay, 0);
    this.doExtraDamage = true;
  }
  /** Whether a point lies in its square, however it is turned. */
  testPointGrid({ x, y }: b2Vec2): boolean {
    const { box2dBody: body, halfBlockSizePhys: half } = this;
    // ground that is walled in has lost its body, but it is ground
    if (!body && !(this.staticBody && this.blockLayer === SOLID_LAYER)) return false;
    const at = body?.GetPosition() ?? { x: this.initialXPos, y: this.initialYPos };
    return x >= at.x - half && x <= at.x + half && y >= at.y - half && y <= at.y + half;
  }

  // the frame

  override update(): void {
    const { firstFrame } = this;
    if (this.staticBody) this.__updateGround();
    else {
      this.__updateMoving();
      if (firstFrame) return;
    }
    this.firstFrame = false;
    if (this.burning || this.fireClip || this.blockDefArray === BlockConfig.LAVAMIDBLOCK) burn(this);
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
    if (this.hasAnim && this.onScreen && !this.theAnim && this.animContainer) this.__showAnim(this.animContainer);
    if (this.burning && this.blockLayer === SOLID_LAYER) lightObjects(this);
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
  /** Takes the picture off the display while it is out of view. */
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
    const anim = CrackableBlock.getAnAnim(this.theAnimType);
    if (!anim) return;
    this.theAnim = anim;
    anim.visible = !this.__isDeep;
    anim.x = this.initialClipX;
    anim.y = this.initialClipY + this.yOff;
    container.addChild(anim);
  }
  __hideAnim(): void {
    this.theAnim?.parent?.removeChild(this.theAnim);
    this.theAnim = null;
  }
  static getAnAnim(kind: int): MovieClip | null {
    return BlockAnim.__take(CrackableBlock.blockAnims, kind);
  }
  static cleanUpBlockAnims(): void {
    for (const anim of CrackableBlock.blockAnims) anim.cleanUp();
    CrackableBlock.blockAnims = [];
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
    if (this.doExtraDamage && this.extraDamageClip && this.extraDamageClip.currentFrame <= this.cracks)
      this.extraDamageClip.gotoAndStop(this.cracks + 1);
    if (this.burning && this.blockLayer === SOLID_LAYER) lightObjects(this);

    this.staticValid = true;
    const holding = this.__feelJoints(body);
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
  // joints

  /** Wears and cracks by the twist of its joints, and frees its neighbours if it can't stand. Returns how many joints hold it. */
  __feelJoints(body: b2Body): int {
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
      if (edge.joint.m_userData === KEEP) this.__feelTwist(other, limit);
    }
    if (this.willCrumbleDown && !this.broken && !this.destroyed && this.cracks) this.addCrack(1, false);
    return holding;
  }
  __loosen(other: CrackableBlock): void {
    if (!this.staticValid) other.unstaticize();
    const half = other.actualBlockStrength / 2;
    if (this.cracks && !other.cracks && other.weardown < half && this.__carries(other)) other.weardown = half;
  }
  /** Whether a neighbour falls with it: one that is level with it or higher, and any in other layers. */
  __carries(other: CrackableBlock): boolean {
    return other.y + other.yOff <= this.y + this.yOff || this.blockLayer !== SOLID_LAYER;
  }
  __feelTwist(other: CrackableBlock, limit: int): void {
    const twist = Math.abs((this.__rotation % 90) - (other.__rotation % 90));
    if ((this.blockLayer !== SOLID_LAYER && isBeyond(twist, 8)) || isBeyond(twist, 16) || isBeyond(twist, limit))
      this.addCrack(1, false);
    else if (isBeyond(twist, 10 - this.cracks)) {
      this.weardown += 1 + this.cracks;
      this.addCrack(0, false);
    }
  }
  /** What is well held and almost where it was built snaps back there. */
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
      this.__goHome(body);
    last.SetV(body.m_linearVelocity);
  }
  __goHome(body: b2Body): void {
    body.m_linearVelocity.SetZero();
    body.m_angularVelocity = 0;
    point.Set(this.initialXPos, this.initialYPos);
    body.SetXForm(point, this.initialB2dAngle);
    this.__showAt(this.initialClipX, this.initialClipY, 0);
  }
  /** Holds a freed block in its place while more than two neighbours hold, too. */
  setStablePos(): void {
    const body = this.box2dBody;
    if (!body) return;
    let steady = 0;
    for (let edge = body.m_jointList; edge; edge = edge.next) {
      const other = tileOf(edge.other);
      if (other?.kind === 'block' && (other.isStatic || other.unstaticStableiseTime > 0)) steady++;
    }
    if (steady > 2) this.__goHome(body);
    else this.unstaticStableiseTime = 0;
  }
  destroyAllJoints(): void {
    const body = this.box2dBody;
    while (body?.m_jointList) world().DestroyJoint(body.m_jointList.joint);
  }

  saveMassData(): void {
    const body = this.box2dBody;
    if (!this.isSquare || !body) return;
    this.savedMassData = new b2MassData();
    this.savedMassData.mass = body.GetMass();
    this.savedMassData.center.SetV(body.GetLocalCenter());
    this.savedMassData.I = body.GetInertia();
  }
  staticize(): void {
    if (this.isBridge || this.isStatic) return;
    this.isStatic = true;
    this.box2dBody?.SetMass(CrackableBlock.noMass);
    this.box2dBody?.PutToSleep();
  }
  /** From now on it moves like anything else. */
  unstaticize(): void {
    const body = this.box2dBody;
    if (this.isBridge || !body) return;
    if (this.isStatic && !this.broken && !this.destroyed) {
      this.isStatic = false;
      blockGrid.release(this);
      this.createStaticJoints();
      if (this.isSquare && this.savedMassData) body.SetMass(this.savedMassData);
      else body.SetMassFromShapes();
      this.unstaticStableiseTime = STEADYING;
      this.setStablePos();
    }
    body.WakeUp();
  }
  /** Serves some of those that wait, the oldest of them last. Each stays in its queue while it is served: nobody adds it again. */
  static updateUnstaticQueue(): void {
    const { unStaticCue, blockBreakCue } = CrackableBlock;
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
      // ground that is walled in has no body any more
      if (other?.kind !== 'block' || other.destroyed || other.broken || !other.box2dBody) continue;
      world().CreateJoint(def);
      other.staticJointCreated(def);
      const falls = this.__carries(other) || other.blockLayer !== SOLID_LAYER;
      if (falls && !CrackableBlock.unStaticCue.includes(other)) CrackableBlock.unStaticCue.push(other);
    }
  }

  /** One step of building towards a neighbour. Direct: they lie side by side. */
  attachToBlock(other: CrackableBlock, direct = false, bridgeJoin = false): void {
    const { box2dBody: body, blockDefArray: row } = this;
    const { box2dBody: otherBody, blockDefArray: otherRow } = other;
    const { BRANCHBLOCK, FLAMMIBLE, BLOCKANGLE } = BlockConfig;
    if (!body || !otherBody) return;
    if ((row === BRANCHBLOCK || otherRow === BRANCHBLOCK) && this.y !== other.y) return;
    if (row[FLAMMIBLE] && !(direct && otherRow[BLOCKANGLE] === 0)) return;
    if (otherRow[FLAMMIBLE] && !(direct && row[BLOCKANGLE] === 0)) return;
    if (!this.shapeDensity && !other.shapeDensity) return;
    if (!other.shapeDensity && other.y - this.y > 10) {
      this.savedMassData = CrackableBlock.noMass;
      this.staticize();
      this.fakeStatic = true;
      return;
    }
    if (!direct && !this.diagonalBlocks.includes(other)) this.diagonalBlocks.push(other);
    if (!direct && !this.staticBody && !other.staticBody) return;
    if (body.IsConnected(otherBody) || this.inStaticJoints(otherBody)) return;

    const def = new b2RevoluteJointDef();
    const anchor = body.GetWorldCenter().Copy();
    if (this.isBridge) anchor.x = (anchor.x + otherBody.GetWorldCenter().x) / 2;
    def.Initialize(body, otherBody, anchor);
    def.enableLimit = true;
    if (this.isBridge && bridgeJoin) {
      def.lowerAngle = -0.3;
      def.upperAngle = 0.3;
    }
    if (direct) def.userData = KEEP;
    if (!this.isBridge && other.isStatic && !this.isWarpTile && !other.isWarpTile) {
      this.staticJoints.push(def);
      other.rememberStaticJoint(def);
      return;
    }
    world().CreateJoint(def);
    if (direct && !bridgeJoin) otherBody.PutToSleep();
  }
  /** Whether both touch at a corner while a neighbour of both holds them. */
  checkDiagonalJoint(other: CrackableBlock): boolean {
    const otherBody = other.box2dBody;
    if (!otherBody || !this.diagonalBlocks.includes(other)) return false;
    for (let edge = this.box2dBody?.m_jointList; edge; edge = edge.next)
      if (edge.other.IsConnected(otherBody)) return true;
    return false;
  }
  /** Ground with ground or the map's edge at all sides needs no body. */
  checkSurroundingBlocks(): void {
    this.surroundCheckDone = true;
    const { clip, box2dBody: body } = this;
    if (!clip || !body) return;
    const { x, y } = body.GetPosition();
    const half = Config.GRIDSIZE / 2;
    const { MAPPIXELWIDTH, MAPPIXELHEIGHT } = BuildingDestructorMain;
    const atEdge = [clip.y <= half, clip.x <= half, clip.x >= MAPPIXELWIDTH - half, clip.y >= MAPPIXELHEIGHT - half];
    this.needsRemoving = SIDES.every(([dx, dy], side) => {
      point.Set(x + (dx * BESIDE) / Config.m_physScale, y + (dy * BESIDE) / Config.m_physScale);
      const other = BuildingDestructorMain.testForBlock_layer_grid(point, this.blockLayer);
      return atEdge[side] || (other?.staticBody && !other.isSensorfied);
    });
  }

  // fire

  setOnFire(inLava = false): void {
    if (!this.shapeDensity) return;
    if (this.flammible) this.burning = FIRE;
    else if (!this.burning) this.burning = SHORT_FIRE;
    this.inLava = inLava;
  }

  // cracks

  /** Chooses where it will crack. */
  preGenerateCracks(): void {
    if (this.preGeneratedCracks) return;
    this.preGeneratedCracks = true;
    const isBranch =
      this.blockLayer === SOLID_LAYER && this.blockDefArray[BlockConfig.SHAPE] === BlockConfig.BRANCHSHAPE;
    const x = 6 * battleChance.random() - 3;
    const y = 6 * battleChance.random() - 3;
    this.crackMiddle.Set(x, isBranch ? -12 : this.isBridge ? y - 10 : y);
    // one ends at the top, one at the right, one at the left
    const last = (this.pointList?.length ?? 0) - 1;
    this.crackEdges = [1, 5, 13].map((first) => Math.min(first + battleChance.below(3), last));
    this.__picture ??= ClipPreRenderer.__frame(this.blockLayer, this.blockType - 1);
    this.__picture?.bitmapData.__fetchPixels(); // to wait for the GPU takes longer than a battle has time
  }
  /** Damage in units. One call shows one crack at most; what is left stays as wear. */
  addCrack(amount = 1, spread = true): void {
    if (this.broken || this.destroyed || this.indestructible) return;
    this.weardown = Math.trunc(this.weardown + CrackableBlock.STANDARDBLOCKSTRENGTH * amount);
    if (this.weardown < this.actualBlockStrength || this.crackedThisFrame) return;
    if (this.cracks < MOST_CRACKS) {
      if (spread) spreadCracks(this, amount);
      if (this.weardown > this.actualBlockStrength) crack(this);
      if (this.showCracks) drawLastCrack(this);
    } else if (!this.queuedToBreak) {
      this.queuedToBreak = true;
      CrackableBlock.blockBreakCue.push(this);
    }
    this.crackedThisFrame = true;
  }

  // breaking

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
