import * as SdkRoot from '../ui/SdkRoot';

export interface Size {
  readonly width: number;
  readonly height: number;
}
/** Returns the window's size, with width and height swapped if a landscape game is rotated to fit a portrait window. */
export function getGameSize(): Size {
  // Chrome on iOS updates `innerWidth` and `innerHeight` late
  const isLate = navigator.userAgent.includes('CriOS');
  const [width, height] = isLate ? [document.body.clientWidth, document.body.clientHeight] : [innerWidth, innerHeight];
  const parent = SdkRoot.getParent();
  const isTurned = parent !== null && parent.clientWidth > parent.clientHeight && height > width;
  return isTurned ? { width: height, height: width } : { width, height };
}
