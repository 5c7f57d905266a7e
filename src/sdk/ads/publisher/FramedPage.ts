import { BACK_KEY, isIOS } from '../../core/browser';
import * as adContainer from '../adContainer';

/** A page of the publisher in an iframe over the game. The browser's back button closes it without leaving the game. */
export class FramedPage {
  private frame: HTMLIFrameElement | null = null;
  private leave = (): void => {};
  /** True while the browser's history has an entry for this page. `close` removes the entry. */
  private hasStep = false;

  load(address: string, onLoaded: () => void): void {
    this.close();
    const frame = document.createElement('iframe');
    frame.style.cssText = 'position:absolute;border:0;width:100%;height:100%;visibility:hidden';
    frame.onload = onLoaded;
    frame.src = address;
    this.frame = frame;
    adContainer.layer.append(frame);
  }
  /** Shows the loaded page. Calls `leave` when the player goes back or follows a link in the page. */
  show(leave: () => void): void {
    if (!this.frame) return;
    this.frame.style.visibility = 'visible';
    this.frame.onload = leave;
    this.leave = leave;
    adContainer.armCloseButton(0, true, leave); // a page that failed to load has no close button of its own
    history.pushState(null, document.title, location.href);
    this.hasStep = true;
    addEventListener('popstate', this.onBack);
    document.addEventListener('keyup', this.onKey);
  }
  private readonly onBack = (): void => {
    this.hasStep = false;
    this.leave();
  };
  private readonly onKey = (event: KeyboardEvent): void => {
    if (event.keyCode !== BACK_KEY && event.key !== 'BACK') return;
    event.preventDefault();
    this.leave();
  };
  close(): void {
    removeEventListener('popstate', this.onBack);
    document.removeEventListener('keyup', this.onKey);
    if (this.frame) this.frame.onload = null;
    this.frame?.remove();
    this.frame = null;
    // not on iOS, where going back would reload the game
    if (this.hasStep && !isIOS()) history.back();
    this.hasStep = false;
  }
}
