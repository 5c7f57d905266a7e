// Converts the layers of a symbol to the tags of its timeline. Layer i has the depth i + 1. Only changes are written.

import {
  type FilmSymbol,
  type Layer,
  type Shown,
  type StartedSound,
  shownBy,
  type Tint,
} from '../../assets/film/format';
import type { uint } from '../../src/kernel/asc';
import { SWFColorTransformWithAlpha } from '../../src/playerglobal/native/format/swf/data/SWFColorTransformWithAlpha';
import { SWFSoundInfo } from '../../src/playerglobal/native/format/swf/data/SWFSoundInfo';
import type { ITag } from '../../src/playerglobal/native/format/swf/tags/ITag';
import { TagStartSound } from '../../src/playerglobal/native/format/swf/tags/media';
import { PlaceFlag } from '../../src/playerglobal/native/format/swf/tags/PlaceFlag';
import { TagFrameLabel } from '../../src/playerglobal/native/format/swf/tags/TagFrameLabel';
import { TagPlaceObject2 } from '../../src/playerglobal/native/format/swf/tags/TagPlaceObject2';
import { TagRemoveObject2 } from '../../src/playerglobal/native/format/swf/tags/TagRemoveObject2';
import { TagShowFrame } from '../../src/playerglobal/native/format/swf/tags/timeline';
import { make, matrixOf } from './values';

/** Finds the ids of a film's pictures, texts, clips and sounds. */
export interface Cast {
  /** Returns the id of the picture, text or clip that a layer shows. */
  character(shown: Shown): uint;
  /** Returns the id of a sound. `name`: its file in assets/sounds/mp3/, without the ending. */
  sound(name: string): uint;
}

const FULL: Tint = [1, 1, 1];
function colourOf({ alpha, tint = FULL }: Shown): SWFColorTransformWithAlpha {
  const [redMultiplier, greenMultiplier, blueMultiplier] = tint.map(multiplier);
  return make(SWFColorTransformWithAlpha, {
    redMultiplier,
    greenMultiplier,
    blueMultiplier,
    alphaMultiplier: multiplier(alpha),
  });
}
/** Rounds a colour multiplier to 8 fractional bits, as films store it. */
const multiplier = (value: number): number => Math.round(value * 256) / 256;

/** Returns the frames in which a layer may change. */
function momentsOf({ spans, art = [], at = [], alpha = [], tint = [] }: Layer, frames: number): number[] {
  const changes = [art, at, alpha, tint].flatMap((list) => list.map(([frame]) => frame));
  const all = new Set([...changes, ...spans.flatMap(([first, last]) => [first, last + 1])]);
  return [...all].filter((frame) => frame <= frames).sort((a, b) => a - b);
}

/** Returns the tag that changes a depth from `before` to `now`, or null if nothing changes. */
function change(
  depth: uint,
  name: string | undefined,
  before: Shown | null,
  now: Shown | null,
  cast: Cast,
): ITag | null {
  if (!now) return before && make(TagRemoveObject2, { depth });
  const characterId = cast.character(now);
  const matrix = matrixOf(now.at);
  const colorTransform = colourOf(now);
  if (!before)
    return make(TagPlaceObject2, {
      depth,
      characterId,
      matrix,
      instanceName: name ?? null,
      colorTransform: colorTransform.__equals(NEUTRAL) ? null : colorTransform,
    });
  const isNew = characterId !== cast.character(before);
  const isMoved = !matrix.__equals(matrixOf(before.at));
  const isColoured = !colorTransform.__equals(colourOf(before));
  if (!isNew && !isMoved && !isColoured) return null;
  return make(TagPlaceObject2, {
    flags1: PlaceFlag.MOVE,
    depth,
    characterId: isNew ? characterId : 0,
    matrix: isMoved ? matrix : null,
    colorTransform: isColoured ? colorTransform : null,
  });
}
const NEUTRAL = new SWFColorTransformWithAlpha();

function startSound(sound: StartedSound, cast: Cast): ITag {
  const { id, loops } = typeof sound === 'string' ? { id: sound, loops: 0 } : sound;
  return make(TagStartSound, { soundId: cast.sound(id), soundInfo: make(SWFSoundInfo, { loopCount: loops }) });
}

/** Returns the tags of all frames. Error messages contain the symbol and the frame. */
export function timelineOf({ name, frames, labels, layers, sounds = {} }: FilmSymbol, cast: Cast): ITag[] {
  const byFrame = Array.from({ length: frames }, (): ITag[] => []);
  const add = (frame: number, create: () => ITag | null) => {
    try {
      const tag = create();
      if (tag) byFrame[frame - 1]?.push(tag);
    } catch (e) {
      throw new Error(`${name}, frame ${frame}: ${e instanceof Error ? e.message : e}`);
    }
  };
  for (const [frameName, frame] of Object.entries(labels)) add(frame, () => make(TagFrameLabel, { frameName }));
  for (const [frame, sound] of Object.entries(sounds)) add(Number(frame), () => startSound(sound, cast));
  layers.forEach((layer, i) => {
    let before: Shown | null = null;
    for (const frame of momentsOf(layer, frames)) {
      const now = shownBy(layer, frame);
      add(frame, () => change(i + 1, layer.name, before, now, cast));
      before = now;
    }
  });
  return byFrame.flatMap((tags) => [...tags, new TagShowFrame()]);
}
