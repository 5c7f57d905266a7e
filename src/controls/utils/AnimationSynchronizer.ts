import { define, definition } from '../../kernel/asc';
import { Rectangle } from '../../playerglobal/geom/Rectangle';
import { Capabilities } from '../../playerglobal/system/Capabilities';

export type AppearStep = (progress: number, finished?: boolean) => void;
/** The part of the game services that animates the start of a game. */
interface Services {
  readonly ui: {
    getStyle(): object | null;
    animateTo(target: Rectangle, step: AppearStep): void;
    updateAnimationRect(target: Rectangle): void;
  };
}

/**
 * When the game starts, makes the game services shrink the loading screen to the game's area. Does nothing if the page
 * has no game services.
 */
export class AnimationSynchronizer {
  static readonly LIB_NAME = 'window.Velmora';
  declare static readonly lib: Services | null;

  static get isSupported(): boolean {
    return AnimationSynchronizer.lib !== null;
  }
  static getStyle(): object | null {
    return AnimationSynchronizer.lib?.ui.getStyle() ?? null;
  }
  static animateTo(area: Rectangle, step: AppearStep): void {
    AnimationSynchronizer.lib?.ui.animateTo(inDevicePixels(area), step);
  }
  static updateAnimationRect(area: Rectangle): void {
    AnimationSynchronizer.lib?.ui.updateAnimationRect(inDevicePixels(area));
  }
  static {
    define(this, 'com.velmorakit.utils::AnimationSynchronizer', {
      statics: { lib: () => definition(AnimationSynchronizer.LIB_NAME) as Services | null },
    });
  }
}
/** Converts from pixels of the stage to device pixels, which the services use. */
function inDevicePixels({ x, y, width, height }: Rectangle): Rectangle {
  const ratio = Capabilities.__getPixelAspectRatio();
  return new Rectangle(x * ratio, y * ratio, width * ratio, height * ratio);
}
