// Burns blocks. Fire damages a block, and spreads to its neighbours and to objects that touch it.
import { ColorTransform, type MovieClip } from '../../playerglobal/flash';
import { battleChance } from '../buildingDestructor/battleChance';
import { addSmokeUp } from '../buildingDestructor/effects';
import { make } from '../symbols/make';
import { tileOf } from './basicTile';
import type { CrackableBlock } from './CrackableBlock';

/** Initial value of the countdown `burning` when a flammable block catches fire, in frames. */
export const FIRE = 30;
/** Brightness of a burnt block. */
const DARKEST = 0.3;

/** Sets fire to the objects that touch the block. */
export function lightObjects(block: CrackableBlock): void {
  for (let edge = block.box2dBody?.m_contactList; edge; edge = edge.next) {
    const tile = tileOf(edge.other);
    if (tile?.kind === 'object') tile.setOnFire();
  }
}
export function burn(block: CrackableBlock): void {
  if (block.type.isLava) {
    block.burning = FIRE;
    return;
  }
  const { clip, fireClip } = block;
  if (!block.burning || block.broken || block.destroyed || !clip) {
    fireClip?.parent?.removeChild(fireClip);
    block.fireClip = null;
    return;
  }
  if (!block.inLava && !(block.type.isFlammable && !block.indestructible && block.burning <= 1)) block.burning--;
  showFire(block, clip);
  if (block.cracks > 1) {
    if (block.isStatic) block.unstaticize();
    else spreadFire(block);
  } else if (block.cracks) block.unstaticize();
  if (block.type.isTough) block.indestructible = false;
  block.addCrack(0.02);
  darken(block);
  addSmokeUp(clip.x, clip.y - 15);
  clip.parent?.addChild(clip);
}
function showFire(block: CrackableBlock, clip: MovieClip): void {
  const fire = block.fireClip ?? make<MovieClip>('FireAnim');
  block.fireClip = fire;
  if (fire.parent !== clip) clip.addChild(fire);
  fire.rotation = -block.__rotation;
}
/** Sets fire to blocks that are joined to this one. Blocks above catch fire more easily than blocks below. */
function spreadFire(block: CrackableBlock): void {
  for (let edge = block.box2dBody?.m_jointList; edge; edge = edge.next) {
    const other = tileOf(edge.other);
    if (other?.kind !== 'block') continue;
    if (other.y < block.y ? block.burning > 15 || battleChance.random() > 0.75 : lightsBelow(block)) other.setOnFire();
  }
}
function lightsBelow(block: CrackableBlock): boolean {
  return block.burning >= 7 && battleChance.random() > 0.75;
}
function darken(block: CrackableBlock): void {
  if (block.colourRatio <= DARKEST) return;
  block.colourRatio = Math.max(DARKEST, block.colourRatio - 0.01);
  const bottom = block.clip?.numChildren ? block.clip.getChildAt(0) : null;
  const { colourRatio: r } = block;
  if (bottom) bottom.transform.colorTransform = new ColorTransform(r, r, r);
}
