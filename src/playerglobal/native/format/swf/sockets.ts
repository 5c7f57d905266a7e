// Functions that films need from higher layers, such as the sound engine. These layers set them at startup, because
// films can't import them.
import type { BitmapStore } from '../../bitmap/BitmapStore';
import type { SWFSoundInfo } from './data/SWFSoundInfo';
import type { IDefinitionTag } from './tags/ITag';
import type { TagImportAssets } from './tags/linkage';
import type { TagDefineBits } from './tags/TagDefineBits';
import type { TagDefineBitsLossless } from './tags/TagDefineBitsLossless';
import type { TagDefineFont2 } from './tags/TagDefineFont2';
import type { TagDefineSound } from './tags/TagDefineSound';

/** Decodes and plays the media of films. */
export const media: {
  /**
   * Returns the bitmap for a picture: the same one at each call, or a grey placeholder until the size of the picture is
   * known. Returns null only in programs that show no pictures, such as tools that write films.
   */
  picture: (tag: TagDefineBits | TagDefineBitsLossless) => BitmapStore | null;
  /** Loads a picture or an imported film while the film is prepared. */
  decode: (tag: TagDefineBits | TagImportAssets, onComplete: () => void, onError: () => void) => void;
  /** Starts decoding a sound. Called once per sound, while its film is prepared. */
  sound: (tag: TagDefineSound) => void;
  /** Stores the metrics of a font for the text that uses it. Called once per font tag, when the tag is read. */
  font: (tag: TagDefineFont2) => void;
  soundEngine: () => SWFSoundEngine;
} = {
  picture: () => null,
  decode: (_tag, onComplete) => onComplete(),
  sound: () => {},
  font: () => {},
  soundEngine: () => ({ process: () => {}, stopAll: () => {} }),
};
/** Plays the sounds that a film starts. */
export interface SWFSoundEngine {
  process(tag: IDefinitionTag, info: SWFSoundInfo): void; // starts the sound, or stops it if `info.syncStop` is set
  stopAll(): void;
}

/**
 * Loads a TrueType file under a key such as "device|bold::Arial". Returns the name under which `FontManager` then finds
 * the font, or null if the key is in use or the file can't be read. Set by the text engine.
 */
export const fonts: { load: ((key: string, file: Uint8Array) => string | null) | null } = { load: null };

/** Callbacks that get a film's key when the film is unregistered, so that data cached for it can be freed. */
export const filmUnregisteredListeners: ((key: string) => void)[] = [];

/**
 * Finds films that are built into the app. `keyOf` returns the key that identifies such a film, which stays the same
 * when the film's content changes. `urlOf` finds the film's URL by the hash of its content. Set at startup.
 */
export const builtIn: { keyOf: (url: string) => string | null; urlOf: (contentKey: string) => string | null } = {
  keyOf: () => null,
  urlOf: () => null,
};
