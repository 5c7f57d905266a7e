import { define } from '../kernel/asc';
import { Capabilities } from '../playerglobal/flash';
import { settings } from './settings';

/** Whom the game runs for. */
export class Partner {
  /** The application, as the game services know it. */
  static readonly bundleID = `part.${settings.studio}.torvane4skarnhold`;
  static isMobile = Capabilities.isMobile;
  static {
    define(this, 'Partner');
  }
}
