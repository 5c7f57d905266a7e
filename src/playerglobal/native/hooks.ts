// Functions and objects that lower layers use but can't import, because higher layers implement them. Each is assigned
// when the module that implements it is loaded: to find the implementation of `hooks.menus`, search for "hooks.menus =".
// Those that can be null are parts that a program can do without. `readObject` and `writeObject` throw an error until they
// are assigned.
import { type int, logFailure } from '../../kernel/asc';
import type { InteractiveObject } from '../display/InteractiveObject';
import type { Event } from '../events/Event';
import type { AMF } from './format/amf/AMF';
import type { TagDefineFont2 } from './format/swf/tags/TagDefineFont2';
import type { renderGlyphs } from './text/FontAtlas';

interface Hooks {
  /** Reports an error that nobody has caught, such as one that a listener has thrown. Without a stage, only logs it. */
  reportError(error: Error): void;

  // input

  keyboard: NativeKeyboard | null;
  menus: ContextMenus | null;
  /**
   * Called when a finger touches the stage at (x, y), in stage pixels. Returns true if the finger is on a control of
   * the on-screen gamepad. No mouse events are dispatched for this finger then.
   */
  takeTouch: ((x: number, y: number, touchPointID: int) => boolean) | null;

  // sound and text

  sound: Sound | null;
  /** Rasterises the letters that the next frame shows. */
  renderGlyphs: typeof renderGlyphs | null;
  /**
   * Stores the metrics of a film's font for the font file that replaces it. Called once per font tag, when the tag is
   * read. Null: the program loads no font files.
   */
  storeFont: ((tag: TagDefineFont2) => void) | null;

  // `ByteArray.readObject` and `writeObject`

  readObject: typeof AMF.read;
  writeObject: typeof AMF.write;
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

interface ContextMenus {
  isOpened(): boolean;
  /** Opens the context menu of an object, or of its nearest parent with a menu. */
  show(object: InteractiveObject, event: Event): void;
}
interface Sound {
  /** Returns true if the browser can play sound. Creates the audio context on the first call. */
  isAvailable(): boolean;
  /** Returns true while the browser blocks sound, for example before the user has touched the page. */
  isSuspended(): boolean;
  /** Mutes all sounds while the page is hidden. */
  setPageHidden(hidden: boolean): void;
}

function notLoaded(): never {
  throw new Error('The module that implements this is not loaded');
}
export const hooks: Hooks = {
  reportError: logFailure,
  keyboard: null,
  menus: null,
  takeTouch: null,
  sound: null,
  renderGlyphs: null,
  storeFont: null,
  readObject: notLoaded,
  writeObject: notLoaded,
};
