import type { Stage } from '../../display/Stage';
import { StageBrowserScroll } from '../../display/stageEnumerations';
import { KeyInput } from './KeyInput';
import { PointerInput } from './PointerInput';
import { preventScroll } from './pageInput';
import type { StagePage } from './StagePage';
import { TouchInput } from './TouchInput';

const TOUCH_TYPES = ['touchmove', 'touchend', 'touchcancel'] as const;
const RELEASES = ['mouseup', 'touchend', 'touchcancel'];
/** Names of the wheel event. The first one that the browser supports is used. */
const WHEEL_TYPES = ['wheel', 'mousewheel', 'MozMousePixelScroll'];

/** The longest time in milliseconds between a touch and the mouse events that the browser derives from it. */
const MAX_COPY_DELAY = 500;

/** Receives the page's mouse and touch events, and decides what they change in the page. */
export class StageInput {
  readonly __pointer: PointerInput;
  private readonly touches: TouchInput;
  private readonly keys: KeyInput;
  private lastTouchEvent: TouchEvent | null = null;
  /** True if a touch event has arrived since the last animation frame of the page. */
  private isTouched = false;
  constructor(
    private readonly stage: Stage,
    private readonly stagePage: StagePage,
  ) {
    this.__pointer = new PointerInput(stage, stagePage);
    this.touches = new TouchInput(stage, stagePage, this.__pointer);
    this.keys = new KeyInput(stage, stagePage, this.__pointer);
    const canvas = stagePage.__canvas;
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
    window.addEventListener('mouseover', (e) => this.__pointer.__onElementChange(e));
  }

  private onTouch(page: TouchEvent): void {
    // the browser doesn't send "mouseover" before a touch
    if (page.type === 'touchstart') this.__pointer.__onElementChange(page);
    if (!this.__pointer.__isActive) return;
    this.isTouched = true;
    this.lastTouchEvent = page;
    this.touches.__onTouchEvent(page);
    if (page.target === this.stagePage.__canvas) this.affectPage(page); // the target is where the touch has begun
  }
  private onMouse(page: MouseEvent): void {
    if (!this.__pointer.__isActive || this.isDerivedFromTouch(page)) return;
    this.__pointer.__onMouseEvent(page);
    this.affectPage(page);
  }
  private onWheel(page: WheelEvent): void {
    this.__pointer.__onMouseEvent(page);
    if (this.__pointer.__isActive && this.stage.__browserScroll === StageBrowserScroll.DISABLED) preventScroll(page);
  }
  /**
   * Does what a press, movement or release on the stage changes in the page, once the application has received it. A
   * release can switch to full screen. Otherwise, the page is prevented from scrolling.
   */
  private affectPage(page: MouseEvent | TouchEvent): void {
    if (RELEASES.includes(page.type)) this.stagePage.__gotoFullscreen();
    else preventScroll(page);
  }
  /**
   * Returns true if the browser derived this mouse event from a touch: if it follows in the same animation frame or, as
   * on a busy page, later at the same position.
   */
  private isDerivedFromTouch({ type, pageX, pageY, timeStamp }: MouseEvent): boolean {
    if (this.isTouched) return true;
    const touch = this.lastTouchEvent?.changedTouches[0];
    if (!touch || type === 'mouseup' || timeStamp - (this.lastTouchEvent?.timeStamp ?? 0) > MAX_COPY_DELAY)
      return false;
    return Math.abs(touch.pageX - pageX) <= 1 && Math.abs(touch.pageY - pageY) <= 1;
  }
  /** Called in each animation frame of the page. */
  __onPageFrame(): void {
    this.isTouched = false;
    this.keys.__updateNativeKeyboardFocus();
  }
  /** Ends all touches and presses. Called when the page is hidden, because the events for their end won't arrive. */
  __release(): void {
    this.touches.__release();
    this.__pointer.__forceMouseUp();
  }
}
