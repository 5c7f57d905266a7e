import { define, registered, type uint } from '../../kernel/asc';
import { Bitmap } from '../../playerglobal/display/Bitmap';
import { BitmapData } from '../../playerglobal/display/BitmapData';
import type { LookClass } from '../models/GUIModel';
import { ThemeBackground } from './BaseTheme';
import { render } from './render';

const WHITE: uint = 0xffffff;
/** The smallest scale at which the logo is readable, relative to the size of its drawing. Below that, it is hidden. */
const MIN_LOGO_SCALE = 0.3;

const draw = (name: string) => new (registered(name) as unknown as LookClass)();
/** Returns the leftmost pixel column of a drawing. The bands around the game stretch it over their whole width. */
function sample(name: string, height?: uint): BitmapData {
  const art = draw(name);
  const column = new BitmapData(1, height ?? Math.floor(art.height), false, WHITE);
  column.draw(art);
  return column;
}

/**
 * Fills the bands around the game with a pattern, and draws a line between them and the game. Shows a logo if the right
 * band is wide enough.
 */
export class DevBackground extends ThemeBackground {
  readonly __band = draw('Developer_left_BG');
  readonly __logoArt = draw('logo_qlm2');
  readonly __logo = new Bitmap();
  // the parts of the background, in drawing order from back to front
  readonly __pieces: Readonly<Record<'top' | 'bottom' | 'left' | 'right', Bitmap>>;
  readonly __lines: Readonly<Record<'top' | 'bottom' | 'left' | 'right', Bitmap>>;
  /**
   * Lines that continue those left and right of the game to the stage's upper and lower edge. Order: upper left, upper
   * right, lower left, lower right.
   */
  readonly __ends: readonly [Bitmap, Bitmap, Bitmap, Bitmap];
  constructor(offsetX: number, offsetY: number, stageWidth: number, stageHeight: number) {
    super();
    const add = (data: BitmapData): Bitmap => this.addChild(new Bitmap(data)) as Bitmap;
    const [flat, upright] = [sample('Developer_down_bg'), sample('Developer_left_BG')];
    const [line, end] = [sample('Developer_hor_line', 1), sample('Developer_ver_line_2', 1)];
    this.__pieces = { top: add(flat), bottom: add(flat), left: add(upright), right: add(upright) };
    this.__lines = { top: add(line), bottom: add(line), left: add(line), right: add(line) };
    this.__ends = [add(end), add(end), add(end), add(end)];
    this.addChild(this.__logo);
    this.DrawBG(offsetX, offsetY, stageWidth, stageHeight);
  }
  override DrawBG(offsetX: number, offsetY: number, stageWidth: number, stageHeight: number): void {
    const side = Math.ceil(offsetX);
    const band = Math.round(offsetY);
    const width = Math.ceil(stageWidth);
    const height = Math.ceil(stageHeight);
    const inner = width - 2 * side;
    const { __pieces: pieces, __lines: lines, __ends: ends } = this;
    place(pieces.left, 0, 0, side, height);
    place(pieces.right, width - side, 0, side, height);
    place(pieces.top, side, 0, inner, band);
    place(pieces.bottom, side, height - band, inner, band);
    const sideLine = side > 0 ? 1 : 0;
    const bandLine = band > 0 ? 1 : 0;
    place(lines.left, side, band, sideLine, height - 2 * band);
    place(lines.right, width - side - 1, band, sideLine, height - 2 * band);
    place(lines.top, side, band, inner, bandLine);
    place(lines.bottom, side, height - band - 1, inner, bandLine);
    ends.forEach((end, i) => {
      place(end, i % 2 ? width - side - 1 : side, i < 2 ? 0 : height - band, sideLine, band);
    });
    this.__placeLogo(side, width, height);
  }
  __placeLogo(side: number, width: number, height: number): void {
    const { __logo: logo, __band } = this;
    const scale = Math.min(side / __band.width, height / __band.height);
    logo.visible = scale >= MIN_LOGO_SCALE;
    logo.bitmapData?.dispose();
    logo.bitmapData = null;
    if (!logo.visible) return;
    const { bitmapData, matrix } = render(this.__logoArt, scale);
    logo.bitmapData = bitmapData;
    logo.transform.matrix = matrix;
    logo.x = Math.trunc(width - side + (side - logo.width) / 2);
    logo.y = Math.trunc(height - 1.5 * logo.height);
  }
  static {
    define(this, 'com.velmorakit.themes.developer::DevBackground');
  }
}
function place(piece: Bitmap, x: number, y: number, width: number, height: number): void {
  piece.visible = width > 0 && height > 0;
  if (!piece.visible) return;
  piece.x = x;
  piece.y = y;
  piece.width = width;
  piece.height = height;
}
