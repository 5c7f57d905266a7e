// Functions that lower layers call but can't import, because higher layers implement them. Each is assigned when the
// module that implements it is loaded: to find the implementation of `hooks.showMenu`, search for "hooks.showMenu =".
// Where the type is `typeof` a function, "go to definition" also finds it.
import { type AnyClass, type int, logFailure, type uint } from '../../kernel/asc';
import type { InteractiveObject } from '../display/InteractiveObject';
import type { LoaderInfo } from '../display/LoaderInfo';
import type { Stage } from '../display/Stage';
import type { Event } from '../events/Event';
import type { BitmapStore } from './bitmap/BitmapStore';
import type { AMF } from './format/amf/AMF';
import type { IDefinitionBitsTag } from './format/swf/tags/ITag';
import type { TagDefineFont2 } from './format/swf/tags/TagDefineFont2';
import type { renderGlyphs } from './text/FontAtlas';

interface Hooks {
  // the application

  /** Creates the first content of a new stage: an instance of the application's main class. */
  showApplication(stage: Stage, documentClass: AnyClass, info: LoaderInfo): void;
  /** Returns the HTML that replaces the stage after a fatal error. */
  getErrorHTMLText(error: Error): string;
  restart(): void;
  /** Reports an error that nobody has caught, such as one that a listener has thrown. Without a stage, only logs it. */
  reportError(error: Error): void;

  // HTML elements over the canvas; null if the application doesn't contain them

  /** Creates a panel with settings for the player, such as the sound. */
  createPanel: ((options: object) => Panel) | null;
  /** Creates a display of the frame rate. */
  createStats: ((options: object) => Statistics) | null;
  keyboard: NativeKeyboard | null;

  // input

  /**
   * Called when a finger touches the stage at (x, y), in stage pixels. Returns true if the finger is on a control of
   * the on-screen gamepad. No mouse events are dispatched for this finger then. Null: there is no gamepad.
   */
  takeTouch: ((x: number, y: number, touchPointID: int) => boolean) | null;
  isMenuOpened(): boolean;
  /** Opens the context menu of an object, or of its nearest parent with a menu. */
  showMenu(object: InteractiveObject, event: Event): void;

  // sound

  /** Returns true if the browser can play sound. Creates the audio context on the first call. */
  hasAudio(): boolean;
  /** Returns true while the browser blocks sound, for example before the user has touched the page. */
  isSoundSuspended(): boolean;
  /** Mutes all sounds while the page is hidden. */
  onPageHidden(hidden: boolean): void;

  // drawing

  /**
   * Rasterises the letters that the next frame shows. Called before each frame is drawn, because uploads during the
   * draw would interrupt its batches.
   */
  renderGlyphs: typeof renderGlyphs;
  /** Turns a debug mode on or off that highlights drawings which waste memory. */
  setMagicDebug(on: boolean): void;

  // films

  /**
   * Returns the bitmap for a picture: the same one at each call, or a grey placeholder until the size of the picture is
   * known. Returns null in programs that only write films.
   */
  pictureOf(tag: IDefinitionBitsTag): BitmapStore | null;
  /** Stores the metrics of a font for the text that uses it. Called once per font tag, when the tag is read. */
  storeFont(tag: TagDefineFont2): void;
  /**
   * Several films can have a symbol for the same class. For the class of a symbol, this returns the class or a subclass
   * whose objects show the symbol of the given film. Other definitions are returned unchanged.
   */
  proxyDefinition(swfInstanceUID: uint, definition: unknown): unknown;

  // data

  /** Implements `ByteArray.readObject`. */
  readObject: typeof AMF.read;
  /** Implements `ByteArray.writeObject`. */
  writeObject: typeof AMF.write;
}

interface Overlay {
  readonly body: HTMLElement;
  /** Fits the overlay to the area that the canvas covers, in CSS pixels. */
  setViewport(x: number, y: number, width: number, height: number): void;
}
export interface Panel extends Overlay {
  close(isAnimated: boolean): void;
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
/** The page's hidden input element, which opens the phone's keyboard when it gets the focus. */
export interface NativeKeyboard {
  show(): void;
  hide(): void;
  isFocused(): boolean;
  __updateTransform(): void; // moves the input element over the text field that has the focus
  // The stage sets these functions, which are called when a key is pressed and when text was typed.
  onKey: (page: KeyboardEvent) => void;
  onText: (text: string, page: globalThis.Event) => void;
}

function notLoaded(): never {
  throw new Error('The module that implements this is not loaded');
}
export const hooks: Hooks = {
  showApplication() {},
  getErrorHTMLText: (error) => error.message,
  restart: () => location.reload(),
  reportError: logFailure,
  createPanel: null,
  createStats: null,
  keyboard: null,
  takeTouch: null,
  isMenuOpened: () => false,
  showMenu() {},
  hasAudio: () => false,
  isSoundSuspended: () => false,
  onPageHidden() {},
  renderGlyphs() {},
  setMagicDebug() {},
  pictureOf: () => null,
  storeFont() {},
  proxyDefinition: (_uid, definition) => definition,
  readObject: notLoaded,
  writeObject: notLoaded,
};
