// Interfaces for code of higher layers that the stage and the loaders call. Those layers fill them in at startup.
import type { AnyClass, int, uint } from '../../kernel/asc';
import type { SWF } from '../native/format/swf/SWF';
import type { SWFTimelineContainer } from '../native/format/swf/SWFTimelineContainer';
import type { DisplayObject } from './DisplayObject';
import type { DisplayObjectContainer } from './DisplayObjectContainer';
import type { LoaderInfo } from './LoaderInfo';
import type { Stage } from './Stage';

export type SymbolClass = new (...args: never[]) => DisplayObject;

/** Creates the display objects that a film defines. If a constructor throws, the error is logged and the object is kept. */
export interface SymbolFactory {
  /**
   * Creates the root of a film, or of the application (`film` is null). When its constructor runs, the root already has a name
   * ("root1", "root2" …), its `LoaderInfo` and its parent. "added" and "addedToStage" are dispatched afterwards.
   */
  createRoot(
    type: SymbolClass,
    film: SWF | null,
    parent: DisplayObjectContainer | null,
    index: int,
    info: LoaderInfo,
  ): DisplayObject;
  /** Creates an object without a parent by its class name. Returns null if the film has no such class. */
  createSymbol(timeline: SWFTimelineContainer, name: string): DisplayObject | null;
  /**
   * Returns the class that is linked to a character, else the one for its type of tag, or null if it can't be shown.
   * Character 0 is the film itself.
   */
  getDisplayObjectConstructor(
    timeline: SWFTimelineContainer,
    characterId: uint,
    fieldType: string | null, // the type that the parent's class declares for this child
  ): SymbolClass | null;
  /** Returns a class that game code can construct with `new` to show this character. */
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
  /** Fills a new stage: creates its root loader and adds an instance of the document class. */
  show: (stage: Stage, documentClass: AnyClass, info: LoaderInfo) => void;
  /** Returns the HTML that replaces the stage after a fatal error. */
  getErrorHTMLText: (error: Error) => string;
  restart: () => void;
} = { show: () => {}, getErrorHTMLText: (error) => error.message, restart: () => location.reload() };

/** Page elements over the canvas. Set by the runtime panel and the statistics. */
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
  draw(images: int, batches: int, singles: int): void; // counts of the last frame
  frame(entered: int, enterTime: number, prepareTime: number, renderTime: number): void; // milliseconds
}

/** Set by the diagnostics. While `enabled` is true, drawings that waste memory are highlighted. */
export const diagnostics: { probe: { enabled: boolean } | null } = { probe: null };

/** Set by the on-screen controls. */
export const onScreenControls: {
  /**
   * Returns true if a control takes the finger that touches the stage here (in stage pixels). That finger then never
   * acts as the mouse.
   */
  take: ((x: number, y: number, touchPointID: int) => boolean) | null;
} = { take: null };
