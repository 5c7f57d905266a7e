/*
 * Plays videos with a player that the vendor's script hands over through a global callback. A show
 * adds its box, sets the callback and only then loads the script, which needs both. The callback
 * receives an error or a player, whose events then decide how the show ends. Stopping pauses the
 * player and removes the box, so the next show begins with a new one.
 */
import type { Size } from '../../core/SdkRoot';
import { addScript } from '../../core/SdkUtils';
import { settings } from '../../core/settings';
import type { PlacementEntry } from '../AdChannel';
import * as adContainer from '../adContainer';
import { AdapterEvent } from '../codes';
import { AdNetworkAdapter, type NetworkConfig } from './AdNetworkAdapter';
import { addNetwork } from './NetworkChannel';

interface Player {
  readonly hasAds: boolean;
  muted: boolean;
  play(): void;
  pause(): void;
  skipAd(): void;
  resize(width: number, height: number): void;
  on(event: string, listener: () => void): void;
}
/**
 * The callbacks' names are chosen at run time, so the global object is typed as a record of
 * functions.
 */
const page = globalThis as unknown as Record<string, (error: unknown, player?: Player) => void>;

/**
 * The names of the vendor's global callbacks, by placement. Each placement has its own player, whose script is loaded
 * again for each show.
 */
const callbacks = new Map([
  ['preroll', 'streamPrerollCallback'],
  ['midroll', 'streamMidrollCallback'],
  ['interstitial', 'streamInterstitialCallback'],
]);

class StreamRailAdapter extends AdNetworkAdapter {
  private config: NetworkConfig | null = null;
  private player: Player | null = null;

  configure(config: NetworkConfig): void {
    this.config = config;
    this.readDelay(config);
    if (settings.ads.networks.streamrail.server) this.ready();
    else this.fail();
  }
  showAd({ gamePlacementName }: PlacementEntry): void {
    const own = settings.ads.networks.streamrail;
    const key = this.config?.get('apiKey', own.key);
    const id = this.config?.of(gamePlacementName, 'playerId', own.player);
    // Placements that aren't in the map count as rewarded: `shop` gets the box `player-rewarded`
    // and the callback `streamRewardedCallback`.
    const place = callbacks.has(gamePlacementName) ? gamePlacementName : 'rewarded';
    const callback = callbacks.get(place) ?? 'streamRewardedCallback';
    const box = `player-${place}`;
    if (!key || !id) {
      this.end(AdapterEvent.NO_AD, 'Unknown error');
      return;
    }
    this.box = adContainer.addBox(box);
    this.setVisible(true);
    page[callback] = this.during((error, player) => {
      // The vendor may deliver a player that has nothing to play, which is treated like an error.
      if (error || !player?.hasAds) this.end(AdapterEvent.NO_AD, error ?? '');
      else this.attempt(() => this.play(player));
    });
    addScript(`${own.server}/js/${key}/${id}/player.js?t=bladex&callback=${callback}&c=${box}`).catch(
      this.during(() => this.end(AdapterEvent.NO_AD, 'Unknown error')),
    );
  }
  private play(player: Player): void {
    this.player = player;
    // Closing or skipping the video is reported as a completed show, not as a failure.
    const onClosed = this.during(() => this.end(AdapterEvent.AD_COMPLETED, 'User closed ad'));
    for (const event of ['AdUserClose', 'AdSkipped', 'skipButtonClicked']) player.on(event, onClosed);
    player.on('AdVideoComplete', this.during(this.complete));
    player.on(
      'AdError',
      this.during(() => this.end(AdapterEvent.NO_AD, 'Unknown error')),
    );
    // The show is reported as visible when the vendor counts an impression, not when `play` is
    // called.
    player.on(
      'AdImpression',
      this.during(() => this.reportVisible()),
    );
    player.muted = false;
    player.play();
    player.resize(adContainer.layer.clientWidth, adContainer.layer.clientHeight);
  }
  override closeAd(): void {
    try {
      this.player?.skipAd();
    } catch {
      // `skipAd` throws an error if the video player has no advertisement to skip
    }
    // Runs even if `skipAd` has thrown an error, so closing doesn't depend on the vendor's player.
    super.closeAd();
  }
  protected override stop(): void {
    this.player?.pause();
    // From here on, `resize` and `closeAd` no longer reach the old player.
    this.player = null;
    this.box?.remove();
    this.box = null;
  }
  override resize({ width, height }: Size): void {
    this.player?.resize(width, height);
  }
}
addNetwork({ name: 'streamrail', adapter: () => new StreamRailAdapter('streamrail') });
