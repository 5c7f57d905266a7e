/*
 * Keeps the volume and pan that `SoundChannel` and `SoundMixer` hand to their audio nodes. The
 * constructor and the setters convert their input with `toNumber` but don't clamp it. The internal
 * methods write the two fields directly, for values that are numbers already, and leave the four
 * channel factors alone.
 */
import { define, toNumber } from '../../kernel/asc';

/** The volume of a sound, and its position between left and right. `leftToLeft` and its like have no effect. */
export class SoundTransform {
  _volume: number;
  _pan: number;
  _leftToLeft = 1;
  _leftToRight = 0;
  _rightToRight = 1;
  _rightToLeft = 0;
  constructor(vol = 1, panning = 0) {
    this._volume = toNumber(vol);
    this._pan = toNumber(panning);
  }
  get volume(): number {
    return this._volume;
  }
  set volume(value: number) {
    this._volume = toNumber(value);
  }
  /** From -1 (left) to 1 (right). */
  get pan(): number {
    return this._pan;
  }
  set pan(value: number) {
    this._pan = toNumber(value);
  }
  get leftToLeft(): number {
    return this._leftToLeft;
  }
  set leftToLeft(value: number) {
    this._leftToLeft = toNumber(value);
  }
  get leftToRight(): number {
    return this._leftToRight;
  }
  set leftToRight(value: number) {
    this._leftToRight = toNumber(value);
  }
  get rightToRight(): number {
    return this._rightToRight;
  }
  set rightToRight(value: number) {
    this._rightToRight = toNumber(value);
  }
  get rightToLeft(): number {
    return this._rightToLeft;
  }
  set rightToLeft(value: number) {
    this._rightToLeft = toNumber(value);
  }

  __identity(): this {
    return this.__setTo(1, 0);
  }
  __setTo(volume: number, pan: number): this {
    this._volume = volume;
    this._pan = pan;
    return this;
  }
  /**
   * Takes over the values, not the object. A channel keeps its own transform this way, so changing
   * an object after assigning it has no audible effect until it is assigned again.
   */
  __copyFrom(other: SoundTransform): this {
    return this.__setTo(other._volume, other._pan);
  }
  __clone(): SoundTransform {
    return new SoundTransform(this._volume, this._pan);
  }
  toString(): string {
    return '[object SoundTransform]';
  }
  static {
    define(this, 'flash.media::SoundTransform', { final: true });
  }
}
