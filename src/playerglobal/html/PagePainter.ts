import type { int } from '../../kernel/asc';
import { Bitmap } from '../display/Bitmap';
import { BitmapData } from '../display/BitmapData';
import type { DisplayObject } from '../display/DisplayObject';
import { StageDisplayState } from '../display/stageEnumerations';
import { Event } from '../events/Event';
import { Matrix } from '../geom/Matrix';
import { Rectangle } from '../geom/Rectangle';
import type { HTMLLoader } from './HTMLLoader';
import { later } from './later';

/** The maximum number of times that a page is painted during a frame of the stage. */
const PAINTS_PER_FRAME = 3;
/** A 3D matrix that only moves objects along x and y. Null stands for any value. */
const TRANSLATION = [1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, null, null, 0, 1];

/** Transforms the corners of a rectangle and returns their bounds. Rotations aren't supported. */
export function transformRect(rectangle: Rectangle, matrix: Matrix): Rectangle {
  const a = matrix.transformPoint(rectangle.topLeft);
  const b = matrix.transformPoint(rectangle.bottomRight);
  return new Rectangle(Math.min(a.x, b.x), Math.min(a.y, b.y), Math.abs(a.x - b.x), Math.abs(a.y - b.y));
}

/** Collects the areas of a page that have changed, and lets the browser engine paint them into a bitmap. */
export class PagePainter {
  readonly m_bitmap = new Bitmap();
  m_currDirtyRect = new Rectangle();
  /** True if the browser engine stores the bottom row of the picture first. */
  m_invertBitmap = false;
  readonly m_paintTimer = later(() => this.onPaintTimer());
  constructor(readonly page: HTMLLoader) {}
  private get area(): Rectangle {
    return new Rectangle(0, 0, this.page.m_Width, this.page.m_Height);
  }
  invalidate(): void {
    this.m_currDirtyRect = new Rectangle();
    this.invalidateRect(this.area);
  }
  invalidateRect(area: Rectangle): void {
    this.m_currDirtyRect = this.m_currDirtyRect.union(area);
    if (this.m_paintTimer.running) return;
    const frameRate = this.page.stage?.frameRate;
    this.m_paintTimer.delay = frameRate ? Math.max(1, 1000 / (PAINTS_PER_FRAME * frameRate)) : 1;
    this.m_paintTimer.start();
  }
  onPaintTimer(): void {
    this.page.nativeLayout();
    this.ensureBitmap();
    this.m_paintTimer.stop(); // the layout may have started it again, but its changes are painted right below
    const area = this.m_currDirtyRect;
    this.m_currDirtyRect = new Rectangle();
    this.paint(area);
    if (this.m_currDirtyRect.isEmpty()) this.page.dispatchEvent(new Event(Event.HTML_RENDER));
  }
  ensureBitmap(): void {
    const { m_Width: width, m_Height: height } = this.page;
    const { m_bitmap: bitmap } = this;
    const old = this.__data;
    if (old?.width === width && old.height === height) return;
    this.__data = null;
    this.m_currDirtyRect = this.area;
    if (!width || !height) {
      this.m_currDirtyRect.setEmpty();
      return;
    }
    this.__data = new BitmapData(width, height, true, 0);
    if (this.m_invertBitmap) bitmap.transform.matrix = new Matrix(1, 0, 0, -1, 0, height);
  }
  paint(area: Rectangle): void {
    const { page, m_bitmap: bitmap } = this;
    if (page.m_Width && page.m_Height) page.nativePaint(area, transformRect(area, bitmap.transform.matrix!));
    else this.__data = null;
  }
  /** The bitmap that the browser engine paints into. It is stored in the page, where the engine reads it. */
  get __data(): BitmapData | null {
    return (Reflect.get(this.page, 'm_BitmapData') as BitmapData | null | undefined) ?? null;
  }
  set __data(value: BitmapData | null) {
    Reflect.set(this.page, 'm_BitmapData', value);
    this.m_bitmap.bitmapData = value;
  }

  /**
   * Returns true if plug-ins can be shown. They are always painted on top, so the page must be opaque and must not have
   * filters, a scale or a rotation.
   */
  canShowPlugins(): boolean {
    const { page } = this;
    const { stage } = page;
    if (!stage || !this.__data || !page.m_Width || !page.m_Height) return false;
    if (stage.fullScreenSourceRect && stage.displayState !== StageDisplayState.NORMAL) return false;
    for (let o: DisplayObject | null = page; o; o = o.parent)
      if (!o.visible || o.filters.length || o.alpha < 1) return false;
    return this._isSimpleMatrix();
  }
  _isSimpleMatrix(): boolean {
    const { concatenatedMatrix: m, matrix3D } = this.page.transform;
    if (m) return m.a === 1 && m.b === 0 && m.c === 0 && m.d === 1;
    const numbers = matrix3D?.rawData as ArrayLike<int> | undefined;
    return numbers !== undefined && TRANSLATION.every((wanted, i) => wanted === null || numbers[i] === wanted);
  }
}
