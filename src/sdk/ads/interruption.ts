// Interrupts the game while an advertisement or a page covers it.
import { velmora } from '../core/page';
import { fire } from '../core/SdkEventBus';
import { type Screen, setScreen } from '../reports/CrashReporter';
import { StoreButtonsPanel } from '../ui/StoreButtonsPanel';
import * as adContainer from './adContainer';

/** Callbacks to call when the interruption ends. Null while the game runs. */
let waiting: (() => void)[] | null = null;

/**
 * Mutes the game and returns true. If the game is already interrupted, only returns false. In both cases, `done` is
 * called when the interruption ends.
 */
export function interruptGame(screen: Screen, done = (): void => {}): boolean {
  if (waiting) {
    waiting.push(done);
    return false;
  }
  waiting = [done];
  const stores = StoreButtonsPanel.getInstance();
  if (screen === 'moregames') stores.collapse();
  else stores.disable();
  fire('mute');
  velmora.isMuted = true;
  setScreen(screen);
  return true;
}
export function resumeGame(): void {
  setScreen('game');
  fire('unmute');
  velmora.isMuted = false;
  adContainer.removeCloseButton();
  adContainer.hide();
  StoreButtonsPanel.getInstance().enable();
  const done = waiting ?? [];
  waiting = null;
  for (const end of done) end();
}
