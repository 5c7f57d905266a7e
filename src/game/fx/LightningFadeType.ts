import { define } from '../../kernel/asc';

/** How the branches of a bolt become fainter and thinner. */
export class LightningFadeType {
  static readonly NONE = 'none';
  /** Each generation of branches is fainter than the one before. */
  static readonly GENERATION = 'generation';
  /** Each branch is strongest where it begins, and gets fainter or thinner towards its tip. */
  static readonly TIP_TO_END = 'tip';
  static {
    define(this, 'com.brindlewick.fx::LightningFadeType');
  }
}
