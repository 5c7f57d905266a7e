import type { int } from '../../../kernel/asc';
import type { Named } from '../../../kernel/named';
import type { InteractiveObject } from '../../display/InteractiveObject';

/** A text field as pointer and keys meet it. */
export interface TextField extends InteractiveObject {
  readonly _type: string; // "input": the player can write into it
  readonly _cursorType: int; // what is under the pointer: 0 nothing special, 1 text that can be selected, 2 a link
}
export const textClass: Named<TextField> = { name: 'flash.text::TextField' };
