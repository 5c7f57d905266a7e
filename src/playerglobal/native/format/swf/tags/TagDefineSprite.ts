/*
 * Reads and writes a clip that contains tags of its own. `parse` stores just the id, the frame
 * count and the place of the inner tags in the film's bytes. `__readTimeline` later goes back to
 * that place, reads the tags and gives up the reference to the bytes.
 */
import { ASError, define, type uint } from '../../../../../kernel/asc';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWF } from '../SWF';
import { SWFData } from '../SWFData';
import { SWFTimelineContainer } from '../SWFTimelineContainer';
import { Timeline } from '../Timeline';
import { IDefinitionTag } from './ITag';
import { Tag } from './Tag';

/** A clip with its own timeline. Its tags are read on first access. */
export class TagDefineSprite extends SWFTimelineContainer implements IDefinitionTag {
  static readonly TYPE: uint = 39;
  /**
   * These values come from outside this class. `declare` keeps the class from creating empty
   * fields over them.
   */
  declare readonly type: uint;
  declare readonly name: string;
  declare readonly version: uint;
  declare readonly level: uint;
  declare root: SWF;
  characterId: uint = 0;
  /** The frame count stored in the film. The frames that play are in `_frames`. */
  frameCount: uint = 0;
  // The film's bytes, and where in them the tags of this sprite are. `source` is null once the tags have been read.
  private source: SWFData | null = null;
  private sourceStart: uint = 0;
  private sourceEnd: uint = 0;
  private sourceVersion: uint = 0;

  get rootTimelineContainer(): SWF {
    return this.root;
  }
  parse(data: SWFData, length: uint, version: uint): void {
    const end = data.position + length;
    this.characterId = data.readUI16();
    this.frameCount = data.readUI16();
    // Keeps a reference to the shared data, not a copy, so the bytes must stay in place until the
    // timeline has been read.
    this.source = data;
    this.sourceStart = data.position;
    this.sourceEnd = end;
    this.sourceVersion = version;
    // Jumps over the inner tags, so that the caller can go on with what follows the sprite.
    data.position = end;
  }
  __readTimeline(): Timeline {
    const timeline = new Timeline(this);
    const { source } = this;
    // A sprite that was not parsed gets an empty timeline. So does a second call, so the caller
    // has to keep the first result.
    if (!source) return timeline;
    // The data is shared with other readers, so its position is saved here and put back after
    // reading.
    const { position } = source;
    source.position = this.sourceStart;
    timeline.read(source, this.sourceEnd, this.sourceVersion);
    source.position = position;
    this.source = null;
    return timeline;
  }
  __indexInRoot(): uint {
    return this.root._tags.indexOf(this);
  }

  publish(data: SWFData, version: uint = this.version): void {
    // The tag header contains the length of the body, so the body has to be complete before the
    // header is written.
    const body = new SWFData();
    body.writeNumber(2, this.characterId);
    body.writeNumber(2, this.__countFrames(this.frameCount));
    this.publishTags(body, version);
    data.writeTagHeader(this.type, body.length);
    data.writeBytes(body);
  }
  clone(): never {
    throw new ASError('Not implemented yet.');
  }
  override toString(indent: uint = 0): string {
    const { type, name, characterId, frameCount } = this;
    return `${Tag.toStringCommon(type, name, indent)}ID: ${characterId}, FrameCount: ${frameCount}${this.__listTags(indent, 0)}`;
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineSprite', { plain: true, implements: [IDefinitionTag] });
    SWFTagFactory.register(this, 'DefineSprite', 3);
  }
}
