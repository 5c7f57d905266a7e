import type { TextField } from '../../playerglobal/flash';
import { chance } from '../general/chance';
import { SoundController } from '../sound/SoundController';

/** A typing sound is played each time this many letters have been written. */
const CLICK = 4;

/** Writes a text into a field letter by letter, a few in each frame. */
export class Typing {
  private length = 0;
  private letters = 0;
  private text = '';
  get isDone(): boolean {
    return this.length >= this.text.length;
  }
  start(field: TextField, text: string): void {
    this.text = text;
    this.length = 0;
    field.text = '';
  }
  advance(field: TextField): void {
    const from = this.length;
    this.length = Math.min(from + 1 + chance.below(3), this.text.length);
    this.letters += this.length - from;
    if (this.letters >= CLICK) {
      this.letters -= CLICK;
      SoundController.playSound('keyclick');
    }
    field.text = this.text.slice(0, this.length);
  }
  finish(field: TextField): void {
    this.length = this.text.length;
    field.text = this.text;
  }
}
