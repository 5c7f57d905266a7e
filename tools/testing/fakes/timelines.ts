// Creates small films for tests of timelines, and runs their frames like the real stage.

import type { int, uint } from '../../../src/kernel/asc';
import type { DisplayObject } from '../../../src/playerglobal/display/DisplayObject';
import { SWFSymbol } from '../../../src/playerglobal/native/format/swf/data/names';
import { SWFMatrix } from '../../../src/playerglobal/native/format/swf/data/SWFMatrix';
import { SWFShapeWithStyle } from '../../../src/playerglobal/native/format/swf/data/SWFShapeWithStyle';
import { SWF } from '../../../src/playerglobal/native/format/swf/SWF';
import { TagSymbolClass } from '../../../src/playerglobal/native/format/swf/tags/assetNames';
import type { ITag } from '../../../src/playerglobal/native/format/swf/tags/ITag';
import { TagDefineShape } from '../../../src/playerglobal/native/format/swf/tags/TagDefineShape';
import { TagDefineSprite } from '../../../src/playerglobal/native/format/swf/tags/TagDefineSprite';
import { TagFrameLabel } from '../../../src/playerglobal/native/format/swf/tags/TagFrameLabel';
import { TagPlaceObject3 } from '../../../src/playerglobal/native/format/swf/tags/TagPlaceObject3';
import { TagRemoveObject2 } from '../../../src/playerglobal/native/format/swf/tags/TagRemoveObject2';
import { TagShowFrame } from '../../../src/playerglobal/native/format/swf/tags/timeline';
import { current } from '../../../src/playerglobal/native/now';
import { FramePhase } from '../../../src/playerglobal/native/stage/FramePhase';
import { timelineObjects } from '../../../src/playerglobal/native/stage/frameLists';
import { ByteArray } from '../../../src/playerglobal/utils/ByteArray';
import { make } from '../../film/values';
import { change, fill, straight } from './shapes';
import { FakeStage } from './stage';

type Placement = Partial<TagPlaceObject3> & { x?: number; y?: number; scale?: number };
export function place(depth: uint, characterId: uint, { x, y, scale, ...values }: Placement = {}): TagPlaceObject3 {
  const tag = make(TagPlaceObject3, { depth, characterId, ...values });
  if (x === undefined && y === undefined && scale === undefined) return tag;
  tag.matrix = new SWFMatrix();
  tag.matrix.__setTo(scale ?? 1, 0, 0, scale ?? 1, x ?? 0, y ?? 0);
  return tag;
}
/** Returns the tag that changes the object at a depth. */
export const move = (depth: uint, values: Placement): TagPlaceObject3 => place(depth, 0, { flags1: 1, ...values });
export const remove = (depth: uint): TagRemoveObject2 => make(TagRemoveObject2, { depth });
export const label = (frameName: string): TagFrameLabel => make(TagFrameLabel, { frameName });

/** Returns the tag that defines a shape: a red square of 10 x 10 pixels. */
export function square(characterId: uint): TagDefineShape {
  const shapes = new SWFShapeWithStyle();
  shapes.fillStyles = [fill({ rgb: 0xffff0000 })];
  shapes.records = [
    change({ fillStyle0: 1 }),
    straight(200, 0),
    straight(0, 200),
    straight(-200, 0),
    straight(0, -200),
  ];
  const tag = make(TagDefineShape, { characterId, shapes });
  tag.shapeBounds.__setTwips(0, 200, 0, 200);
  return tag;
}
type Frames = readonly (readonly ITag[])[];
const inFrames = (frames: Frames): ITag[] => frames.flatMap((tags) => [...tags, new TagShowFrame()]);
export function clip(characterId: uint, ...frames: Frames): TagDefineSprite {
  const tag = make(TagDefineSprite, { characterId });
  tag._tags.push(...inFrames(frames));
  return tag;
}
/** Returns the file of a film. `classes`: the class names of its symbols by character id; 0 is the main timeline. */
function write(definitions: readonly ITag[], frames: Frames, classes: Record<uint, string>): ByteArray {
  const swf = make(SWF, { compressed: false });
  const symbols = Object.entries(classes).map(([id, name]) => make(SWFSymbol, { tagId: Number(id), name }));
  swf._tags.push(...definitions, make(TagSymbolClass, { symbols }), ...inFrames(frames));
  const bytes = new ByteArray();
  swf.publish(bytes);
  return bytes;
}
/** Writes a film to a file, reads it, and registers it, so that the runtime finds its symbols by their class names. */
export function film(definitions: readonly ITag[], frames: Frames, classes: Record<uint, string> = {}): SWF {
  const swf = new SWF(write(definitions, frames, classes));
  swf.register();
  return swf;
}
/**
 * A film with two frames. It shows a red square of 10 x 10 pixels, named "box", at (100, 50). In frame 2, which has the
 * label "end", the square is twice as large.
 */
export class TwoFrameFilm extends SWF {
  constructor() {
    const first = [place(1, 1, { instanceName: 'box', x: 100, y: 50 })];
    const second = [label('end'), move(1, { scale: 2, x: 100, y: 50 })];
    super(write([square(1)], [first, second], { 0: 'film.Root', 1: 'film.Box' }));
  }
  get box(): TagDefineShape {
    return this.getDefinitionTag(1) as TagDefineShape;
  }
}

/** Forgets all clips and starts a new stage. */
export function startFrames(): FakeStage {
  timelineObjects.__objects.length = 0;
  return FakeStage.start();
}
export const playingClips = (): readonly DisplayObject[] => timelineObjects.__objects.map((o) => o.__external);
/** Runs `count` frames of all clips. `perPicture`: the frames for each drawn picture; more than 1 on slow pages. */
export function runFrames(count: int = 1, perPicture: int = 1): void {
  for (let i = 0; i < count; i++) {
    if (i % perPicture === 0) timelineObjects.__callAll((clip) => clip.__exit(FramePhase.HOUSEKEEPING));
    timelineObjects.__callAll((clip) => clip.__enter());
    current.frame++;
    timelineObjects.__callAll((clip) => clip.__exit(FramePhase.FRAME));
  }
}
