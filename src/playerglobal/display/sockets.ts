// Functions that the stage and the loaders call, but that are implemented in modules which they must not import. Those
// modules assign them at startup.
import type { AnyClass, int, uint } from '../../kernel/asc';
import type { SWF } from '../native/format/swf/SWF';
import type { SWFTimelineContainer } from '../native/format/swf/SWFTimelineContainer';
import type { DisplayObject } from './DisplayObject';
import type { DisplayObjectContainer } from './DisplayObjectContainer';
import type { LoaderInfo } from './LoaderInfo';
import type { Stage } from './Stage';

export type SymbolClass = new (...args: never[]) => DisplayObject;

/** Creates the display objects of films. If a constructor throws an error, it is logged and the object is used nevertheless. */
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
  /** Creates an object of a class that the film exports by name. Returns null if there is no such class. */
  createSymbol(timeline: SWFTimelineContainer, name: string): DisplayObject | null;
  /**
   * Returns the class of the objects that show a character of the film, or null if the character can't be displayed.
   * Character 0 is the film itself.
   */
  getDisplayObjectConstructor(
    timeline: SWFTimelineContainer,
    characterId: uint,
    fieldType: string | null, // the declared type of the parent's property for this child
  ): SymbolClass | null;
  /** Returns the class with which programs can create objects that show this character. */
  getDisplayObjectConstructorPublicAPI(
    timeline: SWFTimelineContainer,
    characterId: uint,
    fieldType: string | null,
  ): SymbolClass | null;
  /** Returns the names of the application's classes for this film's symbols. */
  getOwnSymbolNames(timeline: SWFTimelineContainer): string[];
}
/** Set by `native/symbols`. */
export const symbols: { factory: SymbolFactory | null } = { factory: null };

/** Set by `start/`. */
export const application: {
  /** Creates the first content of a new stage: an instance of the application's main class. */
  show: (stage: Stage, documentClass: AnyClass, info: LoaderInfo) => void;
  /** Returns the HTML that replaces the stage after a fatal error. */
  getErrorHTMLText: (error: Error) => string;
  restart: () => void;
} = { show: () => {}, getErrorHTMLText: (error) => error.message, restart: () => location.reload() };

/** HTML elements over the canvas. Assigned by the modules of the runtime's panel and of the performance statistics. */
export const overlays: {
  panel: ((options: object) => Panel) | null;
  stats: ((options: object) => Statistics) | null;
} = { panel: null, stats: null };
interface Overlay {
  readonly body: HTMLElement;
  setViewport(x: number, y: number, width: number, height: number): void; // CSS pixels
}
export interface Panel extends Overlay {
  close(isAnimated: boolean): void;
  getSavedState(button: string): int;
}
export interface Statistics extends Overlay {
  visible: boolean;
  setFrameRate(framesPerSecond: int): void;
  draw(images: int, batches: int, singles: int): void; // for the last frame: the number of drawn images, of draw calls with many images, and of draw calls with one
  frame(entered: int, enterTime: number, prepareTime: number, renderTime: number): void; // milliseconds
}

/** The debug mode. While `enabled` is true, drawings that waste memory are highlighted. */
export const diagnostics: { probe: { enabled: boolean } | null } = { probe: null };

/** Set by the on-screen controls. */
export const onScreenControls: {
  /**
   * Called when a finger touches the stage at (x, y), in stage pixels. Returns true if it touches an on-screen control;
   * no mouse events are then dispatched for this finger.
   */
  take: ((x: number, y: number, touchPointID: int) => boolean) | null;
} = { take: null };
