// The settings of a new stage. They come from the build, from the page's URL and from the page's script.
import { type AnyClass, type int, makeTable } from '../../../kernel/asc';
import { compiler } from '../../../kernel/compiler';
import type { LoaderInfo } from '../../display/LoaderInfo';
import type { Stage } from '../../display/Stage';
import { URLVariables } from '../../net/URLVariables';
import { CSSColor } from '../utils/CSSColor';
import { DEFAULT_FRAME_RATE } from './FramePacer';

interface DeviceOptions {
  /** "landscape", "portrait" or "auto". */
  orientation?: string;
  allowfullscreen?: unknown;
  /** If set, the stage switches to full screen at the first touch or click. */
  maximize?: unknown;
}
export interface StageOptions {
  /** The parent element of the stage, or its id. */
  parent?: HTMLElement | string;
  /** The interval in milliseconds at which the stage adopts the size of its parent. */
  autoSize?: number;
  /** The base for relative URLs. */
  base?: string;
  /** If true, late frames are followed by extra frames without drawing, to catch up. */
  skipping?: boolean;
  /** Settings for the player, such as the sound. */
  panel?: Panel | null;
  /** A display of the frame rate. */
  stats?: Statistics | null;
  /** If false, the stage isn't rotated while the device is held in the wrong orientation. */
  isRotationAllowed?: boolean;
  desktop?: DeviceOptions;
  mobile?: DeviceOptions;
  /** Creates the first content of the stage: an instance of the application's main class. */
  showApplication?(stage: Stage, mainClass: AnyClass, info: LoaderInfo): void;
  /** Returns the HTML that replaces the stage after a fatal error. By default, this is the message of the error. */
  getErrorHTMLText?(error: Error): string;
}

/** An HTML element over the canvas. */
interface Overlay {
  readonly body: HTMLElement;
  /** Fits the overlay to the area that the canvas covers, in CSS pixels. */
  setViewport(x: number, y: number, width: number, height: number): void;
}
export interface Panel extends Overlay {
  close(isAnimated: boolean): void;
}
export interface Statistics extends Overlay {
  visible: boolean;
  setFrameRate(framesPerSecond: int): void;
  /**
   * Reports the work of the renderer in the last frame: the number of drawn images, the number of draw calls for many
   * images at once (`batches`), and the number of those for a single image.
   */
  draw(images: int, batches: int, singles: int): void;
  /**
   * Reports that the stage was drawn. `entered`: the number of application frames that were run before. The three times
   * are the milliseconds spent on running these frames, on preparing the drawing, and on drawing.
   */
  frame(entered: int, enterTime: number, prepareTime: number, renderTime: number): void;
}

const DEFAULT_SIZE = [500, 375] as const;
const DEFAULT_COLOR = 0xffffff;

export function readBuildSettings() {
  const settings = compiler.arguments;
  const [, width = 0, height = 0] = (/^(\d+) (\d+)$/.exec(settings['default-size'] ?? '') ?? []).map(Number);
  const rate = Math.trunc(Number(settings['default-frame-rate']));
  const color = settings['default-background-color'];
  const [defaultWidth, defaultHeight] = width && height ? [width, height] : DEFAULT_SIZE;
  return {
    width: defaultWidth,
    height: defaultHeight,
    frameRate: rate >= 1 ? rate : DEFAULT_FRAME_RATE,
    color: color ? CSSColor.numberStringToHex(color) : DEFAULT_COLOR,
  };
}

/**
 * Returns the wanted orientation, or null if none is given. "auto" is replaced by the orientation of the size for which
 * the application was built, unless that is a square.
 */
export function readOrientation(wanted: string | undefined, width: number, height: number): string | null {
  if (wanted !== 'auto' || width === height) return wanted ?? null;
  return width > height ? 'landscape' : 'portrait';
}
/** Returns true if the setting allows full screen: any value except false, 0 or a text that converts to 0. */
export const allowsFullscreen = (value: unknown): boolean =>
  value === undefined || value === null || Number(value) !== 0;

/**
 * Returns the variables from the query of the page's URL and those that the page's script has passed. The latter take
 * precedence.
 */
export function readFlashVars(query: string, given: string | object | null): object {
  const more = typeof given === 'string' ? new URLVariables(given) : given;
  return Object.assign(makeTable(), new URLVariables(query), more);
}
