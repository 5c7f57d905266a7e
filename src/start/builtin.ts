// The files and fonts that are part of the app. At start, the files are decoded to films, sounds and pictures.
import films, { deviceFonts, type MadeFilm } from 'made-films';
import { trace, type uint } from '../kernel/asc';
import { codec } from '../kernel/codec';
import { logFailure } from '../kernel/log';
import { Bitmap } from '../playerglobal/display/Bitmap';
import { BitmapData } from '../playerglobal/display/BitmapData';
import { Loader } from '../playerglobal/display/Loader';
import { Event } from '../playerglobal/events/Event';
import type { EventDispatcher } from '../playerglobal/events/EventDispatcher';
import { IOErrorEvent } from '../playerglobal/events/statusEvents';
import { Sound } from '../playerglobal/media/Sound';
import { getMimeType } from '../playerglobal/native/format/getMimeType';
import { ownFilms } from '../playerglobal/native/format/swf/registry';
import { SWF } from '../playerglobal/native/format/swf/SWF';
import type { TagDefineSound } from '../playerglobal/native/format/swf/tags/TagDefineSound';
import { soundFiles } from '../playerglobal/native/sound/filmSounds';
import { prepareFilm } from '../playerglobal/native/symbols/prepareFilm';
import { addFont } from '../playerglobal/native/text/loadFonts';
import { catalogInfo, qualify } from '../playerglobal/system/catalogs';
import { ByteArray } from '../playerglobal/utils/ByteArray';
import { loadFilm } from './loadFilm';

export interface BuiltInFile {
  readonly bytes: ByteArray;
  /** Resolves to the file's content, if the page loads it separately. */
  content?: Promise<Uint8Array>;
  /** The long sounds of a film, which are loaded after the start: imported MP3 files by the ids of the sounds. */
  readonly sounds?: MadeFilm['sounds'];
  /** The size of a picture, in pixels. */
  readonly width?: uint;
  readonly height?: uint;
  /** The decoded file. Set when `ready` resolves. */
  instance?: object;
  ready?: Promise<void>;
}
interface BuiltInFont {
  /** The font's bytes. Null once it has been loaded. */
  file: Uint8Array | null;
}

const DEFAULT_SIDE = 32;
/** The name of a project in braces, with which a path begins, such as "{controls}/". */
const PROJECT = /^\{.*?\}\//;

export const builtin = {
  /**
   * Files by their path. Those of films are in `filmPaths.ts`. Films are also listed by their hash (`hash` in `MadeFilm`).
   */
  files: new Map<string, BuiltInFile>(),
  /**
   * Fonts by keys such as "{playerglobal}/device|bold::Arial". A key contains the project, "device" or "embedded", the
   * style and the font's name.
   */
  fonts: new Map<string, BuiltInFont>(),
  /**
   * Loads the fonts, and decodes the films, sounds and pictures in `files`. Resolves when all are ready. The codec
   * module must have started before, otherwise no fonts are loaded.
   */
  async construct(): Promise<void> {
    if (codec.cppInitialized) for (const [key, font] of builtin.fonts) loadFont(key, font);
    trace('[embed] start prepare files...');
    await Promise.all(
      [...builtin.files].map(([key, file]) => {
        file.ready ??= prepare(key, file);
        return file.ready;
      }),
    );
  },
};

addFonts(deviceFonts);
for (const { path, hash, bytes, file: source, fonts, sounds, symbols } of films) {
  const file: BuiltInFile = { bytes: new ByteArray().__fromArrayBuffer(bytes), sounds };
  if (source) {
    file.content = loadFilm(source);
    // `construct` reports the error, too. But it may run later, and the browser would call the rejection unhandled
    // until then.
    file.content.catch(logFailure);
  }
  builtin.files.set(path, file).set(hash, file);
  catalogInfo.set(hash, Object.keys(symbols).map(qualify));
  addFonts(fonts);
}
ownFilms.push(...films);

function addFonts(files: Readonly<Record<string, Uint8Array>>): void {
  for (const [key, file] of Object.entries(files)) builtin.fonts.set(key, { file });
}
function loadFont(key: string, font: BuiltInFont): void {
  if (font.file && addFont(key.replace(PROJECT, ''), font.file)) font.file = null;
}

async function prepare(key: string, file: BuiltInFile): Promise<void> {
  if (file.content) file.bytes.__fromArrayBuffer(await file.content);
  trace(`[embed] ${key} decoding...`);
  const type = getMimeType(file.bytes);
  if (type === 'application/octet-stream' || type === 'text/xml') file.instance = file.bytes;
  else if (type === 'application/x-shockwave-flash') file.instance = await openFilm(key, file);
  else if (type === 'audio/mpeg') file.instance = await openSound(key, file.bytes);
  else if (type !== 'image/vnd.ms-photo') file.instance = await openPicture(key, file, type !== 'image/jpeg');
  trace(`[embed] ${key} done`);
}
function openFilm(key: string, { bytes, sounds = {} }: BuiltInFile): Promise<SWF> {
  return new Promise<SWF>((resolve, reject) => {
    const film = SWF.createInstance(bytes, key);
    for (const [id, file] of Object.entries(sounds))
      soundFiles.set(film.getDefinitionTag(Number(id)) as TagDefineSound, file);
    prepareFilm(film, () => resolve(film), reject);
  }).catch((reason) => {
    throw new Error(`SWF decoding "${key}" failed with error: ${reason}`);
  });
}
async function openSound(key: string, bytes: ByteArray): Promise<Sound> {
  const sound = new Sound();
  await complete(key, sound, () => sound.loadCompressedDataFromByteArray(bytes, bytes.length));
  return sound;
}
/** Returns a bitmap with the picture. Resolves when the picture has been decoded. */
async function openPicture(key: string, file: BuiltInFile, isTransparent: boolean): Promise<Bitmap> {
  const { bytes, width = DEFAULT_SIDE, height = DEFAULT_SIDE } = file;
  const bitmapData = new BitmapData(width, height, isTransparent, 0);
  const loader = new Loader();
  loader._predefinedData = bitmapData;
  await complete(key, loader.contentLoaderInfo, () => loader.__loadBytes(bytes, true));
  return new Bitmap(bitmapData);
}
function complete(key: string, target: EventDispatcher, start: () => void): Promise<void> {
  return new Promise((resolve, reject) => {
    target.addEventListener(Event.COMPLETE, () => resolve());
    target.addEventListener(IOErrorEvent.IO_ERROR, () => reject(new Error(`"${key}" can't be decoded`)));
    start();
  });
}
