import type { int } from '../../../kernel/asc';
import { ColorTransform, type MovieClip } from '../../../playerglobal/flash';
import { addSmokeUp } from '../../battlefield/effects';
import { discard, make } from '../../general/make';
import type { FragileBlock } from '../FragileBlock';
import type { ObjectClip } from './clips';

/** Duration of a fire, in frames. */
const BURN_TIME = 100;
/** A fire spreads while the number of frames that are left of it is between these two. */
const SPREADING = [50, 80] as const;
/** Brightness of a burnt object. */
const DARKEST = 0.5;

/** The fire on a level object. One that has gone out can be lit again. */
export class ObjectFire {
  /** Number of frames until the fire goes out; 0: the object doesn't burn. */
  private time: int = 0;
  private flames: MovieClip | null = null;
  private brightness = 1;
  constructor(private readonly object: FragileBlock) {}

  get isBurning(): boolean {
    return this.time > 0;
  }
  get isSpreading(): boolean {
    return this.time > SPREADING[0] && this.time < SPREADING[1];
  }
  light(): void {
    if (!this.time) this.time = BURN_TIME;
  }
  /** Called once a frame. */
  countDown(): void {
    if (this.time > 0 && --this.time === 0) this.hideFlames();
  }
  /** Takes health from the object and darkens it, but only while it is alive and active. Called each frame. */
  burn({ unitstate }: ObjectClip): void {
    const { object } = this;
    if (!this.time || !object.isAlive || !object.isActive) return;
    this.flames ??= make('FireAnim');
    const scale = 2 * Math.min(this.time / 75, 1);
    this.flames.scaleX = scale;
    this.flames.scaleY = scale;
    object.loseHealth(0.25);
    if (this.brightness <= DARKEST) return;
    this.brightness = Math.max(this.brightness - 0.01, DARKEST);
    const { brightness: b } = this;
    unitstate.transform.colorTransform = new ColorTransform(b, b, b);
  }
  /** Shows the flames at the object, and lets smoke rise. Called in each frame while the object is on screen. */
  showFlames(): void {
    const { flames } = this;
    const { container, x, y } = this.object;
    if (!this.time || !flames) return;
    if (!flames.parent) container?.addChild(flames);
    flames.x = x;
    flames.y = y;
    addSmokeUp(x, y);
  }
  hideFlames(): void {
    discard(this.flames);
    this.flames = null;
  }
}
