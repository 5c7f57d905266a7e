import { define } from '../../kernel/asc';
import { Rectangle } from '../../playerglobal/geom/Rectangle';
import { Capabilities } from '../../playerglobal/system/Capabilities';
import type { AppearStep } from '../../velmora/LibInit';
import { Velmora } from '../../velmora/Velmora';

/**
 * When the game starts, makes the game services shrink the loading screen to the game's area. Areas are in pixels of
 * the stage.
 */
export class AnimationSynchronizer {
  static animateTo(area: Rectangle, step: AppearStep): void {
    Velmora.ui.animateTo(inDevicePixels(area), step);
  }
  static updateAnimationRect(area: Rectangle): void {
    Velmora.ui.updateAnimationRect(inDevicePixels(area));
  }
  static {
    define(this, 'com.velmorakit.utils::AnimationSynchronizer');
  }
}
/** Converts from pixels of the stage to device pixels, which the services use. */
function inDevicePixels({ x, y, width, height }: Rectangle): Rectangle {
  const ratio = Capabilities.__getPixelAspectRatio();
  return new Rectangle(x * ratio, y * ratio, width * ratio, height * ratio);
}
