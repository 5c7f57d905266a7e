import { define } from '../../kernel/asc';

/**
 * The `m_userData` of joints between blocks that lie side by side. Only these joints hold a block in its place; joints
 * at corners don't.
 */
export class JointToKeep {
  static {
    define(this, 'com.brindlewick.box2dTiles::JointToKeep');
  }
}
/** Marks a joint that holds a block in its place: the `m_userData` of all joints between blocks side by side. */
export const KEEP = new JointToKeep();
