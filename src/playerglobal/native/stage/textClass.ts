import type { int } from '../../../kernel/asc';
import type { Named } from '../../../kernel/named';
import type { InteractiveObject } from '../../display/InteractiveObject';

/** A text field, with the members that mouse and keyboard input use. */
export interface TextField extends InteractiveObject {
  readonly type: string | null; // "input": the player can type into it
  readonly _cursorType: int; // what is under the pointer: 0 nothing special, 1 selectable text, 2 a link
}
export const textClass: Named<TextField> = { name: 'flash.text::TextField' };
