import { define, type uint } from '../../../../../kernel/asc';

const TEXTS = ['EMPTY', 'SPACER', 'STATIC', 'MOTIONTWEEN', 'SHAPETWEEN'];

/** A run of frames in which a layer has the same type of content. The start and end frames are part of the run. */
export class LayerStrip {
  static readonly TYPE_EMPTY = 0;
  static readonly TYPE_SPACER = 1;
  static readonly TYPE_STATIC = 2;
  static readonly TYPE_MOTIONTWEEN = 3;
  static readonly TYPE_SHAPETWEEN = 4;
  constructor(
    public type: uint = LayerStrip.TYPE_EMPTY,
    public startFrameIndex: uint = 0,
    public endFrameIndex: uint = 0,
  ) {}
  toString(): string {
    const { startFrameIndex: start, endFrameIndex: end } = this;
    return `${start === end ? `Frame: ${start}` : `Frames: ${start}-${end}`}, Type: ${TEXTS[this.type] ?? 'unknown'}`;
  }
  static {
    define(this, 'flash.__native.format.swf.timeline::LayerStrip', { plain: true });
  }
}
