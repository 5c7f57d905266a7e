import { define } from '../../kernel/asc';

/** How a bolt gets fainter and thinner. */
export class LightningFadeType {
  static readonly NONE = 'none';
  /** Each branch as a whole. */
  static readonly GENERATION = 'generation';
  /** From its start to its tip. */
  static readonly TIP_TO_END = 'tip';
  static {
    define(this, 'com.brindlewick.fx::LightningFadeType');
  }
}
