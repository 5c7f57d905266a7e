// A film with two frames. It shows a red square of 10 x 10 pixels, named "box", at (100, 50). In frame 2, which has the
// label "end", the square is twice as large.

import { SWFSymbol } from '../../../src/playerglobal/native/format/swf/data/names';
import { SWFFillStyle } from '../../../src/playerglobal/native/format/swf/data/SWFFillStyle';
import { SWFMatrix } from '../../../src/playerglobal/native/format/swf/data/SWFMatrix';
import { SWFShapeWithStyle } from '../../../src/playerglobal/native/format/swf/data/SWFShapeWithStyle';
import { SWF } from '../../../src/playerglobal/native/format/swf/SWF';
import { TagSymbolClass } from '../../../src/playerglobal/native/format/swf/tags/linkage';
import { PlaceFlag } from '../../../src/playerglobal/native/format/swf/tags/PlaceFlag';
import { TagDefineShape4 } from '../../../src/playerglobal/native/format/swf/tags/TagDefineShape4';
import { TagFrameLabel } from '../../../src/playerglobal/native/format/swf/tags/TagFrameLabel';
import { TagPlaceObject2 } from '../../../src/playerglobal/native/format/swf/tags/TagPlaceObject2';
import { TagShowFrame } from '../../../src/playerglobal/native/format/swf/tags/timeline';
import { ByteArray } from '../../../src/playerglobal/utils/ByteArray';
import { make } from '../../film/values';
import { change, straight } from './shapes';

/**
 * Builds a small film from tags, publishes it to bytes and has the base class load those bytes, so
 * tests use a film that has passed through both the writer and the reader. The order of the tags
 * matters: the shape comes before the placement that uses its id, and each ShowFrame ends a frame.
 * The second placement has no character id but the MOVE flag, so it changes the object that is
 * already at depth 1.
 */
function square(): TagDefineShape4 {
  const shape = new SWFShapeWithStyle();
  shape.fillStyles = [Object.assign(new SWFFillStyle(), { rgb: 0xffff0000 })];
  // Edges are relative and in twips, 20 to a pixel, so 200 is 10 pixels, and the four edges lead
  // back to the start. Fill styles are numbered from 1, since 0 means no fill.
  shape.records = [change({ fillStyle0: 1 }), straight(200, 0), straight(0, 200), straight(-200, 0), straight(0, -200)];
  const tag = Object.assign(new TagDefineShape4(), { characterId: 1, shapes: shape });
  // The order is left, right, top, bottom. The bounds must match the edges above.
  tag.shapeBounds.__setTwips(0, 200, 0, 200);
  return tag;
}
function placed(scale: number, values: Partial<TagPlaceObject2>): TagPlaceObject2 {
  const matrix = new SWFMatrix();
  // Unlike the edges, the position is given in pixels.
  matrix.__setTo(scale, 0, 0, scale, 100, 50);
  return Object.assign(new TagPlaceObject2(), { depth: 1, matrix }, values);
}
function write(): ByteArray {
  const film = new SWF();
  film.compressed = false;
  film.version = 9;
  film.frameRate = 24;
  // This is 640 x 480 pixels, as 12800 / 20 = 640 and 9600 / 20 = 480.
  film.frameSize.__setTwips(0, 12800, 0, 9600);
  film._tags.push(
    square(),
    make(TagSymbolClass, {
      symbols: [make(SWFSymbol, { tagId: 0, name: 'film.Root' }), make(SWFSymbol, { tagId: 1, name: 'film.Box' })],
    }),
    placed(1, { characterId: 1, instanceName: 'box' }),
    new TagShowFrame(),
    Object.assign(new TagFrameLabel(), { frameName: 'end' }),
    placed(2, { flags1: PlaceFlag.MOVE }),
    new TagShowFrame(),
  );
  const bytes = new ByteArray();
  film.publish(bytes);
  return bytes;
}

export class TwoFrameFilm extends SWF {
  constructor() {
    super(write());
  }
  /**
   * Returns the tag that belongs to the loaded film, not the object that square created.
   */
  get box(): TagDefineShape4 {
    return this.getDefinitionTag(1) as TagDefineShape4;
  }
}
