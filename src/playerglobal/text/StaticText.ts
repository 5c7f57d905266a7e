import { ArgumentError, define } from '../../kernel/asc';
import { DisplayObject } from '../display/DisplayObject';
import type { DisplayObjectInternal } from '../native/display/DisplayObjectInternal';

/** Text of a film that can't be changed. Only films create it. */
export class StaticText extends DisplayObject {
  declare readonly __internal: DisplayObjectInternal & { readonly __text?: string | null };
  constructor() {
    super();
    if (new.target === StaticText) throw new ArgumentError('StaticText$ class cannot be instantiated.', 2012);
  }
  get text(): string | null {
    return this.__internal.__text ?? null;
  }
  override toString(): string {
    return '[object StaticText]';
  }
  static {
    define(this, 'flash.text::StaticText');
  }
}
