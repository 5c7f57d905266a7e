// Data that pages exchange with the program.
import { ASError, define, strict } from '../../kernel/asc';
import { BitmapData } from '../display/BitmapData';
import { addUnbacked, constants, surfaceClass } from '../native/utils/surface';
import { flag, readOnly, text } from '../native/utils/values';

export const HTMLPDFCapability = constants('flash.html::HTMLPDFCapability', {
  STATUS_OK: 0,
  ERROR_INSTALLED_READER_NOT_FOUND: 3201,
  ERROR_INSTALLED_READER_TOO_OLD: 3202,
  ERROR_PREFERRED_READER_TOO_OLD: 3203,
  ERROR_CANNOT_LOAD_READER: 3204,
});
export const HTMLSWFCapability = constants('flash.html::HTMLSWFCapability', {
  STATUS_OK: 0,
  ERROR_INSTALLED_PLAYER_NOT_FOUND: 3221,
  ERROR_INSTALLED_PLAYER_TOO_OLD: 3222,
});

/** The size, position and features of a window that a page opens. NaN: the default of the window. */
export class HTMLWindowCreateOptions {
  x = Number.NaN;
  y = Number.NaN;
  width = Number.NaN;
  height = Number.NaN;
  menuBarVisible = false;
  statusBarVisible = false;
  toolBarVisible = false;
  locationBarVisible = false;
  scrollBarsVisible = true;
  resizable = false;
  fullscreen = false;
  static {
    define(this, 'flash.html::HTMLWindowCreateOptions');
  }
}
export const HTMLHistoryItem = surfaceClass('flash.html::HTMLHistoryItem', {
  parameters: [
    { url: readOnly(text(null)) },
    { originalUrl: readOnly(text(null)) },
    { isPost: readOnly(flag()) },
    { title: readOnly(text(null)) },
  ],
});
export type HTMLHistoryItem = InstanceType<typeof HTMLHistoryItem>;

/**
 * Would be a bitmap that scripts of a page can use. The constructor throws an error, because there is no browser
 * engine.
 */
export class HTMLBitmap {
  declare readonly nativeInit: (bitmap: BitmapData | null) => void;
  constructor(bitmap: BitmapData) {
    this.nativeInit(strict(bitmap, BitmapData));
  }
  static {
    addUnbacked(HTMLBitmap.prototype, { failing: ['nativeInit'] });
    define(this, 'flash.html::HTMLBitmap');
  }
}
export class ControlInitializationError extends ASError {
  constructor() {
    super('HTMLLoader failed to initialize');
  }
  static {
    define(this, 'flash.html::ControlInitializationError');
  }
}
