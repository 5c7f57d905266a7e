import { type b2Body, b2PolygonDef, b2Vec2 } from '../../../physics/box2d';
import { define, type int } from '../../kernel/asc';
import { ColorTransform, type MovieClip } from '../../playerglobal/flash';
import { tileOf } from '../box2dTiles/basicTile';
import { CollisionFilterDefs as Filter } from '../box2dTiles/CollisionFilterDefs';
import type { CrackableBlock } from '../box2dTiles/CrackableBlock';
import { FixedShapeTile } from '../box2dTiles/FixedShapeTile';
import { chance } from '../chance';
import type { Lightning } from '../fx/Lightning';
import { Config } from '../game/Config';
import { Trig } from '../general/Trig';
import { SoundController } from '../sound/SoundController';
import { make } from '../symbols/make';
import { BlockConfig } from './BlockConfig';
import { BuildingDestructorMain as Battle } from './BuildingDestructorMain';
import { battleChance } from './battleChance';
import { FragileBlockConfig as Kind, type ObjectRow } from './FragileBlockConfig';
import { aimAndShoot } from './objects/aiming';
import { type Sweep, sweep, zapUnit } from './objects/bolts';
import type { ObjectClip } from './objects/clips';
import { blowUp, die } from './objects/death';
import { move, probeGround, sleep, wake } from './objects/movement';
import { checkForNearbyBaddies, collect, speak, updateGem } from './objects/people';
import { UnitConfig } from './UnitConfig';
import { type Box, isBoxInView } from './view';

/** In pixels: a longer fall kills. */
const DEADLY_FALL = 100;
/** So does a shorter one when the object lies on its side. */
const HARD_FALL = 40;
// in degrees
const FALLEN = 80;
const FLYER_FALLEN = 40;
const FIRE = 100;
const TIP_AFTER = 10;
const touching: b2Body[] = [];

/** Whatever stands in a level and is no block: enemies, people, barrels, props, gems. Its row says which. */
export class FragileBlock extends FixedShapeTile {
  declare readonly kind: 'object';
  /** They blow up one a frame. */
  static explosiveQueue: FragileBlock[] = [];
  /** Enemies that are gone, and still in the battle's list. */
  static baddiesDied: int = 0;

  declare clip: ObjectClip | null;
  blockDefArray: ObjectRow = Kind.DUMMYBADDIE;
  /** The label that its clip is on. The clip may leave it by itself: each frame looks anew. */
  __state: string | null = null;
  /** 1: it looks to the right, -1: to the left. */
  blockDir: int = 1;
  /** 0: it is dead. */
  blockHealth = 0;
  /** How many people it stands for. */
  civMult: int = 0;
  /** It has woken. */
  activated = true;
  /** Where its clip stood at first: where it patrols, and how high it flies. */
  initialClipX = 0;
  initialClipY = 0;
  lastClipY = 0;
  fallDistance = 0;
  /** Of the ground below it, in degrees. */
  landAngle: int = 0;
  // in frames
  turnDelay: int = 0;
  movementPaused: int = 0;
  stunTime: int = 0;
  /** Until the next hop. */
  jumpDelay: int = 90;
  /** Away from a unit ahead. */
  jumpBack = false;
  inSwamp = false;
  /** Nothing that it touched harmed or held it. */
  __isOnGoodGround = false;

  // aiming
  /** The last aim was within reach of its gun. */
  canShoot = true;
  reloadCount: int = 0;
  nearestUnit: (typeof Battle.levelUnits)[number] | null = null;
  /** Sideways, in pixels. */
  unitDistance = Number.POSITIVE_INFINITY;
  __unitHeight = Number.POSITIVE_INFINITY;
  /** In radians, as if it looked to the right. */
  fireAngle = 0;
  /** In degrees: the aim sways. */
  aimWave = 0;
  aimWaveDir: int = 1;

  // lightning
  zapTime: int = 0;
  zappingUnit: (typeof Battle.levelUnits)[number] | null = null;
  ourLightning: Lightning | null = null;
  /** A unit's lightning holds it. */
  beingZapped = false;
  zapCountDown: int = 0;
  /** It sweeps the air with lightning. */
  bossTesla = false;
  __sweep: Sweep | null = null;

  // fire
  burning = false;
  burntime: int = FIRE;
  fireClip: MovieClip | null = null;
  colourRatio = 1;

  // explosions
  power = 10;
  queuedToExplode = false;
  explodeNow = false;
  /** In frames; -1: it has not begun. */
  selfDestructCountDown: int = -1;

  // hatching
  bugSpawnDelay: int = 0;
  bugsToSpawn: int = 0;
  totalBugsToSpawn: int = 6;
  totalSpawned: int = 0;
  isSpawn = false;
  spawnedFrom: FragileBlock | null = null;
  extraShapesAdded = false;

  /** Rescued, or picked up. */
  collected = false;
  /** What is left of it once it is dead or collected: it is seen less and less from 1 down. */
  fade = 5;
  gemLife: int = 240;
  inDanger = true;
  // which of four lines it says
  readonly inDangerSpeech: int = chance.below(4);
  readonly notSafeSpeech: int = chance.below(4);
  readonly savedSpeech: int = chance.below(4);
  /** Hits that did not count fully. */
  bossTipCount: int = 0;

  /** Makes it from the row at this index; position in pixels. Its `container` is set before. */
  initBlock(index: int, x: number, y: number): void {
    const row = Kind.ALLFRAGILEBLOCKS[index] as ObjectRow;
    const clip = make<ObjectClip>('AllFragileBlocks');
    clip.gotoAndStop(index + 1);
    this.blockDefArray = row;
    this.blockDir = row[Kind.DIRECTION];
    this.blockHealth = row[Kind.STRENGTH];
    this.civMult = Math.trunc(row[Kind.SHOTPOWERMULT]);
    this.activated = clip.unitstate.currentLabel !== 'idle' || row[Kind.ATTACKSTYLE] === Kind.SPAWNER;
    if (row[Kind.MOVEMENT] === Kind.JUMPS) this.jumpDelay = 30 + Math.round(60 * battleChance.random());
    this.__chooseBody();
    this.create();
    this.init(x + row[Kind.GXOFFSET], y + row[Kind.GYOFFSET], this.box2dBody, true, 0, clip);
    this.__feelAround();
    if (this.box2dBody && !this.isCollectible()) this.__damp(2);
    this.lastClipY = clip.y;
    this.initialClipX = clip.x;
    this.initialClipY = clip.y;
    this.aimWave = 2 * battleChance.random() - 1;
    this.aimWaveDir = battleChance.random() > 0.5 ? -1 : 1;
    this.bossTesla = row[Kind.BOSSATTACK] && row[Kind.WEAPON] === UnitConfig.TESLA;
    this.reloadCount = row[Kind.RELOADTIME];
    if (clip.healthbar) clip.healthbar.visible = false;
  }
  __chooseBody(): void {
    const row = this.blockDefArray;
    const isGem = this.isCollectible();
    this.createStatic = row[Kind.CLASS][Kind.STATIC] || row[Kind.MAKESTATIC];
    this.createCircle = isGem;
    this.preventSpin = isGem;
    this.shapeDensity = isGem ? 14 : 10;
    this.shapeFriction = isGem ? 0.005 : 0.2;
    this.shapeRestitution = isGem ? 0.5 : 0.1;
    this.createPointList(row[Kind.SHAPE]);
    this.shapeCollisionFilterCat = isGem ? Filter.COLLECTABLEBLOCKCAT : Filter.FRAGILEBLOCKCAT;
    let mask =
      Filter.FRIENDLYUNITMASK &
      Filter.BACKLAYERBLOCKSMASK &
      Filter.FRONTLAYERBLOCKSMASK &
      Filter.BLOCKCHUNKFILTERMASK &
      (isGem ? Filter.FRAGILEBLOCKSMASK : Filter.COLLECTABLEBLOCKSMASK);
    if (!row[Kind.CLASS][Kind.SHOOTABLE]) mask &= Filter.GOODBULLETSMASK;
    if (!this.isPerson()) mask &= Filter.BADBULLETSMASK;
    if (!isGem && !row[Kind.COLLIDEWITHOTHERBADDIES]) mask &= Filter.FRAGILEBLOCKSMASK;
    this.shapeCollisionFilterMask = mask;
  }
  /** What explodes reaches whatever touches a ring around it. */
  __feelAround(): void {
    const row = this.blockDefArray;
    if (row[Kind.CLASS][Kind.VOLATILE]) this.createExplosionRadius();
    if (row[Kind.ATTACKSTYLE] === Kind.SELFDESTRUCTOR) this.createExplosionRadius(40);
    if (this.__blowsUpWhenHit) this.createExplosionRadius(50);
  }
  /** Of all nests, only this one of exploding crawlers blows up when it is shot. */
  get __blowsUpWhenHit(): boolean {
    return this.blockDefArray === Kind.BUGNEST2R;
  }
  __damp(damping: number): void {
    const body = this.box2dBody;
    if (!body) return;
    body.m_linearDamping = damping;
    body.m_angularDamping = damping;
  }

  isBaddie(): boolean {
    return this.blockDefArray[Kind.CLASS] === Kind.BADDIE;
  }
  isPerson(): boolean {
    const type = this.blockDefArray[Kind.CLASS];
    return type === Kind.CIVILIAN || type === Kind.HOSTAGE;
  }
  isCollectible(): boolean {
    return this.blockDefArray[Kind.CLASS] === Kind.COLLECTIBLE;
  }
  get __isAlive(): boolean {
    return this.blockHealth > 0;
  }
  /** On the screen. Much happens only there: nobody shoots, burns or is rescued unseen. */
  get __isSeen(): boolean {
    return Boolean(this.clip?.parent);
  }
  __show(state: string): void {
    if (this.__state === state) return;
    this.clip?.unitstate.gotoAndStop(state);
    this.__state = state;
  }
  /** Turns it, and its clip. */
  __face(direction: int): void {
    this.blockDir = direction;
    if (this.clip) this.clip.scaleX = direction === this.blockDefArray[Kind.DIRECTION] ? 1 : -1;
  }

  // the frame

  override update(): void {
    const { clip, box2dBody: body } = this;
    if (!clip || !body || this.destroyed) return;
    this.__state = clip.unitstate.currentLabel;
    if (this.burntime > 0 && this.burning && --this.burntime <= 0) this.__putOut();
    if (this.collected) {
      this.__fadeOut();
      this.__place();
    } else if (this.isCollectible()) updateGem(this);
    else this.__act(clip);
  }
  __act(clip: ObjectClip): void {
    if (this.turnDelay > 0) this.turnDelay--;
    if (this.bossTipCount >= TIP_AFTER && clip.parent && clip.tip) {
      clip.tip.play();
      this.bossTipCount = 0;
    }
    const isFree = !this.beingZapped && this.__isAlive;
    if (this.isBaddie() && this.__state === 'idle') sleep(this);
    else if (this.bossTesla && isFree && !this.zapTime && !this.stunTime) sweep(this);
    else {
      if (this.isPerson()) speak(this, clip);
      this.__burn();
      if (this.beingZapped) this.__writhe();
      else this.__live(clip);
    }
  }
  /** Held by lightning, it does nothing else. */
  __writhe(): void {
    const body = this.box2dBody as b2Body;
    if (this.__isAlive)
      this.blockHealth = Math.max(this.blockHealth - UnitConfig.TESLA[UnitConfig.AMMOFIREPOWER] / 2, 0);
    if (this.zapCountDown > 0) this.zapCountDown--;
    if (this.zapCountDown <= 0) this.beingZapped = false;
    body.m_linearVelocity.SetZero();
    body.m_angularVelocity = 0;
    this.__follow();
    this.__show('shock');
  }
  __live(clip: ObjectClip): void {
    if (this.__state === 'shock') this.__show('normal');
    if (this.__isAlive) {
      if (this.zapTime > 0) zapUnit(this);
      else {
        this.__hideBolt();
        if (this.__state === 'zapping') this.__show('normal');
      }
    }
    this.__feelNeighbours();
    if (this.__isAlive) this.__stand(clip);
    else die(this, clip);
    if (this.destroyed) return;
    if (this.inSwamp && this.box2dBody) this.box2dBody.m_linearDamping = 10;
    if (this.movementPaused > 0) this.movementPaused--;
    if (this.stunTime > 0) {
      this.stunTime--;
      this.movementPaused = Math.max(this.movementPaused, 1);
      this.__hideBolt();
    }
    if (this.__isAlive && this.blockDefArray[Kind.ARMED] && !this.bossTesla) {
      move(this);
      this.canShoot = true;
      aimAndShoot(this);
    }
    if (this.__isAlive && this.isPerson()) {
      collect(this);
      checkForNearbyBaddies(this);
    }
    this.__place();
  }
  /** Fire leaps over, and some ground is deadly or holds. */
  __feelNeighbours(): void {
    this.inSwamp = false;
    const body = this.box2dBody as b2Body;
    const spreadsFire = this.burning && this.burntime > 50 && this.burntime < 80;
    if (this.__isOnGoodGround && !spreadsFire && body.IsSleeping()) return;
    this.__isOnGoodGround = false;
    for (let i = body.GetTouching(touching) - 1; i >= 0; i--) {
      const tile = tileOf(touching[i] as b2Body);
      if (tile?.kind !== 'object' && !(tile?.kind === 'block' && tile.blockLayer === 1)) continue;
      if (spreadsFire) tile.setOnFire();
      if (tile.kind === 'block' && this.__suffersFrom(tile)) return;
    }
    this.__isOnGoodGround = true;
  }
  __suffersFrom({ blockDefArray: ground }: CrackableBlock): boolean {
    if (ground[BlockConfig.DANGEROUS]) {
      if (this.__isAlive) this.blockHealth--;
      return true;
    }
    this.inSwamp = ground[BlockConfig.SWAMPTILE] && this.blockDefArray[Kind.MOVEMENT] === Kind.DRIVE;
    return this.inSwamp;
  }
  __stand(clip: ObjectClip): void {
    const row = this.blockDefArray;
    this.__showHealth(clip);
    if (row[Kind.MOVEMENT] === Kind.DRIVE) probeGround(this);
    (this.box2dBody as b2Body).m_linearDamping = 2;
    const tilt = Math.abs(clip.rotation);
    const isAttacking = this.__state === 'attack';
    if (clip.y > this.lastClipY) this.fallDistance = isAttacking ? 0 : this.fallDistance + clip.y - this.lastClipY;
    else if (!isAttacking) {
      const isDeadly = this.fallDistance > DEADLY_FALL || (this.fallDistance >= HARD_FALL && tilt >= FALLEN);
      if (isDeadly) this.blockHealth = 0;
      this.fallDistance = 0;
    }
    this.lastClipY = clip.y;
    const hasFallen = tilt >= (row[Kind.MOVEMENT] === Kind.FLY ? FLYER_FALLEN : FALLEN);
    if (hasFallen && !row[Kind.CLASS][Kind.VOLATILE]) this.blockHealth = 0;
  }
  __showHealth({ healthbar }: ObjectClip): void {
    const strength = this.blockDefArray[Kind.STRENGTH];
    if (!healthbar || this.blockHealth >= strength) return;
    healthbar.visible = true;
    healthbar.fill.scaleY = this.blockHealth / strength;
  }

  // where it is shown

  /** Takes the place of its body, or a little below. Next to where it began it keeps to that. */
  __follow(lower = 0): void {
    const { clip, box2dBody: body } = this;
    if (!clip || !body) return;
    const { x, y } = body.GetPosition();
    this.x = keepTo(this.initialClipX, x * Config.m_physScale);
    this.y = keepTo(this.initialClipY, y * Config.m_physScale + lower);
    clip.x = this.x;
    clip.y = this.y;
  }
  __place(): void {
    this.unHilight();
    const { clip, box2dBody: body } = this;
    if (!clip || !body || this.destroyed) return;
    this.__follow(1);
    if (this.__isAlive && this.blockDefArray[Kind.MOVEMENT] === Kind.DRIVE) this.__leanTo(this.landAngle);
    else clip.rotation = body.GetAngle() * Trig.RADCONVERT;
    this.__cull();
  }
  /** Shows it when it comes into view, and only then. */
  __cull(): void {
    const { clip, container, fireClip } = this;
    if (!clip || !container) return;
    if (!isBoxInView(clip.x, clip.y, boxOf(this.blockDefArray, clip))) {
      if (clip.parent === container) container.removeChild(clip);
      fireClip?.parent?.removeChild(fireClip);
      return;
    }
    if (!clip.parent) {
      container.addChild(clip);
      if (this.blockDefArray[Kind.WEAPON] === UnitConfig.TESLA) SoundController.playSound('teslaWarmUp');
    }
    if (!this.burning || !fireClip) return;
    if (!fireClip.parent) container.addChild(fireClip);
    fireClip.x = this.x;
    fireClip.y = this.y;
    Battle.addSmokeUp(this.x, this.y);
  }
  /** A little with each frame; at the end it goes. */
  __fadeOut(): void {
    this.fade -= 0.1;
    if (this.clip) this.clip.alpha = Math.min(this.fade, 1);
    if (this.fade > 0) return;
    this.destroy();
    if (this.isBaddie()) FragileBlock.baddiesDied++;
  }
  __hideBolt(): void {
    const { ourLightning: bolt } = this;
    bolt?.parent?.removeChild(bolt);
  }

  // fire

  setOnFire(): void {
    if (this.blockDefArray[Kind.CLASS] === Kind.DUMMY) return;
    if (this.isCollectible()) this.gemLife = Math.min(this.gemLife, 30);
    else if (!this.burning) {
      this.burning = true;
      this.burntime = FIRE;
    }
  }
  __burn(): void {
    if (!this.burning || !this.__isAlive || !this.__isSeen) return;
    this.fireClip ??= make<MovieClip>('FireAnim');
    const scale = 2 * Math.min(this.burntime / 75, 1);
    this.fireClip.scaleX = scale;
    this.fireClip.scaleY = scale;
    this.blockHealth -= 0.25;
    this.darken();
  }
  darken(): void {
    if (this.colourRatio <= 0.5) return;
    this.colourRatio = Math.max(this.colourRatio - 0.01, 0.5);
    const { colourRatio: r } = this;
    if (this.clip) this.clip.unitstate.transform.colorTransform = new ColorTransform(r, r, r);
  }
  __putOut(): void {
    this.burning = false;
    this.fireClip?.parent?.removeChild(this.fireClip);
  }

  // damage

  /** Side 1: from its right, -1: from its left. What dies of it does so in its next frame. */
  applyDamage(amount: number, side: int = 0): void {
    const row = this.blockDefArray;
    if (this.isCollectible() || !this.__isAlive) return;
    SoundController.playSound('impact');
    if (this.isBaddie() && this.__state === 'idle') {
      this.activate(true);
      return;
    }
    if (row[Kind.ATTACKSTYLE] === Kind.SPAWNER && !this.bugsToSpawn) this.__hatch(2);
    const isFromBehind = side !== this.blockDir;
    if (row[Kind.VULNERABLEFROMBACK]) {
      this.blockHealth -= isFromBehind ? 10 * amount : amount;
      if (!isFromBehind) this.bossTipCount++;
    } else if (row[Kind.BOSSATTACK] && isFromBehind) return;
    else this.blockHealth -= amount;
    if (amount > 0.2) this.hilight(3);
    if (!this.__isAlive && this.__blowsUpWhenHit) blowUp(this, 5);
  }
  /** Makes ready for so many to come out. */
  __hatch(count: int): void {
    this.bugSpawnDelay = 11;
    this.bugsToSpawn = count;
  }
  activate(force = false): void {
    wake(this, force);
  }
  __addExtraShapes(): void {
    if (this.extraShapesAdded) return;
    this.extraShapesAdded = true;
    for (const outline of this.blockDefArray[Kind.ADDEXTRASHAPES] ?? []) {
      const shape = new b2PolygonDef();
      shape.vertexCount = outline.length / 2;
      for (let i = 0; i < shape.vertexCount; i++)
        shape.vertices[i] = new b2Vec2(
          (outline[2 * i] as number) / Config.m_physScale,
          (outline[2 * i + 1] as number) / Config.m_physScale,
        );
      this.solidShapes.push(this.__addShape(shape));
    }
  }
  /** Lets the next one that waits blow up. */
  static updateExplosionQueue(): void {
    const next = FragileBlock.explosiveQueue.shift();
    if (next) next.explodeNow = true;
  }
  __queueToExplode(): void {
    if (this.queuedToExplode) return;
    this.queuedToExplode = true;
    FragileBlock.explosiveQueue.push(this);
  }

  /** It has left the map, and counts as dead: also a bomb that only waited to blow up. */
  __lose(): void {
    if (this.__state === 'dead' || this.collected) return;
    this.blockHealth = 0;
    if (this.isBaddie()) {
      FragileBlock.baddiesDied++;
      if (!this.isSpawn) Battle.levelBaddiesKilled++;
      Battle.timeToUpdateHud = true;
    } else if (this.isPerson()) Battle.civilianDied(this.civMult);
  }
  override destroy(): void {
    this.fireClip?.parent?.removeChild(this.fireClip);
    this.__hideBolt();
    super.destroy();
  }
  static {
    define(this, 'com.brindlewick.buildingDestructor::FragileBlock', { plain: true, defaults: { kind: 'object' } });
  }
}

const keepTo = (start: number, at: number): number => (Math.abs(Math.floor(start) - at) <= 1 ? Math.floor(start) : at);

const boxes = new Map<ObjectRow, Box>();
function boxOf(row: ObjectRow, clip: ObjectClip): Box {
  let box = boxes.get(row);
  if (!box) {
    const { left, right, top, bottom } = clip.getBounds(clip);
    box = { side: Math.max(-left, right), above: -top, below: bottom };
    boxes.set(row, box);
  }
  return box;
}
