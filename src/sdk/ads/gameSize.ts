import * as SdkRoot from '../ui/SdkRoot';

export interface Size {
  readonly width: number;
  readonly height: number;
}
/** Of the window, as the game lies in it: a wide game in a high window is turned. */
export function getGameSize(): Size {
  // there the window tells its size late
  const isLate = navigator.userAgent.includes('CriOS');
  const [width, height] = isLate ? [document.body.clientWidth, document.body.clientHeight] : [innerWidth, innerHeight];
  const parent = SdkRoot.getParent();
  const isTurned = parent !== null && parent.clientWidth > parent.clientHeight && height > width;
  return isTurned ? { width: height, height: width } : { width, height };
}
