/*
 * Checks the kinds of tags against known bytes and the set of types that the factory can create,
 * then the special rules of buttons, sounds, scripts and values that cannot be written. A tag is
 * published to `SWFData`, the position is set back to 0, the header is read, and the content is
 * parsed and often written again for comparison. The classes register themselves when their
 * modules are loaded, so the imports without names are needed for their effect on `SWFTagFactory`.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { TAGS } from '../../../../../../tools/testing/fakes/tags';
import { ByteArray } from '../../../../utils/ByteArray';
import { convertClassName } from '../../../utils/convertClassName';
import { ActionUnknown } from '../data/actions/ActionUnknown';
import { ActionDefineFunction } from '../data/actions/functions';
import { ActionPlay, ActionStop } from '../data/actions/plain';
import { SWFButtonCondAction } from '../data/SWFButtonCondAction';
import { SWFButtonRecord } from '../data/SWFButtonRecord';
import { SWFClipActionRecord } from '../data/SWFClipActionRecord';
import { SWFClipActions } from '../data/SWFClipActions';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import { SWFData } from '../SWFData';
import { NumberUtils } from '../utils/NumberUtils';
import { ObjCUtils } from '../utils/ObjCUtils';
import './all';
import '../../../symbols/assets';
import { make } from '../../../../../../tools/film/values';
import type { ITag } from './ITag';
import { TagDefineButton2 } from './TagDefineButton2';
import { TagDefineSound } from './TagDefineSound';
import { TagDoABC } from './TagDoABC';
import { TagDoABCDeprecated } from './TagDoABCDeprecated';
import { TagFrameLabel } from './TagFrameLabel';
import { TagPlaceObject2 } from './TagPlaceObject2';
import { TagUnknown } from './TagUnknown';

test('each kind of tag is written in the bytes that the format prescribes, and read again', () => {
  // Each row has a tag, its bytes in hexadecimal, and the text expected after the type and name.
  for (const [tag, stored, line] of TAGS) {
    const data = new SWFData();
    // The film version 10 is given for writing and for parsing, so that both sides assume the same
    // form of the content.
    tag.publish(data, 10);
    assert.equal(data.fromArray(data), stored, tag.name);
    data.position = 0;
    const { type, contentLength } = data.readTagHeader();
    const again = SWFTagFactory.create(type);
    again.parse(data, contentLength, 10);
    assert.equal(data.position, data.length, tag.name);
    assert.equal(String(again), `[${String(type).padStart(2, '0')}:${tag.name}] ${line}`);
    const rewritten = new SWFData();
    again.publish(rewritten, 10);
    // Writing the parsed tag again shows up fields that were read wrongly but do not appear in the
    // text.
    assert.equal(rewritten.fromArray(rewritten), stored, tag.name);
  }
});

test('70 kinds of tags are known', () => {
  // The comparison function is needed because `sort` orders numbers as text by default, which
  // would put 10 before 2.
  const codes = [...SWFTagFactory.sTypeToClass.keys()].sort((a, b) => a - b);
  assert.deepEqual(
    codes,
    [
      [
        0, 1, 2, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 17, 18, 19, 20, 21, 22, 23, 24, 26, 28, 32, 33, 34, 35, 36,
        37,
      ],
      [39, 40, 41, 43, 45, 46, 48, 56, 57, 58, 59, 60, 61, 62, 63, 64, 65, 66, 69, 70, 71, 73, 74, 75, 76, 77, 78, 83],
      [84, 86, 87, 88, 89, 90, 91, 93, 94, 253, 255],
    ].flat(),
  );
  // 82 is missing from the list above because `TagDoABC` is described to the factory, not
  // registered.
  assert.ok(SWFTagFactory.create(82) instanceof TagUnknown, 'compiled scripts are read as unknown tags');
});

test('the characters of a button are found by state, in the order of their depths', () => {
  const record = (characterId: number, placeDepth: number, flags: number): SWFButtonRecord =>
    Object.assign(new SWFButtonRecord(), { characterId, placeDepth, flags });
  const tag = new TagDefineButton2();
  // The flag 0x01 stands for the up state and 0x08 for the hit state, so 0x0f belongs to all four.
  // The last record has no state at all.
  tag.characters = [record(1, 3, 0x0f), record(2, 1, 0x01), record(3, 3, 0x01), record(4, 1, 0)];
  const ids = (state: 'up' | 'hit') => tag.getRecordsByState(state).map((r) => r.characterId);
  // Characters 1 and 3 share depth 3 and keep the order of the list. Character 4 is in neither
  // result.
  assert.deepEqual([ids('up'), ids('hit')], [[2, 1, 3], [1]]);
  assert.throws(() => tag.publish(new SWFData()), /without a state/);
  // Takes away the record without a state, because the tag could not be written with it.
  tag.characters.pop();
  const written = (button: TagDefineButton2): string => {
    const data = new SWFData();
    button.publish(data);
    return data.fromArray(data);
  };
  assert.equal(written(tag.clone()), written(tag));
});

test('a sound made from an MP3 file does not contain the ID3 tags of the file', () => {
  // An MP3 frame of 4 header bytes and 204 bytes of filling, 208 in total. That is the length that
  // follows from 64 kbit/s at 22050 Hz.
  const frame = (...header: number[]): number[] => [...header, ...Array(204).fill(0xaa)];
  const mp3 = (rate: number): ByteArray => {
    // `rate` goes into the two bits for the sampling rate: 0 is 22050 Hz and 1 is 24000 Hz.
    const header = [0xff, 0xf3, 0x80 | (rate << 2), 0xc0]; // 64 kbit/s, mono
    // An ID3 tag at the start of a file: the letters "ID3", the version, the flags, and a size of
    // 2 for the two bytes that follow.
    const id3 = [0x49, 0x44, 0x33, 3, 0, 0, 0, 0, 0, 2, 9, 9];
    // After the two frames come the letters "TAG", which begin the older kind of ID3 tag at the
    // end of a file.
    return new ByteArray().__fromArrayBuffer(
      Uint8Array.from([...id3, ...frame(...header), ...frame(...header), 0x54, 0x41, 0x47, 1, 2, 3]),
    );
  };
  // Each of the two frames holds 576 samples, which makes 1152.
  const tag = TagDefineSound.createWithMP3(5, mp3(0));
  assert.equal(
    String(tag),
    '[14:DefineSound] SoundID: 5, Format: MP3, Rate: 22kHz, Size: 16bit, Type: mono, Samples: 1152',
  );
  // Two zero bytes stand ahead of the MP3 data, and then the first frame begins at once. The
  // length 418 leaves no room for either ID3 tag.
  assert.deepEqual([...tag.soundData.__bytes.subarray(0, 4), tag.soundData.length], [0, 0, 0xff, 0xf3, 2 + 2 * 208]);
  tag.clone().soundData.clear();
  assert.equal(tag.soundData.length, 2 + 2 * 208, 'clearing the bytes of a copy does not change the original');
  assert.throws(() => TagDefineSound.createWithMP3(5, mp3(1)), { message: 'Unsupported sampling rate: 24000 Hz' });
  assert.throws(() => TagDefineSound.createWithMP3(5, new ByteArray()), { message: 'No MP3 data.' });
});

test('writing a value that does not fit into the format is an error', () => {
  // A depth is stored in 16 bits and ends at 65535. A zero inside a name would end the string
  // early. The third is a tag of unknown type that was not read from a film.
  const unwritable: ITag[] = [
    Object.assign(new TagPlaceObject2(), { depth: 70000 }),
    Object.assign(new TagFrameLabel(), { frameName: 'a\0b' }),
    new TagUnknown(99),
  ];
  for (const tag of unwritable) assert.throws(() => tag.publish(new SWFData()), Error, tag.name);
});

test('numbers are rounded and printed, and class names converted', () => {
  assert.deepEqual([ObjCUtils.num2str(3), ObjCUtils.num2str(1.256, true)], ['3.0f', '1.26f']);
  // Halves are rounded upwards, also below zero: -0.125 gives -0.12 and not -0.13.
  assert.deepEqual([NumberUtils.roundPixels20(0.125), NumberUtils.roundPixels20(-0.125)], [0.13, -0.12]);
  const inside = 'flash.__native.format.swf.instance::';
  assert.equal(convertClassName(`${inside}SpriteAsset`), 'flash.display::Sprite');
  // A name without a public counterpart comes back unchanged.
  assert.equal(convertClassName(`${inside}Other`), `${inside}Other`);
});

test('compiled scripts are written', () => {
  const code = new ByteArray().__fromArrayBuffer(Uint8Array.of(1, 2));
  const data = new SWFData();
  TagDoABC.create(code, 'a', false).publish(data);
  make(TagDoABCDeprecated, { bytes: code }).publish(data);
  // The first tag is 8814, type 82 with 8 bytes: four bytes for the flag, "a" with its zero, and
  // the code 0102. The second is 0212, type 72 with 2 bytes, and the code alone.
  assert.equal(data.fromArray(data), '8814000000006100010202120102');
  // Without arguments the flag is true. The name is left out of the text because there is none.
  assert.equal(String(TagDoABC.create()), '[82:DoABC] Lazy: true, Length: 0');
});

test('a zero in the code of a function does not end the script that contains the function', () => {
  // A zero byte normally ends a list of actions. Here it is in the middle of a function, whose
  // body is bounded by its stored length, so reading must go on behind it.
  const functionBody = [new ActionPlay(), new ActionUnknown(0), new ActionPlay()];
  const actions = [Object.assign(new ActionDefineFunction(), { functionBody }), new ActionStop()];
  const handler = Object.assign(new SWFClipActionRecord(), { actions });
  // A handler needs at least one event, because empty event flags mark the end of the list of
  // handlers.
  handler.eventFlags.loadEvent = true;
  const clip = new TagPlaceObject2();
  // Two handlers in a row show that the end of the first is found correctly. The clone also checks
  // that the nested actions are copied.
  clip.clipActions = Object.assign(new SWFClipActions(), { records: [handler, handler.clone()] });
  const button = new TagDefineButton2();
  button.condActions = [Object.assign(new SWFButtonCondAction(), { actions }), new SWFButtonCondAction()];
  for (const tag of [clip, button]) {
    const data = new SWFData();
    tag.publish(data, 10);
    data.position = 0;
    const again = new (tag.constructor as new () => typeof tag)();
    again.parse(data, data.readTagHeader().contentLength, 10);
    assert.equal(data.position, data.length);
    const rewritten = new SWFData();
    again.publish(rewritten, 10);
    assert.equal(rewritten.fromArray(rewritten), data.fromArray(data));
    // `ActionStop` comes after the function, so it is found only if reading did not end at the
    // zero. The clip has it in both handlers, while the button's second list of actions is empty.
    assert.equal(String(again).match(/\[ActionStop\]/g)?.length, tag === clip ? 2 : 1);
  }
});
