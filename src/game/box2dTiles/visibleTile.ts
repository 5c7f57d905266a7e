/*
 * Keeps a tile's clip in step with its physics body, and runs two timed effects on the clip. Each
 * `update` applies the forced movements, copies the body's place and angle, and then advances a
 * fade. Highlights are counted down separately, by calls to `unHilight`.
 */
import { define } from '../../kernel/asc';
import { ColorTransform } from '../../playerglobal/flash';
import { Config } from '../game/Config';
import { Trig } from '../general/Trig';
import { basicTile } from './basicTile';

const plain = new ColorTransform();
/**
 * Adds 50 to red, green and blue and leaves alpha alone: 100 becomes 150, and 230 stops at 255.
 */
const bright = new ColorTransform(1, 1, 1, 1, 50, 50, 50, 0);

/** A tile with a clip, which follows the body and can fade out or be highlighted. */
export class visibleTile extends basicTile {
  /**
   * These fields are only declared; their initial values come from `defaults` below.
   */
  declare fading: boolean;
  declare fadeAlpha: number;
  /** While the tile fades out, its alpha falls by this much in each frame. */
  declare fadeSpeed: number;
  declare hilighted: boolean;
  /** Number of frames until the highlight ends. */
  declare hilightTime: number;
  constructor() {
    super();
    this.visible = true;
  }
  /** True if the tile is visible and has a clip. */
  get __isShown(): boolean {
    return this.clip !== null && this.visible && !this.destroyed;
  }
  override update(): void {
    const { clip, box2dBody: body } = this;
    // A hidden tile, or one without a body, doesn't progress in its fade either.
    if (!this.__isShown || !clip || !body) return;
    this.updateMovements();
    const { x, y } = body.GetPosition();
    const left = x * Config.m_physScale;
    const top = y * Config.m_physScale;
    // Shifts below one pixel on both axes are skipped, so `x` and `y` can lag slightly behind the
    // body.
    if (Math.abs(left - clip.x) >= 1 || Math.abs(top - clip.y) >= 1) {
      this.x = left;
      this.y = top;
      clip.x = left;
      clip.y = top;
    }
    clip.rotation = body.GetAngle() * Trig.RADCONVERT;
    // Comes last, because it may destroy the tile.
    this.doFade();
  }
  updateMovements(): void {
    const { pathPin, movementDef, box2dBody: body } = this;
    if (!body) return;
    if (pathPin) {
      pathPin.updatePathPosition();
      body.m_linearVelocity.SetZero();
    }
    // Set anew in each update, so that collisions can't slow the spin for long.
    if (movementDef?.keepSpin && movementDef.angularVelocity)
      body.SetAngularVelocity(movementDef.angularVelocity * movementDef.direction);
  }

  fadeAway(step = 0.1): void {
    // A second call neither restarts the fade nor changes its speed.
    if (this.fading) return;
    this.fading = true;
    this.fadeAlpha = 1;
    this.fadeSpeed = step;
  }
  doFade(): void {
    if (!this.fading || !this.clip) return;
    // With a step of 0.1, rounding leaves a tiny rest after ten calls, so the eleventh destroys
    // the tile.
    this.fadeAlpha = Math.max(0, this.fadeAlpha - this.fadeSpeed);
    this.clip.alpha = this.fadeAlpha;
    if (this.fadeAlpha <= 0) this.destroy();
  }
  hilight(frames = 1): void {
    if (this.hilighted || !this.clip) return;
    this.clip.transform.colorTransform = bright;
    this.hilighted = true;
    this.hilightTime = frames;
  }
  unHilight(): void {
    // With `frames` = 3, the first two calls leave 2 and 1, and the third restores the colours.
    if (!this.hilighted || --this.hilightTime > 0) return;
    if (this.clip) this.clip.transform.colorTransform = plain;
    this.hilighted = false;
  }
  static {
    define(this, 'com.brindlewick.box2dTiles::visibleTile', {
      plain: true,
      defaults: { fading: false, fadeAlpha: 1, fadeSpeed: 0.1, hilighted: false, hilightTime: 0 },
    });
  }
}
