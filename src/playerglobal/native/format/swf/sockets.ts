// What films need of the rooms that decode their content, and of the start.
import type { BitmapData } from '../../../display/BitmapData';
import type { SWFSoundInfo } from './data/SWFSoundInfo';
import type { IDefinitionTag } from './tags/ITag';
import type { TagImportAssets } from './tags/linkage';
import type { TagDefineBits } from './tags/TagDefineBits';
import type { TagDefineBitsLossless } from './tags/TagDefineBitsLossless';
import type { TagDefineFont2 } from './tags/TagDefineFont2';
import type { TagDefineSound } from './tags/TagDefineSound';

/** What becomes of a film's data. */
export const media: {
  picture: (tag: TagDefineBits | TagDefineBitsLossless) => BitmapData | null; // the same bitmap at each call, once it is decoded
  decode: (tag: TagDefineBits | TagImportAssets, onComplete: () => void, onError: () => void) => void; // before its first use
  sound: (tag: TagDefineSound) => void; // each once, when its film is prepared: it is going to be played
  font: (tag: TagDefineFont2) => void; // each font tag once, as it is read: its metrics wait for the font
  soundEngine: () => SWFSoundEngine;
} = {
  picture: () => null,
  decode: (_tag, onComplete) => onComplete(),
  sound: () => {},
  font: () => {},
  soundEngine: () => ({ process: () => {}, stopAll: () => {} }),
};
/** Plays a film's sounds. */
export interface SWFSoundEngine {
  process(tag: IDefinitionTag, info: SWFSoundInfo): void; // starts it, or stops it when the info says so
  stopAll(): void;
}

/** Filled by the fonts: loads a TrueType file under its identity, "embedded|regular::…". The answer is its name for the page; null: it has one already. */
export const fonts: { load: ((identity: string, file: Uint8Array) => string | null) | null } = { load: null };

/** For rooms that keep things for each film: called with its key when it goes for good. */
export const filmGone: ((key: string) => void)[] = [];

/** Filled by the start: the films that are built into the app. A key stays the same when its file changes. */
export const builtIn: { keyOf: (url: string) => string | null; urlOf: (contentKey: string) => string | null } = {
  keyOf: () => null,
  urlOf: () => null,
};
