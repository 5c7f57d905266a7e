// What the stage and loaders need of higher rooms.
import type { AnyClass, int, uint } from '../../kernel/asc';
import type { SWF } from '../native/format/swf/SWF';
import type { SWFTimelineContainer } from '../native/format/swf/SWFTimelineContainer';
import type { DisplayObject } from './DisplayObject';
import type { DisplayObjectContainer } from './DisplayObjectContainer';
import type { LoaderInfo } from './LoaderInfo';
import type { Stage } from './Stage';

export type SymbolClass = new (...args: never[]) => DisplayObject;

/** What loaders, the stage and the start ask the symbols for. An error that a constructor throws is logged, and the object stays. */
export interface SymbolFactory {
  /**
   * The root of a film, or of an application, which has none. It is named "root1", "root2" …, tied to its info and in its parent
   * when its constructor runs; "added" and "addedToStage" follow.
   */
  createRoot(
    type: SymbolClass,
    film: SWF | null,
    parent: DisplayObjectContainer | null,
    index: int,
    info: LoaderInfo,
  ): DisplayObject;
  /** By class name; null: the film names none so. It has no parent. */
  createSymbol(timeline: SWFTimelineContainer, name: string): DisplayObject | null;
  /** Character 0 is the film itself. By linkage name, else by the kind of tag; null: there is nothing to show. */
  getDisplayObjectConstructor(
    timeline: SWFTimelineContainer,
    characterId: uint,
    fieldType: string | null, // what the parent declares for the child's name
  ): SymbolClass | null;
  /** One that code may construct by itself: it shows that character. */
  getDisplayObjectConstructorPublicAPI(
    timeline: SWFTimelineContainer,
    characterId: uint,
    fieldType: string | null,
  ): SymbolClass | null;
  /** Names of the classes that are built in for this film. */
  getOwnSymbolNames(timeline: SWFTimelineContainer): string[];
}
/** Filled by the symbols. */
export const symbols: { factory: SymbolFactory | null } = { factory: null };

/** Filled by the start. */
export const application: {
  /** What a new stage shows: makes its root loader, and an object of the document class as a child of the stage. */
  show: (stage: Stage, documentClass: AnyClass, info: LoaderInfo) => void;
  /** The page to put in the stage's place when nothing can go on. */
  getErrorHTMLText: (error: Error) => string;
  restart: () => void;
} = { show: () => {}, getErrorHTMLText: (error) => error.message, restart: () => location.reload() };

/** Filled by the runtime panel and the statistics: page elements over the canvas. */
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
  draw(images: int, batches: int, singles: int): void; // what the renderer drew
  frame(entered: int, enterTime: number, prepareTime: number, renderTime: number): void; // milliseconds
}

/** Filled by the diagnostics: looks for drawings that cost more than they show, and marks them while it is on. */
export const diagnostics: { probe: { enabled: boolean } | null } = { probe: null };

/** Filled by on-screen controls. */
export const onScreenControls: {
  /** Whether a finger that comes down there, in pixels of the stage, is theirs: then it never acts as the mouse. */
  take: ((x: number, y: number, touchPointID: int) => boolean) | null;
} = { take: null };
