import { define, e2e, type int, logError, type uint } from '../../../../kernel/asc';
import { EOFError } from '../../../errors/errors';
import type { Characters } from './Characters';
import { SWFWarningEvent } from './events/SWFWarningEvent';
import { SWFTagFactory } from './factories/SWFTagFactory';
import type { SWFData } from './SWFData';
import type { SWFTimelineContainer } from './SWFTimelineContainer';
import type { ITag } from './tags/ITag';
import { TagSoundStreamBlock, TagStartSound, TagStartSound2, TagVideoFrame } from './tags/media';
import { TagBroken } from './tags/TagBroken';
import { TagFrameLabel } from './tags/TagFrameLabel';
import { TagPlaceObject } from './tags/TagPlaceObject';
import { TagRemoveObject } from './tags/TagRemoveObject';
import { TagSoundStreamHead } from './tags/TagSoundStreamHead';
import { TagDefineSceneAndFrameLabelData, TagEnd, TagShowFrame } from './tags/timeline';
import { Frame } from './timeline/Frame';
import { Scene } from './timeline/Scene';
import { SoundStream } from './timeline/SoundStream';

/** How far a tag may read past its declared end: enough for a length that is a little wrong, too little to hurt. */
const OVERRUN = 1024;

/** The tags of a film or of one of its sprites, and the frames that they build. */
export class Timeline {
  readonly _tags: ITag[] = [];
  /** One for each ShowFrame. */
  readonly _frames: Frame[] = [];
  readonly _scenes: Scene[] = [];
  /** By frame, from 0. */
  readonly frameLabels = new Map<uint, string[]>();
  /** Label to frame, from 1. */
  readonly frameIndexes = new Map<string, int>();
  /** By video stream, then by number. */
  readonly _tagsVideoFrame = new Map<uint, TagVideoFrame[]>();
  _soundStream: SoundStream | null = null;
  /** The data ended without an end tag. */
  eof = false;
  private currentFrame = new Frame();
  /** Characters removed since the last ShowFrame, by depth. */
  private readonly removedObjects = new Map<uint, uint>();

  /** `characters` gets the definitions. Sprites have none. */
  constructor(
    private readonly owner: SWFTimelineContainer,
    private readonly characters: Characters | null = null,
  ) {}

  /** Reads tags from the position on, up to an end tag or `end`. One that can't be read becomes a broken tag. */
  read(data: SWFData, end: uint, version: uint): void {
    const { _length } = data;
    data._length = end;
    try {
      while (this.readTag(data, end, version));
    } catch (e) {
      if (!(e instanceof EOFError)) throw e;
      this.eof = true;
      logError('WARNING: end of file encountered, no end tag.');
    } finally {
      data._length = _length;
    }
    if (this._soundStream?.isEmpty) this._soundStream = null;
  }
  /** False after the end tag. */
  private readTag(data: SWFData, end: uint, version: uint): boolean {
    const start = data.position;
    const { type, contentLength } = data.readTagHeader(true);
    const from = data.position;
    const declaredEnd = from + contentLength;
    const to = Math.min(declaredEnd, end);
    const index = this._tags.length;
    let tag = SWFTagFactory.create(type);
    tag.root = this.owner.rootTimelineContainer;
    data._length = Math.min(to + OVERRUN, end);
    try {
      tag.parse(data, to - from, version);
    } catch (e) {
      logError(`WARNING: parse error: ${e2e(e).message}, Tag: ${tag.name}, Index: ${index}`);
      data.position = from;
      tag = new TagBroken(tag, data.readWindow(to - from));
    }
    data._length = end;
    this._tags.push(tag);
    this.enter(tag, index);
    if (data.position !== declaredEnd) this.warn(tag, index, start, data.position - declaredEnd);
    data.position = to;
    return !(tag instanceof TagEnd);
  }
  private warn({ name }: ITag, index: uint, pos: uint, excess: int): void {
    const indexRoot = this.owner.__indexInRoot();
    const inRoot = indexRoot < 0 ? {} : { indexRoot };
    logError(
      `WARNING: excess bytes: ${excess}, Tag: ${name}, Index: ${index}${indexRoot < 0 ? '' : `, IndexRoot: ${indexRoot}`}`,
    );
    const type = excess < 0 ? SWFWarningEvent.UNDERFLOW : SWFWarningEvent.OVERFLOW;
    this.owner.dispatchEvent(
      new SWFWarningEvent(type, index, { pos, bytes: Math.abs(excess), ...inRoot }, false, true),
    );
  }

  /** What a tag does to the timeline. */
  private enter(tag: ITag, index: uint): void {
    const frame = this.currentFrame;
    if (tag instanceof TagPlaceObject) this.placeObject(tag, index);
    else if (tag instanceof TagShowFrame) this.showFrame(index);
    else if (tag instanceof TagRemoveObject) {
      const removed = frame.removeObject(tag);
      if (removed) this.removedObjects.set(tag.depth, removed.characterId);
    } else if (tag instanceof TagFrameLabel) this.addLabel(tag.frameName ?? '');
    else if (tag instanceof TagStartSound) {
      frame.sounds ??= [];
      frame.sounds.push(tag);
    } else if (tag instanceof TagStartSound2) {
      frame.soundClasses ??= [];
      frame.soundClasses.push(tag);
    } else if (tag instanceof TagSoundStreamHead) this._soundStream = new SoundStream(tag);
    else if (tag instanceof TagSoundStreamBlock) this._soundStream?.append(tag.soundData, frame.frameNumber);
    else if (tag instanceof TagDefineSceneAndFrameLabelData)
      for (const { offset, name } of tag.scenes) this._scenes.push(new Scene(offset, name));
    else if (tag instanceof TagVideoFrame) this.addVideoFrame(tag);
    else {
      const characterId = this.characters?.add(tag);
      if (!characterId) return;
      frame.characters ??= [];
      frame.characters.push(characterId);
    }
  }
  private placeObject(tag: TagPlaceObject, index: uint): void {
    const object = this.currentFrame.placeObject(index, tag);
    if (this.removedObjects.get(tag.depth) === object.characterId) object.replaced = true;
  }
  private showFrame(index: uint): void {
    const frame = this.currentFrame;
    const labels = this.frameLabels.get(frame.frameNumber);
    if (labels) frame.currentFrameLabel = frame.currentLabel = labels;
    frame.tagIndexEnd = index;
    this._frames.push(frame);
    this.currentFrame = frame.clone();
    this.currentFrame.frameNumber = this._frames.length;
    this.currentFrame.tagIndexStart = index + 1;
    this.currentFrame.currentLabel = frame.currentLabel;
    this.removedObjects.clear();
  }
  /** Of two frames with one label the later counts. */
  private addLabel(name: string): void {
    const { frameNumber } = this.currentFrame;
    const labels = this.frameLabels.get(frameNumber);
    if (labels) labels.push(name);
    else this.frameLabels.set(frameNumber, [name]);
    this.frameIndexes.set(name, frameNumber + 1);
  }
  private addVideoFrame(tag: TagVideoFrame): void {
    const frames = this._tagsVideoFrame.get(tag.streamId) ?? [];
    frames[tag.frameNum] = tag;
    this._tagsVideoFrame.set(tag.streamId, frames);
  }
  static {
    define(this, 'flash.__native.format.swf::Timeline', { plain: true });
  }
}
