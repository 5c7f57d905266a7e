// Functions that the stage calls, but can't import, because the modules that implement them import the stage themselves.
// These modules assign the functions at startup.
import type { AnyClass, int } from '../../../kernel/asc';
import type { LoaderInfo } from '../../display/LoaderInfo';
import type { Stage } from '../../display/Stage';

/** The functions with which the stage shows or restarts the application. Assigned by `start/createStage.ts`. */
export const application: {
  /** Creates the first content of a new stage: an instance of the application's main class. */
  show: (stage: Stage, documentClass: AnyClass, info: LoaderInfo) => void;
  /** Returns the HTML that replaces the stage after a fatal error. */
  getErrorHTMLText: (error: Error) => string;
  restart: () => void;
} = { show: () => {}, getErrorHTMLText: (error) => error.message, restart: () => location.reload() };

/**
 * Functions that create HTML elements over the canvas: a panel with settings for the player, such as the sound, and a
 * display of the frame rate. Assigned by `native/overlays/ASCPanel.ts` and `ASCStats.ts`; null if the application doesn't
 * contain these files.
 */
export const overlays: {
  panel: ((options: object) => Panel) | null;
  stats: ((options: object) => Statistics) | null;
} = { panel: null, stats: null };
interface Overlay {
  readonly body: HTMLElement;
  /** Fits the overlay to the area that the canvas covers, in CSS pixels. */
  setViewport(x: number, y: number, width: number, height: number): void;
}
export interface Panel extends Overlay {
  close(isAnimated: boolean): void;
  /** Returns the saved state of a button in the panel: 1 if it is pressed, else 0. Pressing "sound" mutes the sound. */
  getSavedState(button: string): int;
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

/**
 * A debug mode: while `probe.enabled` is true, drawings that waste memory are highlighted. Assigned by
 * `debug/MagicDebug.ts`. Null: not available.
 */
export const diagnostics: { probe: { enabled: boolean } | null } = { probe: null };

/**
 * The touch handler of the on-screen gamepad. Assigned by `controls/managers/ControlsManager.ts`. Null: there is no
 * gamepad.
 */
export const onScreenControls: {
  /**
   * Called when a finger touches the stage at (x, y), in stage pixels. Returns true if the finger is on a control of
   * the gamepad. No mouse events are dispatched for this finger then.
   */
  take: ((x: number, y: number, touchPointID: int) => boolean) | null;
} = { take: null };
