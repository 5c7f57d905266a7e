// What a stage is told at its construction: by the build, by the page's address and by the page's script.
import { makeTable } from '../../../kernel/asc';
import { compiler } from '../../../kernel/compiler';
import { URLVariables } from '../../net/URLVariables';
import { CSSColor } from '../utils/CSSColor';
import { DEFAULT_FRAME_RATE } from './FramePacer';

export interface DeviceOptions {
  /** "landscape", "portrait" or "auto". */
  orientation?: string;
  allowfullscreen?: unknown;
  /** Full screen from the first touch on. */
  maximize?: unknown;
}
export interface StageOptions {
  /** The element that holds the stage, or its id. */
  parent?: HTMLElement | string;
  /** The stage follows the size of its parent, looked at every so many milliseconds. */
  autoSize?: number;
  /** Relative addresses start from it. */
  base?: string;
  /** Late frames are made up for. */
  skipping?: boolean;
  panel?: object;
  stats?: object;
  desktop?: DeviceOptions;
  mobile?: DeviceOptions;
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

/** "auto" follows from the size that the application is built for. */
export function readOrientation(wanted: string | undefined, width: number, height: number): string | null {
  if (wanted !== 'auto' || width === height) return wanted ?? null;
  return width > height ? 'landscape' : 'portrait';
}
/** 0, false and texts that read as 0 forbid full screen. */
export const allowsFullscreen = (value: unknown): boolean =>
  value === undefined || value === null || Number(value) !== 0;

/** The page's query, then what its script gives. */
export function readFlashVars(query: string, given: string | object | null): object {
  const more = typeof given === 'string' ? new URLVariables(given) : given;
  return Object.assign(makeTable(), new URLVariables(query), more);
}
