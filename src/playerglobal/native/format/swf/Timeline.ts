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

/** How many bytes a tag may read past its declared end. Some films declare lengths that are slightly too short. */
const OVERRUN = 1024;

/** The tags of a film or of one of its sprites, and the frames built from them. */
export class Timeline {
  readonly _tags: ITag[] = [];
  /** One frame for each ShowFrame tag. A timeline without such tags has one frame if it places anything. */
  readonly _frames: Frame[] = [];
  // The next four fields are null if the timeline has no scenes, labels, videos or sound.
  _scenes: Scene[] | null = null;
  frameIndexes: Map<string, int> | null = null;
  _tagsVideoFrame: Map<uint, TagVideoFrame[]> | null = null;
  _soundStream: SoundStream | null = null;
  /** True if the data ended without an end tag. */
  eof = false;
  private currentFrame = new Frame(this, 0, 0);

  /** `characters` collects the film's definitions. It is null for sprites, which can't contain definitions. */
  constructor(
    readonly owner: SWFTimelineContainer,
    private readonly characters: Characters | null = null,
  ) {}

  /** Reads tags from the position up to an end tag or `end`. Tags that can't be read are stored as `TagBroken`. */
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
    // Compilers can embed a picture as a clip without any ShowFrame tag. Such a clip gets one frame.
    if (!this._frames.length && this._tags.some((tag) => tag instanceof TagPlaceObject))
      this.showFrame(this._tags.length);
  }
  /** Reads one tag. Returns false if it was the end tag. */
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
      tag = new TagBroken(tag, data.readView(to - from));
    }
    data._length = end;
    this._tags.push(tag);
    this.applyTag(tag, index);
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

  private applyTag(tag: ITag, index: uint): void {
    const frame = this.currentFrame;
    if (tag instanceof TagPlaceObject || tag instanceof TagRemoveObject) return; // `Frame` evaluates these on demand
    if (tag instanceof TagShowFrame) this.showFrame(index);
    else if (tag instanceof TagFrameLabel) this.addLabel(tag.frameName ?? '');
    else if (tag instanceof TagStartSound) {
      frame.sounds ??= [];
      frame.sounds.push(tag);
    } else if (tag instanceof TagStartSound2) {
      frame.soundClasses ??= [];
      frame.soundClasses.push(tag);
    } else if (tag instanceof TagSoundStreamHead) this._soundStream = new SoundStream(tag);
    else if (tag instanceof TagSoundStreamBlock) this._soundStream?.append(tag.soundData, frame.frameNumber);
    else if (tag instanceof TagDefineSceneAndFrameLabelData) {
      this._scenes ??= [];
      for (const { offset, name } of tag.scenes) this._scenes.push(new Scene(offset, name));
    } else if (tag instanceof TagVideoFrame) this.addVideoFrame(tag);
    else {
      const characterId = this.characters?.add(tag);
      if (!characterId) return;
      frame.characters ??= [];
      frame.characters.push(characterId);
    }
  }
  private showFrame(index: uint): void {
    const frame = this.currentFrame;
    frame.tagIndexEnd = index;
    this._frames.push(frame);
    this.currentFrame = new Frame(this, this._frames.length, index + 1);
    this.currentFrame.currentLabel = frame.currentLabel;
  }
  /** Labels the frame that is being read. If several frames have the same label, it leads to the last of them. */
  private addLabel(name: string): void {
    const frame = this.currentFrame;
    frame.currentFrameLabel = [...(frame.currentFrameLabel ?? []), name];
    frame.currentLabel = frame.currentFrameLabel;
    this.frameIndexes ??= new Map();
    this.frameIndexes.set(name, frame.frameNumber + 1);
  }
  private addVideoFrame(tag: TagVideoFrame): void {
    this._tagsVideoFrame ??= new Map();
    const frames = this._tagsVideoFrame.get(tag.streamId) ?? [];
    frames[tag.frameNum] = tag;
    this._tagsVideoFrame.set(tag.streamId, frames);
  }
  static {
    define(this, 'flash.__native.format.swf::Timeline', { plain: true });
  }
}
