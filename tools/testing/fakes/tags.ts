// One tag of each kind, for tests that read, write and print the tags of films.
import '../../../src/playerglobal/native/format/amf/AMF';
import { ActionPush } from '../../../src/playerglobal/native/format/swf/data/actions/operands';
import { ActionStop } from '../../../src/playerglobal/native/format/swf/data/actions/plain';
import { ActionValueType } from '../../../src/playerglobal/native/format/swf/data/consts/enumerations';
import { FilterBlur } from '../../../src/playerglobal/native/format/swf/data/filters/filters';
import { SWFAsset, SWFFrameLabel, SWFScene, SWFSymbol } from '../../../src/playerglobal/native/format/swf/data/names';
import { SWFActionValue } from '../../../src/playerglobal/native/format/swf/data/SWFActionValue';
import { SWFButtonCondAction } from '../../../src/playerglobal/native/format/swf/data/SWFButtonCondAction';
import { SWFButtonRecord } from '../../../src/playerglobal/native/format/swf/data/SWFButtonRecord';
import { SWFClipActionRecord } from '../../../src/playerglobal/native/format/swf/data/SWFClipActionRecord';
import { SWFClipActions } from '../../../src/playerglobal/native/format/swf/data/SWFClipActions';
import { SWFColorTransform } from '../../../src/playerglobal/native/format/swf/data/SWFColorTransform';
import { SWFColorTransformWithAlpha } from '../../../src/playerglobal/native/format/swf/data/SWFColorTransformWithAlpha';
import { SWFMatrix } from '../../../src/playerglobal/native/format/swf/data/SWFMatrix';
import { SWFSoundEnvelope, SWFSoundInfo } from '../../../src/playerglobal/native/format/swf/data/SWFSoundInfo';
import * as linkage from '../../../src/playerglobal/native/format/swf/tags/assetNames';
import { TagDefineButtonCxform } from '../../../src/playerglobal/native/format/swf/tags/buttons';
import * as control from '../../../src/playerglobal/native/format/swf/tags/control';
import type { ITag } from '../../../src/playerglobal/native/format/swf/tags/ITag';
import * as media from '../../../src/playerglobal/native/format/swf/tags/media';
import { TagDefineBits } from '../../../src/playerglobal/native/format/swf/tags/TagDefineBits';
import { TagDefineBitsJPEG2 } from '../../../src/playerglobal/native/format/swf/tags/TagDefineBitsJPEG2';
import { TagDefineBitsJPEG3 } from '../../../src/playerglobal/native/format/swf/tags/TagDefineBitsJPEG3';
import { TagDefineBitsJPEG4 } from '../../../src/playerglobal/native/format/swf/tags/TagDefineBitsJPEG4';
import { TagDefineBitsLossless } from '../../../src/playerglobal/native/format/swf/tags/TagDefineBitsLossless';
import { TagDefineBitsLossless2 } from '../../../src/playerglobal/native/format/swf/tags/TagDefineBitsLossless2';
import { TagDefineButton } from '../../../src/playerglobal/native/format/swf/tags/TagDefineButton';
import { TagDefineButton2 } from '../../../src/playerglobal/native/format/swf/tags/TagDefineButton2';
import { TagDefineButtonSound } from '../../../src/playerglobal/native/format/swf/tags/TagDefineButtonSound';
import { TagDefineSound } from '../../../src/playerglobal/native/format/swf/tags/TagDefineSound';
import { TagDefineSprite } from '../../../src/playerglobal/native/format/swf/tags/TagDefineSprite';
import { TagDefineVideoStream } from '../../../src/playerglobal/native/format/swf/tags/TagDefineVideoStream';
import { TagDoAction } from '../../../src/playerglobal/native/format/swf/tags/TagDoAction';
import { TagDoInitAction } from '../../../src/playerglobal/native/format/swf/tags/TagDoInitAction';
import { TagFileAttributes } from '../../../src/playerglobal/native/format/swf/tags/TagFileAttributes';
import { TagFrameLabel } from '../../../src/playerglobal/native/format/swf/tags/TagFrameLabel';
import { TagPlaceObject } from '../../../src/playerglobal/native/format/swf/tags/TagPlaceObject';
import { TagPlaceObject2 } from '../../../src/playerglobal/native/format/swf/tags/TagPlaceObject2';
import { TagPlaceObject3 } from '../../../src/playerglobal/native/format/swf/tags/TagPlaceObject3';
import { TagPlaceObject4 } from '../../../src/playerglobal/native/format/swf/tags/TagPlaceObject4';
import { TagRemoveObject } from '../../../src/playerglobal/native/format/swf/tags/TagRemoveObject';
import { TagRemoveObject2 } from '../../../src/playerglobal/native/format/swf/tags/TagRemoveObject2';
import { TagSoundStreamHead } from '../../../src/playerglobal/native/format/swf/tags/TagSoundStreamHead';
import { TagSoundStreamHead2 } from '../../../src/playerglobal/native/format/swf/tags/TagSoundStreamHead2';
import {
  TagDefineSceneAndFrameLabelData,
  TagEnd,
  TagShowFrame,
} from '../../../src/playerglobal/native/format/swf/tags/timeline';
import { ByteArray } from '../../../src/playerglobal/utils/ByteArray';
import { make } from '../../film/values';

/**
 * Pairs tag objects with their stored bytes and their printed text, so that one table can check
 * writing, reading and printing. The constants before the table are parts that its rows use, some
 * of them in several rows, so a test that changes such an object also affects the other rows.
 * Binary values are written as hexadecimal text and converted here in pairs: "ffd8" becomes 255
 * and 216. Only lowercase digits match, and text without a pair gives an empty array. Stored rows
 * start with the tag header, low byte first.
 */
const bytes = (hexText: string): ByteArray =>
  new ByteArray().__fromArrayBuffer(
    Uint8Array.from(hexText.match(/[0-9a-f]{2}/g) ?? [], (b) => Number.parseInt(b, 16)),
  );
/**
 * The type must be set along with the value, since the type decides how the operand is stored and
 * printed. As a boolean it takes two bytes, 05 for the type and 01 for true, and prints as "true
 * (boolean)".
 */
const yes = make(SWFActionValue, { type: ActionValueType.BOOLEAN, boolean: true });
/**
 * One action without operands and one with an operand cover both stored forms. The stop action is
 * the single byte 07. The push action is 96, then its length 2 as "0200", then the two bytes of
 * the operand. With the closing 00 the list takes 1 + 5 + 1 = 7 bytes, "07960200050100". The same
 * list is used by buttons, clip events and both action tags, so a change here alters the bytes,
 * lengths and text of all those rows.
 */
const actions = [new ActionStop(), make(ActionPush, { values: [yes] })];
/**
 * Loops and an envelope are set, but no start or end point, so only the first two are stored. The
 * flag byte is 0c, which is 4 for loops plus 8 for the envelope. Then follow the loop count 3 as
 * "0300", the number of envelope points as one byte, and for the point a position of four bytes
 * and two levels of two bytes. That makes 1 + 2 + 1 + 4 + 2 + 2 = 12 bytes. The level 0x8000
 * appears as "0080", because the low byte comes first.
 */
const info = make(SWFSoundInfo, {
  loopCount: 3,
  envelopeRecords: [make(SWFSoundEnvelope, { pos44: 1, leftLevel: 0x8000, rightLevel: 0 })],
});
/**
 * Only alpha differs from the default, yet all four multipliers are stored, because they share one
 * flag and one bit width. They are stored in steps of 1/256, so 1 becomes 256 and 0.5 becomes 128.
 * As a signed number 256 needs 10 bits, and this width applies to alpha too. Two flags, four bits
 * for the width and 4 x 10 bits of values make 46 bits, which are padded to 6 bytes.
 */
const half = make(SWFColorTransformWithAlpha, { alphaMultiplier: 0.5 });
/**
 * The key code is stored only for a key press event, so it has an effect only together with the
 * flag set below. It counts towards the size of the record: one byte for key 13, "0d", and 7 bytes
 * for the actions give a size of 8, stored as "08000000". A change to the actions therefore
 * changes this size and the length in the tag header as well.
 */
const onKey = make(SWFClipActionRecord, { keyCode: 13, actions });
// The flag belongs to the nested object that the record already holds, so it is set afterwards
// instead of replacing that object. It shows up twice in a stored placement, once in the combined
// flags of all records and once in the flags of this record. The expected text likewise says
// "keypress" for the list and for the record.
onKey.eventFlags.keyPressEvent = true;
/**
 * The blur sizes are stored as fixed point numbers with 16 bits for the fraction. So 4 becomes 4 x
 * 65536 = 0x00040000, or "00000400" with the low byte first. The number of passes fills the upper
 * five bits of its byte, which turns 1 into 1 << 3 = 8, stored as "08". With the byte for the kind
 * of filter this makes 1 + 4 + 4 + 1 = 10 bytes.
 */
const blur = Object.assign(new FilterBlur(1), { blurX: 4, blurY: 4, passes: 1 });
/**
 * The flags combine 1 for the up state and 8 for the hit state, printed as "up,hit". Both button
 * tags use this record, but they store it differently: 6 bytes in the first kind, and 7 in the
 * second, which adds a color transform. In the second kind the record also decides where the
 * actions start. The offset is counted from its own field, so it is 2 bytes for the field, 7 for
 * the record and 1 for the end of the list, 10 in all or "0a00".
 */
const button = make(SWFButtonRecord, { flags: 0x09, characterId: 5, placeDepth: 2 });
/**
 * Only the id is set here. The row expects a frame count of 1, which fits the single ShowFrame
 * added below, so adding another frame means checking that number in both the bytes and the text.
 */
const clip = make(TagDefineSprite, { characterId: 9 });
// The placement must come before ShowFrame to belong to the first frame. It sets neither a matrix
// nor the MOVE flag, so its body is one flag byte, the depth and the character id, 5 bytes in all.
// No end tag is added here, but the row expects one as the last tag, both as "0000" in the bytes
// and as "[00:End]" in the text.
clip._tags.push(make(TagPlaceObject2, { depth: 1, characterId: 5 }), new TagShowFrame());

/** Each row has a tag, the bytes that it must have in a film, as hexadecimal digits, and its description as text. */
export const TAGS: [tag: ITag, stored: string, line: string][] = [
  [new TagEnd(), '0000', ''],
  [new TagShowFrame(), '4000', ''],
  [
    make(TagPlaceObject, { characterId: 1, depth: 2, matrix: new SWFMatrix().__setTo(1, 0, 0, 1, 1, 0) }),
    '0701010002000ca000',
    'Depth: 2, CharacterID: 1, Matrix: (a=1, b=0, c=0, d=1, tx=1, ty=0)',
  ],
  [
    make(TagPlaceObject, { characterId: 1, depth: 2, colorTransform: make(SWFColorTransform, { redOffset: -1 }) }),
    '070101000200008600',
    'Depth: 2, CharacterID: 1, Matrix: (a=1, b=0, c=0, d=1, tx=0, ty=0), ColorTransform: (redMultiplier=1, greenMultiplier=1, blueMultiplier=1, alphaMultiplier=1, redOffset=-1, greenOffset=0, blueOffset=0, alphaOffset=0)',
  ],
  [
    make(TagPlaceObject2, {
      depth: 2,
      characterId: 1,
      matrix: new SWFMatrix(),
      colorTransform: half,
      ratio: 5,
      instanceName: 'a',
      clipDepth: 7,
      clipActions: make(SWFClipActions, { records: [onKey] }),
    }),
    'ac06fe020001000069004010020005006100070000000000020000000200080000000d0796020005010000000000',
    `Depth: 2, CharacterID: 1, Matrix: (a=1, b=0, c=0, d=1, tx=0, ty=0), ColorTransform: (redMultiplier=1, greenMultiplier=1, blueMultiplier=1, alphaMultiplier=0.5, redOffset=0, greenOffset=0, blueOffset=0, alphaOffset=0), Ratio: 5, Name: a, ClipDepth: 7
  ClipActions (keypress):
    ClipActionRecord (keypress), KeyCode: 13
      [0] [ActionStop]
      [1] [ActionPush] true (boolean)`,
  ],
  [
    make(TagPlaceObject3, {
      depth: 1,
      className: 'C',
      filterList: [blur],
      blendMode: 3,
      bitmapCache: 1,
      visible: 1,
      bitmapBackgroundColor: 0x80112233,
    }),
    '9811006f01004300010100000400000004000803010111223380',
    `Depth: 1, ClassName: C, BlendMode: multiply, CacheAsBitmap: 1, Visible: 1, BackgroundColor: #112233(80)
  Filters:
    [0] [BlurFilter] blurX: 4, blurY: 4, passes: 1`,
  ],
  [
    make(TagPlaceObject4, { depth: 1, metaData: 1.5 }),
    '8d1700000100053ff8000000000000',
    `Depth: 1
  MetaData: yes`,
  ],
  [make(TagRemoveObject, { characterId: 1, depth: 2 }), '440101000200', 'CharacterID: 1, Depth: 2'],
  [make(TagRemoveObject2, { depth: 2 }), '02070200', 'Depth: 2'],
  [
    clip,
    'cf09090001008506020100050040000000',
    `ID: 9, FrameCount: 1
  Tags:
    [26:PlaceObject2] Depth: 1, CharacterID: 5
    [01:ShowFrame] 
    [00:End] `,
  ],
  [make(TagFrameLabel, { frameName: 'a' }), 'c20a6100', 'Name: a'],
  [make(TagFrameLabel, { frameName: 'a', namedAnchorFlag: true }), 'c30a610001', 'Name: a, NamedAnchor = true'],
  [
    make(TagDefineSceneAndFrameLabelData, {
      scenes: [make(SWFScene, { offset: 300, name: 'a' })],
      frameLabels: [make(SWFFrameLabel, { frameNumber: 1, name: 'b' })],
    }),
    '891501ac02610001016200',
    `
  Scenes:
    [0] Frame: 300, Name: a
  FrameLabels:
    [0] Frame: 1, Name: b`,
  ],
  [
    make(TagDefineBits, { characterId: 1, bitmapData: bytes('ffd8') }),
    'bf01040000000100ffd8',
    'ID: 1, BitmapLength: 2',
  ],
  [
    make(TagDefineBitsJPEG2, { characterId: 1, bitmapData: bytes('ffd9ffd8') }),
    '7f05060000000100ffd9ffd8',
    'ID: 1, Type: JPEG, BitmapLength: 4',
  ],
  [
    make(TagDefineBitsJPEG2, { characterId: 1, bitmapData: bytes('474946383961') }),
    '7f05080000000100474946383961',
    'ID: 1, Type: GIF89a, BitmapLength: 6',
  ],
  [
    make(TagDefineBitsJPEG3, { characterId: 1, bitmapData: bytes('89504e470d0a1a0a'), bitmapAlphaData: bytes('78') }),
    'ff080f00000001000800000089504e470d0a1a0a78',
    'ID: 1, Type: PNG, HasAlphaData: true, BitmapAlphaLength: 1, BitmapLength: 8',
  ],
  [
    make(TagDefineBitsJPEG4, { characterId: 1, bitmapData: bytes('ffd8'), deblockParam: 0.5 }),
    'bf160a0000000100020000008000ffd8',
    'ID: 1, Type: JPEG, DeblockParam: 0.5, HasAlphaData: false, BitmapLength: 2',
  ],
  [
    make(TagDefineBitsLossless, {
      characterId: 1,
      bitmapFormat: 3,
      bitmapWidth: 3,
      bitmapHeight: 2,
      bitmapColorTableSize: 1,
      zlibBitmapData: bytes('78'),
    }),
    '3f0509000000010003030002000178',
    'ID: 1, Format: 8 BPP, Size: (3,2)',
  ],
  [
    make(TagDefineBitsLossless2, { characterId: 1, bitmapWidth: 3, bitmapHeight: 2, zlibBitmapData: bytes('78') }),
    '3f09080000000100050300020078',
    'ID: 1, Format: 24 BPP, Size: (3,2)',
  ],
  [make(media.TagJPEGTables, { jpegTables: bytes('ffd8ffd9') }), '0402ffd8ffd9', 'Length: 4'],
  [
    make(media.TagDefineBinaryData, { characterId: 1, binaryData: bytes('aabb') }),
    'c815010000000000aabb',
    'ID: 1, Length: 2',
  ],
  [
    make(TagDefineButton, { characterId: 1, characters: [button], actions }),
    'd00101000905000200000007960200050100',
    `ID: 1
  Characters:
    [0] Depth: 2, CharacterID: 5, States: up,hit
      Matrix: (a=1, b=0, c=0, d=1, tx=0, ty=0)
  Actions:
    [0] [ActionStop]
    [1] [ActionPush] true (boolean)`,
  ],
  [
    make(TagDefineButton2, {
      characterId: 1,
      trackAsMenu: true,
      characters: [button],
      condActions: [
        make(SWFButtonCondAction, { condIdleToOverUp: true, actions }),
        make(SWFButtonCondAction, { condKeyPress: 13, condOverDownToIdle: true }),
      ],
    }),
    '9d080100010a0009050002000000000b000100079602000501000000001b00',
    `ID: 1, TrackAsMenu: true
  Characters:
    [0] Depth: 2, CharacterID: 5, States: up,hit
      Matrix: (a=1, b=0, c=0, d=1, tx=0, ty=0)
      ColorTransform: (redMultiplier=1, greenMultiplier=1, blueMultiplier=1, alphaMultiplier=1, redOffset=0, greenOffset=0, blueOffset=0, alphaOffset=0)
  CondActions:
    [0] CondActionRecord (IdleToOverUp)
      [0] [ActionStop]
      [1] [ActionPush] true (boolean)
    [1] CondActionRecord (OverDownToIdle), KeyPress: 13`,
  ],
  [
    make(TagDefineButtonCxform, {
      characterId: 1,
      buttonColorTransform: make(SWFColorTransform, { redMultiplier: 0.5 }),
    }),
    'c70501006880401000',
    'ID: 1, ColorTransform: (redMultiplier=0.5, greenMultiplier=1, blueMultiplier=1, alphaMultiplier=1, redOffset=0, greenOffset=0, blueOffset=0, alphaOffset=0)',
  ],
  [
    make(TagDefineButtonSound, { buttonId: 1, buttonSoundChar1: 5, buttonSoundInfo1: info }),
    '56040100000005000c030001010000000080000000000000',
    'ButtonID: 1, ButtonSoundChars: 0,5,0,0',
  ],
  [
    TagDefineSound.create(1, 2, 3, 1, 1, 1152, bytes('0000ff')),
    '8a0301002f800400000000ff',
    'SoundID: 1, Format: MP3, Rate: 44kHz, Size: 16bit, Type: stereo, Samples: 1152',
  ],
  [
    make(media.TagStartSound, { soundId: 1, soundInfo: info }),
    'ce0301000c0300010100000000800000',
    'SoundID: 1, SoundInfo: [SWFSoundInfo]',
  ],
  [
    make(media.TagStartSound2, {
      soundClassName: 'S',
      soundInfo: make(SWFSoundInfo, { syncStop: true, inPoint: 1, outPoint: 2 }),
    }),
    '4b165300230100000002000000',
    'SoundClassName: S, SoundInfo: [SWFSoundInfo]',
  ],
  [
    make(TagSoundStreamHead, {
      streamSoundCompression: 2,
      streamSoundRate: 3,
      streamSoundSize: 1,
      streamSoundType: 1,
      streamSoundSampleCount: 1152,
      latencySeek: 2 ** 32 - 1,
    }),
    '8604002f8004ffff',
    'Format: MP3, Rate: 44kHz, Size: 16bit, Type: stereo, Samples: 1152, LatencySeek: 4294967295',
  ],
  [
    make(TagSoundStreamHead2, { playbackSoundRate: 1, streamSoundSampleCount: 1 }),
    '440b04000100',
    'Format: Uncompressed Native Endian, Rate: 5.5kHz, Size: 8bit, Type: mono, Samples: 1',
  ],
  [make(media.TagSoundStreamBlock, { soundData: bytes('01020304') }), 'ff040400000001020304', 'Length: 4'],
  [
    make(TagDefineVideoStream, {
      characterId: 1,
      numFrames: 2,
      width: 3,
      height: 4,
      deblocking: 5,
      smoothing: true,
      codecId: 4,
    }),
    '0a0f01000200030004000b04',
    'ID: 1, Frames: 2, Width: 3, Height: 4, Deblocking: level 4, Smoothing: true, Codec: VP6',
  ],
  [
    make(media.TagVideoFrame, { streamId: 1, frameNum: 2, videoData: bytes('aabb') }),
    '460f01000200aabb',
    'StreamID: 1, Frame: 2',
  ],
  [
    make(linkage.TagExportAssets, { assets: [make(SWFAsset, { characterId: 1, name: 'a' })] }),
    '060e010001006100',
    `
  Assets:
    [0] CharacterID: 1, Name: a`,
  ],
  [
    make(linkage.TagImportAssets, { url: 'u', symbols: [make(SWFSymbol, { tagId: 1, name: 'a' })] }),
    '480e7500010001006100',
    `
  Assets:
    [0] TagID: 1, Name: a`,
  ],
  [
    make(linkage.TagImportAssets2, { url: 'u', symbols: [make(SWFSymbol, { tagId: 1, name: 'a' })] }),
    'ca1175000100010001006100',
    `
  Assets:
    [0] TagID: 1, Name: a`,
  ],
  [
    make(linkage.TagSymbolClass, { symbols: [make(SWFSymbol, { tagId: 0, name: 'a.B' })] }),
    '081301000000612e4200',
    `
  Symbols:
    [0] TagID: 0, Name: a.B`,
  ],
  [
    make(linkage.TagNameCharacter, { characterId: 1, binaryData: bytes('616200') }),
    '050a0100616200',
    'ID: 1, Name: ab',
  ],
  [
    make(TagDoAction, { actions }),
    '070307960200050100',
    `Records: 2
  [0] [ActionStop]
  [1] [ActionPush] true (boolean)`,
  ],
  [
    make(TagDoInitAction, { spriteId: 1, actions }),
    'c90e010007960200050100',
    `SpriteID: 1, Records: 2
  [0] [ActionStop]
  [1] [ActionPush] true (boolean)`,
  ],
  [
    make(TagFileAttributes, { hasMetadata: true, useNetwork: true }),
    '441119000000',
    'AS3: true, HasMetadata: true, UseDirectBlit: false, UseGPU: false, UseNetwork: true',
  ],
  [make(control.TagMetadata, { xmlString: '<a/>' }), '45133c612f3e00', ' <a/>'],
  [
    make(control.TagProductInfo, {
      productId: 1,
      edition: 2,
      majorVersion: 3,
      minorVersion: 4,
      build: 2 ** 32 + 5,
      compileDate: new Date(0),
    }),
    '5a0a0100000002000000030405000000010000000000000000000000',
    `ProductID: 1, Edition: 2, Version: 3.4 r4294967301, CompileDate: ${new Date(0)}`,
  ],
  [
    make(control.TagDebugID, { uuid: bytes('000102030405060708090a0b0c0d0e0f') }),
    'd00f000102030405060708090a0b0c0d0e0f',
    'UUID: 00010203-0405-0607-0809-0a0b0c0d0e0f',
  ],
  [make(control.TagDebugID, { uuid: bytes('00') }), 'c10f00', 'UUID: (invalid length: 1)'],
  [
    make(control.TagScriptLimits, { maxRecursionDepth: 1, scriptTimeoutSeconds: 2 }),
    '441001000200',
    'MaxRecursionDepth: 1, ScriptTimeoutSeconds: 2',
  ],
  [make(control.TagSetBackgroundColor, { color: 0x123456 }), '4302123456', 'Color: #123456'],
  [make(control.TagSetTabIndex, { depth: 1, tabIndex: 2 }), '841001000200', 'Depth: 1, TabIndex: 2'],
  [make(control.TagEnableTelemetry, { password: bytes('aa') }), '43170000aa', ''],
  [make(control.TagEnableDebugger, { password: bytes('aa') }), '810eaa', ''],
  [make(control.TagEnableDebugger2, { reserved: 26, password: bytes('aa') }), '03101a00aa', 'Reserved: 0x1a'],
  [new control.TagProtect(), '0006', ''],
];
