import { define, int, strict } from '../../kernel/asc';
import { type Named, strictNamed } from '../../kernel/named';
import { Context3D } from '../display3D/Context3D';
import { Event } from '../events/Event';
import { EventDispatcher } from '../events/EventDispatcher';
import { Dirty } from '../native/display/changes';
import { Capabilities } from '../system/Capabilities';
import { setTimeout } from '../utils/functions';
import { Vector$String } from '../vec/Vector';
import type { Stage } from './Stage';

const stages: Named<Stage> = { name: 'flash.display::Stage' };

/** A layer for 3D graphics below everything that the stage draws. It is empty until `requestContext3D` is called. */
export class Stage3D extends EventDispatcher {
  static sID: int = 0;
  readonly __id: int = Stage3D.sID++;
  readonly __stage: Stage;
  __context3D: Context3D | null = null;
  __canvas: HTMLCanvasElement | null = null;
  /** The distance from the stage's left edge, in CSS pixels. `__y` is the distance from its top edge. */
  __x: int = 0;
  __y: int = 0;
  __visible = true;
  constructor(stage: Stage) {
    super();
    this.__stage = strictNamed(stage, stages)!;
  }

  get context3D(): Context3D | null {
    return this.__context3D;
  }
  get x(): number {
    return this.__x;
  }
  set x(value: number) {
    this.__x = int(value);
    this.__updateTransform();
  }
  get y(): number {
    return this.__y;
  }
  set y(value: number) {
    this.__y = int(value);
    this.__updateTransform();
  }
  get visible(): boolean {
    return this.__visible;
  }
  set visible(value: boolean) {
    this.__visible = Boolean(value);
    this.__showCanvas();
  }

  /** Creates a 3D context and disposes of the previous one. "context3DCreate" is dispatched later. */
  requestContext3D(_context3DRenderMode = 'auto', _profile = 'baseline'): void {
    const canvas = document.createElement('canvas');
    canvas.width = canvas.height = 0;
    Object.assign(canvas.style, { position: 'absolute', zIndex: String(this.__id) });
    const attributes = { alpha: false, premultipliedAlpha: true, depth: true, stencil: true };
    // This may throw an error. The previous context is disposed of only afterwards, so that it stays usable then.
    const context = new Context3D(canvas, attributes, this);
    this.__context3D?.__wctx3D.dispose();
    this.__canvas?.remove();
    this.__context3D = context;
    this.__canvas = this.__stage.__page.__bodyInternal.appendChild(canvas);
    this.__showCanvas();
    // the stage must be drawn again, now without its background, which would hide this layer
    this.__stage.__setDirty(Dirty.COLOR);
    setTimeout(() => this.dispatchEvent(new Event(Event.CONTEXT3D_CREATE)), 1);
  }
  requestContext3DMatchingProfiles(profiles: Vector$String): void {
    strict(profiles, Vector$String);
    this.requestContext3D();
  }
  __showCanvas(): void {
    if (this.__canvas) this.__canvas.style.visibility = this.__visible ? 'visible' : 'hidden';
  }
  /**
   * Sets the position and scale of the layer's canvas. A canvas that is larger than that of the stage is scaled down to
   * the same size. If `devicePixelRatio` is 1, it isn't scaled, so that each of its pixels is one pixel of the screen.
   */
  __updateTransform(): void {
    const { __canvas: canvas, __stage: stage } = this;
    if (!canvas) return;
    const { tx, ty } = stage.__internal.transform._matrix;
    const ratio = Capabilities.__getPixelAspectRatio();
    const fit = (size: int, room: number): number => (ratio === 1 ? 1 : Math.min(room / (size * ratio), 1));
    const scaleX = fit(canvas.width, stage.__page.__viewportWidth);
    const scaleY = fit(canvas.height, stage.__page.__viewportHeight);
    canvas.style.transformOrigin = 'left top';
    canvas.style.transform = `matrix(${scaleX},0,0,${scaleY},${this.__x + tx / ratio},${this.__y + ty / ratio})`;
  }
  static {
    define(this, 'flash.display::Stage3D');
  }
}
