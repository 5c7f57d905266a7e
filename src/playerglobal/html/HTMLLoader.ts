/*
 * Implements a page display object that keeps loading rules, event timing, size and host window
 * handling in script, and leaves document work to engine methods that fail when called. Loads pass
 * through one gate, m_canLoad, which is shut while a load starts and while certain events run. The
 * engine is meant to call back into the handler methods, which dispatch events at once or start a
 * short timer for them. Size and scroll changes invalidate the painter, while window requests from
 * the page go to the current host, if there is one. The static block at the end puts the engine
 * members and the refusing child methods on the class.
 */
import {
  ArgumentError,
  ASError,
  ASRangeError,
  as,
  define,
  int,
  strict,
  toNumber,
  trace,
  type uint,
} from '../../kernel/asc';
import type { JSClipboard } from '../desktop/JSClipboard';
import { DisplayObject } from '../display/DisplayObject';
import { NativeWindow } from '../display/NativeWindow';
import { Sprite } from '../display/Sprite';
import type { Stage } from '../display/Stage';
import { StageAlign, StageScaleMode } from '../display/stageEnumerations';
import { NativeWindowInitOptions } from '../display/windowTypes';
import { IllegalOperationError } from '../errors/errors';
import { HTMLUncaughtScriptExceptionEvent, LocationChangeEvent } from '../events/applicationEvents';
import { Event } from '../events/Event';
import { ErrorEvent } from '../events/statusEvents';
import { Point } from '../geom/Point';
import { Rectangle } from '../geom/Rectangle';
import { addUnbacked } from '../native/utils/surface';
import { navigateToURL } from '../net/navigate';
import { URLRequest } from '../net/URLRequest';
import { URLRequestHeader } from '../net/URLRequestHeader';
import type { ApplicationDomain } from '../system/ApplicationDomain';
import type { Timer } from '../utils/Timer';
import { dragImageForLink } from './dragImageForLink';
import { HTMLHost } from './HTMLHost';
import { later } from './later';
import type { Package } from './Package';
import { LEFT, MIDDLE, PageInput, RIGHT } from './PageInput';
import { PagePainter, transformRect } from './PagePainter';
import { PagePopup } from './PagePopup';
import { HTMLSWFCapability, type HTMLWindowCreateOptions } from './records';

/** Properties that the browser engine would implement. */
interface EngineState {
  readonly location: string | null;
  userAgent: string | null;
  runtimeApplicationDomain: ApplicationDomain | null;
  manageCookies: boolean;
  useCache: boolean;
  cacheResponse: boolean;
  authenticate: boolean;
  placeLoadStringContentInApplicationSandbox: boolean;
  paintsDefaultBackground: boolean;
  textEncodingOverride: string | null;
  textEncodingFallback: string | null;
  readonly hasFocusableContent: boolean;
  readonly historyLength: uint;
  historyPosition: uint;
  pageGroupName: string | null;
  language: string | null;
  m_Width: uint;
  m_Height: uint;
  m_scrollX: int;
  m_scrollY: int;
  readonly m_contentWidth: uint;
  readonly m_contentHeight: uint;
  readonly m_jsGlobalObj: Record<string, unknown>;
  readonly m_nativeWindow: NativeWindow | null;
  readonly pageApplicationDomain: ApplicationDomain | null;
  readonly isAIR27orGreater: boolean;
}
/**
 * An interface leaves nothing behind at run time, so the names are repeated here for the
 * registration in the static block. A property added to EngineState has to be added here too. The
 * list also has m_BitmapData and m_htmlContextMenuItems, which the interface doesn't declare.
 */
const STATE = [
  'location',
  'userAgent',
  'runtimeApplicationDomain',
  'manageCookies',
  'useCache',
  'cacheResponse',
  'authenticate',
  'placeLoadStringContentInApplicationSandbox',
  'paintsDefaultBackground',
  'textEncodingOverride',
  'textEncodingFallback',
  'hasFocusableContent',
  'historyLength',
  'historyPosition',
  'pageGroupName',
  'language',
  'm_Width',
  'm_Height',
  'm_scrollX',
  'm_scrollY',
  'm_contentWidth',
  'm_contentHeight',
  'm_BitmapData',
  'm_jsGlobalObj',
  'm_htmlContextMenuItems',
  'm_nativeWindow',
  'pageApplicationDomain',
  'isAIR27orGreater',
] as const;
/** Methods that need a browser engine. There is none, so using them throws an error. */
const OPERATIONS = [
  'initHTMLEngine',
  'loadHTMLString_impl',
  'nativeLoadHTMLFromURLRequest',
  'reload',
  'cancelLoad',
  'historyGo',
  'getHistoryAt',
  '_SetIdleTimeout',
  'showExceptionDialog',
  'validateDimensions',
  'nativeLayout',
  'nativePaint',
  'nativeSetIsRootContentHtml',
  'constructPopupWindow',
  'nativeWindowGlobalToScreen',
  'nativeOnMouseDown',
  'nativeOnMouseUp',
  'nativeOnMouseMove',
  'nativeOnMouseWheel',
  'nativeOnContextMenu',
  'nativeOnContextMenuItemSelect',
  'nativeOnKeyDown',
  'nativeOnKeyUp',
  'nativeOnKeyFocusChange',
  'nativeFocusIn',
  'nativeFocusOut',
  'onWindowActivate',
  'onWindowDeactivate',
  'onTextInput',
  'nativeOnCopy',
  'nativeOnCut',
  'nativeOnPaste',
  'nativeOnSelectAll',
  'nativeOnNativeDragEnter',
  'nativeOnNativeDragOver',
  'nativeOnNativeDragDrop',
  'nativeOnNativeDragExit',
  'nativeOnNativeDragStart',
  'nativeOnNativeDragUpdate',
  'nativeOnNativeDragComplete',
] as const;
/**
 * Derived from OPERATIONS, so a name added to that list is both typed and registered. The results
 * are unknown, so a caller that needs a value must cast or test it.
 */
type Engine = Readonly<Record<(typeof OPERATIONS)[number], (...values: unknown[]) => unknown>>;

const child = (value: unknown) => strict(value, DisplayObject);
const point = (value: unknown) => strict(value, Point);
const text = (value: unknown) => as(value, String);
/**
 * Methods that always throw an error, because a page has no accessible children. The values are converters for their
 * arguments.
 */
const REFUSED: Record<string, readonly ((value: unknown) => unknown)[]> = {
  addChild: [child],
  addChildAt: [child, int],
  removeChild: [child],
  removeChildAt: [int],
  getChildAt: [int],
  getChildByName: [text],
  getChildIndex: [child],
  setChildIndex: [child, int],
  swapChildren: [child, child],
  swapChildrenAt: [int, int],
  getObjectsUnderPoint: [point],
  areInaccessibleObjectsUnderPoint: [point],
};
/**
 * The order within each tuple matters: __setSize unpacks it as size, scroll position and content
 * length.
 */
const SIDES = {
  width: ['m_Width', 'm_scrollX', 'm_contentWidth'],
  height: ['m_Height', 'm_scrollY', 'm_contentHeight'],
} as const;

/**
 * Merging gives the class these members as types only. Real field declarations in the class could
 * create own properties that hide what the static block puts on the prototype.
 */
export interface HTMLLoader extends EngineState, Engine {}
/**
 * A web page as a display object. This class handles loading, events, size and windows. The rest needs a browser engine
 * that the runtime can control. Web views offer none, so the constructor throws an error.
 */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the interface declares members that are added to the prototype
export class HTMLLoader extends Sprite {
  static readonly isSupported = false;
  static readonly swfCapability: int = HTMLSWFCapability.STATUS_OK;
  /**
   * Has a type but no value here. The static block registers it among the failing members.
   */
  declare static readonly createClipboard: (...values: unknown[]) => JSClipboard;
  static readonly kNullPointerError: uint = 2007;
  static readonly LeftButton: uint = LEFT;
  static readonly MiddleButton: uint = MIDDLE;
  static readonly RightButton: uint = RIGHT;
  /**
   * Incremented before use, so the first loader gets the group name pg1 and the second pg2.
   */
  static pageGroupSeq: uint = 0;
  static readonly transformRect = transformRect;
  static readonly dragImageForLink = dragImageForLink;

  /** Contains the page's bitmap and receives its input events. */
  declare m_eventSprite: Sprite;
  /**
   * False from the start of a load until handleOnLoadEvents. It turns true before the COMPLETE
   * event, which waits for a timer.
   */
  declare m_Loaded: boolean;
  /** False while a page is being loaded, and during events in which loading isn't allowed. */
  declare m_canLoad: boolean;
  /**
   * Set by close and not reset by this class. It silences handleOnDocumentCreated for documents
   * created afterwards.
   */
  declare m_closing: boolean;
  declare m_LocationChangeTimer: Timer;
  declare m_completeTimer: Timer;
  declare m_PDFErrorTimer: Timer;
  declare m_htmlBoundsChangeTimer: Timer;
  /**
   * The code that the pending PDF error event will carry. The timer's callback reads it when it
   * fires, so it must not change while that timer runs.
   */
  declare m_PDFErrorNum: int;
  /**
   * While this is null, window requests of the page are dropped and createNewWindow returns null,
   * unless links go to the system's browser.
   */
  declare m_htmlHost: HTMLHost | null;
  /** The root of the packages that scripts of the application's own pages can access as `runtime`. */
  declare readonly m_rootPackage: Package | null;
  declare m_wkMethods: object;
  declare m_shouldNavigateInSystemBrowser: boolean;
  declare __painter: PagePainter;
  declare __input: PageInput;
  declare __popup: PagePopup;

  constructor() {
    super();
    this.m_eventSprite = new Sprite();
    this.__painter = new PagePainter(this);
    // The public addChildAt throws error 2037 on this class, so the internal variant is needed to
    // attach the sprite.
    this.__addChildAt(this.m_eventSprite, 0, 'game');
    this.m_eventSprite.addChild(this.__painter.m_bitmap);
    // This is one of the OPERATIONS, so construction stops here with an error. The statements
    // below depend on an engine that has accepted the sprite, and the sprite must already hold the
    // bitmap at this point.
    this.initHTMLEngine(this.m_eventSprite);
    this.m_Width = 0;
    this.m_Height = 0;
    this.pageGroupName = `pg${++HTMLLoader.pageGroupSeq}`;
    this.__popup = new PagePopup(this);
    this.__input = new PageInput(this);
    this.focusRect = this.m_eventSprite.focusRect = new Rectangle();
    this.m_eventSprite.doubleClickEnabled = true;
    this.tabEnabled = true;
    this.paintsDefaultBackground = true;
    // The timers separate an engine callback from the listeners it leads to: the callback only
    // starts the timer, and the event is dispatched after the callback has returned.
    this.m_LocationChangeTimer = later(() => this.__dispatchLocationChange());
    this.m_PDFErrorTimer = later(() =>
      this.dispatchEvent(new ErrorEvent(ErrorEvent.ERROR, false, false, 'PDFError', this.m_PDFErrorNum)),
    );
    this.m_htmlBoundsChangeTimer = later(() => this.dispatchEvent(new Event(Event.HTML_BOUNDS_CHANGE)));
    this.m_completeTimer = later(() => this.dispatchEvent(new Event(Event.COMPLETE)));
    // The default is false, so a load attempted before this point fails with "Illegal load
    // operation".
    this.m_canLoad = true;
    // A loader that is already a direct child of the stage takes over the window straight away.
    // The handler is called directly because the loader is on the stage already, and the window's
    // CLOSE listener is still needed.
    if (this.parent && this.parent === (this.stage as Stage | null)) {
      this.initBareHTMLWindow(true);
      this.onAddedToStage();
    }
    this.m_wkMethods = {
      doDrag: this.__input.doDrag,
      dragImageForLink,
      createClipboard: (isWritable: boolean, isForDragging: boolean, clipboard: unknown = null) =>
        this.__createClipboard(isWritable, isForDragging, clipboard, null),
    };
  }

  /**
   * Looks the function up on the object's own constructor, so a subclass that defines its own
   * static createClipboard has that one used.
   */
  get __createClipboard(): typeof HTMLLoader.createClipboard {
    return (this.constructor as typeof HTMLLoader).createClipboard;
  }

  // loading

  loadString(htmlContent: string): void {
    const content = as(htmlContent, String);
    // The null check runs inside the gate. A call at a forbidden moment therefore reports the
    // illegal load, even if the content is null too. A null that gets past the gate still leaves
    // m_Loaded false.
    this.__load(() => {
      if (content === null) ASError.throwError(ArgumentError, HTMLLoader.kNullPointerError, 'htmlContent');
      this.loadHTMLString_impl(content);
    });
  }
  load(request: URLRequest): void {
    const given = strict(request, URLRequest);
    this.__load(() => this.nativeLoadHTMLFromURLRequest(given));
  }
  /**
   * The gate is checked before any state changes, so a refused load leaves m_Loaded as it was.
   * Both loadString and load must come through here.
   */
  __load(start: () => void): void {
    if (!this.m_canLoad) throw new ASError('Illegal load operation');
    this.__withoutLoads(() => {
      this.m_Loaded = false;
      start();
    });
  }
  __withoutLoads(work: () => void): void {
    this.m_canLoad = false;
    try {
      work();
    } finally {
      this.m_canLoad = true;
    }
  }
  /** Closes the page permanently: it can't load any more documents. */
  close(): void {
    // Must precede the load, so that the document which the load creates doesn't announce itself
    // with HTML_DOM_INITIALIZE.
    this.m_closing = true;
    try {
      this.loadString('');
    } catch {} // fails if the page can't load anything at the moment
  }
  get loaded(): boolean {
    return this.m_Loaded;
  }
  get window(): Record<string, unknown> {
    return this.m_jsGlobalObj;
  }
  get navigateInSystemBrowser(): boolean {
    return this.m_shouldNavigateInSystemBrowser;
  }
  set navigateInSystemBrowser(value: boolean) {
    this.m_shouldNavigateInSystemBrowser = Boolean(value);
  }
  set idleTimeout(value: number) {
    const time = toNumber(value);
    if (time < 0) ASError.throwError(ASRangeError, 2006);
    this._SetIdleTimeout(time);
  }
  historyBack(): void {
    this.historyGo(-1);
  }
  historyForward(): void {
    this.historyGo(1);
  }

  // methods that the browser engine calls

  handleOnDocumentCreated(): void {
    if (this.m_closing) return;
    this.__withoutLoads(() => {
      this.dispatchEvent(new Event(Event.HTML_DOM_INITIALIZE));
      if (/^app:\//i.test(this.location ?? '')) this.window.runtime = this.m_rootPackage;
    });
  }
  handleOnLoadEvents(): void {
    this.m_Loaded = true;
    this.m_completeTimer.start();
  }
  onLocationChange(): void {
    this.m_LocationChangeTimer.start();
  }
  /**
   * The address is read when the timer fires, not when the change was reported. Several changes
   * before that give one event with the latest address. The host is told after the listeners have
   * run.
   */
  __dispatchLocationChange(): void {
    const { location, isAIR27orGreater } = this;
    const type = Event.LOCATION_CHANGE;
    this.dispatchEvent(isAIR27orGreater ? new LocationChangeEvent(type, false, false, location) : new Event(type));
    this.m_htmlHost?.updateLocation(location!);
  }
  /** Reports an error of a PDF file by an event, 1 ms later. Further errors before the event are ignored. */
  onPDFError(code: int): void {
    // The first code wins: if 5 and then 7 arrive before the timer fires, the event carries 5.
    if (!this.m_PDFErrorTimer.running) this.m_PDFErrorNum = toNumber(code) | 0;
    this.m_PDFErrorTimer.start();
  }
  uncaughtJSException(exception: unknown): void {
    const event = new HTMLUncaughtScriptExceptionEvent(exception);
    this.dispatchEvent(event);
    // A listener that cancels the event takes over the reporting, so nothing is traced.
    if (event.isDefaultPrevented()) return;
    // Scripts can throw any value, including null. Object(null) gives an empty object, so the
    // destructuring yields undefined fields instead of failing.
    const { stackTrace, sourceURL, line } = Object(exception) as Record<string, unknown>;
    const frames = (stackTrace ?? []) as { functionName: string; sourceURL: string; line: int }[];
    const lines = frames.map((frame) => `${frame.functionName} at ${frame.sourceURL} : ${frame.line}`);
    if (!stackTrace && sourceURL !== undefined && line !== undefined) lines.push(`${sourceURL} : ${line}`);
    trace(`${exception}\n${lines.join('\n')}`);
  }
  dispatchContentScrolledEvent(): void {
    this.__withoutLoads(() => {
      this.__popup.closePopupWindowIfNeeded();
      this.dispatchEvent(new Event(Event.SCROLL));
    });
  }
  dispatchContentBoundsChangedEvent(): void {
    this.m_htmlBoundsChangeTimer.start();
  }
  onCreatePopupWindow(fontSize: number): unknown {
    return this.__popup.open(toNumber(fontSize));
  }
  canShowPlugins(): boolean {
    return this.__painter.canShowPlugins();
  }

  // size and scrolling

  get contentWidth(): number {
    return this.m_contentWidth;
  }
  get contentHeight(): number {
    return this.m_contentHeight;
  }
  /**
   * Reports the size set for the page, not the extent of the sprite inside. A freshly painted or
   * empty page doesn't change it.
   */
  override get width(): number {
    return this.m_Width;
  }
  override set width(value: number) {
    this.__setSize('width', toNumber(value));
  }
  override get height(): number {
    return this.m_Height;
  }
  override set height(value: number) {
    this.__setSize('height', toNumber(value));
  }
  __setSize(side: keyof typeof SIDES, value: number): void {
    // Negative values become 0 and fractions are cut off, so -5 gives 0 and 100.7 gives 100. NaN
    // also becomes 0.
    const length = value < 0 ? 0 : value >>> 0;
    const width = side === 'width' ? length : this.m_Width;
    const height = side === 'height' ? length : this.m_Height;
    // Both sides are checked together, the new one with the current other one, before anything is
    // stored. A rejected size therefore leaves the page unchanged.
    if (!this.validateDimensions(width, height))
      throw new ArgumentError(`Invalid HTMLLoader dimensions. width = ${width}, height = ${height}`);
    const [size, scroll, content] = SIDES[side];
    if (length === this[size]) return;
    this[size] = length;
    // If the content is longer than the view, this moves the view back to the content's end. With
    // a scroll position of 300, a new width of 500 and a content width of 700, the overflow is 100
    // and the position becomes 200.
    const overflow = (this[scroll] + value - this[content]) | 0;
    if (overflow > 0) this[scroll] -= overflow;
    this.__painter.invalidate();
  }
  get scrollH(): number {
    return this.m_scrollX;
  }
  set scrollH(value: number) {
    this.__scrollTo('m_scrollX', toNumber(value) | 0);
  }
  get scrollV(): number {
    return this.m_scrollY;
  }
  set scrollV(value: number) {
    this.__scrollTo('m_scrollY', toNumber(value) | 0);
  }
  /**
   * Setting the current position again does nothing, so an open popup stays open. A real change
   * closes the popup first, because the content it belongs to moves.
   */
  __scrollTo(side: 'm_scrollX' | 'm_scrollY', value: int): void {
    if (value === this[side]) return;
    this.__popup.closePopupWindowIfNeeded();
    this[side] = value;
    this.__painter.invalidate();
  }

  // hides the display objects that show the page, so that programs see no children

  override get numChildren(): int {
    return 0;
  }
  override contains(_child: DisplayObject): boolean {
    return false;
  }

  // requests of the page to change its window or to open others, which `htmlHost` carries out

  get htmlHost(): HTMLHost | null {
    return this.m_htmlHost;
  }
  set htmlHost(value: HTMLHost | null) {
    // Converted before the old host is touched: if the conversion throws, the current host stays
    // attached. The old host is then released before the new one is given this page, so the two
    // are never attached by this setter at once.
    const host = strict(value, HTMLHost);
    this.m_htmlHost?.setHTMLControl(null);
    this.m_htmlHost = host;
    host?.setHTMLControl(this);
  }
  /**
   * The result goes into the caller's rectangle. Without a host, that rectangle keeps its
   * contents.
   */
  onGetWindowRect(rectangle: Rectangle): void {
    const bounds = this.m_htmlHost?.windowRect;
    if (bounds) rectangle.copyFrom(bounds);
  }
  onSetWindowRect(rectangle: Rectangle): void {
    if (this.m_htmlHost) this.m_htmlHost.windowRect = rectangle;
  }
  onSetTitle(title: string): void {
    this.m_htmlHost?.updateTitle(title);
  }
  onSetStatus(status: string): void {
    this.m_htmlHost?.updateStatus(status);
  }
  onCloseWindow(): void {
    this.m_htmlHost?.windowClose();
  }
  onFocus(): void {
    this.m_htmlHost?.windowFocus();
  }
  onUnfocus(): void {
    this.m_htmlHost?.windowBlur();
  }
  /**
   * Called when a page opens a window. If `navigateInSystemBrowser` is set, returns a page object that opens its
   * address in the system's browser instead.
   */
  createNewWindow(options: HTMLWindowCreateOptions): HTMLLoader | null {
    if (!this.m_shouldNavigateInSystemBrowser) return this.m_htmlHost?.createWindow(options) ?? null;
    const loader = new HTMLLoader();
    // The new page gets the same setting, so windows that it opens in turn are treated in the same
    // way.
    loader.navigateInSystemBrowser = true;
    return loader;
  }
  navigateToStringURL(url: string): void {
    navigateToURL(new URLRequest(url));
  }
  createURLRequest(url: string, method: string, userAgent: string | null): URLRequest {
    const request = new URLRequest(url);
    request.method = method;
    // A null user agent leaves the request's own value alone instead of overwriting it with null.
    return userAgent === null ? request : Object.assign(request, { userAgent: as(userAgent, String) });
  }
  addHeaderToURLRequest(request: URLRequest, name: string, value: string): void {
    request.requestHeaders ??= [];
    request.requestHeaders.push(new URLRequestHeader(name, value));
  }

  static createRootWindow(
    visible = true,
    windowInitOptions: NativeWindowInitOptions | null = null,
    scrollBarsVisible = true,
    bounds: Rectangle | null = null,
  ): HTMLLoader {
    const wanted = strict(bounds, Rectangle);
    const window = new NativeWindow(
      strict(windowInitOptions, NativeWindowInitOptions) ?? new NativeWindowInitOptions(),
    );
    const loader = new HTMLLoader();
    // Must come before initBareHTMLWindow, which reads the loader's stage.
    window.stage?.addChild(loader);
    if (wanted) {
      const own = window.bounds.clone();
      // A side given as NaN keeps the window's own value. Bounds of (NaN, NaN, 800, 600) resize
      // the window to 800 by 600 without moving it.
      for (const side of ['x', 'y', 'width', 'height'] as const)
        if (!Number.isNaN(wanted[side])) own[side] = wanted[side];
      window.bounds = own;
    }
    loader.initBareHTMLWindow(Boolean(scrollBarsVisible));
    // Activation comes last, when the bounds are set and the ACTIVATE listener that gives the page
    // its focus is in place.
    if (visible) window.activate();
    return loader;
  }
  /**
   * Makes this page fill its native window. If `isRootContent` is true, the page also gets the focus at once, and the
   * browser engine treats it as the window's root content.
   */
  initBareHTMLWindow(isRootContent: boolean): void {
    if (isRootContent) {
      this.nativeSetIsRootContentHtml(true);
      this.__input.getFocusIfNeeded();
    }
    const { m_nativeWindow: window } = this;
    const stage = this.stage!;
    // Only a transparent window turns the background off. Without a native window the test yields
    // true, so the background is painted.
    this.paintsDefaultBackground = !window?.transparent;
    // Without scaling, stageWidth and stageHeight follow the window's size, and the stage sends
    // RESIZE events. Other scale modes would stretch the page instead.
    stage.scaleMode = StageScaleMode.NO_SCALE;
    stage.align = StageAlign.TOP_LEFT;
    stage.addEventListener(Event.RESIZE, this.onResizeRootContent);
    window?.addEventListener(Event.ACTIVATE, this.__input.getFocusIfNeeded);
    this.htmlHost = new HTMLHost();
    // The listener only hears later changes, so the first size has to be applied by hand.
    this.onResizeRootContent();
  }
  onResizeRootContent(_event: Event | null = null): void {
    const { stageWidth, stageHeight } = this.stage!;
    // Keeps at least one pixel on each side when the stage has collapsed: a stage of 800 by 0
    // gives a page of 800 by 1.
    this.width = Math.max(stageWidth, 1);
    this.height = Math.max(stageHeight, 1);
  }
  windowOnClose(_event: Event): void {
    this.pageGroupName = null;
    this.__popup.closePopupWindowIfNeeded();
    // A load in progress is cancelled before close starts its own final load.
    this.cancelLoad();
    this.close();
  }
  /** The native window that contains the page. */
  get __window(): NativeWindow | null {
    return (this.stage && this.m_nativeWindow) ?? null;
  }
  onAddedToStage(_event: Event | null = null): void {
    this.__window?.addEventListener(Event.CLOSE, this.windowOnClose);
  }
  onRemovedFromStage(_event: Event): void {
    this.__input.leaveWindow();
    // Needs the stage to be reachable still, as it is while a removal event is being dispatched.
    // Otherwise __window is null and the listener stays on the window.
    this.__window?.removeEventListener(Event.CLOSE, this.windowOnClose);
  }
  static {
    addUnbacked(HTMLLoader, { absent: ['pdfCapability'], failing: ['createClipboard'] });
    addUnbacked(HTMLLoader.prototype, { absent: STATE, failing: OPERATIONS });
    // These definitions hide the inherited container methods for outside callers and for this
    // class alike, so internal code has to use the variants with two underscores.
    for (const [name, conversions] of Object.entries(REFUSED))
      Object.defineProperty(HTMLLoader.prototype, name, {
        configurable: true,
        value(...given: unknown[]): never {
          // The arguments are converted from left to right for their errors alone, and the results
          // are discarded. A wrong argument is thus reported before error 2037, and a missing one
          // is converted as undefined.
          conversions.forEach((convert, i) => void convert(given[i]));
          return ASError.throwError(IllegalOperationError, 2037);
        },
      });
    define(this, 'flash.html::HTMLLoader', {
      defaults: {
        m_Loaded: false,
        m_canLoad: false,
        m_closing: false,
        m_PDFErrorNum: 0,
        m_htmlHost: null,
        m_rootPackage: null,
        m_shouldNavigateInSystemBrowser: false,
      },
    });
  }
}
