/*
 * Draws two lines of text, a bold title and a plain address, on a filled rounded box and returns
 * the drawing as a bitmap. The text is added before anything is measured, because the sizes of the
 * field, the box and the bitmap follow from it in this order.
 */
import { as } from '../../kernel/asc';
import { BitmapData } from '../display/BitmapData';
import { Sprite } from '../display/Sprite';
import { Capabilities } from '../system/Capabilities';
import { TextField } from '../text/TextField';
import { TextFormat } from '../text/TextFormat';

const CORNER = 10;

/** Returns the picture that is shown at the pointer while the user drags a link: its title and its address. */
export function dragImageForLink(address: string, title: string): BitmapData {
  const [color, widest] = Capabilities.os.startsWith('Windows') ? [0x8c8c8c, 192] : [0xb3b3b3, 320];
  const box = new Sprite();
  const field = new TextField();
  field.x = 4;
  field.y = 2;
  box.addChild(field);
  field.defaultTextFormat = new TextFormat('_sans', 11, null, true);
  field.backgroundColor = color;
  field.appendText(`${as(title, String)}\n`);
  field.defaultTextFormat = new TextFormat('_sans', 10, null, false);
  field.appendText(as(address, String)!);
  // On Windows a long text gives 180 + 4 = 184 here and 184 + 8 = 192 for the box, exactly
  // `widest`.
  field.width = Math.min(widest - 12, field.textWidth) + 4;
  field.height = field.textHeight + 4;
  const [width, height] = [field.width + 8, field.height + 4];
  box.graphics.beginFill(color);
  box.graphics.drawRoundRect(0, 0, width, height, CORNER, CORNER);
  const image = new BitmapData(width, height, true, 0);
  image.draw(box);
  return image;
}
