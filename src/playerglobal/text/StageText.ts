import { define, strict } from '../../kernel/asc';
import { EventDispatcher } from '../events/EventDispatcher';
import { addUnbacked, surfaceClass } from '../native/utils/surface';

export const StageTextInitOptions = surfaceClass('flash.text::StageTextInitOptions', { absent: ['multiline'] });
export type StageTextInitOptions = InstanceType<typeof StageTextInitOptions>;

/** A native text input above the stage. Web views offer none, so the constructor throws; text fields handle the input instead. */
export class StageText extends EventDispatcher {
  declare readonly init: (options: StageTextInitOptions) => void;
  constructor(initOptions: StageTextInitOptions | null = null) {
    super();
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
