import type { int } from '../../kernel/asc';
import { ColorTransform, type MovieClip } from '../../playerglobal/flash';
import { battleChance } from '../battlefield/battleChance';
import { addSmokeUp } from '../battlefield/effects';
import { discard, make } from '../general/make';
import type { CrackableBlock } from './CrackableBlock';
import { tileOf } from './Tile';

/** Duration of a fire on a flammable block, in frames. After that, the fire keeps burning until the block breaks. */
const LONG = 30;
/** Duration of a fire on other blocks, in frames. */
const SHORT = 10;
/** Brightness of a burnt block. */
const DARKEST = 0.3;

/** Sets fire to the level objects that touch a block. */
export function lightObjects({ box2dBody }: CrackableBlock): void {
  for (let edge = box2dBody?.m_contactList; edge; edge = edge.next) {
    const tile = tileOf(edge.other);
    if (tile?.kind === 'object') tile.setOnFire();
  }
}

/** The fire on a block. It damages the block, and spreads to its neighbours. A fire that has gone out can be lit again. */
export class BlockFire {
  /** Number of frames until the fire goes out; 0: the block doesn't burn. */
  private time: int = 0;
  /** True if lava was the last thing that set fire to the block. Then the fire doesn't go out. */
  private isLasting = false;
  /** Brightness of the block, from 1 down to `DARKEST`. */
  brightness = 1;
  private flames: MovieClip | null = null;
  constructor(private readonly block: CrackableBlock) {}

  get isBurning(): boolean {
    return this.time > 0;
  }
  light(byLava: boolean): void {
    if (this.block.type.isFlammable) this.time = LONG;
    else if (!this.time) this.time = SHORT;
    this.isLasting = byLava;
  }
  /** Called once a frame. */
  update(): void {
    const { block } = this;
    if (!this.time) {
      this.hideFlames();
      return;
    }
    const burnsDown = block.type.isFlammable && !block.indestructible && this.time === 1;
    if (!this.isLasting && !burnsDown) this.time--;
    if (block.clip) this.showFlames(block.clip);
    const isOpen = block.cracks > (block.type.spreadsFire ? 0 : 1);
    if (isOpen && block.phase === 'free') this.spread();
    else if (block.cracks) block.free();
    block.soften();
    block.applyDamage(0.02);
    if (block.clip) this.smoke(block.clip);
  }
  /** Sets fire to blocks that are joined to this one. Blocks above catch fire more easily than blocks below. */
  private spread(): void {
    const { block, time } = this;
    for (let edge = block.box2dBody?.m_jointList; edge; edge = edge.next) {
      const other = tileOf(edge.other);
      if (other?.kind !== 'block') continue;
      const isAbove = other.y < block.y;
      if ((isAbove && time > 15) || ((isAbove || time >= 7) && battleChance.random() > 0.75)) other.setOnFire();
    }
  }
  private showFlames(clip: MovieClip): void {
    this.flames ??= make('FireAnim');
    if (!this.flames.parent) clip.addChild(this.flames);
    this.flames.rotation = -this.block.rotation;
  }
  hideFlames(): void {
    discard(this.flames);
    this.flames = null;
  }
  /** Darkens the block, and lets smoke rise from it. */
  private smoke(clip: MovieClip): void {
    if (this.brightness > DARKEST) {
      this.brightness = Math.max(DARKEST, this.brightness - 0.01);
      const { brightness: b } = this;
      clip.getChildAt(0)!.transform.colorTransform = new ColorTransform(b, b, b);
    }
    addSmokeUp(clip.x, clip.y - 15);
    this.block.bringToFront();
  }
}
