// The constants and options of `NativeWindow`, and the class of screens.
import { define } from '../../kernel/asc';
import { EventDispatcher } from '../events/EventDispatcher';
import { constants, surfaceClass } from '../native/utils/surface';
import type { NativeWindow } from './NativeWindow';
import { StageAlign } from './stageEnumerations';

export const NativeWindowDisplayState = constants('flash.display::NativeWindowDisplayState', {
  NORMAL: 'normal',
  MAXIMIZED: 'maximized',
  MINIMIZED: 'minimized',
});
export const NativeWindowRenderMode = constants('flash.display::NativeWindowRenderMode', {
  AUTO: 'auto',
  CPU: 'cpu',
  DIRECT: 'direct',
  GPU: 'gpu',
});
/**
 * Spreads the entries of `StageAlign`, so a change there changes this class too. `NONE` stands
 * after the spread and would therefore win over an entry of the same name.
 */
export const NativeWindowResize = constants('flash.display::NativeWindowResize', {
  ...StageAlign,
  NONE: '',
});
export const NativeWindowSystemChrome = constants('flash.display::NativeWindowSystemChrome', {
  NONE: 'none',
  STANDARD: 'standard',
  ALTERNATE: 'alternate',
});
export const NativeWindowType = constants('flash.display::NativeWindowType', {
  NORMAL: 'normal',
  LIGHTWEIGHT: 'lightweight',
  UTILITY: 'utility',
});

/**
 * These fields are plain and mutable, and nothing checks them here, so `systemChrome`, `type` and
 * `renderMode` accept any string or null. Of the three, only `systemChrome` starts with a
 * constant. Code that reads the options must expect null in the other two.
 */
export class NativeWindowInitOptions {
  systemChrome: string | null = NativeWindowSystemChrome.STANDARD;
  transparent = false;
  type: string | null = null;
  minimizable = true;
  maximizable = true;
  resizable = true;
  owner: NativeWindow | null = null;
  renderMode: string | null = null;
  /**
   * Runs once, while the class itself is being evaluated, so `define` has received it before an
   * importing module can create options.
   */
  static {
    define(this, 'flash.display::NativeWindowInitOptions');
  }
}
export const Screen = surfaceClass('flash.display::Screen', {
  base: EventDispatcher,
  final: true,
  absent: ['bounds', 'visibleBounds', 'colorDepth'],
  statics: { absent: ['screens', 'mainScreen'], failing: ['getScreensForRectangle'] },
});
