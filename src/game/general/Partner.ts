import { define } from '../../kernel/asc';
import { Capabilities } from '../../playerglobal/flash';
import { settings } from './settings';

/** Constants that depend on the publisher or the device. */
export class Partner {
  /** The id under which the game services know this application. */
  static readonly bundleID = `part.${settings.studio}.torvane4skarnhold`;
  static isMobile = Capabilities.isMobile;
  static {
    define(this, 'Partner');
  }
}
