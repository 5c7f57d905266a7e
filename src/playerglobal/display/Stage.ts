import {
  type AnyClass,
  ArgumentError,
  ASError,
  as,
  clock,
  define,
  e2e,
  type int,
  strict,
  toNumber,
  type uint,
} from '../../kernel/asc';
import { Event } from '../events/Event';
import { ExternalInterface } from '../external/ExternalInterface';
import { Point } from '../geom/Point';
import { Rectangle } from '../geom/Rectangle';
import { Transform } from '../geom/Transform';
import { Dirty } from '../native/display/changes';
import { setStage } from '../native/display/tree';
import { hooks } from '../native/hooks';
import { current } from '../native/now';
import { Raster } from '../native/renderer/raster/Raster';
import { getContext } from '../native/renderer/stageContexts';
import { handleError } from '../native/stage/errors';
import { moveFocus } from '../native/stage/focus';
import { refuseMembers } from '../native/stage/refusedMembers';
import { StageFrames } from '../native/stage/StageFrames';
import { StageInput } from '../native/stage/StageInput';
import { StagePage } from '../native/stage/StagePage';
import { StageVisibility } from '../native/stage/StageVisibility';
import {
  type Panel,
  readBuildSettings,
  readFlashVars,
  type StageOptions,
  type Statistics,
} from '../native/stage/settings';
import { fitStage } from '../native/stage/stageMatrix';
import { CSSColor } from '../native/utils/CSSColor';
import { URLRequest } from '../net/URLRequest';
import { ApplicationDomain } from '../system/ApplicationDomain';
import { Capabilities } from '../system/Capabilities';
import { catalog } from '../system/catalogs';
import { type Vector$any, Vector$String, vectorOf } from '../vec/Vector';
import type { DisplayObject } from './DisplayObject';
import { DisplayObjectContainer } from './DisplayObjectContainer';
import { InteractiveObject } from './InteractiveObject';
import { LoaderInfo } from './LoaderInfo';
import { Stage3D } from './Stage3D';
import {
  StageAlign,
  StageBatch,
  StageBrowserScroll,
  StageDisplayState,
  StageOrientation,
  StageQuality,
  StageScaleMode,
} from './stageEnumerations';

/** An object with an HTML element that is moved and resized together with the stage. */
interface Follower {
  __updateTransform(): void;
}

const SCALE_MODES: readonly string[] = Object.values(StageScaleMode);
const ALIGNMENTS: readonly string[] = Object.values(StageAlign);
const BATCH_LEVELS: readonly string[] = Object.values(StageBatch);
const HIGH_BATCH = BATCH_LEVELS.indexOf(StageBatch.HIGH);
const OPAQUE = 0xff000000;
/** The number of loaded bytes that the application reports for itself. Its real size isn't known. */
const OWN_BYTES = 1024;
/** The number of `Stage3D` layers. */
const LAYERS_3D = 4;
const toInt = (value: unknown): int => toNumber(value) | 0;
const toText = (value: unknown): string | null => as(value, String);

/**
 * The root of the display list. The classes in `native/stage` place it in the page, run its frames and receive the
 * player's input.
 */
export class Stage extends DisplayObjectContainer {
  static sAutoScaleMode = true;
  static get sCurrent(): Stage | null {
    return current.stage;
  }
  static get current(): Stage | null {
    return current.stage;
  }
  /** The number of frames that the stage has run so far, including the current one. */
  static get sFrameNumber(): int {
    return current.frame;
  }
  static get supportsOrientationChange(): boolean {
    return true;
  }
  /** If true, the size of a stage with the scale mode "noScale" is measured in CSS pixels instead of device pixels. */
  static get autoScaleMode(): boolean {
    return Stage.sAutoScaleMode;
  }
  static set autoScaleMode(value: boolean) {
    Stage.sAutoScaleMode = Boolean(value);
    const { stage } = current;
    if (!stage) return;
    const { stageWidth, stageHeight } = stage;
    stage.scaleMode = stage.__scaleMode;
    if (stage.stageWidth !== stageWidth || stage.stageHeight !== stageHeight)
      stage.dispatchEvent(new Event(Event.RESIZE));
  }

  /**
   * The number by which the canvas and the renderer of this stage are looked up. Always 0, because there is only one
   * stage.
   */
  readonly _id: int = 0;
  readonly __transform__identity = new Transform(this);
  /**
   * Converts canvas pixels to stage coordinates. `__internal.transform` converts stage coordinates to canvas pixels.
   */
  readonly __transform__invert = new Transform(this);
  __scaleMode: string = StageScaleMode.SHOW_ALL;
  __align = '';
  __quality: string | null = StageQuality.HIGH;
  __batch: string | null = StageBatch.HIGH;
  __browserScroll: string | null = StageBrowserScroll.DISABLED;
  __color: uint = 0;
  __colorARGB: uint = 0;
  __focus: InteractiveObject | null = null;
  /** Describes the application. Null until the stage is complete. */
  _loaderInfo: LoaderInfo | null = null;
  /** The position of the pointer in stage pixels. `__canvasMouse` is its position in canvas pixels. */
  readonly __stageMouse = new Point();
  readonly __canvasMouse = new Point();
  __fullscreenSourceRect: Rectangle | null = null;
  readonly __stage3Ds = new (vectorOf<Stage3D>('flash.display::Stage3D'))();
  readonly __stageWebViews = new (vectorOf<Follower>('flash.media::StageWebView'))();
  readonly __ctx = getContext(this._id);
  /** Returns the HTML that replaces the stage after a fatal error. */
  readonly __getErrorHTMLText: (error: Error) => string;
  __panel: Panel | null = null;
  __stats: Statistics | null = null;

  readonly __page: StagePage;
  readonly __input: StageInput;
  readonly __frames: StageFrames;

  constructor(
    mainClass: AnyClass,
    width: int = 0,
    height: int = 0,
    flashVars: string | object | null = null,
    params: StageOptions | null = null,
    attributes: { id?: string } | null = null,
  ) {
    super();
    if (current.stage) throw new ASError('Multiple Stage instances are not supported.');
    if (!mainClass) throw new ASError('Please specify the main class.');
    const options = params ?? {};
    // throws an error if the URL is invalid, so the stage is registered as the current one only afterwards
    if (options.base) URLRequest.__setBaseURL(options.base);
    current.stage = this;
    setStage(this.__internal, this, false, true);
    for (let i = 0; i < LAYERS_3D; i++) this.__stage3Ds.push(new Stage3D(this));
    ExternalInterface.objectID = attributes?.id ?? 'playerglobal';

    const built = readBuildSettings();
    const { mobile, iOS } = Capabilities.CONSTS;
    this.__page = new StagePage(this, toInt(width) || built.width, toInt(height) || built.height, built, options);
    this.__input = new StageInput(this, this.__page);
    const visibility = new StageVisibility(this, this.__input);
    this.__frames = new StageFrames(this, this.__page, this.__input, visibility, Boolean(options.skipping));
    this.frameRate = built.frameRate;
    this.color = built.color;
    if (mobile) this.__quality = iOS ? StageQuality.LOW : StageQuality.MEDIUM;
    const { parent } = options;
    this.setParent(typeof parent === 'string' ? document.getElementById(parent) : (parent ?? null));
    this.setAutoSize(options.autoSize ?? 0);
    this.__getErrorHTMLText = options.getErrorHTMLText ?? ((error) => error.message);
    hooks.reportError = (error) => void handleError(this, error);
    window.onerror = (message, _url, _line, _column, error) => handleError(this, e2e(error ?? message));

    this.__addOverlays(options);
    this.__page.__start();
    // This sets the size of the texture atlas. A smaller one would save phones at most 16 MB of memory, but need up to
    // five times as many draw calls.
    this.__setBatch(StageBatch.MEDIUM);
    const info = this.__createLoaderInfo(readFlashVars(location.search, flashVars));
    this.__frames.__start();
    clock.startTime = clock.date();
    options.showApplication?.(this, mainClass, info);
    this.__frames.__frameExit();
    info.__setProgress(0, OWN_BYTES);
    info.__contentComplete();
  }
  __addOverlays({ panel = null, stats = null }: StageOptions): void {
    this.__panel = panel;
    this.__stats = stats;
    stats?.setFrameRate(this._frameRate);
    for (const overlay of [panel, stats]) if (overlay) this.__page.__bodyInternal.appendChild(overlay.body);
  }
  __createLoaderInfo(flashVars: object): LoaderInfo {
    const info = new LoaderInfo();
    info._contentType = 'application/x-shockwave-flash';
    info._frameRate = this._frameRate;
    info._frameSize = { width: this.stageWidth, height: this.stageHeight };
    info._parameters = flashVars;
    info._url = info.loaderURL;
    info._applicationDomain = ApplicationDomain.currentDomain.__clone().__strict();
    catalog.map(info._applicationDomain.__catalogName, 'global');
    this._loaderInfo = info;
    return info;
  }

  // the stage's place in the page, its orientation and full-screen mode

  get body(): HTMLElement {
    return this.__page.__body;
  }
  setParent(element: HTMLElement | null): this {
    this.__page.__setParent(element);
    return this;
  }
  /**
   * Makes the stage adopt the size of its parent element, which is checked at this interval. 0: the stage keeps its
   * size.
   */
  setAutoSize(milliseconds: int): this {
    this.__page.__setAutoSize(toInt(milliseconds));
    return this;
  }
  setAllowFullscreen(allow: boolean): this {
    this.__page.__allowFullscreen = Boolean(allow);
    return this;
  }
  get deviceOrientation(): string {
    return this.__page.__orientation.__current;
  }
  get orientation(): string {
    return this.deviceOrientation;
  }
  get orientationMismatch(): boolean {
    return this.__page.__orientation.__isWrong;
  }
  get supportedOrientations(): Vector$String {
    return Vector$String.create(StageOrientation.PORTRAIT, StageOrientation.LANDSCAPE) as Vector$String;
  }
  get autoOrients(): boolean {
    return true;
  }
  set autoOrients(_value: boolean) {}
  setAspectRatio(aspectRatio: string): void {
    toText(aspectRatio);
  }
  setOrientation(orientation: string): void {
    toText(orientation);
  }
  /** Assigning any value but "normal" requests full-screen mode. The property changes once the browser has switched. */
  get displayState(): string {
    const { __fullscreen, __fullscreenInteractive } = this.__page;
    if (!__fullscreen) return StageDisplayState.NORMAL;
    return __fullscreenInteractive ? StageDisplayState.FULL_SCREEN_INTERACTIVE : StageDisplayState.FULL_SCREEN;
  }
  set displayState(value: string) {
    const state = toText(value);
    const isInteractive = state === StageDisplayState.FULL_SCREEN_INTERACTIVE;
    this.__page.__requestFullscreen(state !== StageDisplayState.NORMAL, isInteractive);
  }
  get fullScreenWidth(): uint {
    return Capabilities.screenResolutionX;
  }
  get fullScreenHeight(): uint {
    return Capabilities.screenResolutionY;
  }
  /** Stored, but has no effect. */
  get fullScreenSourceRect(): Rectangle | null {
    return this.__fullscreenSourceRect;
  }
  set fullScreenSourceRect(value: Rectangle | null) {
    this.__fullscreenSourceRect = strict(value, Rectangle)?.clone() ?? null;
  }
  get allowsFullScreen(): boolean {
    return true;
  }
  get allowsFullScreenInteractive(): boolean {
    return false;
  }
  /** One of `StageBrowserScroll`: whether the mouse wheel scrolls the page while the pointer is over the stage. */
  get browserScroll(): string | null {
    return this.__browserScroll;
  }
  set browserScroll(value: string | null) {
    this.__browserScroll = toText(value);
  }

  // the stage's size and how it is drawn

  get stageWidth(): number {
    return this.__getSize(this.__page.__stageWidth, this.__page.__viewportWidth);
  }
  set stageWidth(_value: number) {}
  get stageHeight(): number {
    return this.__getSize(this.__page.__stageHeight, this.__page.__viewportHeight);
  }
  set stageHeight(_value: number) {}
  /**
   * Returns the width or height of the stage. With the scale modes "noScale" and "autoScale", it depends on the canvas
   * (`viewport`, in device pixels). Otherwise, it is the size for which the application was made (`authored`).
   */
  __getSize(authored: number, viewport: number): number {
    if (this.__scaleMode === StageScaleMode.NO_SCALE) return viewport;
    // uses the pixel ratio from the last resize, because `devicePixelRatio` is slow and games read the size very often
    if (this.__scaleMode === StageScaleMode.AUTO_SCALE) return viewport / this.__page.__viewportPixelAspectRatio;
    return authored;
  }
  get scaleMode(): string {
    const isAuto = Stage.sAutoScaleMode && this.__scaleMode === StageScaleMode.AUTO_SCALE;
    return isAuto ? StageScaleMode.NO_SCALE : this.__scaleMode;
  }
  set scaleMode(value: string) {
    const given = toText(value);
    const mode = Stage.sAutoScaleMode && given === StageScaleMode.NO_SCALE ? StageScaleMode.AUTO_SCALE : given;
    if (mode === this.__scaleMode) return;
    if (mode === null || !SCALE_MODES.includes(mode))
      throw new ArgumentError('Parameter scaleMode must be one of the accepted values.', 2008);
    this.__scaleMode = mode;
    fitStage(this, this.__page);
  }
  get align(): string {
    return this.__align;
  }
  set align(value: string) {
    const align = toText(value);
    if (align === this.__align) return;
    this.__align = align !== null && ALIGNMENTS.includes(align) ? align : '';
    fitStage(this, this.__page);
  }
  get color(): uint {
    return this.__color;
  }
  set color(value: uint) {
    this.__color = toNumber(value) >>> 0;
    this.__colorARGB = (this.__color | OPAQUE) >>> 0;
    this.__page.__bodyInternal.style.backgroundColor = CSSColor.hexToString(this.__color);
    this.__setDirty(Dirty.COLOR);
  }
  /** "low" and "medium" reduce the resolution of large drawings. All other values draw them at full resolution. */
  get quality(): string | null {
    return this.__quality;
  }
  set quality(value: string | null) {
    const quality = toText(value);
    if (quality === this.__quality) return;
    this.__quality = quality;
    this.__updateCacheOptions();
  }
  /** The size of the texture atlas that combines images to save draw calls: a value of `StageBatch`. */
  get batch(): string | null {
    return this.__batch;
  }
  set batch(value: string | null) {
    const batch = toText(value);
    if (batch !== this.__batch) this.__setBatch(batch);
  }
  get stage3Ds(): Vector$any<Stage3D | null> {
    return this.__stage3Ds;
  }

  // the frame rate and the "render" event

  get frameRate(): number {
    return this._frameRate;
  }
  set frameRate(value: number) {
    const isChanged = this.__frames.__pacer.__setRate(toNumber(value), clock.now());
    if (isChanged) this.__stats?.setFrameRate(this._frameRate);
  }
  /** Requests a "render" event at the end of the next frame. */
  invalidate(): void {
    this.__frames.__invalidated = true;
  }

  // the keyboard focus and the position of the mouse

  get focus(): InteractiveObject | null {
    return this.__focus;
  }
  set focus(value: InteractiveObject | null) {
    moveFocus(this, strict(value, InteractiveObject), false);
  }
  override get mouseX(): number {
    return this.__stageMouse.x;
  }
  override get mouseY(): number {
    return this.__stageMouse.y;
  }

  // members that aren't supported: they return fixed values, and assigned values are ignored

  get showDefaultContextMenu(): boolean {
    return false;
  }
  set showDefaultContextMenu(_value: boolean) {}
  get colorCorrection(): string | null {
    return null;
  }
  set colorCorrection(_value: string | null) {}
  get colorCorrectionSupport(): string | null {
    return null;
  }
  isFocusInaccessible(): boolean {
    return false;
  }
  get stageFocusRect(): boolean {
    return false;
  }
  set stageFocusRect(_value: boolean) {}
  get mouseLock(): boolean {
    return false;
  }
  set mouseLock(_value: boolean) {}
  get wmodeGPU(): boolean {
    return false;
  }
  get softKeyboardRect(): Rectangle {
    return new Rectangle();
  }
  get contentsScaleFactor(): number {
    return 1;
  }
  get browserZoomFactor(): number {
    return 1;
  }
  override toString(): string {
    return '[object Stage]';
  }

  // members for the engine's own use

  get _frameRate(): int {
    return this.__frames.__pacer._frameRate;
  }
  override __getRoot(): DisplayObject {
    return this;
  }
  override get loaderInfo(): LoaderInfo | null {
    return this._loaderInfo;
  }
  /** Called when the canvas has got another size. */
  __onResize(): void {
    const { width, height } = this.__page.__canvas;
    this.__ctx.configureBackBuffer(width, height);
    this.__updateCacheOptions();
    fitStage(this, this.__page);
    for (const layer of this.__stage3Ds) layer?.__updateTransform();
    for (const view of this.__stageWebViews) view?.__updateTransform();
  }
  /** Returns the scale of the stage: how many canvas pixels one of its pixels is long. */
  __getTransformScale(): number {
    const { a, d } = this.__internal.transform._matrix;
    return this.__scaleMode === StageScaleMode.EXACT_FIT ? (a + d) / 2 : a;
  }
  __hasStage3Ds(): boolean {
    return this.__stage3Ds.some((layer) => layer?.__context3D);
  }
  __updateCacheOptions(): void {
    Raster.setup(this.__page.__viewportWidth, this.__page.__viewportHeight, this.__quality ?? StageQuality.HIGH);
  }
  __setBatch(batch: string | null): void {
    this.__batch = batch;
    const level = BATCH_LEVELS.indexOf(batch ?? '');
    this.__ctx.atlas.level = level < 0 ? HIGH_BATCH : level;
  }
  static {
    refuseMembers(this.prototype);
    define(this, 'flash.display::Stage');
  }
}
