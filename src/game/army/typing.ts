import { Event, type TextField } from '../../playerglobal/flash';
import { chance } from '../general/chance';
import { SoundController } from '../sound/SoundController';

/** A typing sound is played each time this many letters have been written. */
const CLICK = 4;

/** Writes a text into a field letter by letter, a few in each frame. Stops if the field is removed from the screen. */
export class Typing {
  /** Null while nothing is being written. */
  private field: TextField | null = null;
  private text = '';
  private length = 0;
  private letters = 0;
  private onStep: (isDone: boolean) => void = () => {};

  /** `onStep` is called each time that letters were written. */
  start(field: TextField, text: string, onStep: (isDone: boolean) => void = () => {}): void {
    this.stop();
    this.field = field;
    this.text = text;
    this.length = 0;
    this.onStep = onStep;
    field.text = '';
    field.addEventListener(Event.ENTER_FRAME, this.advance);
  }
  /** Writes the rest at once. Returns false if nothing is being written. */
  finish(): boolean {
    const isTyping = Boolean(this.field?.stage);
    if (isTyping) this.write(this.text.length);
    return isTyping;
  }
  private readonly advance = (): void => {
    if (!this.field?.stage) {
      this.stop();
      return;
    }
    const added = Math.min(1 + chance.below(3), this.text.length - this.length);
    this.letters += added;
    if (this.letters >= CLICK) {
      this.letters -= CLICK;
      SoundController.playSound('keyclick');
    }
    this.write(this.length + added);
  };
  private write(length: number): void {
    this.length = length;
    this.field!.text = this.text.slice(0, length);
    const isDone = length === this.text.length;
    if (isDone) this.stop();
    this.onStep(isDone);
  }
  private stop(): void {
    this.field?.removeEventListener(Event.ENTER_FRAME, this.advance);
    this.field = null;
  }
}
