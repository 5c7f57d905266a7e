import { define, type int, type uint } from '../../kernel/asc';
import { Event, Keyboard, KeyboardEvent, type Stage } from '../../playerglobal/flash';

interface Release {
  readonly code: uint;
  /** Number of frames since the key was released. */
  age: int;
}
/** Number of releases that are remembered. */
const BUFFER_SIZE = 5;

/** The state of the keys, for code that checks it once a frame. Inherits the key codes of `Keyboard`. */
export class Key extends Keyboard {
  /** The keys that are held, each with the number of frames since it was pressed, counted from 1. */
  static readonly keysDown = new Map<uint, int>();
  /** Keys that were pressed in this frame, even if they have been released since. */
  static readonly keysHeard = new Set<uint>();
  /** The latest releases of keys, the last one first. */
  static readonly keyBuffer: Release[] = [];
  /** The key that was pressed last. */
  static lastKey: uint = 0;
  static initialized = false;

  /** Adds the event listeners. Their priority of 1 makes them run before other listeners. */
  static initialize(stage: Stage): void {
    if (Key.initialized) return;
    Key.initialized = true;
    stage.addEventListener(KeyboardEvent.KEY_DOWN, Key.keyPressed, false, 1);
    stage.addEventListener(KeyboardEvent.KEY_UP, Key.keyReleased, false, 1);
    stage.addEventListener(Event.DEACTIVATE, Key.clearKeys, false, 1);
    addEventListener('blur', forget); // a key that is released while another window has the focus isn't reported
  }
  static terminate(stage: Stage): void {
    if (!Key.initialized) return;
    Key.initialized = false;
    stage.removeEventListener(KeyboardEvent.KEY_DOWN, Key.keyPressed);
    stage.removeEventListener(KeyboardEvent.KEY_UP, Key.keyReleased);
    stage.removeEventListener(Event.DEACTIVATE, Key.clearKeys);
    removeEventListener('blur', forget);
    forget();
  }
  static isReady(): boolean {
    return Key.initialized;
  }
  static isDown(keyCode: uint): boolean {
    return Key.keysDown.has(keyCode);
  }
  /** Returns true if the key is held or was pressed in this frame. A press can be shorter than a frame. */
  static isHeard(keyCode: uint): boolean {
    return Key.keysDown.has(keyCode) || Key.keysHeard.has(keyCode);
  }
  /** Returns the number of frames for which the key has been held, counted from 1, or 0 if it isn't held. */
  static getKeyHold(keyCode: uint): int {
    return Key.keysDown.get(keyCode) ?? 0;
  }
  /** Returns true if the key is held and was pressed in this frame. */
  static isKeyPressed(keyCode: uint): boolean {
    return Key.getKeyHold(keyCode) === 1;
  }
  /** Returns true if the key was released in this frame. */
  static isKeyReleased(keyCode: uint): boolean {
    return !Key.isDown(keyCode) && Key.keyBuffer.some(({ code, age }) => code === keyCode && !age);
  }
  /**
   * Returns true if the release at `index` of `keyBuffer` is that of this key, and at most `maxAge` frames old. Several
   * such calls recognise a sequence of keys.
   */
  static isKeyInBuffer(keyCode: uint, index: int, maxAge: int): boolean {
    const release = Key.keyBuffer[index];
    return release !== undefined && release.code === keyCode && release.age <= maxAge;
  }
  /** Returns the name of a key for players, or null if it has none. */
  static getKeyString(keyCode: uint): string | null {
    return NAMES.get(keyCode) ?? null;
  }
  /** Called at the end of each frame of the battle. */
  static endFrame(): void {
    Key.keysHeard.clear();
    for (const [code, frames] of Key.keysDown) Key.keysDown.set(code, frames + 1);
    for (const release of Key.keyBuffer) release.age++;
  }
  static keyPressed({ keyCode }: KeyboardEvent): void {
    if (!Key.isDown(keyCode)) Key.keysDown.set(keyCode, 1); // a held key sends further events
    Key.keysHeard.add(keyCode);
    Key.lastKey = keyCode;
  }
  static keyReleased({ keyCode }: KeyboardEvent): void {
    Key.keysDown.delete(keyCode);
    Key.keyBuffer.unshift({ code: keyCode, age: 0 });
    Key.keyBuffer.length = Math.min(Key.keyBuffer.length, BUFFER_SIZE);
  }
  static clearKeys(_event: Event): void {
    forget();
  }
  static {
    define(this, 'com.brindlewick.general::Key');
  }
}
const forget = (): void => Key.keysDown.clear();

/** Returns the entries of `NAMES` for keys with consecutive codes. */
const from = (first: uint, names: readonly string[]): [uint, string][] => names.map((name, i) => [first + i, name]);
const DIGITS = [...'0123456789'];
const NAMES: ReadonlyMap<uint, string> = new Map([
  ...from(8, ['Backspace', 'TAB']),
  ...from(16, ['Shift', 'Ctrl']),
  ...from(32, ['Spacebar', 'Page Up', 'Page Down', 'End', 'Home', 'left', 'up', 'right', 'down']),
  ...from(45, ['Insert', 'Delete']),
  ...from(48, DIGITS),
  ...from(65, [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ']),
  ...from(96, [...DIGITS.map((digit) => `Numpad ${digit}`), 'Numpad *', 'Numpad +']),
  ...from(109, ['Numpad -', 'Numpad .', 'Numpad /', 'F1', 'F2', 'F3', 'F4', 'F5', 'F6', 'F7', 'F8']),
  ...from(186, [';', '+', ',', '-', '.', '/', '~']),
  ...from(219, ['[', '\\', ']', "'"]),
]);
