import { define, type int, type uint } from '../../../../../kernel/asc';
import { listing } from '../text';
import type { Frame } from './Frame';
import { LayerStrip } from './LayerStrip';

/** The content of one depth over all frames of a timeline. */
export class Layer {
  readonly strips: LayerStrip[] = [];
  /** For each frame: the index in `strips` of the run of frames to which it belongs. */
  readonly frameStripMap: int[] = [];
  constructor(
    readonly depth: uint = 0,
    readonly frameCount: uint = 0,
  ) {}

  /** Adds a run of frames. If there is a gap before it, fills the gap with a run of the type SPACER. */
  appendStrip(type: uint, start: uint, end: uint): void {
    if (type === LayerStrip.TYPE_EMPTY) return;
    const covered = this.frameStripMap.length;
    if (start > covered) this.push(new LayerStrip(LayerStrip.TYPE_SPACER, covered, start - 1));
    this.push(new LayerStrip(type, start, end));
  }
  private push(strip: LayerStrip): void {
    for (let i = strip.startFrameIndex; i <= strip.endFrameIndex; i++) this.frameStripMap[i] = this.strips.length;
    this.strips.push(strip);
  }
  getStripsForFrameRegion(start: uint, end: uint): LayerStrip[] {
    const { frameStripMap, strips } = this;
    if (start >= frameStripMap.length || end < start) return [];
    return strips.slice(frameStripMap[start], (frameStripMap[end] ?? strips.length - 1) + 1);
  }
  toString(indent: uint = 0): string {
    return `Depth: ${this.depth}, Frames: ${this.frameCount}${listing('Strips', this.strips, indent + 2)}`;
  }
  static {
    define(this, 'flash.__native.format.swf.timeline::Layer', { plain: true });
  }
}

/** Returns a layer for each depth at which the frames show anything. `isMorph` returns true for morph shapes. */
export function buildLayers(frames: readonly Frame[], isMorph: (characterId: uint) => boolean): Layer[] {
  const layers = new Map<uint, Layer>();
  const strips = new Map<Layer, LayerStrip>();
  const close = (layer: Layer): void => {
    const strip = strips.get(layer);
    if (strip) layer.appendStrip(strip.type, strip.startFrameIndex, strip.endFrameIndex);
  };
  frames.forEach((frame, index) => {
    for (const { depth, characterId, keyframe, matrixTag } of frame.getObjectsSortedByDepth()) {
      const layer = layers.get(depth) ?? new Layer(depth, frames.length);
      layers.set(depth, layer);
      let strip = strips.get(layer);
      if (!strip || keyframe === index) {
        close(layer);
        const type = isMorph(characterId) ? LayerStrip.TYPE_SHAPETWEEN : LayerStrip.TYPE_STATIC;
        strip = new LayerStrip(type, index, index);
        strips.set(layer, strip);
      } else if (matrixTag && strip.type === LayerStrip.TYPE_STATIC) strip.type = LayerStrip.TYPE_MOTIONTWEEN;
      strip.endFrameIndex = index;
    }
  });
  const sorted = [...layers.values()].sort((a, b) => a.depth - b.depth);
  for (const layer of sorted) close(layer);
  for (const frame of frames)
    for (const object of frame.getObjectsSortedByDepth())
      object.layer = sorted.findIndex((layer) => layer.depth === object.depth);
  return sorted;
}
