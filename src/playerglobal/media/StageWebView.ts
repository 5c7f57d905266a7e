/*
 * Lays an iframe over the stage and keeps it in line with the stage and a viewport rectangle. The
 * iframe is created once, as soon as both are set; a page requested earlier waits in `__iframeURL`
 * and is loaded then. Clearing either one takes the iframe off the page but keeps the element for
 * later. `dispose` is final: loading a page afterwards throws an error.
 */
import { ASError, as, define, type int, strict } from '../../kernel/asc';
import { BitmapData } from '../display/BitmapData';
import { Stage } from '../display/Stage';
import { Event } from '../events/Event';
import { EventDispatcher } from '../events/EventDispatcher';
import { Rectangle } from '../geom/Rectangle';
import { Capabilities } from '../system/Capabilities';

/** The z-index of the first web view, above the canvas of the stage. */
const Z_INDEX = 33;
const BLANK = 'about:blank';

/** Shows a web page over the stage. Its position is relative to the stage, but all lengths are in CSS pixels. */
export class StageWebView extends EventDispatcher {
  /**
   * Ids rise with each view and are added to the z-index, so a newer view lies above an older one:
   * ids 0 and 1 give 33 and 34.
   */
  static sID: int = 0;
  readonly __id: int = StageWebView.sID++;
  __stage: Stage | null = null;
  __viewport: Rectangle | null = null;
  __mediaPlaybackRequiresUserAction: boolean;
  __iframe: HTMLIFrameElement | null = null;
  /**
   * The requested page, kept even while there is no iframe. A `blob:` URL stays registered until
   * `__revokeURL`, so that `reload` can use it again.
   */
  __iframeURL: string | null = null;
  __invalid = false;
  constructor(_useNative = false, mediaPlaybackRequiresUserAction = true) {
    super();
    this.__mediaPlaybackRequiresUserAction = Boolean(mediaPlaybackRequiresUserAction);
  }
  static get isSupported(): boolean {
    return true;
  }

  loadURL(url: string): void {
    this.__load(as(url, String));
  }
  loadString(text: string, mimeType = 'text/html'): void {
    this.__load(URL.createObjectURL(new Blob([as(text, String) ?? ''], { type: as(mimeType, String) ?? '' })));
  }
  __load(url: string | null): void {
    // Comes first because it throws on a disposed view, before the kept URL is revoked.
    this.__createElement();
    this.__revokeURL();
    this.__iframeURL = url;
    this.reload();
  }
  __revokeURL(): void {
    if (this.__iframeURL?.startsWith('blob:')) URL.revokeObjectURL(this.__iframeURL);
    this.__iframeURL = null;
  }
  reload(): void {
    // Without an iframe this does nothing; `__createElement` calls it again once there is one.
    if (this.__iframe && this.__iframeURL) this.__iframe.src = this.__iframeURL;
  }
  stop(): void {
    this.__iframe?.contentWindow?.stop();
  }
  historyBack(): void {
    this.__getDocument()?.defaultView?.history.back();
  }
  historyForward(): void {
    this.__getDocument()?.defaultView?.history.forward();
  }
  get isHistoryBackEnabled(): boolean {
    return true;
  }
  get isHistoryForwardEnabled(): boolean {
    return true;
  }
  /** Returns `null` for pages of other origins, because browsers don't allow access to them. */
  __getDocument(): Document | null {
    return this.__iframe?.contentDocument ?? null;
  }
  get location(): string {
    return this.__getDocument()?.location.href ?? BLANK;
  }
  get title(): string {
    return this.__getDocument()?.title ?? '';
  }
  assignFocus(direction = 'none'): void {
    as(direction, String);
    this.__getDocument()?.body.focus();
  }
  drawViewPortToBitmapData(bitmap: BitmapData): void {
    strict(bitmap, BitmapData);
  }
  get mediaPlaybackRequiresUserAction(): boolean {
    return this.__mediaPlaybackRequiresUserAction;
  }
  set mediaPlaybackRequiresUserAction(value: boolean) {
    this.__mediaPlaybackRequiresUserAction = Boolean(value);
  }

  /** In CSS pixels, from the top left corner of the stage. */
  get viewPort(): Rectangle | null {
    return this.__viewport?.clone() ?? null;
  }
  /**
   * The rectangle is copied, and the getter returns a clone, so a program moves the view only by
   * assigning a rectangle, not by changing one it holds.
   */
  set viewPort(value: Rectangle | null) {
    const viewport = strict(value, Rectangle);
    if (!viewport) this.__disconnect();
    this.__viewport = viewport && (this.__viewport ?? new Rectangle()).__copyFrom(viewport);
    if (viewport) this.__connect();
  }
  get stage(): Stage | null {
    return this.__stage;
  }
  set stage(value: Stage | null) {
    const stage = strict(value, Stage);
    // Must run while `__stage` is still the old stage, because the view is removed from that
    // stage's list.
    if (stage !== this.__stage) this.__disconnect();
    this.__stage = stage;
    if (stage) this.__connect();
  }
  dispose(): void {
    this.stop();
    // Needs `__iframe` and `__stage`, so both are cleared only afterwards.
    this.__disconnect();
    this.__revokeURL();
    this.__viewport = null;
    this.__iframe = null;
    this.__stage = null;
    this.__invalid = true;
  }

  /** Creates the iframe if both `stage` and `viewPort` are set. */
  __createElement(): void {
    if (this.__invalid) throw new ASError();
    if (this.__iframe || !this.__stage || !this.__viewport) return;
    this.__iframe = document.createElement('iframe');
    Object.assign(this.__iframe.style, {
      position: 'absolute',
      left: '0',
      top: '0',
      border: '0',
      background: 'white',
      zIndex: String(Z_INDEX + this.__id),
      transformOrigin: 'left top',
    });
    // Set before `reload` assigns the address, so that the first load is reported too.
    this.__iframe.onload = () => this.__contentComplete();
    this.reload();
  }
  __contentComplete(): void {
    this.dispatchEventAsync(new Event(Event.COMPLETE));
  }
  __connect(): void {
    this.__createElement();
    // Every change of the viewport comes through here. The check of the parent keeps the view from
    // being listed twice on the stage.
    if (this.__iframe && !this.__iframe.parentElement && this.__stage && this.__viewport) {
      this.__stage.__stageWebViews.push(this);
      this.__stage.__page.__bodyInternal.appendChild(this.__iframe);
    }
    this.__updateViewport();
  }
  __disconnect(): void {
    if (!this.__iframe?.parentElement || !this.__stage) return;
    const views = this.__stage.__stageWebViews;
    views.removeAt(views.indexOf(this));
    // Browsers discard the page of a removed iframe and load `src` again when `__connect` puts the
    // element back.
    this.__iframe.remove();
  }
  __updateViewport(): void {
    if (!this.__iframe || !this.__viewport) return;
    this.__iframe.width = String(this.__viewport.width);
    this.__iframe.height = String(this.__viewport.height);
    this.__updateTransform();
  }
  __updateTransform(): void {
    if (!this.__iframe || !this.__viewport || !this.__stage) return;
    // The stage's offset is divided by the pixel ratio to get CSS pixels, while the viewport is in
    // CSS pixels already. With x = 10, tx = 30 and a ratio of 2, the iframe moves to 10 + 15 =
    // 25px.
    const { tx, ty } = this.__stage.__internal.transform._matrix;
    const ratio = Capabilities.__getPixelAspectRatio();
    const { x, y } = this.__viewport;
    this.__iframe.style.transform = `translate(${x + tx / ratio}px, ${y + ty / ratio}px)`;
  }
  override toString(): string {
    return '[object StageWebView]';
  }
  static {
    define(this, 'flash.media::StageWebView', { final: true });
  }
}
