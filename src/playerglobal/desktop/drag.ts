// Drag and drop between the application and the system. Web views don't support it.
import { define } from '../../kernel/asc';
import { constants, surfaceClass } from '../native/utils/surface';

export const NativeDragActions = constants('flash.desktop::NativeDragActions', {
  COPY: 'copy',
  MOVE: 'move',
  LINK: 'link',
  NONE: 'none',
});
/**
 * All three actions are allowed until a caller switches one off.
 */
export class NativeDragOptions {
  allowCopy = true;
  allowMove = true;
  allowLink = true;
  /**
   * The text has no blanks after its commas, and the desktop tests compare it literally.
   */
  toString(): string {
    const { allowCopy, allowMove, allowLink } = this;
    return `[NativeDragOptions allowCopy=${allowCopy},allowMove=${allowMove},allowLink=${allowLink}]`;
  }
  static {
    define(this, 'flash.desktop::NativeDragOptions');
  }
}
/**
 * `isSupported` is the only member with a real value. The state properties are registered as
 * absent, and the two methods that would take part in a drag as failing.
 */
export const NativeDragManager = surfaceClass('flash.desktop::NativeDragManager', {
  statics: {
    fixed: { isSupported: false },
    absent: ['dropAction', 'isDragging', 'dragInitiator'],
    failing: ['acceptDragDrop', 'doDrag'],
  },
});
