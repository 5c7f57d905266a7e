import { scheduler } from '../../../kernel/asc';
import type { Stage } from '../../display/Stage';
import { Event } from '../../events/Event';
import { Capabilities } from '../../system/Capabilities';
import { hooks } from '../hooks';
import { moveFocus } from './focus';
import type { StageInput } from './StageInput';

/** The number of milliseconds between two checks whether the page is hidden. */
const CHECK_INTERVAL = 200;

/**
 * Stops frames, timers and sound while the page is hidden. When the window loses the focus, the page counts as hidden,
 * too, until the next check finds it visible. All presses and touches end when the page is hidden.
 */
export class StageVisibility {
  __stageHidden = false;
  constructor(
    private readonly stage: Stage,
    private readonly input: StageInput,
  ) {
    const check = () => this.onWindowVisibilityCheck(document.hidden);
    setInterval(check, CHECK_INTERVAL);
    // needed in addition, because the system may halt an app in the background before the next check
    document.addEventListener('visibilitychange', check);
    addEventListener('blur', () => this.onWindowVisibilityCheck(true));
    addEventListener('focus', () => this.onWindowVisibilityCheck(false));
  }
  private onWindowVisibilityCheck(hidden: boolean): void {
    if (hidden === this.__stageHidden) return;
    this.__stageHidden = hidden;
    const { stage } = this;
    if (hidden) {
      this.input.__release();
      moveFocus(stage, null, false);
      stage.__panel?.close(false);
    }
    if (Capabilities.CONSTS.mobile) stage.dispatchEvent(new Event(hidden ? Event.DEACTIVATE : Event.ACTIVATE));
    hooks.sound?.setPageHidden(hidden);
    if (hidden) scheduler.pause();
  }
}
