import { define, type uint } from '../../kernel/asc';
import { Event, Keyboard, KeyboardEvent, type Stage } from '../../playerglobal/flash';

/** The keys that are held, for code that asks once a frame. It has the codes of the keyboard. */
export class Key extends Keyboard {
  static readonly keysDown = new Set<uint>();
  /** Those that went down in this frame of a game, though they may be up again. */
  static readonly keysHeard = new Set<uint>();
  static initialized = false;

  /** It hears of a key before other listeners of the stage do. */
  static initialize(stage: Stage): void {
    if (Key.initialized) return;
    Key.initialized = true;
    stage.addEventListener(KeyboardEvent.KEY_DOWN, Key.keyPressed, false, 1);
    stage.addEventListener(KeyboardEvent.KEY_UP, Key.keyReleased, false, 1);
    stage.addEventListener(Event.DEACTIVATE, Key.clearKeys, false, 1);
    addEventListener('blur', forget); // nobody hears the end of a key that is held while another window comes up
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
  /** For code that asks once a frame: a press may be shorter. */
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
