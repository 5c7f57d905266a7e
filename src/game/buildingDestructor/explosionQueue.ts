// Lets barrels and other explosive objects blow up one after the other: one in each frame.
import { perBattle } from '../general/perBattle';
import type { FragileBlock } from './FragileBlock';

export const explosionQueue = perBattle(() => ({
  waiting: [] as FragileBlock[],
  /** The objects whose turn has come. They explode in their next update. */
  due: new Set<FragileBlock>(),
}));

/** Adds an object to the queue, unless it is there already. Returns true once it is the object's turn to explode. */
export function queueExplosion(object: FragileBlock): boolean {
  const { waiting, due } = explosionQueue;
  if (due.has(object)) return true;
  if (!waiting.includes(object)) waiting.push(object);
  return false;
}
/** Called once a frame. */
export function updateExplosionQueue(): void {
  const next = explosionQueue.waiting.shift();
  if (next) explosionQueue.due.add(next);
}
