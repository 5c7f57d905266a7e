import { define } from '../../kernel/asc';

/** Marks the joints between blocks that lie side by side. Only these hold a block; joints at corners don't. */
export class JointToKeep {
  static {
    define(this, 'com.brindlewick.box2dTiles::JointToKeep');
  }
}
/** The only instance, which all these joints share. */
export const KEEP = new JointToKeep();
