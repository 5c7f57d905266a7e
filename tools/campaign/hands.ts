import type { Root } from '../../src/game/general/screen';
import type { uint } from '../../src/kernel/asc';
import type { MovieClip } from '../../src/playerglobal/flash';

/** The frames of the game in a second. */
export const FRAME_RATE = 24;
/**
 * Everything that a player can do: wait, press a button, hold a key, move and press the mouse. Coordinates are in
 * pixels of the game's stage, which has 640 x 480.
 */
export interface Hands {
  root(): Root;
  frames: (count: number) => Promise<void>;
  press(button: MovieClip): Promise<void>;
  key(code: uint, isDown: boolean): void;
  point(x: number, y: number): void;
  button(isDown: boolean): void;
}
