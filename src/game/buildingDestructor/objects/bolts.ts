// The lightning bolts with which enemies paralyse units.
import type { int } from '../../../kernel/asc';
import { chance } from '../../general/chance';
import { battleChance } from '../battleChance';
import { Battle } from '../battleState';
import type { FragileBlock } from '../FragileBlock';
import { drawBolt } from '../lightning';
import { placeOf } from './clips';

type Unit = (typeof Battle.levelUnits)[number];

/**
 * Continues an enemy's strike on a unit, which paralyses the unit for another frame. Called each frame until the strike
 * is over.
 */
export function zapUnit(enemy: FragileBlock): void {
  const { lightning, clip, container } = enemy;
  if (!clip) return;
  const muzzle = clip.unitstate.badgun?.shootPoint;
  const start = muzzle && container ? placeOf(muzzle, container) : null;
  const startY = start?.y ?? clip.y - (enemy.type.sweeps ? TOP : 20 * chance.random());
  enemy.__show(lightning.update(start?.x ?? clip.x, startY) ? 'zapping' : 'normal');
}

// the boss whose bolt sweeps through the air until it comes near a unit

/** State of the boss's bolt: the position of its free end, and the point that this end moves to. In pixels. */
export interface Sweep {
  x: number;
  y: number;
  toX: number;
  toY: number;
  /** Number of frames until the bolt appears again. */
  pause: int;
  /** The bolt disappears for `LONG_REST` frames after this many more sweeps. */
  cycles: int;
}
/** The bolt starts this many pixels above the boss. */
const TOP = 150;
/** After this many sweeps, the bolt disappears for `LONG_REST` frames. */
const CYCLES = 24;
// pauses without a bolt, in frames
const LONG_REST = 75;
const REST_AFTER_HIT = 40;
const FIRST_REST = 10;
/** The bolt strikes units within this distance of its free end, in pixels along each axis. */
const REACH = 100;
/** Within this distance of its goal, the bolt's free end turns to the next one. In pixels along each axis. */
const ARRIVED = 50;

export function beginSweep(enemy: FragileBlock): void {
  enemy.__sweep = { x: 0, y: 0, toX: 0, toY: 0, pause: FIRST_REST, cycles: CYCLES };
}
/**
 * Sweeps the boss's bolt through the air, and strikes a unit that comes near its free end. Called each frame, except
 * while the boss is dead, stunned, paralysed or already striking a unit.
 */
export function sweep(enemy: FragileBlock): void {
  const { clip, __sweep: state } = enemy;
  if (!clip || !state) return;
  enemy.__burn();
  enemy.__showHealth(clip);
  if (state.pause > 0) rest(enemy, state);
  else if (swing(enemy, state)) strikeNearest(enemy, state);
  enemy.__follow();
  enemy.__cull();
  enemy.unHilight();
}
/** Hides the bolt during a pause. At the end of the pause, chooses the point that its free end moves to first. */
function rest({ initialClipX: x, initialClipY, lightning }: FragileBlock, state: Sweep): void {
  const top = initialClipY - TOP;
  lightning.hide();
  if (--state.pause > 0) return;
  state.x = x;
  state.y = top;
  state.toX = x + 600 * battleChance.random() - 300;
  state.toY = top + 400 * battleChance.random() - 200;
}
/** Moves the free end of the bolt. Returns false if a pause of `LONG_REST` frames begins instead. */
function swing(enemy: FragileBlock, state: Sweep): boolean {
  const { initialClipX: x } = enemy;
  const top = enemy.initialClipY - TOP;
  state.x += (state.toX - state.x) / 3;
  state.y += (state.toY - state.y) / 3;
  if (Math.abs(state.toX - state.x) < ARRIVED && Math.abs(state.toY - state.y) < ARRIVED) {
    const isLeft = state.toX < x;
    if (Math.abs(state.toX - x) > 30 && Math.abs(state.toY - top) > 30) {
      state.toX = x + (isLeft ? -10 : 10);
      state.toY = top + 20 * battleChance.random() - 10;
    } else if (--state.cycles <= 0) {
      state.pause = LONG_REST;
      state.cycles = CYCLES;
      enemy.lightning.hide();
      return false;
    } else {
      state.toX = x + (isLeft ? 300 : -300) * battleChance.random();
      state.toY = top + 400 * battleChance.random() - 200;
    }
  }
  const bolt = enemy.lightning.show(5, true);
  drawBolt(bolt, x, top, state.x + chance.below(30) - 15, state.y + chance.below(30) - 15);
  return true;
}
function strikeNearest(enemy: FragileBlock, state: Sweep): void {
  let nearest = Number.POSITIVE_INFINITY;
  let found: Unit | null = null;
  for (const unit of Battle.levelUnits) {
    const { clip } = unit;
    if (!clip || unit.isHidden || !unit.__canBeAttacked) continue;
    const dx = Math.abs(clip.x - state.x);
    const dy = Math.abs(clip.y - state.y);
    if (dx > REACH || dy > REACH || dx + dy >= nearest) continue;
    nearest = dx + dy;
    found = unit;
  }
  if (!found) return;
  enemy.lightning.strike(found);
  state.pause = REST_AFTER_HIT;
}
