import { define, type int, trace, type uint } from '../../kernel/asc';
import { Event, KeyboardEvent, MouseEvent, type Sprite, type Stage } from '../../playerglobal/flash';
import { Cor } from '../Cor';
import { Partner } from '../Partner';

const KEY_CODES = 256;
const BUFFER_SIZE = 5;
const from = (first: int, names: readonly string[]): [int, string][] => names.map((name, i) => [first + i, name]);
const DIGITS = [...'0123456789'];
const NAMES: ReadonlyMap<int, string> = new Map([
  ...from(65, [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ']),
  ...from(48, DIGITS),
  ...from(
    96,
    DIGITS.map((digit) => `Numpad ${digit}`),
  ),
  ...from(112, ['F1', 'F2', 'F3', 'F4', 'F5', 'F6', 'F7', 'F8']),
  ...from(8, ['Backspace', 'TAB']),
  ...from(16, ['Shift', 'Ctrl']),
  ...from(32, ['Spacebar', 'Page Up', 'Page Down', 'End', 'Home', 'left', 'up', 'right', 'down']),
  ...from(45, ['Insert', 'Delete']),
  ...from(106, ['Numpad *', 'Numpad +']),
  ...from(109, ['Numpad -', 'Numpad .', 'Numpad /']),
  ...from(186, [';', '+', ',', '-', '.', '/', '~']),
  ...from(219, ['[', '\\', ']', "'"]),
]);
const LISTENERS = [
  [KeyboardEvent.KEY_DOWN, 'keyPress'],
  [KeyboardEvent.KEY_UP, 'keyRelease'],
  [MouseEvent.MOUSE_DOWN, 'mousePress'],
  [MouseEvent.MOUSE_UP, 'mouseRelease'],
  [MouseEvent.MOUSE_MOVE, 'mouseMove'],
  [Event.MOUSE_LEAVE, 'mouseLeave'],
] as const;
interface Release {
  readonly code: int;
  /** Number of updates since the key was released. */
  age: int;
}

/**
 * The state of keys and pointer, for code that checks it once a frame. All state is static. An instance only adds the
 * event listeners.
 */
export class Input {
  static ascii: ReadonlyMap<int, string> = NAMES;
  /**
   * The state of each key, by its code. 0: up. 1: pressed since the last update. Each further update adds 1 while the
   * key is held. -1: released since the last update.
   */
  static keyState: int[] = [];
  /** Codes of the keys whose `keyState` is updated. */
  static keyArr: readonly int[] = [...NAMES.keys()].sort((a, b) => a - b);
  static bufferSize: int = BUFFER_SIZE;
  /** The keys that were released most recently, the latest first. */
  static keyBuffer: Release[] = [];
  static lastKey: int = 0;
  static mouseDown = false;
  static mousePressed = false;
  static mouseReleased = false;
  // position of the pointer on the game's screen, in pixels of the game before it is scaled to the stage
  static mouseX = 0;
  static mouseY = 0;
  // position of the pointer in pixels of the stage
  static mouseX_ = 0;
  static mouseY_ = 0;
  // distance of the pointer's last movement, and its distance from where the button was pressed
  static mouseOffsetX = 0;
  static mouseOffsetY = 0;
  static mouseDragX = 0;
  static mouseDragY = 0;
  /** The clip to which the pointer's position is relative. */
  static m_stageMc: Sprite | null = null;
  /** The instance that was created last. Only this one receives events. */
  static __last: Input | null = null;

  constructor(stageClip: Sprite) {
    Input.m_stageMc = stageClip;
    Input.keyState = Array(KEY_CODES).fill(0);
    Input.keyBuffer = Array.from({ length: BUFFER_SIZE }, () => ({ code: 0, age: 0 }));
    const stage = stageClip.stage as Stage;
    for (const [type, listener] of LISTENERS) {
      if (Input.__last) stage.removeEventListener(type, Input.__last[listener]);
      stage.addEventListener(type, this[listener]);
    }
    Input.__last = this;
  }
  static update(): void {
    const { keyState } = Input;
    for (const code of Input.keyArr) if (keyState[code]) keyState[code] = Input.__count(code) + 1;
    for (const release of Input.keyBuffer) release.age++;
    Input.mousePressed = false;
    Input.mouseReleased = false;
  }
  static getKeyHold(code: int): int {
    return Math.max(Input.__count(code), 0);
  }
  static isKeyDown(code: int): boolean {
    return Input.__count(code) > 0;
  }
  static isKeyPressed(code: int): boolean {
    return Input.__count(code) === 1;
  }
  static isKeyReleased(code: int): boolean {
    return Input.__count(code) === -1;
  }
  static isKeyInBuffer(code: int, index: int, maxAge: int): boolean {
    const release = Input.keyBuffer[index];
    return release !== undefined && release.code === code && release.age <= maxAge;
  }
  static getKeyString(code: uint): string | null {
    return NAMES.get(code) ?? null;
  }
  static __count(code: int): int {
    return Input.keyState[code] ?? 0;
  }

  keyPress({ keyCode }: KeyboardEvent): void {
    Input.lastKey = keyCode;
    Input.keyState[keyCode] = Math.max(Input.__count(keyCode), 1);
  }
  keyRelease({ keyCode }: KeyboardEvent): void {
    Input.keyState[keyCode] = -1;
    Input.keyBuffer.pop();
    Input.keyBuffer.unshift({ code: keyCode, age: 0 });
  }
  /** On phones, also updates the pointer's position, because no move event precedes a touch. */
  mousePress(event: MouseEvent): void {
    if (Partner.isMobile) {
      place(event);
      Input.mouseOffsetX = 0;
      Input.mouseOffsetY = 0;
    }
    Input.mousePressed = true;
    Input.mouseDown = true;
    startDrag();
  }
  mouseRelease(_event: MouseEvent): void {
    Input.mouseDown = false;
    Input.mouseReleased = true;
  }
  mouseMove(event: MouseEvent): void {
    const { buttonDown } = event;
    if (Input.mouseDown !== buttonDown) {
      Input.mouseDown = buttonDown;
      Input.mousePressed = buttonDown;
      Input.mouseReleased = !buttonDown;
      startDrag();
    }
    const { mouseX, mouseY } = Input;
    place(event);
    trace('move1');
    Input.mouseOffsetX = Input.mouseX - mouseX;
    Input.mouseOffsetY = Input.mouseY - mouseY;
    if (!Input.mouseDown) return;
    Input.mouseDragX += Input.mouseOffsetX;
    Input.mouseDragY += Input.mouseOffsetY;
  }
  mouseLeave(_event: Event): void {
    Input.mouseReleased = Input.mouseDown;
    Input.mouseDown = false;
  }
  static {
    define(this, 'General::Input');
  }
}
function startDrag(): void {
  Input.mouseDragX = 0;
  Input.mouseDragY = 0;
}
function place({ stageX, stageY }: MouseEvent): void {
  const { x, y } = Input.m_stageMc as Sprite;
  Input.mouseX = Cor.corX_(stageX) - x;
  Input.mouseY = Cor.corY_(stageY) - y;
  Input.mouseX_ = stageX - x;
  Input.mouseY_ = stageY - y;
}
