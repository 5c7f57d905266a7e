import { define, type uint } from '../../../../../kernel/asc';
import { hex } from '../text';

const channel = (color: uint, shift: uint): number => ((color >>> shift) & 0xff) / 255;

/** Helpers for colours in the form 0xAARRGGBB. Channel values are 0 to 1. */
export class ColorUtils {
  static alpha(color: uint): number {
    return channel(color, 24);
  }
  static rgb(color: uint): uint {
    return color & 0xffffff;
  }
  static r(color: uint): number {
    return channel(color, 16);
  }
  static g(color: uint): number {
    return channel(color, 8);
  }
  static b(color: uint): number {
    return channel(color, 0);
  }
  /**
   * Returns a colour between two others. Channels are truncated to whole numbers, so a ratio of 1 may not give the
   * exact end colour.
   */
  static interpolate(from: uint, to: uint, ratio: number): uint {
    const mix = (shift: uint): uint => {
      const start = channel(from, shift);
      return ((255 * (start + (channel(to, shift) - start) * ratio)) & 0xff) << shift;
    };
    return (mix(24) | mix(16) | mix(8) | mix(0)) >>> 0;
  }
  static rgbToString(color: uint): string {
    return `#${hex(color & 0xffffff, 6)}`;
  }
  static rgbaToString(color: uint): string {
    return `${ColorUtils.rgbToString(color)}(${hex(color >>> 24, 2)})`;
  }
  static argbToString(color: uint): string {
    return `#(${hex(color >>> 24, 2)})${hex(color & 0xffffff, 6)}`;
  }
  static {
    define(this, 'flash.__native.format.swf.utils::ColorUtils', { plain: true });
  }
}
