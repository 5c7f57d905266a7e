// Connects the phone app to the phone: back button, calls, sleep and the permission for tracking.
import { BACK_KEY } from '../core/browser';
import { velmora } from '../core/page';
import { fire, hasGameStarted, unmute } from '../core/SdkEventBus';
import * as SdkLog from '../core/SdkLog';
import { isPhoneApp } from '../core/SdkUtils';
import { settings } from '../core/settings';
import { ExitWindow } from '../ui/windows';

/** Objects that Cordova plugins add to the page. Each may be missing. */
interface Plugins {
  readonly MobileAccessibility?: { usePreferredTextZoom?(on: boolean): void };
  readonly plugins?: { readonly insomnia?: { keepAwake(): void } };
  readonly PhoneCallTrap?: { onCall(listener: (state: string) => void): void };
  readonly cordova?: { readonly platformId?: string; readonly plugins?: { readonly idfa?: Tracking } };
}
interface Tracking {
  readonly TRACKING_PERMISSION_NOT_DETERMINED: unknown;
  getInfo(): Promise<{ readonly trackingPermission?: unknown }>;
  requestPermission(): Promise<unknown>;
}

/** Creates a key event that the game's runtime recognises as the back key. */
function backKey(type: 'keydown' | 'keyup'): KeyboardEvent {
  const event = new KeyboardEvent(type, { bubbles: true, cancelable: true, key: 'BACK' });
  // some web views ignore a key code that is passed to the constructor
  return Object.defineProperties(event, { keyCode: { value: BACK_KEY }, which: { value: BACK_KEY } });
}
/** Sends the back key to the game. Returns true if the game hasn't consumed it. */
const sendBackKeyToGame = (): boolean =>
  (['keydown', 'keyup'] as const).map((type) => document.dispatchEvent(backKey(type))).every(Boolean);

const mute = (): void => fire('mute');

export function start(): void {
  if (!isPhoneApp()) return;
  document.addEventListener('deviceready', () => {
    const { MobileAccessibility, plugins, PhoneCallTrap, cordova } = globalThis as Plugins;
    MobileAccessibility?.usePreferredTextZoom?.(false);
    plugins?.insomnia?.keepAwake();
    document.addEventListener('pause', mute);
    document.addEventListener('resume', unmute);
    const exit = new ExitWindow();
    document.addEventListener('backbutton', (event) => {
      event.preventDefault();
      if (!hasGameStarted()) return;
      if ((velmora.isMuted || settings.phone.inGameBackEvent) && !sendBackKeyToGame()) return;
      if (velmora.isMuted) return; // an advertisement covers the game and mutes it, so the exit window must not open
      if (exit.isShown) exit.close();
      else exit.show();
    });
    PhoneCallTrap?.onCall((state) => {
      if (state === 'RINGING') mute();
      if (state === 'IDLE') unmute();
    });
    const tracking = cordova?.plugins?.idfa;
    if (tracking && cordova.platformId === 'ios') askForTracking(tracking).catch(SdkLog.error);
  });
}
async function askForTracking(tracking: Tracking): Promise<void> {
  const { trackingPermission } = await tracking.getInfo();
  if (trackingPermission === tracking.TRACKING_PERMISSION_NOT_DETERMINED) await tracking.requestPermission();
}
