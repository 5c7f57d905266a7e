// Functions that the stage and loaders call, but can't import, because the modules that implement them import the stage
// themselves. These modules assign the functions at startup.
import type { AnyClass, int, uint } from '../../kernel/asc';
import type { SWF } from '../native/format/swf/SWF';
import type { SWFTimelineContainer } from '../native/format/swf/SWFTimelineContainer';
import type { DisplayObject } from './DisplayObject';
import type { DisplayObjectContainer } from './DisplayObjectContainer';
import type { LoaderInfo } from './LoaderInfo';
import type { Stage } from './Stage';

export type SymbolClass = new (...args: never[]) => DisplayObject;

/**
 * Creates the display objects of films. If a constructor throws an error, it is logged and the object is used
 * nevertheless.
 */
export interface SymbolFactory {
  /**
   * Creates the root object of a film, or of the application if `film` is null. Its name ("root1", "root2" …),
   * `LoaderInfo` and parent are set before its constructor runs. "added" and "addedToStage" are dispatched afterwards.
   */
  createRoot(
    type: SymbolClass,
    film: SWF | null,
    parent: DisplayObjectContainer | null,
    index: int,
    info: LoaderInfo,
  ): DisplayObject;
  /** Creates an object that shows the symbol which the film exports by this name. Returns null if there is none. */
  createSymbol(timeline: SWFTimelineContainer, name: string): DisplayObject | null;
  /**
   * Returns the class whose objects show a symbol of the film, or null if the symbol can't be displayed. `characterId`:
   * the number of the symbol. 0 is the film itself.
   */
  getDisplayObjectConstructor(
    timeline: SWFTimelineContainer,
    characterId: uint,
    fieldType: string | null, // the type that the parent's class declares for the field with the object; null: none
  ): SymbolClass | null;
  /**
   * Like `getDisplayObjectConstructor`, but for programs that create the objects with `new`. As several symbols can
   * have the same class, this returns a subclass whose objects always show the given symbol.
   */
  getDisplayObjectConstructorPublicAPI(
    timeline: SWFTimelineContainer,
    characterId: uint,
    fieldType: string | null,
  ): SymbolClass | null;
  /** Returns the names of the classes that the application provides for this film's symbols. */
  getOwnSymbolNames(timeline: SWFTimelineContainer): string[];
}
/** The functions that create the objects of films. Assigned by `native/symbols`. */
export const symbols: { factory: SymbolFactory | null } = { factory: null };

/** The functions with which the stage shows or restarts the application. Assigned by `start/`. */
export const application: {
  /** Creates the first content of a new stage: an instance of the application's main class. */
  show: (stage: Stage, documentClass: AnyClass, info: LoaderInfo) => void;
  /** Returns the HTML that replaces the stage after a fatal error. */
  getErrorHTMLText: (error: Error) => string;
  restart: () => void;
} = { show: () => {}, getErrorHTMLText: (error) => error.message, restart: () => location.reload() };

/**
 * Functions that create HTML elements over the canvas: a panel with settings for the player, such as the sound, and a
 * display of the frame rate. Null if their modules, which assign them, aren't part of the application.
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

/** A debug mode: while `probe.enabled` is true, drawings that waste memory are highlighted. Null: not available. */
export const diagnostics: { probe: { enabled: boolean } | null } = { probe: null };

/** The on-screen gamepad in `controls/` assigns its touch handler here. `take` is null if there is no gamepad. */
export const onScreenControls: {
  /**
   * Called when a finger touches the stage at (x, y), in stage pixels. Returns true if the finger is on a control of
   * the gamepad. No mouse events are dispatched for this finger then.
   */
  take: ((x: number, y: number, touchPointID: int) => boolean) | null;
} = { take: null };
