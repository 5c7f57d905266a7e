/*
 * Asks the vendor's server whether a video is available and then plays it in an iframe over the
 * game. Configuring builds both addresses and adds one message listener for the life of the page.
 * Each show creates a new iframe, and stopping removes it. The current iframe is the state that
 * ties a message to its show: without one, messages are ignored.
 */
import { getHostName } from '../../../kernel/utils/urls';
import { getSecondLevelDomain } from '../../core/browser';
import { request } from '../../core/request';
import * as Storage from '../../core/Storage';
import { settings } from '../../core/settings';
import * as adContainer from '../adContainer';
import { AdapterEvent } from '../codes';
import { AdNetworkAdapter, LATE_BUTTON, type NetworkConfig } from './AdNetworkAdapter';
import { addNetwork } from './NetworkChannel';

/**
 * Shows the vendor's page in an iframe. After the video, the iframe loads a page of our own domain, whose message ends
 * the show.
 */
class HyprMXAdapter extends AdNetworkAdapter {
  private player = '';
  private availability = '';
  private frame: HTMLIFrameElement | null = null;

  configure(config: NetworkConfig): void {
    const own = settings.ads.networks.hyprmx;
    const site = config.get('site', own.site);
    const distributor = config.get('distributorid', own.distributor);
    this.readDelay(config, LATE_BUTTON);
    if (!own.server || !site || !distributor) {
      this.fail();
      return;
    }
    const user = `uid=${Storage.getUserId()}`;
    this.player = `${own.server}/embedded_videos/player?${user}&site=${site}&distributorid=${distributor}`;
    this.availability =
      `${own.server}/embedded_offers/videos_available_jsonp?callback=videosAvailable&${user}` +
      `&distributorid=${distributor}`;
    addEventListener('message', (event) => {
      if (this.isEnd(event)) this.complete();
    });
    this.ready();
  }
  private isEnd({ origin, source }: MessageEvent): boolean {
    const domain = getSecondLevelDomain();
    const isOurs = `.${getHostName(origin)}`.endsWith(`.${domain}`);
    const frame = this.frame?.contentWindow;
    if (!isOurs || !frame) return false;
    let sender = source as Window | null;
    // Climbs from the sending window through its parents, because the sender may be nested deeper
    // in the iframe. The top window is its own parent, which ends the loop.
    while (sender && sender !== frame && sender !== sender.parent) sender = sender.parent;
    return sender === frame;
  }
  override requestAd(): void {
    this.log('request_ad');
    request({ url: this.availability, contentType: 'text/plain' }).then(
      this.during((answer) => {
        // The JSONP answer is compared as text, so anything but exactly this call counts as no
        // advertisement.
        if (answer === 'videosAvailable(1);') this.report(AdapterEvent.AD_READY);
        else this.end(AdapterEvent.NO_AD, 'ad is not available');
      }),
      this.during(() => this.end(AdapterEvent.NO_AD, 'ad is not available')),
    );
  }
  showAd(): void {
    this.setVisible(true);
    const frame = document.createElement('iframe');
    frame.style.cssText = 'position:absolute;border:0;width:100%;height:100%;visibility:hidden';
    frame.onload = () => {
      frame.style.visibility = 'visible';
      this.reportVisible();
    };
    frame.src = this.player;
    this.frame = frame;
    adContainer.layer.append(frame);
  }
  protected override stop(): void {
    this.frame?.remove();
    this.frame = null;
  }
}
addNetwork({ name: 'hyprmx', adapter: () => new HyprMXAdapter('hyprmx'), isPrefetching: true });
