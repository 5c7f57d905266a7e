// Classes for the six bitmaps that assets/film/required.json lists. The game never shows them, so the film has no
// pictures for them and their instances are empty.
import { className, define, type int, recordOfClass } from '../../kernel/asc';
import { BitmapData } from '../../playerglobal/flash';

/** Width and height of each picture: `package_1`, `package_2` … */
const SIZES = [
  [45, 45],
  [50, 50],
  [50, 50],
  [53, 52],
  [58, 53],
  [73, 50],
] as const;

for (const [i, [ownWidth, ownHeight]] of SIZES.entries()) {
  class Picture extends BitmapData {
    constructor(width: int = ownWidth, height: int = ownHeight) {
      super(width, height);
    }
  }
  const name = `package_${i + 1}::png`;
  define(Picture, name, { record: () => recordOfClass(name, className(BitmapData)!, []) });
}
