import { as, define, type int, strict, toNumber, type uint } from '../../kernel/asc';
import { type Named, strictNamed } from '../../kernel/named';
import { NativeWindow } from '../display/NativeWindow';
import { StageAlign, StageScaleMode } from '../display/stageEnumerations';
import { NativeWindowInitOptions } from '../display/windowTypes';
import type { NativeWindowBoundsEvent } from '../events/applicationEvents';
import { Event } from '../events/Event';
import { Point } from '../geom/Point';
import { Rectangle } from '../geom/Rectangle';
import { addUnbacked } from '../native/utils/surface';
import { ApplicationDomain } from '../system/ApplicationDomain';
import { XML } from '../xml/XML';
import { windowOf } from './HTMLHost';
import type { HTMLLoader } from './HTMLLoader';
import { popupPage } from './popupPage';

const loaderClass: Named<HTMLLoader> = { name: 'flash.html::HTMLLoader' };
const NATIVE = [
  'nativeOnItemClicked',
  'nativeOnPopupClosed',
  'nativeModifyActiveWindowMinWidth',
  'createHTMLLoader',
  'nativeShowPopupControl',
  'nativeUpdatePopupControlMatrix',
  'nativeHidePopupControl',
] as const;
const BORDER = '#5a5d5a';
const ORIENTATION_CHANGE = 'orientationChange';

/**
 * The global object of the page that shows the options of a select element. Its functions are called by the page's
 * script and by this class.
 */
interface PageWindow {
  document: Document;
  getComputedStyle: typeof getComputedStyle;
  onClickPopup: (index: int) => void;
  updateSelectedIndexJS?: (index: int) => void;
}
const pixels = (length: number): string => `${length}px`;

export interface HTMLPopupWindow extends Readonly<Record<(typeof NATIVE)[number], (...values: unknown[]) => unknown>> {
  readonly nativeHasXMLSerializationBug: boolean;
}
/**
 * The list that opens when the user clicks a select element of a page. It is itself a page, in a native window or, if
 * there are none, over the stage. Without a browser engine, it can be filled but not opened.
 */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the interface declares members that are added to the prototype
export class HTMLPopupWindow {
  static readonly MIN_POPUP_HEIGHT: uint = 20;
  static readonly MIN_POPUP_WIDTH: uint = 50;
  static readonly MAX_POPUP_HEIGHT: uint = 400;
  /** The width of the scroll bar in pixels. */
  static readonly POPUP_WIDTH_DELTA: uint = 16;
  readonly m_ownerHtmlControl: HTMLLoader | null;
  readonly m_closePopupWindowIfNeededClosure: () => void;
  readonly m_setDeactivateClosure: () => void;
  m_activePopupWindow: NativeWindow | null = null;
  /** The page that shows the options of the select element, or `null` while they are hidden. */
  m_popupHtmlControl: HTMLLoader | null = null;
  declare m_popupContent: XML;
  m_popupWindowWidth: uint = 0;
  m_allowSelectedItemUpdate = false;
  m_itemsWidth = Number.NaN;
  m_itemsHeight = Number.NaN;
  constructor(owner: HTMLLoader, closePopupWindowIfNeeded: () => void, setDeactivate: () => void, fontSize: number) {
    this.m_ownerHtmlControl = strictNamed(owner, loaderClass);
    this.m_closePopupWindowIfNeededClosure = closePopupWindowIfNeeded;
    this.m_setDeactivateClosure = setDeactivate;
    this.beginPopulate(toNumber(fontSize));
  }

  // building the list

  beginPopulate(fontSize: number): void {
    this.m_popupContent = new XML(popupPage(fontSize));
  }
  addOption(text: string, index: int, selected: boolean, disabled: boolean, grouped: boolean): void {
    const at = toNumber(index) | 0;
    const isSelected = selected && !disabled;
    const state = disabled ? 'Disabled' : isSelected ? 'Selected' : '';
    const row = this.__addRow(text, `${state}${grouped ? 'Group' : ''}PopupItem`);
    row['@id'] = at;
    row['@style'] = 'white-space: nowrap';
    if (!disabled) row['@onclick'] = `onClickPopup( ${at} )`;
    if (isSelected) this.m_popupContent.head.script.appendChild(`selectedIndex = ${at};`);
  }
  addGroupLabel(text: string, _index: int, disabled: boolean): void {
    this.__addRow(text, disabled ? 'DisabledGroupLabel' : 'GroupLabel');
  }
  addSeparator(_index: int): void {
    this.m_popupContent.body.div.appendChild(new XML('<hr/>'));
  }
  __addRow(text: string, className: string): XML {
    const row = new XML('<div onclick="">.</div>');
    // assigned as a text, because `new XML` would parse special characters such as "<"
    row.children()[0] = this.escapeStringIfNeeded(as(text, String) ?? '');
    row['@class'] = className;
    this.m_popupContent.body.div.appendChild(row);
    return row;
  }
  /** Escapes special characters if the browser engine wrongly leaves them unescaped when it writes XML. */
  escapeStringIfNeeded(text: string): string {
    if (!this.nativeHasXMLSerializationBug) return text;
    return text.replace(/&/g, '&amp;').replace(/>/g, '&gt;').replace(/</g, '&lt;').replace(/"/g, '&quot;');
  }

  // opening the list

  show(x: int, y: int, width: int): void {
    this.close();
    const owner = this.m_ownerHtmlControl;
    if (!owner?.stage) return;
    this.m_popupWindowWidth = toNumber(width) >>> 0;
    const isWindow = NativeWindow.isSupported;
    if (isWindow) this.m_activePopupWindow = this.__createWindow(owner, new Point(x | 0, y | 0));
    const control = this.createHTMLLoader() as HTMLLoader;
    this.m_popupHtmlControl = control;
    const window = this.m_activePopupWindow;
    if (window) {
      const stage = window.stage!;
      stage.align = StageAlign.TOP_LEFT;
      stage.scaleMode = StageScaleMode.NO_SCALE;
      stage.addChild(control);
      window.addEventListener(Event.DEACTIVATE, this.onDeactivate);
    } else {
      control.paintsDefaultBackground = false;
      this.nativeShowPopupControl();
      this.nativeUpdatePopupControlMatrix();
      control.stage?.addEventListener(ORIENTATION_CHANGE, this.onOrientationChange);
    }
    control.runtimeApplicationDomain = ApplicationDomain.currentDomain;
    control.addEventListener(Event.COMPLETE, this.popupCompleteHandler);
    control.placeLoadStringContentInApplicationSandbox = true;
    control.loadString(this.m_popupContent.toXMLString());
  }
  __createWindow(owner: HTMLLoader, point: Point): NativeWindow {
    const place = windowOf(owner)?.globalToScreen(point) as Point;
    const options = new NativeWindowInitOptions();
    Object.assign(options, { systemChrome: 'none', type: 'lightweight', minimizable: false, maximizable: false });
    const window = new NativeWindow(options);
    window.x = place.x;
    window.y = place.y;
    window.alwaysInFront = true;
    this.nativeModifyActiveWindowMinWidth(window, HTMLPopupWindow.MIN_POPUP_WIDTH);
    const { minSize } = window;
    minSize.y = HTMLPopupWindow.MIN_POPUP_HEIGHT;
    window.minSize = minSize;
    return window;
  }
  get __page(): PageWindow {
    return this.m_popupHtmlControl?.window as unknown as PageWindow;
  }
  get __list(): HTMLElement {
    return this.__page.document.getElementById('popupItemsRoot')!;
  }
  /** Called when the page with the select element's options has loaded. Sets its size and displays it. */
  popupCompleteHandler(_event: Event): void {
    if (!this.m_popupHtmlControl) return;
    const { MAX_POPUP_HEIGHT, POPUP_WIDTH_DELTA } = HTMLPopupWindow;
    const { m_activePopupWindow: window, m_popupWindowWidth: wanted, __list: list } = this;
    this.__page.onClickPopup = this.popupClickHandler;
    let { scrollWidth: width, scrollHeight: height } = list;
    Object.assign(list.style, { position: 'static', left: 'auto', top: 'auto' });
    if (height > MAX_POPUP_HEIGHT) {
      height = MAX_POPUP_HEIGHT;
      if (width > wanted) width += POPUP_WIDTH_DELTA;
    }
    window?.addEventListener(Event.RESIZE, this.onResize);
    const border = this.popupItemsRootBorderSize();
    if (width < wanted) width = wanted + border.x;
    height += border.y;
    this.m_itemsWidth = width;
    this.m_itemsHeight = height;
    if (window) {
      const size = this.clampToActivePopupWindowLimits(width, height);
      const { x, y } = window.bounds;
      window.bounds = new Rectangle(x, y, size.width, size.height);
      this.setPopupHtmlControlSize(window.width, window.height);
    } else this.setPopupHtmlControlSize(width, height);
    this.m_allowSelectedItemUpdate = true;
    if (window) {
      window.visible = true;
      window.orderToFront();
    }
    if (windowOf(this.m_ownerHtmlControl)) this.m_setDeactivateClosure();
  }
  getCSSPropertyAsFloat(element: Element, name: string): number {
    return Number.parseFloat(this.__page.getComputedStyle(element).getPropertyValue(name));
  }
  popupItemsRootBorderSize(): Point {
    const widthOf = (side: string): number => this.getCSSPropertyAsFloat(this.__list, `border-${side}-width`);
    return new Point(widthOf('left') + widthOf('right'), widthOf('top') + widthOf('bottom'));
  }
  clampToActivePopupWindowLimits(width: number, height: number): Rectangle {
    const { minSize, maxSize } = this.m_activePopupWindow!;
    const clamp = (value: number, side: 'x' | 'y'): number => Math.min(Math.max(value, minSize[side]), maxSize[side]);
    return new Rectangle(0, 0, clamp(width, 'x'), clamp(height, 'y'));
  }
  /**
   * Sets the size of the list. Without native windows, the list is as wide as the stage. It is then also centred
   * vertically on a dimmed background, unless it needs the full height.
   */
  setPopupHtmlControlSize(width: int, height: int): void {
    const control = this.m_popupHtmlControl!;
    const border = this.popupItemsRootBorderSize();
    const { style } = this.__list;
    const isWindow = this.m_activePopupWindow !== null;
    const { stageWidth, stageHeight } = control.stage!;
    const [w, h] = isWindow ? [width | 0, height | 0] : [stageWidth, stageHeight];
    const isCentred = !isWindow && (height | 0) < h;
    style.width = pixels(w - border.x);
    style.height = pixels((isCentred ? height | 0 : h) - border.y);
    control.width = w;
    control.height = h;
    if (isWindow) return;
    style.position = 'absolute';
    style.top = pixels(isCentred ? (h - (height | 0)) / 2 : 0);
    if (!isCentred) return;
    Object.assign(style, {
      boxShadow: '0px 0px 10px #000000',
      border: `1px solid ${BORDER}`,
      background: '#e7e7e7',
    });
    this.__page.document.body.style.background = 'rgba(0, 0, 0, 0.30)';
  }
  onResize(event: InstanceType<typeof NativeWindowBoundsEvent>): void {
    const { width, height } = strict(event.afterBounds, Rectangle)!;
    this.setPopupHtmlControlSize(width, height);
  }
  onOrientationChange(_event: Event): void {
    this.setPopupHtmlControlSize(this.m_itemsWidth, this.m_itemsHeight);
    this.nativeUpdatePopupControlMatrix();
  }

  isActive(): boolean | null {
    return this.m_activePopupWindow?.active ?? null;
  }

  // selecting an option and closing the list

  updateSelectedItem(index: int): void {
    if (this.m_allowSelectedItemUpdate) this.__page.updateSelectedIndexJS?.(toNumber(index) | 0);
  }
  /** Called after a click. `index` is that of the clicked option, or -1 for a click elsewhere. */
  popupClickHandler(index: int): void {
    this.m_activePopupWindow?.removeEventListener(Event.DEACTIVATE, this.onDeactivate);
    this.m_allowSelectedItemUpdate = false;
    if (index >= 0) this.nativeOnItemClicked(index);
    this.doDismiss();
  }
  onDeactivate(_event: Event): void {
    this.doDismiss();
  }
  doDismiss(): void {
    this.m_allowSelectedItemUpdate = false;
    if (this.m_ownerHtmlControl) this.m_closePopupWindowIfNeededClosure();
  }
  /** Closes the list, but keeps its content, so that it can be opened again. */
  close(): void {
    const control = this.m_popupHtmlControl;
    if (!control) return;
    this.m_allowSelectedItemUpdate = false;
    if (this.m_activePopupWindow) this.m_activePopupWindow.close();
    else {
      control.stage?.removeEventListener(ORIENTATION_CHANGE, this.onOrientationChange);
      this.nativeHidePopupControl();
    }
    this.m_activePopupWindow = null;
    this.m_popupHtmlControl = null;
    this.nativeOnPopupClosed();
  }
  static {
    addUnbacked(HTMLPopupWindow.prototype, { absent: ['nativeHasXMLSerializationBug'], failing: NATIVE });
    define(this, 'flash.html::HTMLPopupWindow', { final: true });
  }
}
