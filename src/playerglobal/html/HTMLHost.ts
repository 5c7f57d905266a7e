import { ArgumentError, ASError, as, define, definition, strict, type uint } from '../../kernel/asc';
import type { DisplayObject } from '../display/DisplayObject';
import type { NativeWindow } from '../display/NativeWindow';
import { NativeWindowInitOptions } from '../display/windowTypes';
import { Rectangle } from '../geom/Rectangle';
import { addUnbacked } from '../native/utils/surface';
import { copyDefined } from './copyDefined';
import type { HTMLLoader } from './HTMLLoader';
import { HTMLWindowCreateOptions } from './records';

/** Returns the native window that contains the object, or `null` if there is none. */
export const windowOf = (object: DisplayObject | null): NativeWindow | null =>
  (object?.stage && (Reflect.get(object.stage, 'nativeWindow') as NativeWindow | undefined)) ?? null;

/** Settings that a page passes on to the windows that it opens. */
const INHERITED = [
  'runtimeApplicationDomain',
  'paintsDefaultBackground',
  'userAgent',
  'manageCookies',
  'useCache',
  'cacheResponse',
  'idleTimeout',
  'authenticate',
];

/**
 * Handles requests of a page to change its window, for example the title or the size. By default, the methods change
 * the native window. Programs can override them.
 */
export class HTMLHost {
  static readonly kInvalidParamError: uint = 2004;
  declare static readonly samePageGroup: (a: HTMLLoader, b: HTMLLoader) => void;
  _htmlLoader: HTMLLoader | null = null;
  readonly _defaultBehaviors: boolean;
  /** A text in front of the titles of pages that don't belong to the application. */
  _titlePrefix: string | null = null;
  constructor(defaultBehaviors = true) {
    this._defaultBehaviors = Boolean(defaultBehaviors);
  }
  get htmlLoader(): HTMLLoader | null {
    return this._htmlLoader;
  }
  /** Assigns this host to a page. A host can only serve one page at a time; null releases it. */
  setHTMLControl(loader: HTMLLoader | null): void {
    if (loader && this._htmlLoader) ASError.throwError(ArgumentError, HTMLHost.kInvalidParamError);
    this._htmlLoader = loader;
  }
  get window(): NativeWindow | null {
    return windowOf(this._htmlLoader);
  }
  /** The window that contains the page, or null if this host must not change it. */
  get __target(): NativeWindow | null {
    const { window } = this;
    return this._defaultBehaviors && !window?.closed ? window : null;
  }
  get windowRect(): Rectangle | null {
    return this.__target?.bounds ?? null;
  }
  set windowRect(value: Rectangle | null) {
    const bounds = strict(value, Rectangle);
    const { __target: window } = this;
    if (window) window.bounds = bounds!;
  }
  windowFocus(): void {
    this.__target?.activate();
  }
  windowBlur(): void {
    this.__target?.orderToBack();
  }
  windowClose(): void {
    this.__target?.close();
  }
  updateLocation(locationURL: string): void {
    as(locationURL, String);
  }
  updateStatus(status: string): void {
    as(status, String);
  }
  updateTitle(title: string): void {
    const text = as(title, String);
    const { __target: window } = this;
    if (!window) return;
    const isOwn = /^app:/i.test(this._htmlLoader?.location ?? '');
    window.title = isOwn || !this._titlePrefix ? text : `${this._titlePrefix}${text}`;
  }
  createWindow(windowCreateOptions: HTMLWindowCreateOptions): HTMLLoader | null {
    const options = strict(windowCreateOptions, HTMLWindowCreateOptions)!;
    if (!this._defaultBehaviors) return null;
    const window = new NativeWindowInitOptions();
    window.resizable = options.resizable;
    const { x, y, width, height, scrollBarsVisible } = options;
    const { createRootWindow } = definition('flash.html::HTMLLoader') as typeof HTMLLoader;
    const opened = createRootWindow(true, window, scrollBarsVisible, new Rectangle(x, y, width, height));
    const own = this._htmlLoader;
    if (opened && own) {
      copyDefined(opened, own, INHERITED);
      HTMLHost.samePageGroup(own, opened);
    }
    const host = opened?.htmlHost;
    if (host) {
      if (this._titlePrefix) host._titlePrefix = this._titlePrefix;
      else if (this.window) host._titlePrefix = `${this.window.title}: `;
      host.updateTitle('');
    }
    return opened;
  }
  static {
    addUnbacked(HTMLHost, { failing: ['samePageGroup'] });
    define(this, 'flash.html::HTMLHost');
  }
}
