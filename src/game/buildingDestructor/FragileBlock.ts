import type { b2Body } from '../../../physics/box2d';
import { define, type int } from '../../kernel/asc';
import { ColorTransform, type MovieClip } from '../../playerglobal/flash';
import { battleChance } from '../battlefield/battleChance';
import { Battle } from '../battlefield/battleState';
import { SOLID } from '../battlefield/layers';
import { SHOCK } from '../battlefield/lightning';
import { isBoxInView } from '../battlefield/view';
import { basicTile, cornersOf } from '../box2dTiles/basicTile';
import { ALL_EXCEPT_SHOTS, allExcept, CollisionFilterDefs as Filter } from '../box2dTiles/CollisionFilterDefs';
import { tileOf } from '../box2dTiles/Tile';
import { addTile } from '../box2dTiles/tileLists';
import { Config } from '../general/Config';
import { make } from '../general/make';
import type { Box } from '../general/place';
import { Trig } from '../general/Trig';
import { SoundController } from '../sound/SoundController';
import { FragileBlockConfig as Kind, type ObjectType } from '../tables/FragileBlockConfig';
import { queueExplosion } from './explosionQueue';
import { explode } from './explosions';
import type { ObjectClip, State } from './objects/clips';
import { Enemy } from './objects/Enemy';
import { Gem } from './objects/Gem';
import { ObjectFire } from './objects/ObjectFire';
import { Person } from './objects/Person';
import { countDeath } from './scoring';
import { selection } from './selection';

/** A fall longer than this always kills the object. In pixels. */
const DEADLY_FALL = 100;
/** A fall of at least this length kills an object that lands on its side. In pixels. */
const HARD_FALL = 40;
// the tilt in degrees at which an object and a flying enemy have toppled over and die
const TOPPLED = 80;
const FLYER_TOPPLED = 40;
/** The initial `fade` of dead enemies and exploded objects. Other dead objects stay visible longer. */
const SHORT_FADE = 3;
/** Covers the pictures and the active boxes of all objects. The clip is shown while this box is in view. */
export const PICTURE: Box = { side: 115, above: 204, below: 50 };
const HALF_CELL = Config.GRIDSIZE / 2;
const touching: b2Body[] = [];
const PLAIN = new ColorTransform();
const BRIGHT = new ColorTransform(1, 1, 1, 1, 50, 50, 50, 0);

/** An object of the level that isn't a block: an enemy, person, barrel, prop or gem. */
export class FragileBlock extends basicTile {
  declare readonly kind: 'object';
  declare clip: ObjectClip | null;
  type: ObjectType = Kind.DUMMYBADDIE;
  /** What the object is doing. Enemies that sleep and gems that lie around are idle. Its clip shows the state. */
  state: State = 'normal';
  /** The battle's frame in which `state` began. */
  stateStart: int = 0;
  /** 1: faces right, -1: faces left. */
  blockDir: int = 1;
  /** An object without health is dead. */
  blockHealth = 0;
  /** Starting position in pixels. Enemies don't walk far away from it, and flying enemies return to its height. */
  initialClipX = 0;
  initialClipY = 0;
  /** Number of frames for which lightning still paralyses the object. */
  zapCountDown: int = 0;

  /** The y in the previous frame. Infinite before the first one. */
  private lastY = Number.POSITIVE_INFINITY;
  /** Length of the current fall, in pixels. */
  private fallDistance = 0;
  /**
   * True if the object touched no dangerous block and no swamp when it was last checked. It isn't checked again while
   * its body sleeps.
   */
  private isOnSafeGround = false;
  /** Number of frames until the clip is no longer brightened. */
  private hilightTime: int = 0;
  /**
   * Starts to fall by 0.1 a frame when the object is dead or collected. Values below 1 are the clip's alpha. At 0 the
   * object is destroyed.
   */
  private fade = 5;

  // what the object is; barrels and props have none of these parts
  enemy: Enemy | null = null;
  private person: Person | null = null;
  private gem: Gem | null = null;
  /** Null until the object burns for the first time. */
  private fire: ObjectFire | null = null;

  /** Creates an object of the type at `index` of `ALLFRAGILEBLOCKS`. The position is in pixels. */
  initBlock(index: int, x: number, y: number, container: MovieClip): void {
    const type = Kind.ALLFRAGILEBLOCKS[index]!;
    const clip = make('AllFragileBlocks');
    clip.gotoAndStop(index + 1);
    this.container = container;
    this.type = type;
    this.blockDir = type.direction;
    this.blockHealth = type.health;
    if (type.class === 'collectible') this.gem = new Gem(this);
    else if (type.class === 'baddie') this.enemy = new Enemy(this);
    else if (type.class === 'civilian' || type.class === 'hostage') this.person = new Person(this);
    if (this.gem || type.wakeDistance < Number.POSITIVE_INFINITY) this.state = 'idle';
    this.chooseBody();
    this.create();
    this.init(x + HALF_CELL, y + HALF_CELL + type.offsetY, clip);
    if (type.explodes !== 'never') this.createExplosionRadius(type.blastRadius);
    const body = this.box2dBody!;
    if (!this.gem) body.m_linearDamping = body.m_angularDamping = 2;
    this.initialClipX = this.x;
    this.initialClipY = this.y;
    this.enemy?.attack.load();
    if (clip.healthbar) clip.healthbar.visible = false;
  }
  private chooseBody(): void {
    const { type } = this;
    const isGem = this.gem !== null;
    this.isCircle = isGem;
    this.preventSpin = isGem;
    this.density = type.isStatic ? 0 : isGem ? 14 : 10;
    this.friction = isGem ? 0.005 : 0.2;
    this.restitution = isGem ? 0.5 : 0.1;
    this.pointList = cornersOf(type.shape);
    this.shapeCollisionFilterCat = isGem ? Filter.COLLECTABLEBLOCKCAT : Filter.FRAGILEBLOCKCAT;
    let mask = allExcept(
      Filter.FRIENDLYUNITCAT,
      Filter.BACKLAYERBLOCKSCAT,
      Filter.FRONTLAYERBLOCKSCAT,
      Filter.BLOCKCHUNKFILTERCAT,
      isGem ? Filter.FRAGILEBLOCKCAT : Filter.COLLECTABLEBLOCKCAT,
    );
    if (!type.isShootable) mask &= allExcept(Filter.GOODBULLETSCAT);
    if (!this.person) mask &= allExcept(Filter.BADBULLETSCAT);
    if (!isGem && !type.isSolid) mask &= allExcept(Filter.FRAGILEBLOCKCAT);
    this.shapeCollisionFilterMask = mask;
  }

  isBaddie(): boolean {
    return this.enemy !== null;
  }
  isPerson(): boolean {
    return this.person !== null;
  }
  isCollectible(): boolean {
    return this.gem !== null;
  }
  get isAlive(): boolean {
    return this.blockHealth > 0;
  }
  /** True once the person has been rescued, or the gem picked up. */
  get collected(): boolean {
    return this.state === 'collected';
  }
  show(state: State): void {
    if (this.state === state) return;
    this.clip?.unitstate.gotoAndStop(state);
    this.state = state;
    this.stateStart = Battle.frame;
  }
  /** Turns the object and its clip to the right (1) or to the left (-1). */
  face(direction: int): void {
    this.blockDir = direction;
    if (this.clip) this.clip.scaleX = direction === this.type.direction ? 1 : -1;
  }

  // `update` and its steps, called in each frame

  override update(): void {
    const { clip, box2dBody: body, enemy } = this;
    if (!clip || !body || this.destroyed) return;
    this.fire?.countDown();
    enemy?.countDown(clip);
    if (this.collected) this.fadeOut(clip);
    else if (this.state !== 'idle') this.live(clip, body);
    if (this.destroyed) return;
    this.place(clip, body);
    if (this.state !== 'idle') return;
    enemy?.tryToWake();
    this.gem?.update(clip);
  }
  /** Called unless the object is idle or collected. */
  private live(clip: ObjectClip, body: b2Body): void {
    this.person?.speak(clip);
    this.fire?.burn(clip);
    if (this.zapCountDown) {
      this.suffer(body);
      return;
    }
    if (this.state === 'shock') this.show('normal');
    const isInSwamp = this.applyNeighbours(body);
    if (this.isAlive) this.checkFall(clip, body);
    else this.die(clip, body);
    if (this.destroyed) return;
    if (isInSwamp) body.m_linearDamping = 10;
    if (!this.isAlive) return;
    this.enemy?.update(clip, body);
    this.person?.update(clip);
  }
  /** Updates an object that lightning paralyses. It can't move and loses health. */
  private suffer(body: b2Body): void {
    if (this.isAlive) this.blockHealth = Math.max(this.blockHealth - SHOCK.object, 0);
    this.zapCountDown--;
    body.m_linearVelocity.SetZero();
    body.m_angularVelocity = 0;
    this.show('shock');
  }
  /**
   * Spreads fire to the tiles that touch the object, and takes health from it if it touches lava. Returns true if it
   * drives through a swamp.
   */
  private applyNeighbours(body: b2Body): boolean {
    const spreadsFire = this.fire?.isSpreading ?? false;
    if (this.isOnSafeGround && !spreadsFire && body.IsSleeping()) return false;
    this.isOnSafeGround = false;
    for (let i = body.GetTouching(touching) - 1; i >= 0; i--) {
      const tile = tileOf(touching[i]!);
      if (tile?.kind !== 'object' && !(tile?.kind === 'block' && tile.blockLayer === SOLID)) continue;
      if (spreadsFire) tile.setOnFire();
      if (tile.kind === 'object') continue;
      if (tile.type.isLava) {
        if (this.isAlive) this.blockHealth--;
        return false;
      }
      if (tile.type.isSwamp && this.type.movement === 'drives') return true;
    }
    this.isOnSafeGround = true;
    return false;
  }
  private checkFall(clip: ObjectClip, body: b2Body): void {
    const { type } = this;
    this.showHealth(clip);
    if (type.movement === 'drives') this.enemy?.patrol?.probeGround(body);
    body.m_linearDamping = 2;
    const tilt = Math.abs(this.rotation);
    const isLeaping = this.enemy?.patrol?.isLeaping ?? false;
    if (this.y > this.lastY) this.fallDistance = isLeaping ? 0 : this.fallDistance + this.y - this.lastY;
    else if (!isLeaping) {
      const isDeadly = this.fallDistance > DEADLY_FALL || (this.fallDistance >= HARD_FALL && tilt >= TOPPLED);
      if (isDeadly) this.kill();
      this.fallDistance = 0;
    }
    this.lastY = this.y;
    const hasFallen = tilt >= (type.movement === 'flies' ? FLYER_TOPPLED : TOPPLED);
    if (hasFallen && type.class !== 'explosive') this.kill();
  }
  private showHealth({ healthbar }: ObjectClip): void {
    const { health } = this.type;
    if (!healthbar || this.blockHealth >= health) return;
    healthbar.visible = true;
    healthbar.fill.scaleY = this.blockHealth / health;
  }
  /** Called for dead objects. If they explode, they wait for their turn first. After their death, they fade out. */
  private die(clip: ObjectClip, body: b2Body): void {
    const { type } = this;
    this.blockHealth = 0;
    if (this.state === 'dead') {
      this.fadeOut(clip);
      return;
    }
    if (clip.healthbar) clip.healthbar.visible = false;
    const explodes = type.explodes === 'whenDead';
    if (explodes && !queueExplosion(this)) return;
    SoundController.playSound(type.deathSound);
    this.show('dead');
    this.enemy?.attack.hide();
    body.m_linearDamping = body.m_angularDamping = 0;
    for (let shape = body.m_shapeList; shape; shape = shape.m_next) shape.m_filter.maskBits &= ALL_EXCEPT_SHOTS;
    if (explodes || this.enemy) this.fade = Math.min(this.fade, SHORT_FADE);
    if (explodes) explode(this, type.blastPower);
    countDeath(this, this.enemy?.blewItselfUp ? 'blewItselfUp' : 'killed');
  }
  /** Fades the clip by one step, and destroys the object after the last one. */
  private fadeOut(clip: ObjectClip): void {
    this.fade -= 0.1;
    clip.alpha = Math.min(this.fade, 1);
    if (this.fade <= 0) this.destroy();
  }

  // position and visibility

  /**
   * Moves the object and its clip to its body. If that is within a pixel of the starting position, the starting position
   * is used.
   */
  private place(clip: ObjectClip, body: b2Body): void {
    this.unHilight(clip);
    const { x, y } = body.GetPosition();
    this.x = snapToStart(this.initialClipX, x * Config.m_physScale);
    this.y = snapToStart(this.initialClipY, y * Config.m_physScale + (this.state === 'idle' ? 0 : 1));
    clip.x = this.x;
    clip.y = this.y;
    const patrol = this.enemy?.patrol;
    if (this.isAlive && patrol && this.type.movement === 'drives') this.leanTo(patrol.slope);
    else this.turnTo(body.GetAngle() * Trig.RADCONVERT);
    this.cull();
  }
  /** Adds the clip and its fire to the display list when they come into view, and removes them when they leave it. */
  private cull(): void {
    const wasActive = this.isActive;
    this.isActive = isBoxInView(this.x, this.y, this.type.activeBox);
    this.setOnScreen(isBoxInView(this.x, this.y, PICTURE));
    if (this.onScreen) this.fire?.showFlames();
    else this.fire?.hideFlames();
    if (this.isActive && !wasActive) SoundController.playSound(this.type.soundInView);
  }
  /** Brightens the clip for a number of frames. */
  hilight(frames: int): void {
    if (this.hilightTime > 0 || !this.clip) return;
    this.clip.transform.colorTransform = BRIGHT;
    this.hilightTime = frames;
  }
  private unHilight(clip: ObjectClip): void {
    if (this.hilightTime > 0 && --this.hilightTime === 0) clip.transform.colorTransform = PLAIN;
  }

  // burning

  setOnFire(): void {
    if (this.gem) this.gem.burn();
    else if (this.type.class !== 'dummy') {
      this.fire ??= new ObjectFire(this);
      this.fire.light();
    }
  }
  get isBurning(): boolean {
    return this.fire?.isBurning ?? false;
  }

  // damage and death

  /**
   * `side` is the side that the hit comes from: 1 right, -1 left, 0 unknown. An object that has no health left dies in
   * its next update.
   */
  applyDamage(amount: number, side: int = 0): void {
    const { type, enemy } = this;
    if (this.gem || !this.isAlive) return;
    SoundController.playSound('impact');
    if (this.state === 'idle') {
      enemy?.wake();
      return;
    }
    enemy?.attack.noticeHit();
    const isFromBehind = side !== this.blockDir;
    if (type.isArmoured && isFromBehind) return;
    this.blockHealth -= type.isWeakBehind && isFromBehind ? 10 * amount : amount;
    if (enemy && type.isWeakBehind && !isFromBehind) enemy.noteWeakHit();
    if (amount > 0.2) this.hilight(3);
    if (this.isAlive) return;
    if (enemy) enemy.killer = selection.unit;
    if (type.explodes === 'whenHit') explode(this, type.blastPower);
  }
  /** Takes health without the effects of a hit. */
  loseHealth(amount: number): void {
    this.blockHealth -= amount;
  }
  /** Takes all health, so that the object dies in its next update. */
  kill(): void {
    this.blockHealth = 0;
  }
  paralyse(frames: int): void {
    this.zapCountDown = frames;
  }
  /** Lets the gems jump out that the player gets for killing or rescuing the object. */
  releaseGems(): void {
    createGems(this.type.gems, this.x, this.y);
  }
  /** Creates an enemy that leaves this nest. The counter `levelBaddies` doesn't include it. */
  spawnBaddie(): FragileBlock {
    const { aimPoint } = this.clip ?? {};
    const index = Kind.ALLFRAGILEBLOCKS.indexOf(this.type.spawns!);
    return addObject(index, this.x + (aimPoint?.x ?? 0), this.y + (aimPoint?.y ?? 0));
  }

  /** Called when the object has left the map. It counts as dead, even if it was still waiting to explode. */
  lose(): void {
    if (this.state === 'dead' || this.collected) return;
    this.blockHealth = 0;
    countDeath(this, 'leftMap');
  }
  override destroy(): void {
    this.fire?.hideFlames();
    this.enemy?.attack.hide();
    super.destroy();
  }
  static {
    define(this, 'com.brindlewick.buildingDestructor::FragileBlock', { plain: true, defaults: { kind: 'object' } });
  }
}

/** Adds an object of the type at `index` of `ALLFRAGILEBLOCKS` to the battle. The position is in pixels. */
export function addObject(index: int, x: number, y: number, container = Battle.layers.objects): FragileBlock {
  const object = new FragileBlock();
  object.initBlock(index, x, y, container);
  addTile(object);
  return object;
}
const GEM = Kind.ALLFRAGILEBLOCKS.indexOf(Kind.STAR);
/** Creates gems that jump out of a point of the map, in pixels. */
export function createGems(count: int, x: number, y: number): void {
  for (let i = 0; i < count; i++) {
    const speedX = 6 * battleChance.random() - 3;
    const speedY = -3 * battleChance.random() - 7;
    const gem = addObject(GEM, x + 5 * speedX, y + 5 * speedY, Battle.layers.foreground);
    gem.box2dBody?.m_linearVelocity.Set(speedX, speedY);
  }
}

const snapToStart = (start: number, at: number): number =>
  Math.abs(Math.floor(start) - at) <= 1 ? Math.floor(start) : at;
