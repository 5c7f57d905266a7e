import type { int } from '../../../kernel/asc';
import type { Stage } from '../../display/Stage';
import { StageBrowserScroll } from '../../display/stageEnumerations';
import { Capabilities } from '../../system/Capabilities';
import { Mouse } from '../../ui/Mouse';
import { hooks } from '../hooks';
import { KeyInput } from './KeyInput';
import { PointerInput } from './PointerInput';
import { TouchInput } from './TouchInput';

const TOUCH_TYPES = ['touchmove', 'touchend', 'touchcancel'] as const;
const RELEASES = ['mouseup', 'touchend', 'touchcancel'];
/** Names of the wheel event. The first one that the browser supports is used. */
const WHEEL_TYPES = ['wheel', 'mousewheel', 'MozMousePixelScroll'];

/** The longest time in milliseconds between a touch and the mouse events that the browser derives from it. */
const MAX_COPY_DELAY = 500;

const isInteractiveElement = (element: unknown): boolean =>
  element instanceof HTMLElement && (['TEXTAREA', 'INPUT'].includes(element.nodeName) || element.isContentEditable);
/**
 * Prevents the page from scrolling. While sound is suspended, it does nothing: the browser unlocks sound only for
 * gestures that it handles itself.
 */
function preventScroll(page: Event): void {
  if (page.cancelable && !hooks.isSoundSuspended()) page.preventDefault();
}

/**
 * Receives the page's input events and handles those that are meant for the stage, not for other elements of the page.
 */
export class StageInput {
  readonly __pointer: PointerInput;
  private readonly touches: TouchInput;
  readonly __keys: KeyInput;
  /** The number of the animation frame with the last touch event. */
  private lastTouchFrame: int = -1;
  private lastTouchEvent: TouchEvent | null = null;
  private lastOverElement: EventTarget | null = null;
  private lastDownElement: EventTarget | null = null;
  /** Whether the stage reacts to the mouse and to keys. See `__updateInteractivity`. */
  __takesMouse = true;
  __takesKeys = true;
  constructor(readonly stage: Stage) {
    this.__pointer = new PointerInput(stage);
    this.touches = new TouchInput(stage);
    this.__keys = new KeyInput(stage);
  }
  __start(canvas: HTMLCanvasElement): void {
    const touch = (e: TouchEvent) => this.onTouch(e);
    const mouse = (e: MouseEvent) => this.onMouse(e);
    const active = { passive: false };
    canvas.addEventListener('touchstart', touch, active);
    for (const type of TOUCH_TYPES) window.addEventListener(type, touch, active);
    for (const type of ['mousedown', 'mouseleave'] as const) canvas.addEventListener(type, mouse);
    for (const type of ['mousemove', 'mouseup'] as const) window.addEventListener(type, mouse);
    canvas.addEventListener('contextmenu', (e) => void this.__pointer.__onMouseEvent(e));
    const wheel = WHEEL_TYPES.find((type) => `on${type}` in document) ?? 'MozMousePixelScroll';
    document.addEventListener(wheel, (e) => this.onWheel(e as WheelEvent), active);
    const key = (e: KeyboardEvent) => this.__keys.__onKeyEvent(e);
    document.addEventListener('keydown', key);
    document.addEventListener('keyup', key);
    document.addEventListener('keydown', (e) => this.__keys.__onKeyCommandEvent(e));
    document.body.addEventListener('paste', (e) => this.__keys.__onPaste(e)); // after the kernel has stored the text
    window.addEventListener('mouseover', (e) => this.onWindowMouseOver(e));
    window.addEventListener('mousedown', (e) => this.onWindowMouseDown(e));
    for (const type of ['keydown', 'textinput'])
      hooks.keyboard?.addEventListener(type, (e) => this.__keys.__onNativeKeyboardEvent(e));
  }

  private onTouch(page: TouchEvent): void {
    // the browser doesn't send "mouseover" before a touch
    if (page.type === 'touchstart') this.onWindowMouseOver(page);
    if (!this.__takesMouse) return;
    this.lastTouchFrame = this.stage.__frames.__pageFrame;
    this.lastTouchEvent = page;
    this.touches.__onTouchEvent(page);
    if (page.target === this.stage.__getCanvas()) this.affectPage(page); // the target is where the touch has begun
  }
  private onMouse(page: MouseEvent): void {
    if (!this.__takesMouse || this.isDerivedFromTouch(page)) return;
    this.__pointer.__onMouseEvent(page);
    this.affectPage(page);
  }
  private onWheel(page: WheelEvent): void {
    this.__pointer.__onMouseEvent(page);
    if (this.__takesMouse && this.stage.__browserScroll === StageBrowserScroll.DISABLED) preventScroll(page);
  }
  /**
   * Does what a press, movement or release on the stage changes in the page, once the application has received it. A
   * release can switch to full screen. Otherwise, the page is prevented from scrolling.
   */
  private affectPage(page: MouseEvent | TouchEvent): void {
    if (RELEASES.includes(page.type)) this.stage.__page.__gotoFullscreen();
    else preventScroll(page);
  }
  /**
   * Returns true if the browser derived this mouse event from a touch: if it follows in the same animation frame or, as
   * on a busy page, later at the same position.
   */
  private isDerivedFromTouch({ type, pageX, pageY, timeStamp }: MouseEvent): boolean {
    if (this.lastTouchFrame === this.stage.__frames.__pageFrame) return true;
    const touch = this.lastTouchEvent?.changedTouches[0];
    if (!touch || type === 'mouseup' || timeStamp - (this.lastTouchEvent?.timeStamp ?? 0) > MAX_COPY_DELAY)
      return false;
    return Math.abs(touch.pageX - pageX) <= 1 && Math.abs(touch.pageY - pageY) <= 1;
  }
  /** Ends all touches and presses. Called when the page is hidden, because the events for their end won't arrive. */
  __release(): void {
    this.touches.__release();
    this.__pointer.__forceMouseUp();
  }

  // deciding whether input is meant for the stage

  private belongsToStage(element: EventTarget | null): boolean {
    return !element || (element instanceof Node && this.stage.__page.__body.contains(element));
  }
  /**
   * Updates whether the stage reacts to input. It reacts to the mouse while the pointer is over the stage or holds a
   * button that was pressed there, and always on phones. It reacts to keys if it reacts to the mouse, or if the last
   * click was on the stage.
   */
  __updateInteractivity(): void {
    this.__takesMouse =
      this.belongsToStage(this.lastOverElement) || this.__pointer.__isPressed() || Capabilities.CONSTS.mobile;
    this.__takesKeys = this.__takesMouse || this.belongsToStage(this.lastDownElement);
    Mouse.__applyCursorStyle();
  }
  private onWindowMouseOver({ target }: Event): void {
    this.lastOverElement = target;
    this.__updateInteractivity();
    if (this.__takesMouse && document.hasFocus() && !isInteractiveElement(document.activeElement)) window.focus();
  }
  private onWindowMouseDown({ target }: MouseEvent): void {
    this.lastDownElement = target;
    this.__updateInteractivity();
    if (!this.__takesKeys) this.stage.__setFocus(null, false);
  }
  /** Takes the keyboard focus from other elements of the page. Called when the stage is pressed. */
  __takePageFocus(pressed: EventTarget | null): void {
    if (!document.hasFocus()) window.focus();
    const { activeElement } = document;
    if (activeElement instanceof HTMLElement && activeElement !== document.body && !isInteractiveElement(pressed))
      activeElement.blur();
  }
  /** Returns true if keys are meant for the stage, not for an input element of the page around it. */
  __hasPageFocus(): boolean {
    const { activeElement } = document;
    const isFree = !isInteractiveElement(activeElement) || this.stage.__page.__body.contains(activeElement);
    return document.hasFocus() && this.__takesKeys && isFree;
  }
  /** Prevents a key from scrolling the page, unless the player is typing into an input element. */
  __preventKeyScroll(page: KeyboardEvent): void {
    if (!isInteractiveElement(document.activeElement)) preventScroll(page);
  }
}
