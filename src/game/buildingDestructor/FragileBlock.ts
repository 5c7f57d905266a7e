import type { b2Body } from '../../../physics/box2d';
import { define, type int } from '../../kernel/asc';
import { ColorTransform } from '../../playerglobal/flash';
import { basicTile, cornersOf, tileOf } from '../box2dTiles/basicTile';
import { CollisionFilterDefs as Filter } from '../box2dTiles/CollisionFilterDefs';
import type { CrackableBlock } from '../box2dTiles/CrackableBlock';
import { SOLID } from '../box2dTiles/layers';
import { Config } from '../general/Config';
import { chance } from '../general/chance';
import { make } from '../general/make';
import { Trig } from '../general/Trig';
import { SoundController } from '../sound/SoundController';
import { FragileBlockConfig as Kind, type ObjectType } from '../tables/FragileBlockConfig';
import { battleChance } from './battleChance';
import { Battle } from './battleState';
import { explode } from './explosions';
import { LightningWeapon, SHOCK } from './lightning';
import { aimAndShoot } from './objects/aiming';
import { type Sweep, sweep, zapUnit } from './objects/bolts';
import type { ObjectClip, State } from './objects/clips';
import { die } from './objects/death';
import { updateGem } from './objects/gems';
import { move, probeGround, sleep, wake } from './objects/movement';
import { Nest } from './objects/Nest';
import { ObjectFire } from './objects/ObjectFire';
import { checkForNearbyBaddies, collect, speak } from './objects/people';
import { countDeath, personDied } from './scoring';
import { type Box, isBoxInView } from './view';

/** A fall longer than this always kills the object. In pixels. */
const DEADLY_FALL = 100;
/** A fall of at least this length kills an object that lands on its side. In pixels. */
const HARD_FALL = 40;
// the tilt in degrees at which an object and a flying enemy have toppled over and die
const TOPPLED = 80;
const FLYER_TOPPLED = 40;
/** The number of ineffective hits after which a boss shows the player a tip. */
const TIP_AFTER = 10;
const HALF_CELL = Config.GRIDSIZE / 2;
const touching: b2Body[] = [];
const PLAIN = new ColorTransform();
const BRIGHT = new ColorTransform(1, 1, 1, 1, 50, 50, 50, 0);

/** An object of the level that isn't a block: an enemy, person, barrel, prop or gem. */
export class FragileBlock extends basicTile {
  declare readonly kind: 'object';
  declare clip: ObjectClip | null;
  type: ObjectType = Kind.DUMMYBADDIE;
  /**
   * The label of `clip.unitstate`'s current frame. Updated in each frame, because the clip's timeline can change it.
   */
  __state: State | null = null;
  /** 1: faces right, -1: faces left. */
  blockDir: int = 1;
  /** An object without health is dead. */
  blockHealth = 0;
  /**
   * The unit that was selected when a hit took the last health. It gets the credit in the next frame, even if it has
   * blown itself up meanwhile.
   */
  __killer: typeof Battle.selectedUnit = null;
  /**
   * False for an enemy that hasn't noticed the player yet. It neither moves nor shoots until a unit comes near or it is
   * hurt.
   */
  activated = true;
  /** Starting position in pixels. Enemies don't walk far away from it, and flying enemies return to its height. */
  initialClipX = 0;
  initialClipY = 0;
  lastClipY = 0;
  /** Length of the current fall, in pixels. */
  fallDistance = 0;
  /** The slope of the ground below the object, in degrees. Positive: it falls to the right. */
  landAngle: int = 0;
  // number of frames until the enemy can turn round again, can move again, and is no longer stunned
  turnDelay: int = 0;
  movementPaused: int = 0;
  stunTime: int = 0;
  /** Number of frames until the enemy hops again. */
  jumpDelay: int = 90;
  /** True if the next hop goes backwards, to keep away from a unit. */
  jumpBack = false;
  inSwamp = false;
  /**
   * True if the object touched no dangerous block and no swamp when it was last checked. It isn't checked again while
   * its body sleeps.
   */
  private isOnSafeGround = false;

  // fields for aiming and shooting
  /** False if the gun can't turn far enough to point at the target. */
  canShoot = true;
  reloadCount: int = 0;
  /** The player's unit that this enemy aims at. */
  nearestUnit: (typeof Battle.levelUnits)[number] | null = null;
  /** The horizontal distance to `nearestUnit` in pixels. `__unitHeight` is the vertical one. */
  unitDistance = Number.POSITIVE_INFINITY;
  __unitHeight = Number.POSITIVE_INFINITY;
  /** Direction of the aim in radians. 0: straight ahead, positive: down. */
  fireAngle = 0;
  /** The enemy's aim sways up and down. This is its current deviation, in degrees. */
  aimWave = 0;
  /** 1 while `aimWave` grows, -1 while it shrinks. */
  aimWaveDir: int = 1;

  /** The weapon of some enemies. */
  readonly lightning = new LightningWeapon<(typeof Battle.levelUnits)[number]>();
  /** Number of frames for which lightning still paralyses the object. */
  zapCountDown: int = 0;
  __sweep: Sweep | null = null;

  /** Number of frames until the clip is no longer brightened. */
  hilightTime: int = 0;

  /** Null until the object burns for the first time. */
  fire: ObjectFire | null = null;

  queuedToExplode = false;
  explodeNow = false;
  /** Number of frames until the enemy blows itself up; -1: the countdown hasn't started. */
  selfDestructCountDown: int = -1;

  /** Null unless the object is a nest. */
  nest: Nest | null = null;
  /** The nest that has released this enemy. */
  spawnedFrom: FragileBlock | null = null;
  extraShapesAdded = false;

  /** True once the person has been rescued, or the gem picked up. */
  collected = false;
  /**
   * Starts to fall by 0.1 a frame when the object is dead or collected. Values below 1 are the clip's alpha. At 0 the
   * object is destroyed.
   */
  fade = 5;
  /** Number of frames until a gem disappears. */
  gemLife: int = 240;
  /** True while enemies are near the person. */
  inDanger = true;
  // which of four sentences the person says in danger, out of danger and when rescued, counted from 0
  readonly inDangerSpeech: int = chance.below(4);
  readonly notSafeSpeech: int = chance.below(4);
  readonly savedSpeech: int = chance.below(4);
  /** Number of hits that did little or no damage because they missed the enemy's weak spot or its weak back. */
  bossTipCount: int = 0;

  /**
   * Creates an object of the type at `index` of `ALLFRAGILEBLOCKS`. The position is in pixels. `container` must be set
   * before.
   */
  initBlock(index: int, x: number, y: number): void {
    const type = Kind.ALLFRAGILEBLOCKS[index] as ObjectType;
    const clip = make('AllFragileBlocks');
    clip.gotoAndStop(index + 1);
    this.type = type;
    this.blockDir = type.direction;
    this.blockHealth = type.health;
    this.activated = clip.unitstate.currentLabel !== 'idle' || type.attack === 'spawns';
    if (type.attack === 'spawns') this.nest = new Nest(this);
    if (type.movement === 'hops') this.jumpDelay = 30 + Math.round(60 * battleChance.random());
    this.chooseBody();
    this.create();
    this.init(x + HALF_CELL, y + HALF_CELL + type.offsetY, clip);
    if (type.explodes !== 'never') this.createExplosionRadius(type.blastRadius);
    if (this.box2dBody && !this.isCollectible()) this.__damp(2);
    this.lastClipY = clip.y;
    this.initialClipX = clip.x;
    this.initialClipY = clip.y;
    this.aimWave = 2 * battleChance.random() - 1;
    this.aimWaveDir = battleChance.random() > 0.5 ? -1 : 1;
    this.reloadCount = type.reloadTime;
    if (clip.healthbar) clip.healthbar.visible = false;
  }
  private chooseBody(): void {
    const { type } = this;
    const isGem = this.isCollectible();
    this.isCircle = isGem;
    this.preventSpin = isGem;
    this.density = type.isStatic ? 0 : isGem ? 14 : 10;
    this.friction = isGem ? 0.005 : 0.2;
    this.restitution = isGem ? 0.5 : 0.1;
    this.pointList = cornersOf(type.shape);
    this.shapeCollisionFilterCat = isGem ? Filter.COLLECTABLEBLOCKCAT : Filter.FRAGILEBLOCKCAT;
    let mask =
      Filter.FRIENDLYUNITMASK &
      Filter.BACKLAYERBLOCKSMASK &
      Filter.FRONTLAYERBLOCKSMASK &
      Filter.BLOCKCHUNKFILTERMASK &
      (isGem ? Filter.FRAGILEBLOCKSMASK : Filter.COLLECTABLEBLOCKSMASK);
    if (!type.isShootable) mask &= Filter.GOODBULLETSMASK;
    if (!this.isPerson()) mask &= Filter.BADBULLETSMASK;
    if (!isGem && !type.isSolid) mask &= Filter.FRAGILEBLOCKSMASK;
    this.shapeCollisionFilterMask = mask;
  }
  __damp(damping: number): void {
    const body = this.box2dBody;
    if (!body) return;
    body.m_linearDamping = damping;
    body.m_angularDamping = damping;
  }

  isBaddie(): boolean {
    return this.type.class === 'baddie';
  }
  isPerson(): boolean {
    return this.type.class === 'civilian' || this.type.class === 'hostage';
  }
  isCollectible(): boolean {
    return this.type.class === 'collectible';
  }
  get __isAlive(): boolean {
    return this.blockHealth > 0;
  }
  /** True while the clip is on the display list. Objects out of view don't shoot or burn, and can't be rescued. */
  private get isSeen(): boolean {
    return Boolean(this.clip?.parent);
  }
  __show(state: State): void {
    if (this.__state === state) return;
    this.clip?.unitstate.gotoAndStop(state);
    this.__state = state;
  }
  /** Turns the object and its clip to the right (1) or to the left (-1). */
  __face(direction: int): void {
    this.blockDir = direction;
    if (this.clip) this.clip.scaleX = direction === this.type.direction ? 1 : -1;
  }

  // `update` and its steps, called in each frame

  override update(): void {
    const { clip, box2dBody: body } = this;
    if (!clip || !body || this.destroyed) return;
    this.__state = clip.unitstate.currentLabel;
    this.fire?.countDown();
    if (this.collected) {
      this.__fadeOut();
      this.__place();
    } else if (this.isCollectible()) updateGem(this);
    else this.act(clip);
  }
  private act(clip: ObjectClip): void {
    if (this.turnDelay > 0) this.turnDelay--;
    if (this.bossTipCount >= TIP_AFTER && clip.parent && clip.tip) {
      clip.tip.play();
      this.bossTipCount = 0;
    }
    const isFree = !this.zapCountDown && this.__isAlive;
    if (this.isBaddie() && this.__state === 'idle') sleep(this);
    else if (this.type.sweeps && isFree && !this.lightning.isStriking && !this.stunTime) sweep(this);
    else {
      if (this.isPerson()) speak(this, clip);
      this.__burn();
      if (this.zapCountDown) this.updateZapped();
      else this.updateFree(clip);
    }
  }
  /** Updates an object that lightning paralyses. It can't move and loses health. */
  private updateZapped(): void {
    const body = this.box2dBody as b2Body;
    if (this.__isAlive) this.blockHealth = Math.max(this.blockHealth - SHOCK.object, 0);
    this.zapCountDown--;
    body.m_linearVelocity.SetZero();
    body.m_angularVelocity = 0;
    this.__follow();
    this.__show('shock');
  }
  private updateFree(clip: ObjectClip): void {
    if (this.__state === 'shock') this.__show('normal');
    if (this.__isAlive) {
      if (this.lightning.isStriking) zapUnit(this);
      else {
        this.lightning.hide();
        if (this.__state === 'zapping') this.__show('normal');
      }
    }
    this.applyNeighbours();
    if (this.__isAlive) this.checkFall(clip);
    else die(this, clip);
    if (this.destroyed) return;
    if (this.inSwamp && this.box2dBody) this.box2dBody.m_linearDamping = 10;
    if (this.movementPaused > 0) this.movementPaused--;
    if (this.stunTime > 0) {
      this.stunTime--;
      this.movementPaused = Math.max(this.movementPaused, 1);
      this.lightning.hide();
    }
    if (this.__isAlive && this.isBaddie() && !this.type.sweeps) {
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
  /** Spreads fire to the tiles that touch the object, and applies the effects of dangerous blocks and swamps. */
  private applyNeighbours(): void {
    this.inSwamp = false;
    const body = this.box2dBody as b2Body;
    const spreadsFire = this.fire?.isSpreading ?? false;
    if (this.isOnSafeGround && !spreadsFire && body.IsSleeping()) return;
    this.isOnSafeGround = false;
    for (let i = body.GetTouching(touching) - 1; i >= 0; i--) {
      const tile = tileOf(touching[i] as b2Body);
      if (tile?.kind !== 'object' && !(tile?.kind === 'block' && tile.blockLayer === SOLID)) continue;
      if (spreadsFire) tile.setOnFire();
      if (tile.kind === 'block' && this.applyGround(tile)) return;
    }
    this.isOnSafeGround = true;
  }
  /**
   * Lava takes health from the object. A swamp slows it down, but only if it drives. Returns true if the block is lava
   * or slows the object down.
   */
  private applyGround({ type: ground }: CrackableBlock): boolean {
    if (ground.isLava) {
      if (this.__isAlive) this.blockHealth--;
      return true;
    }
    this.inSwamp = ground.isSwamp && this.type.movement === 'drives';
    return this.inSwamp;
  }
  private checkFall(clip: ObjectClip): void {
    const { type } = this;
    this.__showHealth(clip);
    if (type.movement === 'drives') probeGround(this);
    (this.box2dBody as b2Body).m_linearDamping = 2;
    const tilt = Math.abs(clip.rotation);
    const isAttacking = this.__state === 'attack';
    if (clip.y > this.lastClipY) this.fallDistance = isAttacking ? 0 : this.fallDistance + clip.y - this.lastClipY;
    else if (!isAttacking) {
      const isDeadly = this.fallDistance > DEADLY_FALL || (this.fallDistance >= HARD_FALL && tilt >= TOPPLED);
      if (isDeadly) this.blockHealth = 0;
      this.fallDistance = 0;
    }
    this.lastClipY = clip.y;
    const hasFallen = tilt >= (type.movement === 'flies' ? FLYER_TOPPLED : TOPPLED);
    if (hasFallen && type.class !== 'explosive') this.blockHealth = 0;
  }
  __showHealth({ healthbar }: ObjectClip): void {
    const { health } = this.type;
    if (!healthbar || this.blockHealth >= health) return;
    healthbar.visible = true;
    healthbar.fill.scaleY = this.blockHealth / health;
  }

  // position and visibility

  /**
   * Moves the object and its clip to the position of its body, or `lower` pixels below. If that is within a pixel of
   * the starting position, the starting position is used.
   */
  __follow(lower = 0): void {
    const { clip, box2dBody: body } = this;
    if (!clip || !body) return;
    const { x, y } = body.GetPosition();
    this.x = snapToStart(this.initialClipX, x * Config.m_physScale);
    this.y = snapToStart(this.initialClipY, y * Config.m_physScale + lower);
    clip.x = this.x;
    clip.y = this.y;
  }
  __place(): void {
    this.unHilight();
    const { clip, box2dBody: body } = this;
    if (!clip || !body || this.destroyed) return;
    this.__follow(1);
    if (this.__isAlive && this.type.movement === 'drives') this.__leanTo(this.landAngle);
    else clip.rotation = body.GetAngle() * Trig.RADCONVERT;
    this.__cull();
  }
  /** Adds the clip and its fire to the display list when they come into view, and removes them when they leave it. */
  __cull(): void {
    const { clip, container } = this;
    if (!clip || !container) return;
    if (!isBoxInView(clip.x, clip.y, boundsOf(this.type, clip))) {
      if (clip.parent === container) container.removeChild(clip);
      this.fire?.hideFlames();
      return;
    }
    if (!clip.parent) {
      container.addChild(clip);
      if (this.type.weapon.attack === 'lightning') SoundController.playSound('teslaWarmUp');
    }
    this.fire?.showFlames();
  }
  /** Fades the clip by one step, and destroys the object after the last one. */
  __fadeOut(): void {
    this.fade -= 0.1;
    if (this.clip) this.clip.alpha = Math.min(this.fade, 1);
    if (this.fade > 0) return;
    this.destroy();
    if (this.isBaddie()) Battle.baddiesDied++;
  }
  /** Brightens the clip for a number of frames. */
  hilight(frames: int): void {
    if (this.hilightTime > 0 || !this.clip) return;
    this.clip.transform.colorTransform = BRIGHT;
    this.hilightTime = frames;
  }
  unHilight(): void {
    if (this.hilightTime <= 0 || --this.hilightTime > 0 || !this.clip) return;
    this.clip.transform.colorTransform = PLAIN;
  }

  // burning

  setOnFire(): void {
    if (this.type.class === 'dummy') return;
    if (this.isCollectible()) this.gemLife = Math.min(this.gemLife, 30);
    else {
      this.fire ??= new ObjectFire(this);
      this.fire.light();
    }
  }
  get isBurning(): boolean {
    return this.fire?.isBurning ?? false;
  }
  __burn(): void {
    if (this.__isAlive && this.isSeen) this.fire?.burn();
  }

  // damage, explosions and death

  /**
   * `side` is the side that the hit comes from: 1 right, -1 left, 0 unknown. An object that has no health left dies in
   * its next update.
   */
  applyDamage(amount: number, side: int = 0): void {
    const { type } = this;
    if (this.isCollectible() || !this.__isAlive) return;
    SoundController.playSound('impact');
    if (this.isBaddie() && this.__state === 'idle') {
      this.activate(true);
      return;
    }
    this.nest?.noticeHit();
    const isFromBehind = side !== this.blockDir;
    if (type.isWeakBehind) {
      this.blockHealth -= isFromBehind ? 10 * amount : amount;
      if (!isFromBehind) this.bossTipCount++;
    } else if (type.isBoss && isFromBehind) return;
    else this.blockHealth -= amount;
    if (amount > 0.2) this.hilight(3);
    if (this.__isAlive) return;
    this.__killer = Battle.selectedUnit;
    if (type.explodes === 'whenHit') explode(this, type.blastPower);
  }
  /** Lets the gems jump out that the player gets for killing or rescuing the object. */
  __releaseGems(): void {
    createGems(this.type.gems, this.x, this.y);
  }
  /** Creates an enemy that leaves this nest. The counter `levelBaddies` doesn't include it. */
  __spawnBaddie(): FragileBlock {
    const { aimPoint } = this.clip ?? {};
    const enemy = new FragileBlock();
    enemy.container = Battle.fragileBlocksContainer;
    enemy.spawnedFrom = this;
    const index = Kind.ALLFRAGILEBLOCKS.indexOf(this.type.spawns as ObjectType);
    enemy.initBlock(index, this.x + (aimPoint?.x ?? 0), this.y + (aimPoint?.y ?? 0));
    Battle.dynamicObjects.push(enemy);
    Battle.levelBadUnits.push(enemy);
    return enemy;
  }
  activate(force = false): void {
    wake(this, force);
  }
  __addExtraShapes(): void {
    if (this.extraShapesAdded) return;
    this.extraShapesAdded = true;
    for (const outline of this.type.extraShapes) this.solidShapes.push(this.makePoly(cornersOf(outline)));
  }
  /** Makes the first object of the queue explode. Called once a frame. */
  static updateExplosionQueue(): void {
    const next = Battle.explosiveQueue.shift();
    if (next) next.explodeNow = true;
  }
  __queueToExplode(): void {
    if (this.queuedToExplode) return;
    this.queuedToExplode = true;
    Battle.explosiveQueue.push(this);
  }

  /** Called when the object has left the map. It counts as dead, even if it was still waiting to explode. */
  __lose(): void {
    if (this.__state === 'dead' || this.collected) return;
    this.blockHealth = 0;
    if (this.isBaddie()) {
      Battle.baddiesDied++;
      countDeath(this, 'leftMap');
    } else if (this.isPerson()) personDied(this.type);
  }
  override destroy(): void {
    this.fire?.hideFlames();
    this.lightning.hide();
    super.destroy();
  }
  static {
    define(this, 'com.brindlewick.buildingDestructor::FragileBlock', { plain: true, defaults: { kind: 'object' } });
  }
}

const GEM = Kind.ALLFRAGILEBLOCKS.indexOf(Kind.STAR);
/** Creates gems that jump out of a point of the map, in pixels. */
export function createGems(count: int, x: number, y: number): void {
  for (let i = 0; i < count; i++) {
    const speedX = 6 * battleChance.random() - 3;
    const speedY = -3 * battleChance.random() - 7;
    const gem = new FragileBlock();
    gem.container = Battle.frontChunksContainer;
    gem.initBlock(GEM, x + 5 * speedX, y + 5 * speedY);
    gem.box2dBody?.m_linearVelocity.Set(speedX, speedY);
    Battle.dynamicObjects.push(gem);
  }
}

const snapToStart = (start: number, at: number): number =>
  Math.abs(Math.floor(start) - at) <= 1 ? Math.floor(start) : at;

const boundsByType = new Map<ObjectType, Box>();
function boundsOf(type: ObjectType, clip: ObjectClip): Box {
  let box = boundsByType.get(type);
  if (!box) {
    const { left, right, top, bottom } = clip.getBounds(clip);
    box = { side: Math.max(-left, right), above: -top, below: bottom };
    boundsByType.set(type, box);
  }
  return box;
}
