// Animates the appearance of the game: for a second, the loading screen shrinks to the game's area.
import type { Area } from '../core/area';
import * as SdkLog from '../core/SdkLog';
import { animate } from './ease';
import * as Preloader from './Preloader';
import { pixelRatio } from './SdkRoot';

const DURATION = 1000;
type Step = (progress: number, isLast?: boolean) => void;
/** The game's area, in device pixels. */
type Target = Area & { clone?(): Area };

let area: Area | null = null;
let isWanted = false;
let callback: Step | null = null;
let progress = 0;
let isRunning = false;
let hasFailed = false;
let stop = (): void => {};
const waiting: (() => void)[] = [];

export function animateTo(target: Target, step: unknown): void {
  area = inPagePixels(target);
  isWanted = true;
  callback = typeof step === 'function' ? (step as Step) : null;
}
export function updateAnimationRect(target: Target): void {
  area = inPagePixels(target);
  if (isRunning) Preloader.shrink(progress, area);
}
function inPagePixels({ x, y, width, height }: Target): Area {
  const ratio = pixelRatio();
  return { x: x / ratio, y: y / ratio, width: width / ratio, height: height / ratio };
}

/**
 * Resolves when the animation has ended, or at once if `animateTo` wasn't called. After a restart, earlier callers wait
 * for the new end, too.
 */
export function start(): Promise<void> {
  if (!isWanted) return Promise.resolve();
  stop();
  isRunning = true;
  hasFailed = false;
  stop = animate(DURATION, (p) => {
    progress = p;
    report();
    if (p < 1) return;
    isRunning = false;
    report(true);
    for (const end of waiting.splice(0)) end();
  });
  return new Promise((resolve) => {
    waiting.push(resolve);
  });
}
function report(...isLast: [true?]): void {
  Preloader.shrink(progress, area!);
  try {
    callback?.(progress, ...isLast);
  } catch (e) {
    // an error in the game's callback doesn't stop the animation; only the first one is logged
    if (!hasFailed) SdkLog.error(e);
    hasFailed = true;
  }
}
