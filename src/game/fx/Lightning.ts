import { define, type int, type uint } from '../../kernel/asc';
import { BitmapData, Point, Sprite, Timer, TimerEvent } from '../../playerglobal/flash';
import { chance } from '../general/chance';
import { Trig } from '../general/Trig';

const MOST_STEPS = 2880;
/** Number of different seeds for the noise that shapes the bolts. */
const SEEDS = 100;
/** Size of a bolt's small zigzags, as a part of the bolt's length. */
const JITTER = 0.03;
/** Number of small zigzags along a bolt. */
const JITTER_CELLS = 20;
const clamp01 = (value: number): number => Math.min(Math.max(value, 0), 1);

/** Returns the noise at a step of the bolt, from -0.5 to 0.5. `strip` is one of the bitmaps `sbd` and `bbd`. */
const noiseAt = (strip: BitmapData, step: int): number => ((strip.getPixel(step, 0) & 0xff) - 128) / 255;

/** How the branches of a bolt become fainter and thinner. */
export class LightningFadeType {
  static readonly NONE = 'none';
  /** Each generation of branches is fainter than the one before. */
  static readonly GENERATION = 'generation';
  /** Each branch is strongest where it begins, and gets fainter or thinner towards its tip. */
  static readonly TIP_TO_END = 'tip';
  static {
    define(this, 'com.brindlewick.fx::LightningFadeType');
  }
}

interface Branch {
  readonly instance: Lightning;
  /** Index of the point of the parent's line where the branch begins. */
  readonly startStep: int;
  /** Index of the point of the parent's line where the branch ends. Unused if `detachedEnd` is true. */
  readonly endStep: int;
  readonly detachedEnd: boolean;
  /** Angle between the branch and its parent, in degrees. */
  childAngle: number;
}

/**
 * A lightning bolt between two points, drawn as a line with many steps. Each call of `update` changes its shape, and
 * may add a branch. The owner adds the bolt to the display list and removes it.
 */
export class Lightning extends Sprite {
  declare startX: number;
  declare startY: number;
  declare endX: number;
  declare endY: number;
  declare generation: uint;
  declare parentInstance: Lightning | null;
  declare childrenArray: Branch[];
  declare holder: Sprite;
  declare alphaFadeType: string;
  declare thicknessFadeType: string;
  /** Number of frames until the owner removes the bolt. The bolt itself doesn't use this value. */
  declare zapLife: int;
  /** The bolt removes itself after this many seconds. 0: never. */
  declare lifeSpan: number;
  declare lifeTimer: Timer | null;
  declare childrenLifeSpanMin: number;
  declare childrenLifeSpanMax: number;
  /** True if branches end in the air instead of rejoining their parent. */
  declare childrenDetachedEnd: boolean;
  /** Bolts longer than this flicker. Those longer than `maxLength` + `maxLengthVary` are invisible. 0: no limit. */
  declare maxLength: number;
  declare maxLengthVary: number;
  /** Where the branch begins on its parent: 1 is the parent's start, 0 its end. */
  declare position: number;
  /** For the fade type `TIP_TO_END`: a factor for the alpha and the thickness at the start of the bolt, from 0 to 1. */
  declare absolutePosition: number;
  declare seed1: int;
  declare seed2: int;
  declare _color: uint;
  declare _thickness: number;
  declare _steps: int;
  declare _smoothPercentage: uint;
  declare _amplitude: number;
  declare _wavelength: number;
  declare _speed: number;
  declare _isVisible: boolean;
  declare _childrenMaxGenerations: uint;
  declare _childrenMaxCount: uint;
  declare _childrenMaxCountDecay: number;
  declare _childrenProbability: number;
  declare _childrenProbabilityDecay: number;
  declare _childrenLengthDecay: number;
  declare _childrenAngleVariation: number;
  /** The percentage of a branch's length along which its large curves flatten out towards its two ends. */
  declare _childrenSmoothPercentage: uint;
  /** Noise for the small zigzags of the bolt, with one pixel for each point of its line. */
  declare sbd: BitmapData;
  /** Noise for the large curves of the bolt, with one pixel for each point of its line. */
  declare bbd: BitmapData;
  /** Shift of the noise for the small zigzags, in pixels. It changes in each frame, so that they move. */
  declare soffs: readonly [Point];
  /** Shift of the noise for the large curves, in pixels. It changes in each frame, so that they move. */
  declare boffs: readonly [Point];

  constructor(color: uint = 0xffffff, thickness = 2, generation: uint = 0) {
    super();
    this.childrenArray = [];
    this.mouseEnabled = false;
    this.mouseChildren = false;
    this._color = color;
    this._thickness = thickness;
    this.generation = generation;
    if (!generation) this.init();
  }
  init(): void {
    this.randomizeSeeds();
    if (this.lifeSpan > 0) this.startLifeTimer();
    this.soffs = [new Point()];
    this.boffs = [new Point()];
    this.steps = this._steps;
    this.holder = new Sprite();
    this.holder.mouseEnabled = false;
    this.addChildAt(this.holder, 0);
  }
  randomizeSeeds(): void {
    this.seed1 = chance.below(SEEDS);
    this.seed2 = chance.below(SEEDS);
  }
  startLifeTimer(): void {
    this.lifeTimer = new Timer(1000 * this.lifeSpan, 1);
    this.lifeTimer.addEventListener(TimerEvent.TIMER, this.kill);
    this.lifeTimer.start();
  }

  /** Redraws the bolt and its branches in a new shape, and may add a branch. The owner calls this once a frame. */
  update(): void {
    this.__makeNoise();
    this.isVisible = this.parentInstance ? this.parentInstance._isVisible : this.__isInReach();
    if (chance.random() < this._childrenProbability) this.generateChild();
    if (this._isVisible) this.render();
    for (const { instance } of this.childrenArray) instance.update();
  }
  __isInReach(): boolean {
    const beyond = Math.hypot(this.endX - this.startX, this.endY - this.startY) - this.maxLength;
    return !this.maxLength || beyond <= 0 || chance.random() < 1 - beyond / this.maxLengthVary;
  }
  render(): void {
    const { startX, startY, _steps: steps } = this;
    const { graphics } = this.holder;
    const dx = this.endX - startX;
    const dy = this.endY - startY;
    const length = Math.hypot(dx, dy) || 1;
    graphics.clear();
    graphics.lineStyle(this._thickness, this._color);
    for (let step = 0; step < steps; step++) {
      const along = step / (steps - 1);
      const aside = this.__distanceFromLine(step);
      const x = startX + dx * along + dy * aside;
      const y = startY + dy * along - dx * aside;
      this.__fadeAlong(step);
      if (step) graphics.lineTo(x, y);
      else graphics.moveTo(x, y);
      this.__placeBranches(step, x, y, Math.atan2(dy, dx), length);
    }
  }
  __makeNoise(): void {
    const { _steps: steps, _speed: speed, soffs, boffs } = this;
    const jitter = (steps / 100) * speed;
    soffs[0].offset(jitter, jitter);
    const cell = steps / JITTER_CELLS;
    this.sbd.perlinNoise(cell, cell, 1, this.seed1, false, true, 7, true, soffs);
    const wavelength = steps * this._wavelength;
    const wave = 0.1 * wavelength * speed;
    boffs[0].offset(-wave, wave);
    this.bbd.perlinNoise(wavelength, wavelength, 1, this.seed2, false, true, 7, true, boffs);
  }
  /** Returns the distance of a step from the straight line between the bolt's ends, relative to its length. */
  __distanceFromLine(step: int): number {
    const wave = this._amplitude * this.__waveStrength(step / (this._steps - 1));
    return JITTER * noiseAt(this.sbd, step) + wave * noiseAt(this.bbd, step);
  }
  /**
   * Returns the strength of the large curves at a point of the bolt, from 0 to 1. `along` is 0 at its start and 1 at
   * its end. If `smoothPercentage` isn't 0, the strength falls to 0 towards both ends.
   */
  __waveStrength(along: number): number {
    const held = this._smoothPercentage / 200;
    return held ? Math.min(1, Math.min(along, 1 - along) / held) : 1;
  }
  __fadeAlong(step: int): void {
    const { TIP_TO_END } = LightningFadeType;
    const left = this.absolutePosition * (1 - step / this._steps);
    const fadesAlpha = this.alphaFadeType === TIP_TO_END;
    const fadesThickness = this.thicknessFadeType === TIP_TO_END;
    if (!fadesAlpha && !fadesThickness) return;
    const thickness = Math.trunc(this._thickness * (fadesThickness ? left : 1));
    this.holder.graphics.lineStyle(thickness, this._color, fadesAlpha ? left : 1);
  }
  __placeBranches(step: int, x: number, y: number, angle: number, length: number): void {
    for (const { instance, startStep, endStep, detachedEnd, childAngle } of this.childrenArray) {
      if (startStep === step) {
        instance.startX = x;
        instance.startY = y;
        if (!detachedEnd) continue;
        const direction = angle + childAngle / Trig.RADCONVERT;
        instance.endX = x + Math.cos(direction) * length * this._childrenLengthDecay;
        instance.endY = y + Math.sin(direction) * length * this._childrenLengthDecay;
      } else if (endStep === step && !detachedEnd) {
        instance.endX = x;
        instance.endY = y;
      }
    }
  }

  /** Adds branches. If `childChildren` is true, each of them gets the same number of branches. */
  generateChild(count: uint = 1, childChildren = false): void {
    const isFull = this.childrenArray.length >= this._childrenMaxCount;
    const isShort = Math.floor(this._steps * this._childrenLengthDecay) < 2;
    if (this.generation >= this._childrenMaxGenerations || isFull || isShort) return;
    for (let i = 0; i < count; i++) {
      const startStep = chance.below(this._steps);
      const endStep = (startStep + 1 + chance.below(this._steps - 1)) % this._steps;
      const instance = this.__makeBranch(1 - startStep / this._steps);
      const childAngle = (chance.random() - 0.5) * this._childrenAngleVariation;
      this.childrenArray.push({ instance, startStep, endStep, detachedEnd: this.childrenDetachedEnd, childAngle });
      this.addChild(instance);
      if (childChildren) instance.generateChild(count, true);
    }
  }
  __makeBranch(position: number): Lightning {
    const { GENERATION } = LightningFadeType;
    const branch = new Lightning(this._color, this._thickness, this.generation + 1);
    const faded = branch.generation / (this._childrenMaxGenerations + 1);
    branch.parentInstance = this;
    branch.lifeSpan =
      this.childrenLifeSpanMin + chance.random() * (this.childrenLifeSpanMax - this.childrenLifeSpanMin);
    branch.position = position;
    branch.absolutePosition = this.absolutePosition * position;
    branch.alphaFadeType = this.alphaFadeType;
    branch.thicknessFadeType = this.thicknessFadeType;
    if (this.alphaFadeType === GENERATION) branch.alpha = 1 - faded;
    if (this.thicknessFadeType === GENERATION) branch._thickness = this._thickness * (1 - faded);
    branch._childrenMaxGenerations = this._childrenMaxGenerations;
    branch._childrenMaxCount = Math.trunc(this._childrenMaxCount * (1 - this._childrenMaxCountDecay));
    branch._childrenProbability = this._childrenProbability * (1 - this._childrenProbabilityDecay);
    branch._childrenProbabilityDecay = this._childrenProbabilityDecay;
    branch.childrenDetachedEnd = this.childrenDetachedEnd;
    branch._smoothPercentage = this._childrenSmoothPercentage;
    branch._childrenSmoothPercentage = this._childrenSmoothPercentage;
    branch._wavelength = this._wavelength;
    branch._amplitude = this._amplitude;
    branch._speed = this._speed;
    branch.init();
    branch.steps = this._steps * (1 - this._childrenLengthDecay);
    return branch;
  }
  kill(): void {
    this.killAllChildren();
    this.lifeTimer?.stop();
    const { parentInstance } = this;
    if (parentInstance)
      parentInstance.childrenArray = parentInstance.childrenArray.filter(({ instance }) => instance !== this);
    this.parent?.removeChild(this);
  }
  killAllChildren(): void {
    while (this.childrenArray.length) this.childrenArray[0]?.instance.kill();
  }
  killSurplus(): void {
    while (this.childrenArray.length > this._childrenMaxCount)
      this.childrenArray[this.childrenArray.length - 1]?.instance.kill();
  }

  get steps(): uint {
    return this._steps;
  }
  set steps(value: uint) {
    this._steps = Math.min(Math.max(Math.trunc(value), 2), MOST_STEPS);
    this.sbd = new BitmapData(this._steps, 1, false);
    this.bbd = new BitmapData(this._steps, 1, false);
  }
  get thickness(): number {
    return this._thickness;
  }
  set thickness(value: number) {
    this._thickness = Math.max(value, 0);
  }
  get isVisible(): boolean {
    return this._isVisible;
  }
  set isVisible(value: boolean) {
    this._isVisible = value;
    this.visible = value;
  }
  get smoothPercentage(): uint {
    return this._smoothPercentage;
  }
  set smoothPercentage(value: uint) {
    this._smoothPercentage = Math.trunc(value);
  }
  get childrenSmoothPercentage(): uint {
    return this._childrenSmoothPercentage;
  }
  set childrenSmoothPercentage(value: uint) {
    this._childrenSmoothPercentage = Math.trunc(value);
    for (const { instance } of this.childrenArray) {
      instance.smoothPercentage = value;
      instance.childrenSmoothPercentage = value;
    }
  }
  get childrenMaxGenerations(): uint {
    return this._childrenMaxGenerations;
  }
  set childrenMaxGenerations(value: uint) {
    this._childrenMaxGenerations = Math.trunc(value);
    this.killSurplus();
  }
  get childrenMaxCount(): uint {
    return this._childrenMaxCount;
  }
  set childrenMaxCount(value: uint) {
    this._childrenMaxCount = Math.trunc(value);
    this.killSurplus();
  }
  get childrenMaxCountDecay(): number {
    return this._childrenMaxCountDecay;
  }
  set childrenMaxCountDecay(value: number) {
    this._childrenMaxCountDecay = clamp01(value);
  }
  get childrenProbability(): number {
    return this._childrenProbability;
  }
  set childrenProbability(value: number) {
    this._childrenProbability = clamp01(value);
  }
  get childrenProbabilityDecay(): number {
    return this._childrenProbabilityDecay;
  }
  set childrenProbabilityDecay(value: number) {
    this._childrenProbabilityDecay = clamp01(value);
  }
  get childrenLengthDecay(): number {
    return this._childrenLengthDecay;
  }
  set childrenLengthDecay(value: number) {
    this._childrenLengthDecay = clamp01(value);
  }
  get childrenAngleVariation(): number {
    return this._childrenAngleVariation;
  }
  set childrenAngleVariation(value: number) {
    this._childrenAngleVariation = value;
    for (const branch of this.childrenArray) {
      branch.childAngle = (chance.random() - 0.5) * value;
      branch.instance.childrenAngleVariation = value;
    }
  }
  // setting these properties also changes the branches
  get color(): uint {
    return this._color;
  }
  set color(value: uint) {
    this._color = value;
    for (const { instance } of this.childrenArray) instance.color = value;
  }
  get wavelength(): number {
    return this._wavelength;
  }
  set wavelength(value: number) {
    this._wavelength = value;
    for (const { instance } of this.childrenArray) instance.wavelength = value;
  }
  get amplitude(): number {
    return this._amplitude;
  }
  set amplitude(value: number) {
    this._amplitude = value;
    for (const { instance } of this.childrenArray) instance.amplitude = value;
  }
  get speed(): number {
    return this._speed;
  }
  set speed(value: number) {
    this._speed = value;
    for (const { instance } of this.childrenArray) instance.speed = value;
  }
  static {
    define(this, 'com.brindlewick.fx::Lightning', {
      defaults: {
        startX: 50,
        startY: 200,
        endX: 50,
        endY: 600,
        parentInstance: null,
        alphaFadeType: LightningFadeType.GENERATION,
        thicknessFadeType: LightningFadeType.GENERATION,
        zapLife: 0,
        lifeSpan: 0,
        lifeTimer: null,
        childrenLifeSpanMin: 0,
        childrenLifeSpanMax: 0,
        childrenDetachedEnd: false,
        maxLength: 0,
        maxLengthVary: 0,
        position: 0,
        absolutePosition: 1,
        _steps: 100,
        _smoothPercentage: 50,
        _amplitude: 0.3,
        _wavelength: 0.3,
        _speed: 1,
        _isVisible: true,
        _childrenMaxGenerations: 3,
        _childrenMaxCount: 4,
        _childrenMaxCountDecay: 0.5,
        _childrenProbability: 0.025,
        _childrenProbabilityDecay: 0,
        _childrenLengthDecay: 0.5,
        _childrenAngleVariation: 60,
        _childrenSmoothPercentage: 50,
      },
    });
  }
}
