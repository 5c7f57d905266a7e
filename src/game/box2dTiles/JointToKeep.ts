import { define } from '../../kernel/asc';

/** Marks joints between neighbours side by side: they hold a block. Those to a corner don't. */
export class JointToKeep {
  static {
    define(this, 'com.brindlewick.box2dTiles::JointToKeep');
  }
}
/** One mark serves all. */
export const KEEP = new JointToKeep();
