import { clock, getCanvas, type int } from '../../../kernel/asc';
import type { Stage } from '../../display/Stage';
import { StageScaleMode } from '../../display/stageEnumerations';
import { Event } from '../../events/Event';
import { FullScreenEvent } from '../../events/statusEvents';
import { Matrix } from '../../geom/Matrix';
import { Point } from '../../geom/Point';
import { Capabilities } from '../../system/Capabilities';
import { hooks } from '../hooks';
import { DeviceOrientation } from './DeviceOrientation';
import { enterFullscreen, fillScreen, isFullscreen, leaveFullscreen, lockOrientation } from './fullscreen';
import { allowsFullscreen, readOrientation, type StageOptions } from './settings';

/** The longest interval at which the stage adopts the size of its parent element, in milliseconds. */
const MAX_AUTO_SIZE_INTERVAL = 1000;

function createLayer(): HTMLElement {
  const layer = document.createElement('div');
  Object.assign(layer.style, { position: 'absolute', margin: '0', left: '0', top: '0', width: '100%', height: '100%' });
  return layer;
}
/** Returns the visible width or height of the page. On iOS, the browser's bars may cover a part of it. */
const visibleLength = (client: number, inner: number): number =>
  Capabilities.CONSTS.iOS && inner > 0 && inner < client ? inner : client;
const visibleShare = (client: number, inner: number): number => (client ? visibleLength(client, inner) / client : 1);
/**
 * Returns the visible size of an element in device pixels. Many phones are 411.4 CSS pixels wide, which `clientWidth`
 * rounds. If the canvas hadn't exactly as many pixels as the device, the whole picture would be blurred.
 */
function measure(element: HTMLElement, ratio: number): { width: number; height: number } {
  const { clientWidth, clientHeight } = element;
  // the box isn't rounded, but may include borders and scroll bars: if it does, `clientWidth` is used
  const box = element.getBoundingClientRect();
  const width = Math.abs(box.width - clientWidth) < 1 ? box.width : clientWidth;
  const height = Math.abs(box.height - clientHeight) < 1 ? box.height : clientHeight;
  return {
    width: Math.round(visibleLength(width, innerWidth) * ratio),
    height: Math.round(visibleLength(height, innerHeight) * ratio),
  };
}

/**
 * Places the stage in the page. There are three units of length: CSS pixels; device pixels, of which the canvas
 * consists; and stage pixels, which the application uses.
 */
export class StagePage {
  /**
   * The outer element of the stage. The inner one, `__bodyInternal`, holds the canvas and the elements over it, and is
   * rotated if the device is held in the wrong orientation.
   */
  readonly __body = createLayer();
  readonly __bodyInternal = this.__body.appendChild(createLayer());
  readonly __canvas: HTMLCanvasElement;
  /** Converts a position in `__body` to one in `__bodyInternal`. Both are in device pixels. */
  private readonly bodyInternalTransform = new Matrix();
  private readonly position = new Point();
  __parentElement: HTMLElement | null = null;
  /** Restores the size that the page's body had before full screen. */
  private restoreBody = (): void => {};

  /** The size for which the application was made, in stage pixels. */
  readonly __stageWidth: number;
  readonly __stageHeight: number;
  /** The size of the area that the page provides for the stage, in device pixels. */
  __pageWidth = Number.NaN;
  __pageHeight = Number.NaN;
  /** The size of the canvas, in device pixels. It adopts the page's size at intervals. */
  __viewportWidth = Number.NaN;
  __viewportHeight = Number.NaN;
  __viewportPixelAspectRatio = Number.NaN;
  private pixelRatio: number;
  /** True if the elements don't fit the page's size and orientation any more. */
  private isBodyTransformDue = false;

  /** The interval at which the stage adopts the size of its parent, in milliseconds. 0: the stage keeps its size. */
  private autoSizeInterval = 0;
  /** When the stage next adopts the size of its parent, as a time of `clock.now`. */
  private nextAutoSize = 0;

  readonly __orientation: DeviceOrientation;
  private readonly isRotationAllowed: boolean;

  __allowFullscreen: boolean;
  private readonly isAutoFullscreen: boolean;
  __fullscreen = false;
  /** True if the application has requested "fullScreenInteractive". */
  __fullscreenInteractive = false;

  constructor(
    private readonly stage: Stage,
    width: int,
    height: int,
    built: { width: int; height: int },
    options: StageOptions,
  ) {
    const { mobile, desktop, isRotationAllowed = true } = options;
    const { orientation, allowfullscreen, maximize } = (Capabilities.CONSTS.mobile ? mobile : desktop) ?? {};
    this.__body.id = `stage${stage._id}`;
    this.__canvas = this.__bodyInternal.appendChild(getCanvas(stage._id));
    this.__stageWidth = width;
    this.__stageHeight = height;
    this.__orientation = new DeviceOrientation(stage, readOrientation(orientation, built.width, built.height));
    this.isRotationAllowed = isRotationAllowed;
    this.__allowFullscreen = allowsFullscreen(allowfullscreen);
    this.isAutoFullscreen = Boolean(maximize);
    this.pixelRatio = Capabilities.__getPixelAspectRatio();
  }
  /**
   * Sets the size of the canvas, and begins to follow the size and the orientation of the page. Called after the stage
   * was added to its parent element.
   */
  __start(): void {
    const parent = this.autoSizeInterval ? this.__parentElement : null;
    const { width, height } = parent
      ? measure(parent, this.pixelRatio)
      : { width: this.__stageWidth, height: this.__stageHeight };
    this.setPageSize(width, height);
    this.resizeCanvas();
    addEventListener('resize', () => this.onWindowResize());
  }

  __setParent(element: HTMLElement | null): void {
    this.__parentElement = element;
    if (!element) return;
    if (!element.contains(this.__body)) element.appendChild(this.__body);
    this.nextAutoSize = 0;
  }
  __setAutoSize(milliseconds: int): void {
    this.autoSizeInterval = Math.min(milliseconds >>> 0, MAX_AUTO_SIZE_INTERVAL);
    this.nextAutoSize = 0;
  }
  /**
   * Called in each animation frame of the page. Adapts the elements of the stage if the page's size, orientation or
   * full-screen state has changed.
   */
  __updateDOM(): void {
    const ratio = Capabilities.__getPixelAspectRatio();
    if (ratio !== this.pixelRatio) {
      this.pixelRatio = ratio;
      this.onWindowResize();
    }
    const isSwitched = isFullscreen() !== this.__fullscreen;
    if (isSwitched) this.switchFullscreen();
    const isResized = this.autoSizeInterval > 0 && this.followParent(isSwitched);
    if (isSwitched) {
      const event = new FullScreenEvent(FullScreenEvent.FULL_SCREEN, false, false, this.__fullscreen);
      this.stage.dispatchEvent(event);
    }
    if (isResized) {
      const { __scaleMode } = this.stage;
      if (__scaleMode === StageScaleMode.NO_SCALE || __scaleMode === StageScaleMode.AUTO_SCALE)
        this.stage.dispatchEvent(new Event(Event.RESIZE));
    } else if (this.isBodyTransformDue) this.updateBodyTransform();
    if (Capabilities.CONSTS.iOS && Math.trunc(scrollY)) scrollTo(0, 0);
    hooks.keyboard?.__updateTransform();
  }
  /** Measures the parent element, if that is due. Returns true if the canvas has got another size. */
  private followParent(isSwitched: boolean): boolean {
    const parent = this.__body.parentElement;
    // not in each frame, because measuring an element forces the browser to update its layout
    const isDue = isSwitched || clock.now() >= this.nextAutoSize;
    if (!parent || !(isDue || this.isBodyTransformDue)) return false;
    const { width, height } = measure(parent, this.pixelRatio);
    if (this.setPageSize(width, height)) this.isBodyTransformDue = true;
    if (!isDue) return false;
    this.nextAutoSize = clock.now() + this.autoSizeInterval;
    return this.resizeCanvas();
  }
  /** Gives the canvas the page's size. Returns false if it has that size already. */
  private resizeCanvas(): boolean {
    const { __pageWidth: width, __pageHeight: height, pixelRatio: ratio } = this;
    if (width === this.__viewportWidth && height === this.__viewportHeight && ratio === this.__viewportPixelAspectRatio)
      return false;
    this.__viewportWidth = width;
    this.__viewportHeight = height;
    this.__viewportPixelAspectRatio = ratio;
    if (this.__canvas.width !== width) this.__canvas.width = width; // each write makes the browser reallocate the canvas
    if (this.__canvas.height !== height) this.__canvas.height = height;
    this.updateBodyTransform();
    this.stage.__onResize();
    return true;
  }

  /**
   * Sets the size of the page's area for the stage. In the wrong orientation, width and height are swapped. Returns
   * whether the size has changed.
   */
  private setPageSize(width: number, height: number): boolean {
    const [pageWidth, pageHeight] = this.__orientation.__isWrong ? [height, width] : [width, height];
    if (pageWidth === this.__pageWidth && pageHeight === this.__pageHeight) return false;
    this.__pageWidth = pageWidth;
    this.__pageHeight = pageHeight;
    return true;
  }
  private onWindowResize(): void {
    this.__orientation.__onWindowResize();
    this.isBodyTransformDue = true;
    this.nextAutoSize = clock.now() + this.autoSizeInterval; // at each resize, so that only the final size is adopted
  }
  private updateBodyTransform(): void {
    const ratio = this.pixelRatio;
    const width = this.__pageWidth / ratio;
    const height = this.__pageHeight / ratio;
    const parent = this.__body.parentElement;
    const shareX = parent ? visibleShare(parent.clientWidth, innerWidth) : 1;
    const shareY = parent ? visibleShare(parent.clientHeight, innerHeight) : 1;
    const inner = this.bodyInternalTransform.__identity();
    const { style } = this.__bodyInternal;
    if (this.isRotationAllowed && this.__orientation.__isWrong) {
      const angle = this.__orientation.__correction;
      const x = angle > 0 ? height : 0;
      const y = angle > 0 ? 0 : width;
      const proportion = width / height;
      style.width = `${100 * proportion * shareX}%`;
      style.height = `${(100 / proportion) * shareY}%`;
      style.transformOrigin = 'left top';
      style.transform = `translate(${x}px, ${y}px) rotate(${angle}deg)`;
      inner
        .__rotate((angle * Math.PI) / 180)
        .__translate(x * ratio, y * ratio)
        .invert();
    } else {
      style.width = `${100 * shareX}%`;
      style.height = `${100 * shareY}%`;
      style.transformOrigin = '';
      style.transform = '';
    }
    this.stage.__panel?.setViewport(0, 0, width, height);
    this.stage.__stats?.setViewport(0, 0, width, height);
    this.isBodyTransformDue = false;
  }

  // finding out what an event of the page is about

  /** Returns true if an element of the page belongs to the stage. */
  __contains(element: EventTarget | null): boolean {
    return element instanceof Node && this.__body.contains(element);
  }
  /** Returns the event's position in whole canvas pixels. The point is reused by the next call. */
  __getCanvasMouseFromEvent({ pageX, pageY }: { pageX: number; pageY: number }): Point {
    let x = pageX;
    let y = pageY;
    for (let e: Element | null = this.__body; e instanceof HTMLElement && e.offsetParent; e = e.offsetParent) {
      x -= e.offsetLeft;
      y -= e.offsetTop;
    }
    if (Capabilities.CONSTS.mobile && this.__fullscreen) {
      x -= Math.trunc(scrollX);
      y -= Math.trunc(scrollY);
    }
    const { clientWidth, clientHeight } = this.__bodyInternal;
    const place = this.position.__setTo((x * this.__pageWidth) / clientWidth, (y * this.__pageHeight) / clientHeight);
    this.bodyInternalTransform.__transformPointInPlace(place);
    return place.__setTo(Math.trunc(place.x), Math.trunc(place.y));
  }

  // entering and leaving full screen

  /**
   * Requests that the browser enters or leaves full screen. `__updateDOM` notices when that has happened.
   * `isInteractive`: true if the application has requested "fullScreenInteractive". This only changes what
   * `displayState` returns.
   */
  __requestFullscreen(wanted: boolean, isInteractive: boolean): void {
    const isPossible = this.__allowFullscreen && !Capabilities.CONSTS.iOS && !('cordova' in globalThis);
    if (!isPossible || wanted === isFullscreen()) return;
    if (!wanted) {
      leaveFullscreen().catch(() => {});
      return;
    }
    this.__fullscreenInteractive = isInteractive;
    if (this.__body.parentElement !== document.body) {
      this.restoreBody = fillScreen();
      document.body.appendChild(this.__body);
    }
    enterFullscreen(this.__body).then(
      () => {
        const { __needed, __isWrong } = this.__orientation;
        if (__needed && __isWrong) lockOrientation(__needed);
      },
      () => this.returnToParent(),
    );
  }
  /**
   * Switches to full screen if the stage's `maximize` option is set. Browsers allow this only while they handle a
   * click, touch or key.
   */
  __gotoFullscreen(): void {
    if (this.isAutoFullscreen && !isFullscreen()) this.__requestFullscreen(true, false);
  }
  private switchFullscreen(): void {
    this.__fullscreen = !this.__fullscreen;
    if (!this.__fullscreen) this.returnToParent();
  }
  private returnToParent(): void {
    if (this.__body.parentElement === this.__parentElement) return;
    this.restoreBody();
    this.__parentElement?.appendChild(this.__body);
  }
}
