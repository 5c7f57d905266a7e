// Writes a film in the file format that the runtime plays.
import type { MadeSymbol } from 'made-films';
import { parse } from 'opentype.js';
import { FONTS, type FontFile } from '../../assets/film/fonts';
import type { Film, FilmSymbol, Shown, Text } from '../../assets/film/format';
import type { uint } from '../../src/kernel/asc';
import { SWFSymbol } from '../../src/playerglobal/native/format/swf/data/names';
import { SWF } from '../../src/playerglobal/native/format/swf/SWF';
import { TagSymbolClass } from '../../src/playerglobal/native/format/swf/tags/assetNames';
import type { ITag } from '../../src/playerglobal/native/format/swf/tags/ITag';
import {
  EditTextFlag,
  EditTextFlag2,
  TagDefineEditText,
} from '../../src/playerglobal/native/format/swf/tags/TagDefineEditText';
import { TagDefineFont3 } from '../../src/playerglobal/native/format/swf/tags/TagDefineFont3';
import { TagDefineSound } from '../../src/playerglobal/native/format/swf/tags/TagDefineSound';
import { TagDefineSprite } from '../../src/playerglobal/native/format/swf/tags/TagDefineSprite';
import { TagFileAttributes } from '../../src/playerglobal/native/format/swf/tags/TagFileAttributes';
import { TagShowFrame } from '../../src/playerglobal/native/format/swf/tags/timeline';
import { ByteArray } from '../../src/playerglobal/utils/ByteArray';
import { shapeOf } from './shape';
import { type Cast, timelineOf } from './timeline';
import { argb, make, rectangle, TWIPS } from './values';

export interface Assets {
  film: Film;
  /** The name of the symbol that is the main timeline. */
  main: string;
  width: number;
  height: number;
  /** MP3 files by their names, without the ending. */
  sounds?: Readonly<Record<string, Uint8Array>>;
  /** Classes that need a symbol of their own name, but draw nothing. */
  undrawn?: readonly string[];
}
interface WrittenFilm {
  bytes: Uint8Array;
  /** The fonts that the film's texts use, by their ids in the film. */
  fonts: ReadonlyMap<uint, FontFile>;
  /** The MP3 files of long sounds, which the film defines without data, by their ids in the film. */
  sounds: ReadonlyMap<uint, Uint8Array>;
  symbols: Readonly<Record<string, MadeSymbol>>;
}

/** The runtime's class for a film's sounds. */
const SOUND = 'flash.__native.format.swf.instance.Sound';
const VERSION = 10;
const FRAME_RATE = 24;
/**
 * Sounds with more bytes than this are loaded after the game has started: the music and jingles. All others are in the
 * film, because effects that are late would disturb.
 */
const LONG_SOUND = 50_000;
const ALIGN = { left: 0, right: 1, center: 2 } as const;
const bytesOf = (file: Uint8Array): ByteArray => new ByteArray().__fromArrayBuffer(file.slice());

type Definition = ITag & { characterId: uint };

/** Defines each character when it is first used, so that it comes before the sprites that show it. */
class FilmWriter implements Cast {
  readonly definitions: Definition[] = [];
  readonly classes: SWFSymbol[] = [];
  readonly symbols: Record<string, MadeSymbol> = {};
  readonly fonts = new Map<uint, FontFile>();
  readonly sounds = new Map<uint, Uint8Array>();
  /**
   * The ids of all characters by a key that tells them apart, such as the name of a picture or symbol, or a text field
   * as JSON. The id is 0 while the character is being defined.
   */
  private readonly ids = new Map<string, uint>();
  constructor(private readonly assets: Assets) {}

  private define(key: string, create: () => Definition): uint {
    const known = this.ids.get(key);
    if (known === 0) throw new Error(`${key} would contain itself`);
    if (known) return known;
    this.ids.set(key, 0);
    const tag = create();
    tag.characterId = this.definitions.push(tag);
    this.ids.set(key, tag.characterId);
    return tag.characterId;
  }

  character({ art, clip, text }: Shown): uint {
    if (art) return this.picture(art);
    return text ? this.text(text) : this.symbol(clip ?? '');
  }
  private picture(id: string): uint {
    return this.define(id, () => shapeOf(this.assets.film.pictures[id] ?? []));
  }
  private text(text: Text): uint {
    const { first, font, size, colour, align, w, h, lines, input } = text;
    return this.define(JSON.stringify(text), () =>
      make(TagDefineEditText, {
        bounds: rectangle([0, 0, w, h]),
        flags1: (lines ? EditTextFlag.WORD_WRAP | EditTextFlag.MULTILINE : 0) | (input ? 0 : EditTextFlag.READ_ONLY),
        flags2: EditTextFlag2.USE_OUTLINES | (input ? 0 : EditTextFlag2.NO_SELECT),
        fontId: this.font(font),
        fontHeight: size * TWIPS,
        textColor: argb(colour),
        align: ALIGN[align],
        initialText: first,
      }),
    );
  }
  /** Defines a font without letters, as these are drawn from the font's own file. */
  private font(role: Text['font']): uint {
    const font = FONTS[role];
    const id = this.define(font.name, () => {
      const { hhea } = parse(font.file.slice().buffer).tables;
      // browsers use these values for the height of lines, so texts look the same in the film as in SVG previews
      const { ascender = 0, descender = 0 } = hhea as Record<string, number>;
      return make(TagDefineFont3, { fontName: font.name, ascent: ascender * TWIPS, descent: -descender * TWIPS });
    });
    this.fonts.set(id, font);
    return id;
  }
  sound(id: string): uint {
    const file = this.assets.sounds?.[id];
    if (!file) throw new Error(`there is no sound ${id}`);
    const isLong = file.length > LONG_SOUND;
    const number = this.define(`${id}.mp3`, () => {
      const tag = TagDefineSound.createWithMP3(0, bytesOf(file));
      if (isLong) tag.soundData = new ByteArray();
      return tag;
    });
    if (isLong) this.sounds.set(number, file);
    return number;
  }
  symbol(name: string): uint {
    const symbol = this.assets.film.symbols[name];
    if (!symbol) throw new Error(`there is no symbol ${name}`);
    if (symbol.sound) return this.sound(symbol.sound);
    return this.define(name, () => {
      const sprite = new TagDefineSprite();
      sprite._tags.push(...timelineOf(symbol, this));
      return sprite;
    });
  }

  /** Defines a clip without content. */
  empty(): uint {
    return this.define('', () => {
      const sprite = new TagDefineSprite();
      sprite._tags.push(new TagShowFrame());
      return sprite;
    });
  }

  /** Gives a character its class, and stores the data about that class in `symbols`. */
  link(id: uint, { linkage, base, frames, labels, stops, layers, sound }: FilmSymbol): void {
    const mustStop = stops && frames > 1;
    const name = linkage ?? (mustStop && `Rest${stops.join('_')}`);
    if (!name) return;
    this.classes.push(make(SWFSymbol, { tagId: id, name }));
    const children = [...new Set(layers.flatMap((layer) => layer.name ?? []))];
    this.symbols[name] = {
      ...(sound ? { base: SOUND } : base && base !== 'sprite' ? { base } : {}),
      ...(linkage && children.length ? { children } : {}),
      ...(linkage && !sound ? { labels: { ...labels, end: frames } } : {}),
      ...(mustStop ? { stops } : {}),
    };
  }
}

export function writeFilm(assets: Assets): WrittenFilm {
  const { film, main, width, height, undrawn = [] } = assets;
  const writer = new FilmWriter(assets);
  const symbols = Object.values(film.symbols);
  for (const symbol of symbols) if (symbol.name !== main) writer.link(writer.symbol(symbol.name), symbol);
  const mainSymbol = film.symbols[main];
  if (!mainSymbol) throw new Error(`there is no symbol ${main}`);
  const timeline = timelineOf(mainSymbol, writer);
  writer.link(0, mainSymbol);
  const empty = writer.empty();
  const swf = make(SWF, { version: VERSION, frameRate: FRAME_RATE, frameSize: rectangle([0, 0, width, height]) });
  swf._tags.push(
    new TagFileAttributes(),
    ...writer.definitions,
    make(TagSymbolClass, {
      symbols: [...writer.classes, ...undrawn.map((name) => make(SWFSymbol, { tagId: empty, name }))],
    }),
    ...timeline,
  );
  const bytes = new ByteArray();
  swf.publish(bytes);
  return { bytes: bytes.__bytes, fonts: writer.fonts, sounds: writer.sounds, symbols: writer.symbols };
}
