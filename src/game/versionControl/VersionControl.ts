import { clock, define } from '../../kernel/asc';
import {
  Event,
  IOErrorEvent,
  MovieClip,
  SecurityErrorEvent,
  SharedObject,
  type TextField,
  URLLoader,
  URLRequest,
} from '../../playerglobal/flash';
import { defineButtons } from '../buttons/defineButtons';
import { SimpleButton } from '../buttons/SimpleButton';
import { chance } from '../general/chance';
import { openPage } from '../general/openPage';
import { settings } from '../general/settings';

const WEEK = 7 * 24 * 3600 * 1000;
const PAIR = /([^&=]+)=([^&]*)/g;

/** Shows the game's version, and lets the player check for a newer one on the studio's site. */
export class VersionControl extends MovieClip {
  declare v_num: TextField;
  /** Shows the newer version. Null until one was found. */
  declare v_num_new: TextField | null;
  declare versionString: string;
  declare gameSlug: string;
  /** Name of the newer version's file. */
  declare zipString: string;
  declare loader: URLLoader;

  init(_versionNumber: number, versionString: string, releaseDate: Date, gameSlug: string): void {
    this.versionString = versionString;
    this.gameSlug = gameSlug;
    this.v_num.text = `v${versionString}`;
    if (this.checkSO()) this.gotoAndStop('oldButChecked');
    else if (Math.abs(clock.date() - releaseDate.getTime()) > WEEK) this.oldVersionDetected();
  }
  /**
   * Called when this version may be outdated. Asks the player whether to check for a newer one, unless `settings` has
   * no `studioSite`.
   */
  oldVersionDetected(): void {
    if (settings.studioSite) this.gotoAndStop('checkPrompt');
  }
  doVersionCheck(): void {
    this.gotoAndStop('checking');
    this.loader = new URLLoader();
    this.loader.addEventListener(Event.COMPLETE, this.versionDataReceived);
    for (const type of [IOErrorEvent.IO_ERROR, SecurityErrorEvent.SECURITY_ERROR])
      this.loader.addEventListener(type, this.oldVersionDetected);
    const path = `/vc/getVersionInfo.php?slug=${this.gameSlug}&r=${chance.below(10000)}`;
    this.loader.load(new URLRequest(settings.studioSite + path));
  }
  versionDataReceived(): void {
    const answer = new Map(Array.from(String(this.loader.data).matchAll(PAIR), ([, name, value]) => [name, value]));
    const latest = answer.get('lv');
    this.zipString = answer.get('zip') ?? '';
    if (answer.get('s') !== '1' || !latest) this.gotoAndStop('oldButChecked');
    else if (latest === this.versionString) this.gotoAndStop('noNewVersion');
    else {
      this.gotoAndStop('newVersionFound');
      if (this.v_num_new) this.v_num_new.text = `v${latest}`;
    }
    this.saveSO();
  }
  playLatestVersion(): void {
    openPage(`${settings.studioSite}/play${this.gameSlug}.html`);
  }
  getLatestVersionSWF(): void {
    openPage(`${settings.studioSite}/uploadedfiles/${this.zipString}`);
  }
  /** Returns true if the player has already checked for a newer version on this device. */
  checkSO(): boolean {
    return (this.noted().data as { Vchecked?: unknown }).Vchecked != null;
  }
  saveSO(): void {
    const noted = this.noted();
    noted.data = { Vchecked: true };
    noted.flush();
  }
  private noted(): SharedObject {
    return SharedObject.getLocal(`VCSO_${this.gameSlug}`);
  }
  static {
    define(this, 'com.brindlewick.versionControl::VersionControl');
  }
}

const clipOf = ({ parent }: SimpleButton): VersionControl => parent as VersionControl;
defineButtons('com.brindlewick.versionControl', {
  checkVersionButton: (button) => clipOf(button).doVersionCheck(),
  playLatestVersionButton: (button) => clipOf(button).playLatestVersion(),
  getLatestVersionSWFButton: (button) => clipOf(button).getLatestVersionSWF(),
});
/** When the pointer moves over this button, the player is asked whether to check for a newer version. */
export class showPromptButton extends SimpleButton {
  override over(): void {
    clipOf(this).oldVersionDetected();
  }
  static {
    define(this, 'com.brindlewick.versionControl::showPromptButton');
  }
}
