/*
 * Describes what an input method needs from a text editor: calls that update and confirm the text
 * being composed, and access to the text, its bounds and its selection.
 */
import { defineInterface, type int } from '../../../kernel/asc';
import type { Rectangle } from '../../geom/Rectangle';
import type { Vector$any } from '../../vec/Vector';
import type { CompositionAttributeRange } from './CompositionAttributeRange';

/** Implemented by text editors of an application that support input methods, such as those for Japanese. */
export interface IIMEClient {
  /**
   * Entries of `attributes` can be null, so implementations have to check them.
   */
  updateComposition(
    text: string,
    attributes: Vector$any<CompositionAttributeRange | null>,
    compositionStartIndex: int,
    compositionEndIndex: int,
  ): void;
  confirmComposition(text?: string, preserveSelection?: boolean): void;
  getTextBounds(startIndex: int, endIndex: int): Rectangle;
  selectRange(anchorIndex: int, activeIndex: int): void;
  getTextInRange(startIndex: int, endIndex: int): string;
  readonly compositionStartIndex: int;
  readonly compositionEndIndex: int;
  readonly selectionAnchorIndex: int;
  readonly selectionActiveIndex: int;
  readonly verticalTextLayout: boolean;
}
/**
 * The interface exists only for the type checker. This value of the same name is there at runtime.
 */
export const IIMEClient = defineInterface<IIMEClient>('flash.text.ime::IIMEClient');
