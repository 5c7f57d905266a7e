/*
 * Keeps one choice of cursor for the whole page and writes it to the CSS style of the document's
 * body. Setters, `hide` and `show` only store static state and then call `__applyCursorStyle`,
 * which derives the style anew from all of it. A picture must be registered before its name can be
 * chosen. Registering or removing one doesn't touch the page; the change appears with the next
 * call that applies the style.
 */
import { as, define, strict } from '../../kernel/asc';
import { PNGEncoderOptions } from '../display/encoderOptions';
import { ErrorManager } from '../native/errors/ErrorManager';
import { hooks } from '../native/hooks';
import { current } from '../native/now';
import { Capabilities } from '../system/Capabilities';
import { Base64 } from '../utils/Base64';
import { MouseCursor } from './MouseCursor';
import { MouseCursorData } from './MouseCursorData';

/**
 * Controls the cursor of the page. Over buttons and text, the stage selects `systemCursor`, which is used instead of
 * `cursor`.
 */
export class Mouse {
  static sCursor: string = MouseCursor.AUTO;
  static sSystemCursor: string | null = null;
  static sCursorShowed = true;
  /**
   * Both maps have the same keys: the first keeps the registered data, the second the finished CSS
   * value.
   */
  static readonly sCursorData = new Map<string, MouseCursorData>();
  static readonly sCursorDataStyle = new Map<string, string>();

  static get supportsCursor(): boolean {
    return true;
  }
  static get supportsNativeCursor(): boolean {
    return Mouse.supportsCursor;
  }
  static get cursor(): string {
    return Mouse.sCursor;
  }
  static set cursor(value: string) {
    const name = as(value, String);
    // The error is thrown before anything is stored, so a wrong name leaves the former cursor in
    // place.
    if (name === null || !(MouseCursor.isValid(name) || Mouse.sCursorData.has(name)))
      ErrorManager.argumentError('Parameter cursor must be one of the accepted values.', 2008);
    Mouse.sCursor = name;
    Mouse.__applyCursorStyle();
  }
  /** The cursor for the object under the pointer, which the stage selects. */
  static get systemCursor(): string | null {
    return Mouse.sSystemCursor;
  }
  /**
   * Names aren't checked here; `__getStyle` turns unknown ones into "auto". Null gives way to
   * `cursor` again.
   */
  static set systemCursor(value: string | null) {
    Mouse.sSystemCursor = value;
    Mouse.__applyCursorStyle();
  }
  static hide(): void {
    Mouse.sCursorShowed = false;
    Mouse.__applyCursorStyle();
  }
  static show(): void {
    Mouse.sCursorShowed = true;
    Mouse.__applyCursorStyle();
  }
  static registerCursor(name: string, cursor: MouseCursorData): void {
    const key = as(name, String)!;
    const data = strict(cursor, MouseCursorData);
    const picture = data?.data[0];
    if (!data || !picture) ErrorManager.argumentError('One of the parameters is invalid.', 2004);
    // The picture is encoded at this moment, so later changes to the data show only after
    // registering it again.
    data.base64 = Base64.encode(picture.encode(null, new PNGEncoderOptions())!);
    Mouse.sCursorData.set(key, data);
    // A hot spot at 8, 4 adds " 8 4" after the address. CSS demands a keyword at the end of such a
    // list, hence "auto".
    const place = data.hotSpot ? ` ${data.hotSpot.x} ${data.hotSpot.y}` : '';
    Mouse.sCursorDataStyle.set(key, `url(data:image/png;base64,${data.base64})${place},auto`);
  }
  static unregisterCursor(name: string): void {
    const key = as(name, String)!;
    Mouse.sCursorData.delete(key);
    Mouse.sCursorDataStyle.delete(key);
  }

  /** Changes the page's cursor. `hide` only has an effect while the pointer is over the stage. */
  static __applyCursorStyle(): void {
    // Compares with false so that a missing stage, which gives undefined, leaves the cursor
    // hidden.
    const isShown = Mouse.sCursorShowed || current.stage?.__input.__pointer.__isActive === false;
    const cursor = isShown ? Mouse.__getStyle(Mouse.sSystemCursor ?? Mouse.sCursor) : 'none';
    const { style } = document.body;
    if (style.cursor !== cursor) style.cursor = cursor;
  }
  static __getStyle(name: string): string {
    if (hooks.menus?.isOpened()) return MouseCursor.AUTO;
    // A registered picture wins over a built-in cursor of the same name. Where pictures are
    // skipped, or one has been unregistered while in use, its name is no built-in one and ends as
    // "auto".
    const own = Capabilities.CONSTS.chakra ? undefined : Mouse.sCursorDataStyle.get(name);
    return own ?? (MouseCursor.isValid(name) ? MouseCursor.toCSS(name) : MouseCursor.AUTO);
  }
  static {
    define(this, 'flash.ui::Mouse', { final: true, plain: true });
  }
}
