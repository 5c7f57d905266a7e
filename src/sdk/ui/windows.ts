import { fire } from '../core/SdkEventBus';
import buttonNoSvg from '../files/buttonNo.svg';
import buttonYesSvg from '../files/buttonYes.svg';
import { ModalWindow } from './ModalWindow';

const GREY = '#666';

/** Asks whether to quit the game, which is paused meanwhile. Opened by the phone's back button. */
export class ExitWindow extends ModalWindow {
  constructor() {
    super('Would you like to quit the game?', { hor: 0.125, vert: 200 / 2200 }, [
      { label: 'Yes', picture: buttonYesSvg, colour: GREY, press: leaveApp },
      { label: 'No', picture: buttonNoSvg, colour: '#fff', press: () => this.close() },
    ]);
  }
  override show(): void {
    fire('pause');
    super.show();
  }
  override close(): void {
    super.close();
    fire('resume');
  }
}
function leaveApp(): void {
  (navigator as { app?: { exitApp?(): void } }).app?.exitApp?.();
}

/** The message that is shown when a feature needs the network. */
export const OfflineStatusWindow: ModalWindow = new ModalWindow(
  'Enable Internet connection',
  { hor: 0.1, vert: 190 / 2200 },
  [{ label: 'Ok', picture: buttonYesSvg, colour: GREY, press: () => OfflineStatusWindow.close() }],
);
