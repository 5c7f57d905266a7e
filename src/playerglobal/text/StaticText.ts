/*
 * Gives read access to the text of a static text object, which its internal object holds.
 */
import { ArgumentError, define } from '../../kernel/asc';
import { DisplayObject } from '../display/DisplayObject';
import type { DisplayObjectInternal } from '../native/display/DisplayObjectInternal';

/** A text in a film that programs can't change. Programs can't create such objects. */
export class StaticText extends DisplayObject {
  declare readonly __internal: DisplayObjectInternal & { readonly __text?: string | null };
  constructor() {
    super();
    // `new.target` is the class that was called with `new`, so subclasses get past this check.
    if (new.target === StaticText) throw new ArgumentError('StaticText$ class cannot be instantiated.', 2012);
  }
  get text(): string | null {
    // A missing text is reported as null, not undefined.
    return this.__internal.__text ?? null;
  }
  override toString(): string {
    return '[object StaticText]';
  }
  static {
    define(this, 'flash.text::StaticText');
  }
}
