import type { int } from '../../../kernel/asc';
import type { WContext3D } from '../renderer3D/WContext3D';
import type { WTexture } from '../renderer3D/WTexture';

/** The size of the canvas in pixels. The canvas is small because WebGL 1 always uploads all of it. */
const WIDTH = 512;
const HEIGHT = 256;
/**
 * The number of pages in the texture. Each page holds the content of one canvas, and the pages lie below each other.
 */
const PAGES = 4;

/** Draws a picture on a 2D canvas, with its top left corner at `x`, `y`. */
export type Paint = (pen: CanvasRenderingContext2D, x: int, y: int) => void;

/** A 2D canvas where many vector drawings are rendered side by side, in rows, to upload them to the GPU together. */
export class DrawingSheet {
  private readonly pen: CanvasRenderingContext2D;
  private readonly texture: WTexture;
  private page: int = 0;
  /** The position of the next drawing on the canvas, in pixels. `bottom` is the top of the next row of drawings. */
  private left: int = 0;
  private top: int = 0;
  private bottom: int = 0;
  /** The height in pixels of the part of the canvas that contains drawings, including their borders. */
  private usedHeight: int = 0;
  constructor(device: WContext3D) {
    const canvas = Object.assign(document.createElement('canvas'), { width: WIDTH, height: HEIGHT });
    this.pen = canvas.getContext('2d')!;
    this.texture = device.createTexture(WIDTH, HEIGHT * PAGES);
  }
  static fits(width: int, height: int): boolean {
    return width <= WIDTH && height <= HEIGHT;
  }
  /** The position of the next drawing in the texture, in pixels. */
  get x(): int {
    return this.left;
  }
  get y(): int {
    return this.page * HEIGHT + this.top;
  }
  /** Finds a place for the next drawing. Returns false if the sheet is full, until `__getTexture` empties it. */
  findRoom(width: int, height: int): boolean {
    if (this.left + width > WIDTH) {
      this.left = 0;
      this.top = this.bottom;
    }
    if (this.top + height > HEIGHT) this.uploadPage();
    return this.page < PAGES;
  }
  /**
   * Renders a drawing at the place found by `findRoom`. `width` and `height` include an empty border, which adjacent
   * drawings share.
   */
  draw(width: int, height: int, border: int, paint: Paint): void {
    paint(this.pen, this.left + border, this.top + border);
    this.left += width - border;
    this.bottom = Math.max(this.bottom, this.top + height - border);
    this.usedHeight = Math.max(this.usedHeight, this.top + height);
  }
  private uploadPage(): void {
    const { pen } = this;
    this.texture.uploadCanvas(pen.canvas, this.page * HEIGHT, this.usedHeight);
    pen.setTransform(1, 0, 0, 1, 0, 0);
    pen.clearRect(0, 0, WIDTH, HEIGHT);
    this.left = this.top = this.bottom = this.usedHeight = 0;
    this.page++;
  }
  /** Returns the texture with all drawings, and empties the sheet. */
  __getTexture(): WTexture {
    if (this.usedHeight) this.uploadPage();
    this.page = 0;
    return this.texture;
  }
}
