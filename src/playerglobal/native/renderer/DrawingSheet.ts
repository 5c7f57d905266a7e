import type { int } from '../../../kernel/asc';
import { WContext3DTextureFormat } from '../renderer3D/enumerations';
import type { WContext3D } from '../renderer3D/WContext3D';
import type { WTexture } from '../renderer3D/WTexture';

/** Of the canvas. WebGL 1 takes all of it, however little was drawn. */
const WIDTH = 512;
const HEIGHT = 256;
/** The texture takes so many canvases, one below the other. */
const PAGES = 4;

/** Draws with the page's canvas, where the corner of the picture is at x, y. */
export type Paint = (pen: CanvasRenderingContext2D, x: int, y: int) => void;

/** A canvas of the page that drawings share on their way to the GPU, so that a few uploads take them all. They stand in rows. */
export class DrawingSheet {
  private readonly pen: CanvasRenderingContext2D;
  private readonly texture: WTexture;
  private page: int = 0;
  /** Where the next drawing goes on its page, and where the next row begins. */
  private left: int = 0;
  private top: int = 0;
  private bottom: int = 0;
  /** Of its page, from the top: those that drawings take with their borders. */
  private rows: int = 0;
  constructor(device: WContext3D) {
    const canvas = Object.assign(document.createElement('canvas'), { width: WIDTH, height: HEIGHT });
    this.pen = canvas.getContext('2d') as CanvasRenderingContext2D;
    this.texture = device.createTexture(WIDTH, HEIGHT * PAGES, WContext3DTextureFormat.BGRA, false);
  }
  static fits(width: int, height: int): boolean {
    return width <= WIDTH && height <= HEIGHT;
  }
  /** Where the next drawing goes in the texture. */
  get x(): int {
    return this.left;
  }
  get y(): int {
    return this.page * HEIGHT + this.top;
  }
  /** False: there is none before `take`. */
  findRoom(width: int, height: int): boolean {
    if (this.left + width > WIDTH) {
      this.left = 0;
      this.top = this.bottom;
    }
    if (this.top + height > HEIGHT) this.turnPage();
    return this.page < PAGES;
  }
  /** The size counts an empty border on each side, which neighbours share. */
  draw(width: int, height: int, border: int, paint: Paint): void {
    paint(this.pen, this.left + border, this.top + border);
    this.left += width - border;
    this.bottom = Math.max(this.bottom, this.top + height - border);
    this.rows = Math.max(this.rows, this.top + height);
  }
  private turnPage(): void {
    const { pen } = this;
    this.texture.uploadCanvas(pen.canvas, this.page * HEIGHT, this.rows);
    pen.setTransform(1, 0, 0, 1, 0, 0);
    pen.clearRect(0, 0, WIDTH, HEIGHT);
    this.left = this.top = this.bottom = this.rows = 0;
    this.page++;
  }
  /** All drawings, on the GPU. The sheet is empty then. */
  take(): WTexture {
    if (this.rows) this.turnPage();
    this.page = 0;
    return this.texture;
  }
}
