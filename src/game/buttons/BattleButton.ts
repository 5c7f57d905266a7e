import { define } from '../../kernel/asc';
import type { Event } from '../../playerglobal/flash';
import { battle } from '../game/battle';
import { Partner } from '../Partner';
import { SimpleButton } from './SimpleButton';

/** A button that lies over the battlefield: while the pointer is on it, presses are not for the battle. */
export class BattleButton extends SimpleButton {
  override over(event: Event): void {
    battle().overSpecialButton = true;
    super.over(event);
  }
  override out(event: Event): void {
    battle().overSpecialButton = false;
    super.out(event);
  }
  static {
    define(this, 'com.brindlewick.buttons::BattleButton');
  }
}
/** One that is larger on phones, and stands further left. */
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
