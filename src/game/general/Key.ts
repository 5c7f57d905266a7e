import { define, type uint } from '../../kernel/asc';
import { Event, Keyboard, KeyboardEvent, type Stage } from '../../playerglobal/flash';

/** The keys that are held down, for code that checks them once a frame. Inherits the key codes of `Keyboard`. */
export class Key extends Keyboard {
  static readonly keysDown = new Set<uint>();
  /** Keys that were pressed in this frame, even if they have been released since. */
  static readonly keysHeard = new Set<uint>();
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
  static endFrame(): void {
    Key.keysHeard.clear();
  }
  static keyPressed(event: KeyboardEvent): void {
    Key.keysDown.add(event.keyCode);
    Key.keysHeard.add(event.keyCode);
  }
  static keyReleased(event: KeyboardEvent): void {
    Key.keysDown.delete(event.keyCode);
  }
  static clearKeys(_event: Event): void {
    forget();
  }
  static {
    define(this, 'com.brindlewick.general::Key');
  }
}
const forget = (): void => Key.keysDown.clear();
