import { clock, define, trace } from '../../kernel/asc';
import { Event, KeyboardEvent, MouseEvent, MovieClip } from '../../playerglobal/flash';
import { Key } from '../general/Key';
import { screen } from '../general/screen';
import { SoundController } from '../sound/SoundController';

/** The longest time between the two taps of a double tap, in milliseconds. */
const DOUBLE_TAP = 350;
/** The largest distance between the two taps of a double tap, in pixels of the stage. */
const FINGER = 30;
/** The last click. `button` is the button that it hit or, after a double tap, the one that the first tap hit. */
const last = { button: null as SimpleButton | null, time: Number.NEGATIVE_INFINITY, x: 0, y: 0 };
/**
 * Returns false if a click is the second tap of a double tap whose first tap hit another button. The player didn't mean
 * this button, which has only just appeared under the finger.
 */
function isIntended(button: SimpleButton, { stageX: x, stageY: y }: MouseEvent): boolean {
  const time = clock.now();
  const goesOn = time - last.time < DOUBLE_TAP && Math.hypot(x - last.x, y - last.y) < FINGER;
  Object.assign(last, { time, x, y });
  if (!goesOn) last.button = button;
  return button === last.button;
}

/** Base class of the game's buttons. It shows a frame for each state of the pointer. A click calls `buttonAction`. */
export class SimpleButton extends MovieClip {
  /** The part of the picture that can be clicked. Null: all of it. */
  declare buttonhit: MovieClip | null;
  declare unlocked: boolean;
  /** True if the space bar clicks the button. Must be set before `init`. */
  declare allowKeyActivation: boolean;
  constructor() {
    super();
    this.init();
  }
  init(): void {
    const target = this.buttonhit ?? this;
    this.__listenOn(target);
    target.addEventListener(MouseEvent.MOUSE_UP, this.over, false, 0, true);
    if (!this.allowKeyActivation) return;
    this.addEventListener(Event.ADDED_TO_STAGE, this.addKeyListener);
    this.addEventListener(Event.REMOVED_FROM_STAGE, this.removeKeyListener);
  }
  __listenOn(target: MovieClip): void {
    target.buttonMode = true;
    target.mouseChildren = false; // otherwise a click is lost if the text under the pointer changes before the release
    target.enabled = this.unlocked;
    target.useHandCursor = this.unlocked;
    target.addEventListener(MouseEvent.MOUSE_OVER, this.over, false, 0, true);
    target.addEventListener(MouseEvent.MOUSE_OUT, this.out, false, 0, true);
    target.addEventListener(MouseEvent.MOUSE_DOWN, this.down, false, 0, true);
    target.addEventListener(MouseEvent.CLICK, this.click, false, 0, true);
  }
  enable(): void {
    this.__setUnlocked(true);
  }
  disable(): void {
    this.__setUnlocked(false);
  }
  __setUnlocked(unlocked: boolean): void {
    const target = this.buttonhit ?? this;
    this.unlocked = unlocked;
    target.enabled = unlocked;
    target.useHandCursor = unlocked;
  }

  over(_event: Event): void {
    if (this.unlocked) this.gotoAndStop('over');
  }
  out(_event: Event): void {
    const hasLabel = this.currentLabels.some(({ name }) => name === 'out');
    if (!hasLabel) trace('out mistake fix');
    this.gotoAndStop(hasLabel ? 'out' : 'up');
  }
  down(_event: Event): void {
    if (this.unlocked) this.gotoAndStop('down');
  }
  click(event: MouseEvent): void {
    if (!this.unlocked || !isIntended(this, event)) return;
    SoundController.playSound('select');
    this.buttonAction();
  }
  /** Called when the button is clicked. Subclasses override it. */
  buttonAction(): void {}

  keyPressed(_event: Event): void {
    if (Key.isDown(Key.SPACE)) this.buttonAction();
  }
  addKeyListener(_event: Event): void {
    this.stage?.addEventListener(KeyboardEvent.KEY_DOWN, this.keyPressed, false, 0, true);
  }
  removeKeyListener(_event: Event): void {
    screen.root?.stage?.removeEventListener(KeyboardEvent.KEY_DOWN, this.keyPressed);
  }
  static {
    define(this, 'com.brindlewick.buttons::SimpleButton', {
      defaults: { buttonhit: null, unlocked: true, allowKeyActivation: false },
    });
  }
}
