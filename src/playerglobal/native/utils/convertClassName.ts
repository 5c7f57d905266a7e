import { defineFunctions } from '../../../kernel/asc';

/** The package of the classes from which symbols of films are created. */
export const INSTANCES = 'flash.__native.format.swf.instance::';
/** The public class for each class of the package `INSTANCES`. */
const PUBLIC_NAMES = new Map([
  ['Bitmap', 'flash.display::Bitmap'],
  ['BitmapAsset', 'flash.display::Bitmap'],
  ['BitmapData', 'flash.display::BitmapData'],
  ['Shape', 'flash.display::Shape'],
  ['MorphShape', 'flash.display::MorphShape'],
  ['Sprite', 'flash.display::Sprite'],
  ['SpriteAsset', 'flash.display::Sprite'],
  ['MovieClip', 'flash.display::MovieClip'],
  ['SimpleButton', 'flash.display::SimpleButton'],
  ['StaticText', 'flash.text::StaticText'],
  ['DynamicText', 'flash.text::TextField'],
  ['Font', 'flash.text::Font'],
  ['FontAsset', 'flash.text::Font'],
  ['Sound', 'flash.media::Sound'],
  ['Video', 'flash.media::Video'],
  ['ByteArray', 'flash.utils::ByteArray'],
  ['ByteArrayAsset', 'flash.utils::ByteArray'],
]);

/**
 * Converts the class name of an object that a film has created to the name of its public class, such as
 * "…swf.instance::SpriteAsset" to "flash.display::Sprite". Other names are returned unchanged.
 */
export function convertClassName(name: string): string {
  return (name.startsWith(INSTANCES) && PUBLIC_NAMES.get(name.slice(INSTANCES.length))) || name;
}
defineFunctions('flash.__native.format.swf.utils', { convertClassName });
