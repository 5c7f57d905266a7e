/*
 * Keeps the class available to programs although no instance can be made: the constructor checks
 * its argument, then calls `init`, which is registered as failing and throws. The members are
 * listed by name in the static block and have no implementation.
 */
import { define, strict } from '../../kernel/asc';
import { EventDispatcher } from '../events/EventDispatcher';
import { addUnbacked, surfaceClass } from '../native/utils/surface';

export const StageTextInitOptions = surfaceClass('flash.text::StageTextInitOptions', { absent: ['multiline'] });
export type StageTextInitOptions = InstanceType<typeof StageTextInitOptions>;

/**
 * A text input of the operating system over the stage. Web views don't provide one, so the constructor throws an error.
 * Use a `TextField` instead.
 */
export class StageText extends EventDispatcher {
  /**
   * `declare` creates no field. A real field could hide the method that the static block puts on
   * the prototype.
   */
  declare readonly init: (options: StageTextInitOptions) => void;
  constructor(initOptions: StageTextInitOptions | null = null) {
    super();
    // A wrong type of options is rejected before `init` is reached, and null is replaced by
    // default options.
    this.init(strict(initOptions, StageTextInitOptions) ?? new StageTextInitOptions());
  }
  static {
    addUnbacked(this.prototype, {
      absent: [
        ...['editable', 'text', 'clearButtonMode', 'fontFamily', 'fontSize', 'color', 'fontWeight', 'fontPosture'],
        ...['displayAsPassword', 'maxChars', 'multiline', 'restrict', 'returnKeyLabel', 'textAlign'],
        ...['softKeyboardType', 'autoCapitalize', 'autoCorrect', 'locale', 'selectionActiveIndex'],
        ...['selectionAnchorIndex', 'stage', 'viewPort', 'visible'],
      ],
      failing: ['init', 'assignFocus', 'selectRange', 'drawViewPortToBitmapData', 'dispose'],
    });
    define(this, 'flash.text::StageText', { final: true });
  }
}
