import type { NativeWindow } from '../display/NativeWindow';
import type { Event } from '../events/Event';
import { MouseEvent } from '../events/inputEvents';
import type { Timer } from '../utils/Timer';
import type { HTMLLoader } from './HTMLLoader';
import type { HTMLPopupWindow } from './HTMLPopupWindow';
import { later } from './later';

/** Events of the page's window that close the open list of a select element. */
const CHANGES = ['deactivate', 'displayStateChanging', 'resizing', 'moving'];

/** Opens the list of a page's select element, and closes it when the window moves, is resized or loses the focus. */
export class PagePopup {
  m_activePopupWindow: HTMLPopupWindow | null = null;
  readonly m_activePopupWindowDismissTimer: Timer = later(() => this.onActivePopupWindowDismissTimer());
  constructor(readonly page: HTMLLoader) {}
  private get window(): NativeWindow | null {
    return this.page.__window;
  }
  open(fontSize: number): HTMLPopupWindow {
    this.closePopupWindowIfNeeded();
    const { closePopupWindowIfNeeded, setDeactivate, page } = this;
    const popup = page.constructPopupWindow(closePopupWindowIfNeeded, setDeactivate, fontSize) as HTMLPopupWindow;
    this.m_activePopupWindow = popup;
    page.stage?.addEventListener(MouseEvent.MOUSE_DOWN, closePopupWindowIfNeeded);
    return popup;
  }
  readonly setDeactivate = (): void => {
    for (const type of CHANGES) this.window?.addEventListener(type, this.onDeactivate);
  };
  /**
   * Called when the page's window changes. Closes the list, but after "deactivate" only if the list isn't active 1 ms
   * later: the window may have lost the focus to the list itself.
   */
  readonly onDeactivate = (event: Event): void => {
    this.window?.removeEventListener(event.type, this.onDeactivate);
    if (event.type === 'deactivate') this.setUpActivePopupWindowDismissTimer();
    else this.closePopupWindowIfNeeded();
  };
  setUpActivePopupWindowDismissTimer(): void {
    if (this.m_activePopupWindow) this.m_activePopupWindowDismissTimer.start();
  }
  onActivePopupWindowDismissTimer(): void {
    if (this.m_activePopupWindow?.isActive() === false) this.closePopupWindowIfNeeded();
  }
  readonly closePopupWindowIfNeeded = (): void => {
    for (const type of CHANGES) this.window?.removeEventListener(type, this.onDeactivate);
    this.page.stage?.removeEventListener(MouseEvent.MOUSE_DOWN, this.closePopupWindowIfNeeded);
    this.m_activePopupWindow?.close();
    this.m_activePopupWindow = null;
  };
}
