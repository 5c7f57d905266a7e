import { define } from '../../kernel/asc';
import { Event } from '../../playerglobal/flash';
import { setOverSpecialButton } from '../battlefield/battleState';
import { Partner } from '../general/Partner';
import { SimpleButton } from './SimpleButton';

/** A button over the battlefield. While the pointer is over it, the battle ignores clicks. */
export class BattleButton extends SimpleButton {
  declare isUnderPointer: boolean;
  override init(): void {
    super.init();
    this.addEventListener(Event.REMOVED_FROM_STAGE, this.leave);
  }
  override over(event: Event): void {
    this.isUnderPointer = true;
    setOverSpecialButton(true);
    super.over(event);
  }
  override out(event: Event): void {
    this.leave(event);
    super.out(event);
  }
  /**
   * Called when the pointer leaves the button. Also called when the button is removed, because a removed button isn't
   * notified when the pointer leaves it.
   */
  leave(_event: Event): void {
    if (this.isUnderPointer) setOverSpecialButton(false);
    this.isUnderPointer = false;
  }
  static {
    define(this, 'com.brindlewick.buttons::BattleButton', { defaults: { isUnderPointer: false } });
  }
}
/**
 * A button near the upper right corner of the game. On phones, these buttons are enlarged around the point (520, 0).
 */
export class CornerButton extends BattleButton {
  constructor() {
    super();
    if (!Partner.isMobile) return;
    this.x = 1.3 * (this.x - 120);
    this.y *= 1.3;
    this.scaleX = 1.3;
    this.scaleY = 1.3;
  }
  static {
    define(this, 'com.brindlewick.buttons::CornerButton');
  }
}
