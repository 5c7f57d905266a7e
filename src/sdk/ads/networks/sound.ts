// Decides whether advertisements play with sound. Browsers allow that only after a touch or click, and Safari not even
// then.
import { isMobile, isSafari } from '../../core/browser';

let isTouched = false;
for (const event of ['mouseup', 'touchend', 'touchcancel'])
  addEventListener(
    event,
    () => {
      isTouched = true;
    },
    { once: true },
  );

/**
 * Returns the volume for advertisements: 1 if the browser allows sound, otherwise 0. With `isSilentOnPhones`, always 0
 * on phones.
 */
export const getVolume = (isSilentOnPhones = false): number =>
  isTouched && !isSafari && !(isSilentOnPhones && isMobile) ? 1 : 0;
