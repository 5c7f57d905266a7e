/*
 * Keeps two counters in a poolable record; the pool is given `init` to zero both, so that counts
 * from an earlier use don't carry over.
 */
import { define, type int } from '../../../kernel/asc';
import { ObjectPool } from '../utils/ObjectPool';

/** Counts the children and drawings of a container. */
export class DisplayObjectStats {
  static readonly __pool = new ObjectPool(
    () => new DisplayObjectStats(),
    (stats) => stats.init(),
  );
  __children: int = 0;
  __drawCalls: int = 0;
  init(): void {
    this.__children = 0;
    this.__drawCalls = 0;
  }
  static {
    define(this, 'flash.__native.display::DisplayObjectStats', { plain: true });
  }
}
