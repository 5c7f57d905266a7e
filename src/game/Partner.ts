import { define } from '../kernel/asc';
import { Capabilities } from '../playerglobal/flash';
import { settings } from './settings';

/** Facts about the publisher and the device. */
export class Partner {
  /** Id of the application for the game services. */
  static readonly bundleID = `part.${settings.studio}.torvane4skarnhold`;
  static isMobile = Capabilities.isMobile;
  static {
    define(this, 'Partner');
  }
}
