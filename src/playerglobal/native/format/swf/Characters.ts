import { define, is, type uint } from '../../../../kernel/asc';
import type { SWFAsset, SWFSymbol } from './data/names';
import { TagExportAssets, TagImportAssets, TagImportAssets2, TagSymbolClass } from './tags/assetNames';
import { TagDefineButtonCxform } from './tags/buttons';
import { TagSetBackgroundColor } from './tags/control';
import { IDefinitionBitsTag, IDefinitionTag, type ITag } from './tags/ITag';
import { TagJPEGTables } from './tags/media';
import { TagDefineBits } from './tags/TagDefineBits';
import { TagDefineButtonSound } from './tags/TagDefineButtonSound';
import { TagDefineScalingGrid } from './tags/TagDefineScalingGrid';
import { TagDefineSound } from './tags/TagDefineSound';

/** Maps names and character ids to entries. If several entries share a key, the first one wins. */
class NameList<T extends { readonly name: string | null }> {
  readonly entries: T[] = [];
  private readonly found = new Map<string | uint | null, T>();
  add(entry: T, id: uint): void {
    this.entries.push(entry);
    for (const key of [entry.name, id]) if (!this.found.has(key)) this.found.set(key, entry);
  }
  /** Finds an entry by id or name. A class name can be written as "a.b", which is the form in films, or as "a::b". */
  get(key: string | uint): T | null {
    const isQualified = typeof key === 'string' && key.indexOf('::') > 0;
    return this.found.get(isQualified ? key.replace('::', '.') : key) ?? null;
  }
}

/** The characters of a film: the pictures, shapes, clips, sounds and so on that it defines. */
export class Characters {
  /** The tags that define the characters, by character id. A later definition replaces an earlier one. */
  readonly _dictionary = new Map<uint, IDefinitionTag>();
  readonly _scalingGrids = new Map<uint, TagDefineScalingGrid>();
  readonly _buttonSound = new Map<uint, TagDefineButtonSound>();
  /** Characters that the film exports to other films by name. */
  readonly assets = new NameList<SWFAsset>();
  /** Characters that are linked to classes. */
  readonly symbols = new NameList<SWFSymbol>();
  readonly _tagsImageData: IDefinitionBitsTag[] = [];
  readonly _tagsSoundData: TagDefineSound[] = [];
  readonly _tagsImportAssets: TagImportAssets[] = [];
  jpegTablesTag: TagJPEGTables | null = null;
  backgroundColor: uint = 0xffffff;

  /** Stores what a tag defines. Returns the character id, or 0 if the tag defines no character. */
  add(tag: ITag): uint {
    if (is(tag, IDefinitionTag)) return this.define(tag as IDefinitionTag);
    if (tag instanceof TagExportAssets) for (const asset of tag.assets) this.assets.add(asset, asset.characterId);
    else if (tag instanceof TagSymbolClass) for (const symbol of tag.symbols) this.symbols.add(symbol, symbol.tagId);
    else if (tag instanceof TagImportAssets || tag instanceof TagImportAssets2) this._tagsImportAssets.push(tag);
    else if (tag instanceof TagJPEGTables) this.jpegTablesTag = tag;
    else if (tag instanceof TagSetBackgroundColor) this.backgroundColor = tag.color;
    return 0;
  }
  private define(tag: IDefinitionTag): uint {
    const { characterId } = tag;
    if (tag instanceof TagDefineButtonSound) this._buttonSound.set(characterId, tag);
    else if (tag instanceof TagDefineScalingGrid) this._scalingGrids.set(characterId, tag);
    else if (!(tag instanceof TagDefineButtonCxform)) {
      if (is(tag, IDefinitionBitsTag)) this._tagsImageData.push(tag);
      if (tag instanceof TagDefineSound) this._tagsSoundData.push(tag);
      if (characterId) this._dictionary.set(characterId, tag); // id 0 is the film's main timeline
      return characterId;
    }
    return 0;
  }
  /**
   * Connects pictures with the JPEG tables of the film. Called after all tags are read, because the tables may follow
   * the pictures.
   */
  linkJpegTablesTag(): void {
    if (this.jpegTablesTag)
      for (const tag of this._tagsImageData) if (tag instanceof TagDefineBits) tag.jpegTablesTag = this.jpegTablesTag;
  }
  static {
    define(this, 'flash.__native.format.swf::Characters', { plain: true });
  }
}
