// Animates the appearance of the game: for a second, the loading screen shrinks to the game's area.
import * as SdkLog from '../core/SdkLog';
import { pixelRatio } from '../core/SdkRoot';
import { animate } from './ease';
import * as Preloader from './Preloader';

const DURATION = 1000;
type Step = (progress: number, isLast?: boolean) => void;

/** The game's area, in CSS pixels. Null: the game appears without an animation. */
let area: Preloader.Area | null = null;
let callback: Step | null = null;
/** Resolves at the end of the animation. Null while it isn't running. */
let running: Promise<void> | null = null;

/** Makes the game appear with an animation. `target`: the game's area, in device pixels. */
export function animateTo(target: Preloader.Area, step: unknown): void {
  area = inPagePixels(target);
  callback = typeof step === 'function' ? (step as Step) : null;
}
/** Called when the game's area has changed. The next step of the animation uses the new one. */
export function updateAnimationRect(target: Preloader.Area): void {
  if (area) area = inPagePixels(target);
}
function inPagePixels({ x, y, width, height }: Preloader.Area): Preloader.Area {
  const ratio = pixelRatio();
  return { x: x / ratio, y: y / ratio, width: width / ratio, height: height / ratio };
}

/** Resolves when the animation has ended, or at once if `animateTo` wasn't called. */
export async function start(): Promise<void> {
  if (!area) return;
  running ??= play();
  await running;
}
function play(): Promise<void> {
  let hasFailed = false;
  const show = (...step: Parameters<Step>): void => {
    Preloader.shrink(step[0], area!);
    try {
      callback?.(...step);
    } catch (e) {
      // an error in the game's callback doesn't stop the animation; only the first one is logged
      if (!hasFailed) SdkLog.error(e);
      hasFailed = true;
    }
  };
  return new Promise((resolve) => {
    animate(DURATION, (progress) => {
      show(progress);
      if (progress < 1) return;
      show(1, true);
      running = null;
      resolve();
    });
  });
}
