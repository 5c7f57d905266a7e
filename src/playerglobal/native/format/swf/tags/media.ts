// Tags for sounds, videos and binary data.
import { SWFSoundInfo } from '../data/SWFSoundInfo';
import { afterReserved, BYTES, record, STRING, UI16 } from '../layout';
import { IDefinitionTag } from './ITag';
import { tagOf } from './tagOf';

/** JPEG tables that all `TagDefineBits` pictures of the film share. */
export const TagJPEGTables = tagOf(
  'flash.__native.format.swf.tags::TagJPEGTables',
  { type: 8, version: 1 },
  { jpegTables: BYTES },
  ({ jpegTables }) => `Length: ${jpegTables.length}`,
);
/**
 * `tagOf` returns a class as a value, and a constant cannot be used as a type. This alias gives
 * the type of its instances the same name.
 */
export type TagJPEGTables = InstanceType<typeof TagJPEGTables>;

/**
 * Names the sound by its character id; `TagStartSound2` does so by class name. Both carry the same
 * `SWFSoundInfo` record.
 */
export const TagStartSound = tagOf(
  'flash.__native.format.swf.tags::TagStartSound',
  { type: 15, version: 1 },
  { soundId: UI16, soundInfo: record(SWFSoundInfo) },
  ({ soundId, soundInfo }) => `SoundID: ${soundId}, SoundInfo: ${soundInfo}`,
);
export type TagStartSound = InstanceType<typeof TagStartSound>;
/**
 * A separate class and not a variant of `TagStartSound`, because the first field is a string here
 * and a number there.
 */
export const TagStartSound2 = tagOf(
  'flash.__native.format.swf.tags::TagStartSound2',
  { type: 89, version: 9, level: 2 },
  { soundClassName: STRING, soundInfo: record(SWFSoundInfo) },
  ({ soundClassName, soundInfo }) => `SoundClassName: ${soundClassName}, SoundInfo: ${soundInfo}`,
);
export type TagStartSound2 = InstanceType<typeof TagStartSound2>;
/** One frame's part of the sound that plays along with a timeline. */
export const TagSoundStreamBlock = tagOf(
  'flash.__native.format.swf.tags::TagSoundStreamBlock',
  { type: 19, version: 1, hasLongHeader: true },
  { soundData: BYTES },
  ({ soundData }) => `Length: ${soundData.length}`,
);

/**
 * One picture of a video. `streamId` tells which video it belongs to and `frameNum` its place
 * there. The encoded bytes are kept as they are, and the text does not mention them.
 */
export const TagVideoFrame = tagOf(
  'flash.__native.format.swf.tags::TagVideoFrame',
  { type: 61, version: 6 },
  { streamId: UI16, frameNum: UI16, videoData: BYTES },
  ({ streamId, frameNum }) => `StreamID: ${streamId}, Frame: ${frameNum}`,
);
export type TagVideoFrame = InstanceType<typeof TagVideoFrame>;

/**
 * Declared as an `IDefinitionTag` because it defines a character with an id. Four reserved zeros
 * stand between the id and the data; they are not part of `binaryData`, so the printed length does
 * not count them.
 */
export const TagDefineBinaryData = tagOf(
  'flash.__native.format.swf.tags::TagDefineBinaryData',
  { type: 87, version: 9, as: IDefinitionTag },
  { characterId: UI16, binaryData: afterReserved([0, 0, 0, 0], BYTES) },
  ({ characterId, binaryData }) => `ID: ${characterId}, Length: ${binaryData.length}`,
);
