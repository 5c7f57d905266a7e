/*
 * Builds films from tag objects, publishes them to bytes and reads these again, so most tests
 * exercise the writer and the reader together. The results are compared as tag indexes, frame
 * contents or printed text. Films that the writer can't produce, such as damaged ones, are given
 * as hexadecimal bytes instead. The last test overwrites bytes of a valid film at random and
 * accepts only a complete read or an ASError.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { make } from '../../../../../tools/film/values';
import { change, curve } from '../../../../../tools/testing/fakes/shapes';
import { TAGS } from '../../../../../tools/testing/fakes/tags';
import { TwoFrameFilm } from '../../../../../tools/testing/fakes/timelines';
import { ASError, settings } from '../../../../kernel/asc';
import { ByteArray } from '../../../utils/ByteArray';
import { startCodec } from '../../codec/startCodec';
import { SWFAsset, SWFSymbol } from './data/names';
import { SWFMatrix } from './data/SWFMatrix';
import { SWFMorphFillStyle } from './data/SWFMorphFillStyle';
import { SWFShape } from './data/SWFShape';
import { SWFWarningEvent } from './events/SWFWarningEvent';
import { DefaultShapeExporter } from './exporters/DefaultShapeExporter';
import { SWF } from './SWF';
import { SWFData } from './SWFData';
import type { SWFTimelineContainer } from './SWFTimelineContainer';
import { TagExportAssets, TagSymbolClass } from './tags/assetNames';
import type { ITag, ShapeTag } from './tags/ITag';
import { TagDefineBinaryData, TagJPEGTables, TagSoundStreamBlock } from './tags/media';
import { PlaceFlag } from './tags/PlaceFlag';
import { TagBroken } from './tags/TagBroken';
import { TagDefineBits } from './tags/TagDefineBits';
import { TagDefineEditText } from './tags/TagDefineEditText';
import { TagDefineFont3 } from './tags/TagDefineFont3';
import { TagDefineFontAlignZones } from './tags/TagDefineFontAlignZones';
import { TagDefineFontInfo2 } from './tags/TagDefineFontInfo2';
import { TagDefineMorphShape2 } from './tags/TagDefineMorphShape2';
import { TagDefineSprite } from './tags/TagDefineSprite';
import { TagDefineText2 } from './tags/TagDefineText2';
import { TagFrameLabel } from './tags/TagFrameLabel';
import { TagPlaceObject2 } from './tags/TagPlaceObject2';
import { TagPlaceObject4 } from './tags/TagPlaceObject4';
import { TagRemoveObject2 } from './tags/TagRemoveObject2';
import { TagSoundStreamHead } from './tags/TagSoundStreamHead';
import { TagShowFrame } from './tags/timeline';

settings.release = true; // keeps the warnings about damaged films off the console

/**
 * Takes pairs of lower-case digits, so "ffd8" gives the bytes 255 and 216. Text without a pair
 * gives an empty array, because `match` then returns null.
 */
const bytes = (hexText: string): ByteArray =>
  new ByteArray().__fromArrayBuffer(
    Uint8Array.from(hexText.match(/[0-9a-f]{2}/g) ?? [], (b) => Number.parseInt(b, 16)),
  );
/**
 * Publishes without compression, so that the bytes of a tag can be found unchanged in the result.
 */
function file(tags: ITag[]): ByteArray {
  const film = make(SWF, { compressed: false });
  film._tags.push(...tags);
  const target = new ByteArray();
  film.publish(target);
  return target;
}
const read = (...tags: ITag[]): SWF => new SWF(file(tags));
/**
 * `values` is spread last and can therefore override the depth and the character id too.
 */
const place = (depth: number, characterId: number, values: Partial<TagPlaceObject2> = {}): TagPlaceObject2 =>
  make(TagPlaceObject2, { depth, characterId, ...values });
/**
 * Changes what is already at a depth. The character id 0 stands for "keep the character"; to
 * exchange it, a test calls `place` with the MOVE flag and a new id.
 */
const move = (depth: number, values: Partial<TagPlaceObject2>): TagPlaceObject2 =>
  place(depth, 0, { flags1: PlaceFlag.MOVE, ...values });
const remove = (depth: number): TagRemoveObject2 => make(TagRemoveObject2, { depth });
const frame = (): ITag => new TagShowFrame();
const label = (frameName: string): TagFrameLabel => make(TagFrameLabel, { frameName });
const matrix = new SWFMatrix();

test('a simple film is read, and prints its header, tags, frames and layers', () => {
  // Tag headers are little-endian: "4302" is 0x0243, which is type 0x0243 >> 6 = 9 with a length
  // of 3. The length 63 in "bf00" means that the real length follows in four bytes, here 0x23 =
  // 35.
  const example = new SWF(
    bytes(
      '465753034f0000007800055f00000fa000000c01004302ffffffbf0023000000010070fb49970d0c7d500001140000' +
        '00000125c9920d21ed488765303b6de1d8b40000860606010001000040000000',
    ),
  );
  // Shape records are in twentieths of a pixel, bounds in pixels. The horizontal edge of 2880 is
  // 144 pixels long, and the line of width 20 adds half a pixel on both sides, which gives w=145.
  assert.equal(
    example.toString(0, SWF.TOSTRING_FLAG_TIMELINE_STRUCTURE),
    `[SWF]
  Header:
    Version: 3
    Compression: None
    FileLength: 79
    FileLengthCompressed: 79
    FrameSize: (x=0, y=0, w=550, h=400)
    FrameRate: 12
    FrameCount: 1
  Tags:
    [09:SetBackgroundColor] Color: #ffffff
    [02:DefineShape] ID: 1, Bounds: (x=100.5, y=83.5, w=145, h=117)
      LineStyles:
        [1] [SWFLineStyle] Width: 20 Color: #000000
      ShapeRecords:
        [0] [SWFShapeRecordStyleChange] MoveTo: 4900,1680, LineStyle: 1
        [1] [SWFShapeRecordStraightEdge] Vertical: 2320
        [2] [SWFShapeRecordStraightEdge] Horizontal: -2880
        [3] [SWFShapeRecordStraightEdge] Vertical: -2320
        [4] [SWFShapeRecordStraightEdge] Horizontal: 2880
        [5] [SWFShapeRecordEnd]
    [26:PlaceObject2] Depth: 1, CharacterID: 1, Matrix: (a=1, b=0, c=0, d=1, tx=0, ty=0)
    [01:ShowFrame]${' '}
    [00:End]${' '}
  Frames:
    [0] Start: 0, Length: 4
      Defined CharacterIDs: 1
      Depth: 1, CharacterId: 1, PlacedAt: 2, LastModifiedMatrixAt: 2, IsKeyframe
  Layers:
    [0] Depth: 1, Frames: 1
      Strips:
        [0] Frame: 0, Type: STATIC`,
  );
});

test('loading another file into a film replaces its tags', () => {
  const film = read(label('a'), frame(), frame());
  film.loadBytes(file([label('b'), frame()]));
  // The three tags are the label, the ShowFrame tag and the End tag. Neither the label "a" nor the
  // two old frames may remain.
  assert.deepEqual([film._tags.length, film._frames.length, [...film.frameIndexes.keys()]], [3, 1, ['b']]);
});

test('films compressed with zlib or LZMA are read and written like uncompressed ones', async () => {
  // The codec must be ready before anything is compressed or decompressed below.
  await startCodec();
  const film = new TwoFrameFilm();
  film.compressed = true;
  const zlib = new ByteArray();
  film.publish(zlib);
  assert.equal(zlib.__toString(0, 3), 'CWS');
  const plain = new SWF(zlib).bytes;
  // The first 8 bytes hold the signature, version and file length. They are not part of the
  // compressed data, so the comparison starts after them.
  assert.deepEqual(plain.__bytes.subarray(8), film.bytes.__bytes.subarray(8));

  // Builds the expected LZMA film by hand. The compressed stream begins with 5 bytes of properties
  // and 8 bytes for the size; a film keeps the properties but drops the size. A stream of 113
  // bytes thus gives a stored length of 100.
  const stream = new ByteArray().__fromArrayBuffer(plain.__bytes.subarray(8), true);
  stream.compress('lzma');
  const lzma = new SWFData();
  lzma.writeUTFBytes(`ZWS${String.fromCharCode(film.version)}`);
  lzma.writeUI32(plain.length);
  lzma.writeUI32(stream.length - 13);
  lzma.writeBytes(stream, 0, 5);
  lzma.writeBytes(stream, 13);
  film.compressionMethod = 'lzma';
  const published = new SWFData();
  film.publish(published);
  assert.equal(text(published), text(lzma));
  // The compressed length is at offset 8, after the signature, the version and the uncompressed
  // length.
  lzma.position = 8;
  lzma.writeUI32(0xffffffff); // the stored length of the compressed data is ignored
  // Removes the header from the text, because its compression and file lengths differ between the
  // films.
  const tags = (f: SWF) => f.toString().replace(/.*Tags:/s, '');
  assert.equal(tags(new SWF(lzma)), tags(film));
  assert.equal(new SWF(lzma).compressionMethod, 'lzma');
  // Setting an unknown method is accepted; the error comes when the film is published.
  film.compressionMethod = 'zip';
  assert.throws(() => film.publish(new ByteArray()), /Unknown compression method: zip/);

  const damaged = new ByteArray().__fromByteArray(zlib, true);
  // Byte 20 lies inside the zlib stream, which starts at byte 8. The signature stays intact, so
  // the error comes from decompression.
  damaged.__set(20, 0xff);
  assert.throws(() => new SWF(damaged), /error decompressing/);
  const foreign = bytes('4a575309');
  assert.throws(() => new SWF(foreign), { message: /First signature byte is 0x4a \(expected/ });
});

test('a frame lists its objects and, for each of their properties, the last tag that set it', () => {
  // the numbers on the right are the indexes of the tags
  const film = read(
    place(3, 7, { matrix, instanceName: 'a' }), // 0
    place(1, 5, { matrix }), // 1
    frame(),
    frame(),
    move(3, { matrix }), // 4
    frame(),
    place(3, 0, { flags1: 0, ratio: 1 }), // 6: without the MOVE flag, so it resets the matrix to that of tag 0
    remove(1), // 7
    place(1, 5), // 8
    frame(),
    place(1, 6, { flags1: PlaceFlag.MOVE }), // 10
    make(TagPlaceObject4, { depth: 9, characterId: 8, visible: 1 }), // 11
    frame(),
  );
  // Tags are compared by identity, so this works only for tags taken from this film, not for those
  // passed to `read`.
  const index = (tag: unknown) => film._tags.indexOf(tag as TagPlaceObject2);
  // Turns each object into a short text. "3: 7 p0 n0 m4" means that character 7 at depth 3 was
  // placed and named by tag 0 and got its matrix from tag 4. Properties that no tag has set are
  // left out.
  const shown = film._frames.map((f) =>
    f.getObjectsSortedByDepth().map(({ depth, characterId, replaced, ...object }) => {
      const { placingTag: p, nameTag: n, matrixTag: m, ratioTag: r, visibleTag: v } = object;
      const marks = Object.entries({ p, n, m, r, v }).filter(([, tag]) => tag);
      return `${depth}: ${characterId}${marks.map(([mark, tag]) => ` ${mark}${index(tag)}`).join('')}${replaced ? ' anew' : ''}`;
    }),
  );
  // In the fourth frame, "anew" marks the object that was removed and placed again within one
  // frame; it has lost its old matrix. In the fifth, tag 10 exchanges the character at depth 1
  // without a removal, so "anew" is missing.
  assert.deepEqual(shown, [
    ['1: 5 p1 m1', '3: 7 p0 n0 m0'],
    ['1: 5 p1 m1', '3: 7 p0 n0 m0'],
    ['1: 5 p1 m1', '3: 7 p0 n0 m4'],
    ['1: 5 p8 anew', '3: 7 p0 n0 m0 r6'],
    ['1: 6 p10', '3: 7 p0 n0 m0 r6', '9: 8 p11 v11'],
  ]);
  const [first, second, third] = film._frames;
  // `equal` compares references here: both frames must return the very same map.
  assert.equal(second?.getObjects(), first?.getObjects(), 'frames without changes share their objects');
  // The move in the third frame must not write into the objects shared by earlier frames, so the
  // first frame still has the matrix of tag 0.
  assert.equal(index(third?.getObjects()?.get(3)?.matrixTag), 4);
  assert.equal(index(first?.getObjects()?.get(3)?.matrixTag), 0);
});

test('a timeline finds frames by their labels, and joins the parts of its sound', () => {
  // "constructor" is also a property of every plain object, so it shows that labels are kept apart
  // from inherited names.
  const film = read(
    label('intro'),
    label('constructor'),
    make(TagSoundStreamHead, { streamSoundCompression: 2 }),
    make(TagSoundStreamBlock, { soundData: bytes('80040000aabb') }),
    frame(),
    make(TagSoundStreamBlock, { soundData: bytes('00000000ff') }),
    frame(),
    label('intro'),
    make(TagSoundStreamBlock, { soundData: bytes('01000000cc') }),
    frame(),
  );
  // Frame numbers start at 1. The second "intro" replaces the number of the first but keeps its
  // place in the order of the map.
  assert.deepEqual(
    [...film.frameIndexes],
    [
      ['intro', 3],
      ['constructor', 1],
    ],
  );
  // The first value holds the labels of the frame itself, or null. The second holds those of the
  // nearest labelled frame up to this one, so the middle frame inherits both labels of the first.
  assert.deepEqual(
    film._frames.map((f) => [f.currentFrameLabel, f.currentLabel]),
    [
      [
        ['intro', 'constructor'],
        ['intro', 'constructor'],
      ],
      [null, ['intro', 'constructor']],
      [['intro'], ['intro']],
    ],
  );
  // Each block starts with a little-endian sample count: 0x0480 + 0 + 1 = 1153. The bytes counted
  // are "aabb" and "cc"; the block with no samples adds none.
  assert.equal(String(film._soundStream), '[SoundStream] StartFrame: 0, Frames: 3, Samples: 1153, Bytes: 3');
});

test('characters are found by id and by name', () => {
  const picture = make(TagDefineBits, { characterId: 2, bitmapData: bytes('ffd8') });
  const film = read(
    picture,
    make(TagDefineBinaryData, { characterId: 3, binaryData: bytes('aa') }),
    make(TagDefineBinaryData, { characterId: 3, binaryData: bytes('bb') }),
    make(TagDefineBinaryData, { characterId: 0, binaryData: bytes('cc') }),
    make(TagJPEGTables, { jpegTables: bytes('ffd8ffd9') }),
    make(TagExportAssets, {
      assets: [
        make(SWFAsset, { characterId: 3, name: 'pack.Data' }),
        make(SWFAsset, { characterId: 2, name: 'pack.Data' }),
      ],
    }),
    make(TagSymbolClass, {
      symbols: [make(SWFSymbol, { tagId: 0, name: 'pack.Main' }), make(SWFSymbol, { tagId: 2, name: 'pack.Picture' })],
    }),
  );
  // Id 0 is the film itself, even though a tag with that id was read.
  assert.equal(film.getDefinitionTag(0), film);
  assert.equal(film.getDefinitionTag(4), null);
  assert.equal(film.getDefinitionTag(3), film._tags[2], 'of two definitions of a character, the last one counts');
  assert.equal(film.getSWFAsset('pack::Data')?.characterId, 3, 'of two equal names, the first one counts');
  // "::" is converted to "." only if something precedes it, so this name is looked up as it stands
  // and not found.
  assert.equal(film.getSWFSymbol('::pack.Main'), null);
  assert.equal(film.getSWFSymbol(2)?.name, 'pack.Picture');
  assert.equal(
    (film.getDefinitionTag(2) as TagDefineBits).jpegTablesTag,
    film._tags[4],
    'the JPEG tables may follow the picture',
  );
});

test('a sprite has its own timeline, but finds characters in the whole film', () => {
  const clip = make(TagDefineSprite, { characterId: 4 });
  clip._tags.push(label('in'), place(1, 2), frame(), frame());
  const film = read(clip, place(1, 4), frame());
  const sprite = film.getDefinitionTag(4) as TagDefineSprite;
  // The two frames inside the sprite don't count as frames of the film.
  assert.deepEqual([sprite._frames.length, sprite.frameCount, film._frames.length], [2, 2, 1]);
  assert.deepEqual([...sprite.frameIndexes], [['in', 1]]);
  assert.equal(sprite.getDefinitionTag(4), sprite);
  assert.equal(sprite.getDefinitionTag(0), film);
});

/** Returns the file of a film with the given tags, which are written as hexadecimal bytes. */
const raw = (tags: string): ByteArray => bytes(`4657530a000000000000180100${tags}`);

test('damaged tags do not affect the tags after them', () => {
  // The film is created empty, because the listeners must be in place before the bytes are loaded.
  const film = new SWF();
  const warnings: object[] = [];
  for (const type of [SWFWarningEvent.OVERFLOW, SWFWarningEvent.UNDERFLOW])
    film.addEventListener(type, (e: SWFWarningEvent) => warnings.push({ type, index: e.index, ...e.data }));
  // The header takes 13 bytes, so the first tag is at 13 and the third at 13 + 3 + 2 = 18, as in
  // the warnings. "8506020100" and "0500" are one tag: a placement of character 5 at depth 1.
  film.loadBytes(
    raw(
      'c10a61' + // a label without its zero byte
        '4000' +
        'c40a62000000' + // a label with two bytes too many
        '8611000101000109' + // a placement with an unknown filter
        '8506020100' +
        '0500' +
        '4000' +
        '0000',
    ),
  );
  assert.deepEqual(warnings, [
    { type: 'overflow', index: 0, pos: 13, bytes: 2 },
    { type: 'underflow', index: 2, pos: 18, bytes: 1 },
  ]);
  // The unfinished label runs on into the next tag, whose bytes 40 and 00 are read as "@" and the
  // end of the text. Reading still resumes at the declared end of the label, so the frame isn't
  // lost.
  assert.deepEqual([...film.frameIndexes.keys()], ['a@', 'b']);
  assert.ok(film._tags[3] instanceof TagBroken);
  assert.deepEqual([...(film._frames[1]?.getObjects()?.keys() ?? [])], [1]);
  assert.equal(
    text(file(film._tags)).includes('8611000101000109'),
    true,
    'the placement that could not be read is written unchanged',
  );
});

/**
 * Returns the data as hexadecimal digits, which can be searched and compared as text.
 */
const text = (data: ByteArray): string => new SWFData().fromArray(data);

/** Reads everything that is normally read on first use: sprites, shapes and the objects of frames. */
function readAll(timeline: SWFTimelineContainer): void {
  for (const tag of timeline._tags) {
    if (tag instanceof TagDefineSprite) readAll(tag);
    // Errors are caught for each tag, so that one damaged shape doesn't keep the later ones from
    // being tried.
    try {
      if ('exportShape' in tag) (tag as ShapeTag).exportShape(new DefaultShapeExporter(), 0.5);
    } catch {} // a damaged shape may throw an error when it is drawn
  }
  for (const f of timeline._frames) f.getObjects();
}

test('each of 10,000 damaged films is either read or causes an error, in less than a second', () => {
  const clip = make(TagDefineSprite, { characterId: 100 });
  clip._tags.push(...TAGS.map(([tag]) => tag).slice(1));
  // Start and end use the same shape, so their edges match. Its fill style 1 is the first in the
  // list, which is the morph fill style added below.
  const edges = make(SWFShape, { records: [change({ fillStyle0: 1, lineStyle: 1 }), curve(1, 2, 3, 4)] });
  const morph = make(TagDefineMorphShape2, { characterId: 101, startEdges: edges, endEdges: edges });
  morph._morphFillStyles.push(new SWFMorphFillStyle());
  const others = [TagDefineFont3, TagDefineFontInfo2, TagDefineFontAlignZones, TagDefineText2, TagDefineEditText];
  const tags = [...clip._tags, clip, morph, ...others.map((type) => new type()), ...new TwoFrameFilm()._tags];
  const film = new SWF(file(tags));
  // Makes sure that the undamaged film is read completely. Otherwise the damage might hit tags
  // that were never read anyway.
  assert.ok(film._tags.length === tags.length && !film._tags.some((tag) => tag instanceof TagBroken));
  const good = new ByteArray();
  // Without compression, a changed byte damages a tag directly instead of just failing in the
  // decompressor.
  film.compressed = false;
  film.publish(good);
  let seed = 1;
  // Returns a whole number from 0 to limit - 1. The fixed seed makes each run damage the same
  // bytes, so a failure can be repeated. The first call turns the seed into 1015568748, which is
  // 0.236 of 2 ** 32, so `random(20)` gives 4.
  const random = (limit: number): number => {
    seed = (Math.imul(seed, 1664525) + 1013904223) >>> 0;
    return Math.floor((seed / 2 ** 32) * limit);
  };
  let slowest = 0;
  for (let i = 0; i < 10_000; i++) {
    // About one film in twenty is cut off at a random length, which may be 0.
    const damaged = good.__bytes.slice(0, random(20) ? good.length : random(good.length));
    // Overwrites one to six bytes. Half of them become 0xff, which makes lengths and counts as
    // large as possible. If the film was cut to nothing, the write has no effect, since typed
    // arrays ignore indexes out of range.
    for (let n = random(6); n >= 0; n--) damaged[random(damaged.length)] = random(2) ? 0xff : random(256);
    const start = process.cpuUsage(); // CPU time, because other processes may slow this one down
    try {
      readAll(new SWF(new ByteArray().__fromArrayBuffer(damaged)));
    } catch (e) {
      // Other errors, such as a TypeError or an overflowing call stack, fail the test.
      assert.ok(e instanceof ASError, String(e));
    }
    // `cpuUsage` counts microseconds, so this is in milliseconds. The limit applies to the slowest
    // single film, not to the sum, and includes films that ended in an error.
    slowest = Math.max(slowest, process.cpuUsage(start).user / 1000);
  }
  assert.ok(slowest < 1000, `reading a damaged film took ${slowest} ms`);
});
