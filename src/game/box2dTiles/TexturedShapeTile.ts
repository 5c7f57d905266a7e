import { define, type uint } from '../../kernel/asc';
import { Bitmap, BitmapData, GlowFilter, Matrix, MovieClip, Point, Shape } from '../../playerglobal/flash';
import { Config } from '../general/Config';
import { Trig } from '../general/Trig';
import { basicTile, circleAround } from './basicTile';

/** Pixels around the stamps behind the picture. */
const STAMP_MARGIN = 10;

/** A tile that draws its own picture: the shape of its body. No tile of the game does so yet. */
export class TexturedShapeTile extends basicTile {
  /** Fills the shape. Null: `fillColour` does. */
  texture: BitmapData | null = null;
  fillColour: uint = 0x333333;
  fillAlpha = 1;
  outline = true;
  outlineColour: uint = 0;
  outlineThickness = 2;
  innerGlow = false;
  innerGlowColour: uint = 0x808000;
  innerGlowStrength = 0.4;
  innerGlowWidth = 5;
  innerGlowAlpha = 0.3;
  outsideGlow = false;
  outsideGlowColour: uint = 0xe55d15;
  outsideGlowStrength = 0.4;
  outsideGlowWidth = 25;
  outsideGlowAlpha = 0.3;

  private readonly shape = new Shape();
  /** The picture of the shape, and the distance from the tile's position to its top left corner. */
  private picture: { readonly data: BitmapData; readonly x: number; readonly y: number } | null = null;
  private readonly bitmaps: BitmapData[] = [];
  private backStamps: MovieClip | null = null;
  private maskedStamps: MovieClip | null = null;

  /** Draws the picture and adds the tile to the map, at a position in pixels. `angle` is in radians. */
  place(x: number, y: number, angle = 0): void {
    const { outsideGlow, outsideGlowWidth, outline, outlineThickness } = this;
    const clip = new MovieClip();
    this.drawShape();
    const margin = Math.max(outsideGlow ? outsideGlowWidth : 0, outline ? outlineThickness : 0);
    this.picture = this.addPicture(clip, this.shape, margin);
    const { data } = this.picture;
    const glow = (colour: uint, alpha: number, width: number, strength: number, isInside = false): void => {
      const filter = new GlowFilter(colour, alpha, width, width, strength, 1, isInside);
      data.applyFilter(data, data.rect, new Point(), filter);
    };
    if (this.innerGlow)
      glow(this.innerGlowColour, this.innerGlowAlpha, this.innerGlowWidth, this.innerGlowStrength, true);
    if (outsideGlow) glow(this.outsideGlowColour, this.outsideGlowAlpha, outsideGlowWidth, this.outsideGlowStrength);
    if (outline) glow(this.outlineColour, 1, outlineThickness, 10);
    this.init(x, y, clip, angle);
  }
  /** Draws `source` into a new bitmap that is `margin` pixels larger on each side, and adds that behind the others. */
  private addPicture(clip: MovieClip, source: Shape | MovieClip, margin: number): NonNullable<typeof this.picture> {
    const { x, y, width, height } = source.getBounds(source);
    const data = new BitmapData(Math.ceil(width + 2 * margin), Math.ceil(height + 2 * margin), true, 0);
    const place = { data, x: x - margin, y: y - margin };
    data.draw(source, new Matrix(1, 0, 0, 1, -place.x, -place.y));
    this.bitmaps.push(data);
    const bitmap = new Bitmap(data, 'auto', true);
    bitmap.x = place.x;
    bitmap.y = place.y;
    clip.addChildAt(bitmap, 0);
    return place;
  }
  private drawShape(): void {
    const { graphics } = this.shape;
    const scale = Config.m_physScale;
    graphics.clear();
    if (this.texture) graphics.beginBitmapFill(this.texture);
    else graphics.beginFill(this.fillColour, this.fillAlpha);
    if (this.isCircle) {
      const { centre, radius } = circleAround(this.pointList);
      graphics.drawCircle(centre.x * scale, centre.y * scale, radius * scale);
    } else
      for (const [i, { x, y }] of this.pointList.entries())
        if (i) graphics.lineTo(x * scale, y * scale);
        else graphics.moveTo(x * scale, y * scale);
    graphics.endFill();
  }
  override update(): void {
    const { clip, box2dBody: body } = this;
    if (!clip || !body || this.destroyed) return;
    this.moveToBody(clip, body);
    this.turnTo(body.GetAngle() * Trig.RADCONVERT);
  }

  // Stamps: clips at positions relative to the tile. They are visible from the next call of `finaliseStamps` on.

  /** Adds a clip behind the picture. */
  addBackStamp(stamp: MovieClip): void {
    this.backStamps ??= new MovieClip();
    this.backStamps.addChild(stamp);
  }
  /** Adds a clip of which only the part inside the shape is visible. */
  addMaskedStamp(stamp: MovieClip): void {
    this.maskedStamps ??= new MovieClip();
    this.maskedStamps.addChild(stamp);
  }
  finaliseStamps(): void {
    const { backStamps, maskedStamps, picture, shape, clip } = this;
    if (!clip || !picture) return;
    if (backStamps?.width) this.addPicture(clip, backStamps, STAMP_MARGIN);
    if (!maskedStamps?.width) return;
    const masked = new MovieClip();
    masked.addChild(maskedStamps);
    masked.addChild(shape);
    maskedStamps.mask = shape;
    picture.data.draw(masked, new Matrix(1, 0, 0, 1, -picture.x, -picture.y));
  }
  override destroy(): void {
    super.destroy();
    for (const bitmap of this.bitmaps.splice(0)) bitmap.dispose();
  }
  static {
    define(this, 'com.brindlewick.box2dTiles::TexturedShapeTile', { plain: true });
  }
}
