/*
 * Plays video advertisements in the vendor's `avPlayer`, inside a box of its own. `requestAd`
 * creates a player and connects its events, `showAd` starts it, and `stop` disposes of it, so the
 * next request builds another. The `options` object is shared by these steps and also carries the
 * current game size.
 */
import { getGameSize, type Size } from '../../core/SdkRoot';
import { settings } from '../../core/settings';
import type { PlacementEntry } from '../AdChannel';
import * as adContainer from '../adContainer';
import { AdapterEvent } from '../codes';
import { AdNetworkAdapter, LATE_BUTTON, type NetworkConfig } from './AdNetworkAdapter';
import { addNetwork } from './NetworkChannel';
import { getVolume } from './sound';

interface Player {
  on(event: string, listener: () => void): void;
  play(options: object): void;
  setAdVolume(volume: number): void;
  resize(width: number, height: number): void;
  pause(): void;
  close(): void;
}
const page = globalThis as unknown as { readonly avPlayer: new (options: object) => Player };

class AniviewAdapter extends AdNetworkAdapter {
  private player: Player | null = null;
  /**
   * `position` has to equal the id of the box added in `configure`, as it tells the player where
   * to go. Width and height stay 0 until `configure` fills in the game size.
   */
  private readonly options = {
    publisherId: settings.ads.networks.aniview.publisher,
    channelId: settings.ads.networks.aniview.channel,
    ref1: '',
    width: 0,
    height: 0,
    autoPlay: true,
    loop: false,
    vastRetry: 3,
    errorLimit: 5,
    soundButton: true,
    pauseButton: true,
    preloader: { type: '', link: '', clickthrough: '' },
    midRollTime: 2,
    position: `${this.name}Div`,
  };

  configure(config: NetworkConfig): void {
    this.readDelay(config, LATE_BUTTON);
    this.box = adContainer.addBox(`${this.name}Div`);
    this.box.style.background = '#000';
    Object.assign(this.options, getGameSize());
    const { server, publisher, channel } = settings.ads.networks.aniview;
    // Passed to `load` only if server, publisher and channel are all set; otherwise `load` gets an
    // empty string.
    const address = `${server}/script/6.1/player.js?v=1&type=s&pid=${publisher}`;
    this.load(server && publisher && channel && address, 'avPlayer');
  }
  override requestAd(entry: PlacementEntry): void {
    this.attempt(() => {
      const player = new page.avPlayer(this.options);
      this.player = player;
      // The box is made visible at the impression rather than in `showAd`, so its black background
      // doesn't cover the game while the player has nothing to show.
      player.on(
        'AdImpression',
        this.during(() => {
          this.setVisible(true);
          this.reportVisible();
        }),
      );
      player.on('AdVideoComplete', this.during(this.complete));
      player.on(
        'AdError',
        this.during(() => this.end(AdapterEvent.AD_FAILED, 'unknown')),
      );
      super.requestAd(entry);
    });
  }
  showAd(): void {
    this.attempt(() => {
      // Read just before playing, so that a volume changed since the request still counts.
      this.player?.setAdVolume(getVolume());
      this.player?.play(this.options);
    });
  }
  protected override stop(): void {
    const { player } = this;
    // Cleared before the player is closed: if `pause` or `close` leads back here, the second call
    // finds null and does nothing.
    this.player = null;
    player?.pause();
    player?.close();
  }
  override resize(size: Size): void {
    // Stored even without a player: after a resize to 800 by 600, the next player is created with
    // width 800 and height 600.
    Object.assign(this.options, size);
    this.player?.resize(size.width, size.height);
  }
}
addNetwork({ name: 'aniview', adapter: () => new AniviewAdapter('aniview') });
