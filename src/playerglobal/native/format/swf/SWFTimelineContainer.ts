import { define, type int, type uint } from '../../../../kernel/asc';
import type { SWFAsset, SWFSymbol } from './data/names';
import { SWFEventDispatcher } from './events/SWFEventDispatcher';
import type { SWF } from './SWF';
import type { SWFData } from './SWFData';
import type { Timeline } from './Timeline';
import type { IDefinitionTag, ITag } from './tags/ITag';
import type { TagVideoFrame } from './tags/media';
import type { TagDefineButtonSound } from './tags/TagDefineButtonSound';
import { TagDefineMorphShape } from './tags/TagDefineMorphShape';
import type { TagDefineScalingGrid } from './tags/TagDefineScalingGrid';
import { TagEnd, TagShowFrame } from './tags/timeline';
import { listing, newLine, TIMELINE_STRUCTURE } from './text';
import type { Frame } from './timeline/Frame';
import { buildLayers, type Layer } from './timeline/Layer';
import type { Scene } from './timeline/Scene';
import type { SoundStream } from './timeline/SoundStream';

const NO_LABELS: ReadonlyMap<string, int> = new Map();

/** The timeline of a film or of one of its sprites. The look-up methods search the whole film. */
export abstract class SWFTimelineContainer extends SWFEventDispatcher {
  /** The film that contains this timeline, or this object if it is the film. */
  abstract readonly rootTimelineContainer: SWF;
  /** Reads the timeline from the film's bytes, or creates an empty one if there are none. */
  abstract __readTimeline(): Timeline;
  protected timeline: Timeline | null = null;
  /** The timeline. It is read on first access, so that sprites which never play cost nothing. */
  get __timeline(): Timeline {
    this.timeline ??= this.__readTimeline();
    return this.timeline;
  }
  /** The index of the sprite's tag in the film, or -1 for the film itself. */
  abstract __indexInRoot(): int;

  /** All tags of this timeline. Add tags here to build a new film or sprite. */
  get _tags(): ITag[] {
    return this.__timeline._tags;
  }
  /** The frames that play. Their number is the length of the clip; the frame count in the file is ignored. */
  get _frames(): readonly Frame[] {
    return this.__timeline._frames;
  }
  get _scenes(): readonly Scene[] {
    return this.__timeline._scenes ?? [];
  }
  /** Frame numbers by label, counted from 1. */
  get frameIndexes(): ReadonlyMap<string, int> {
    return this.__timeline.frameIndexes ?? NO_LABELS;
  }
  get _soundStream(): SoundStream | null {
    return this.__timeline._soundStream;
  }
  get eof(): boolean {
    return this.__timeline.eof;
  }
  getVideoFrames(streamId: uint): readonly TagVideoFrame[] | null {
    return this.__timeline._tagsVideoFrame?.get(streamId) ?? null;
  }

  get uid(): int {
    return this.rootTimelineContainer.__uid;
  }
  getHash(): string | null {
    return this.rootTimelineContainer.hash;
  }
  get _assets(): readonly SWFAsset[] {
    return this.rootTimelineContainer.characters.assets.entries;
  }
  get _symbols(): readonly SWFSymbol[] {
    return this.rootTimelineContainer.characters.symbols.entries;
  }
  getSWFAsset(nameOrId: string | uint): SWFAsset | null {
    return this.rootTimelineContainer.characters.assets.get(nameOrId);
  }
  getSWFSymbol(nameOrId: string | uint): SWFSymbol | null {
    return this.rootTimelineContainer.characters.symbols.get(nameOrId);
  }
  /** Returns the tag that defines a character. Id 0 is the film itself. */
  getDefinitionTag(characterId: uint): IDefinitionTag | SWF | null {
    const root = this.rootTimelineContainer;
    return characterId === 0 ? root : (root.characters._dictionary.get(characterId) ?? null);
  }
  getScalingGrid(characterId: uint): TagDefineScalingGrid | null {
    return this.rootTimelineContainer.characters._scalingGrids.get(characterId) ?? null;
  }
  getButtonSound(buttonId: uint): TagDefineButtonSound | null {
    return this.rootTimelineContainer.characters._buttonSound.get(buttonId) ?? null;
  }

  /** Writes all tags. Adds an end tag if the last tag isn't one. */
  publishTags(data: SWFData, version: uint): void {
    for (const tag of this._tags) tag.publish(data, version);
    if (!(this._tags[this._tags.length - 1] instanceof TagEnd)) new TagEnd().publish(data, version);
  }
  /** Returns the frame count for the file: `stored` or the number of ShowFrame tags, whichever is larger. */
  __countFrames(stored: uint): uint {
    return Math.max(stored, this._tags.filter((tag) => tag instanceof TagShowFrame).length);
  }
  buildLayers(): Layer[] {
    return buildLayers(this._frames, (id) => this.getDefinitionTag(id) instanceof TagDefineMorphShape);
  }
  __listTags(indent: uint, flags: uint): string {
    const section = (title: string, items: readonly { toString(indent: uint, flags: uint): string }[]): string =>
      items.length
        ? `${newLine(indent + 2)}${title}:${items.map((item) => `\n${item.toString(indent + 4, flags)}`).join('')}`
        : '';
    const tags = section('Tags', this._tags);
    if (!(flags & TIMELINE_STRUCTURE)) return tags;
    return (
      tags +
      section('Scenes', this._scenes) +
      section('Frames', this._frames) +
      listing('Layers', this.buildLayers(), indent + 2)
    );
  }
  static {
    define(this, 'flash.__native.format.swf::SWFTimelineContainer', { plain: true });
  }
}
