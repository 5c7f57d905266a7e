// Constants for the properties of the stage.

import { constants } from '../native/utils/surface';

export const StageAlign = constants('flash.display::StageAlign', {
  TOP: 'T',
  LEFT: 'L',
  BOTTOM: 'B',
  RIGHT: 'R',
  TOP_LEFT: 'TL',
  TOP_RIGHT: 'TR',
  BOTTOM_LEFT: 'BL',
  BOTTOM_RIGHT: 'BR',
});

export const StageAspectRatio = constants('flash.display::StageAspectRatio', {
  PORTRAIT: 'portrait',
  LANDSCAPE: 'landscape',
  ANY: 'any',
});

/** Sizes of the texture atlas. The larger it is, the more images can be combined into one draw call. */
export const StageBatch = constants('flash.display::StageBatch', {
  DISABLE: 'disable',
  LOW: 'low',
  MEDIUM: 'medium',
  HIGH: 'high',
  BEST: 'best',
});

/**
 * Whether the mouse wheel scrolls the page while the pointer is over the stage. "interactiveOnly": only if the wheel
 * doesn't scroll a text field.
 */
export const StageBrowserScroll = constants('flash.display::StageBrowserScroll', {
  NORMAL: 'normal',
  INTERACTIVE_ONLY: 'interactiveOnly',
  DISABLED: 'disabled',
});

export const StageDisplayState = constants('flash.display::StageDisplayState', {
  FULL_SCREEN: 'fullScreen',
  FULL_SCREEN_INTERACTIVE: 'fullScreenInteractive',
  NORMAL: 'normal',
});

export const StageOrientation = constants('flash.display::StageOrientation', {
  LANDSCAPE: 'landscape',
  PORTRAIT: 'portrait',
});

export const StageQuality = constants('flash.display::StageQuality', {
  LOW: 'low',
  MEDIUM: 'medium',
  HIGH: 'high',
  BEST: 'best',
  HIGH_8X8: '8x8',
  HIGH_8X8_LINEAR: '8x8linear',
  HIGH_16X16: '16x16',
  HIGH_16X16_LINEAR: '16x16linear',
});

export const StageScaleMode = constants('flash.display::StageScaleMode', {
  SHOW_ALL: 'showAll',
  EXACT_FIT: 'exactFit',
  NO_BORDER: 'noBorder',
  NO_SCALE: 'noScale',
  /** One stage pixel is one CSS pixel. */
  AUTO_SCALE: 'autoScale',
});
