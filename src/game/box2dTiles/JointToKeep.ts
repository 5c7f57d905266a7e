import { define } from '../../kernel/asc';

/** Marks joints between neighbours side by side: they hold a block. Those to a corner don't. */
export class JointToKeep {
  static {
    define(this, 'com.brindlewick.box2dTiles::JointToKeep');
  }
}
/** The only instance: every such joint gets the same mark. */
export const KEEP = new JointToKeep();
