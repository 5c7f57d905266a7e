import { SWFColorTransformWithAlpha } from '../src/playerglobal/native/format/swf/data/SWFColorTransformWithAlpha';
import { SWFMatrix } from '../src/playerglobal/native/format/swf/data/SWFMatrix';
import { SWF } from '../src/playerglobal/native/format/swf/SWF';
import { PlaceFlag } from '../src/playerglobal/native/format/swf/tags/PlaceFlag';
import { TagDefineSprite } from '../src/playerglobal/native/format/swf/tags/TagDefineSprite';
import { TagPlaceObject2 } from '../src/playerglobal/native/format/swf/tags/TagPlaceObject2';
import { TagShowFrame } from '../src/playerglobal/native/format/swf/tags/timeline';
import { ByteArray } from '../src/playerglobal/utils/ByteArray';
import { bench, size } from '../tools/testing/bench';

// the film of the benchmark has about as many sprites and placements as the game's film
const SPRITES = 1126;
const PLACEMENTS = 41_500;
/** The number of display objects in a sprite. Each has its own depth. */
const DEPTHS = 7;
/** The number of display objects that move in each frame of a sprite. */
const MOVING = 2;

function makeSprite(characterId: number, placements: number): TagDefineSprite {
  const sprite = Object.assign(new TagDefineSprite(), { characterId });
  for (let i = 0; i < placements; i++) {
    const matrix = new SWFMatrix().__setTo(Math.cos(i), Math.sin(i), -Math.sin(i), Math.cos(i), i * 3, i * 5);
    const tag = Object.assign(new TagPlaceObject2(), { depth: i + 1, matrix });
    if (i < DEPTHS) Object.assign(tag, { characterId: 1, instanceName: i ? null : 'body' });
    else {
      Object.assign(tag, { depth: (i % MOVING) + 1, flags1: PlaceFlag.MOVE });
      if (i % 8 === 0)
        tag.colorTransform = Object.assign(new SWFColorTransformWithAlpha(), { alphaMultiplier: i / 64 });
    }
    sprite._tags.push(tag);
    if (i >= DEPTHS - 1 && i % MOVING === 0) sprite._tags.push(new TagShowFrame());
  }
  return sprite;
}
function makeFilm(): ByteArray {
  const film = new SWF();
  film.compressed = false;
  for (let i = 0, left = PLACEMENTS; i < SPRITES; i++) {
    const placements = Math.round(left / (SPRITES - i));
    film._tags.push(makeSprite(i + 2, placements));
    left -= placements;
  }
  film._tags.push(new TagShowFrame());
  const bytes = new ByteArray();
  film.publish(bytes);
  return bytes;
}
const bytes = makeFilm();

/** The tag code of sprites. */
const SPRITE = 39;
/** The length of the film's header, in bytes. */
const HEADER = 21;
/**
 * Goes from one tag header to the next, which is the least that any reader must do, and returns the number of tags. If
 * `deep`, this includes the tags inside sprites.
 */
function walk(deep: boolean): number {
  const content = bytes.__bytes;
  const view = new DataView(content.buffer, content.byteOffset, content.length);
  let tags = 0;
  for (let at = HEADER; at < content.length; tags++) {
    const word = view.getUint16(at, true);
    at += 2;
    let length = word & 0x3f;
    if (length === 0x3f) {
      length = view.getUint32(at, true);
      at += 4;
    }
    at += deep && word >> 6 === SPRITE ? 4 : length;
  }
  return tags;
}
/** Opens the film and reads the objects in each frame of each sprite. */
function playAll(): SWF {
  const film = new SWF(bytes);
  for (const tag of film._tags)
    if (tag instanceof TagDefineSprite) for (const frame of tag._frames) frame.getObjectsSortedByDepth();
  return film;
}

const name = `a film of ${SPRITES} sprites with ${PLACEMENTS} placements`;
bench(`open ${name}`, {
  SWF: () => new SWF(bytes),
  'only going over its tag headers': () => walk(false),
  'also over those in its sprites': () => walk(true),
});
bench('open it and read every frame of every sprite', {
  SWF: playAll,
  'only going over all tag headers': () => walk(true),
});
size(`memory of ${name}, per placement`, PLACEMENTS, () => new SWF(bytes));
size('with every frame of every sprite read', PLACEMENTS, playAll);
