import { request } from '../../core/request';
import { isPhoneApp, toText } from '../../core/SdkUtils';
import * as Storage from '../../core/Storage';
import { limits, settings } from '../../core/settings';
import { within } from '../../core/within';
import { crossPromotion } from '../../files/adDocuments';
import { AdChannel, channelFactories, type Done, getConfigValue, type PlacementEntry } from '../AdChannel';
import * as adContainer from '../adContainer';
import { AdapterEvent, AdResult, PlacementType } from '../codes';
import { ImageInterstitialUnit } from './ImageInterstitialUnit';
import { LogoLinkUnit, StoreButtonsUnit } from './links';
import { MoreGamesUnit } from './MoreGamesUnit';
import { PageInterstitialUnit } from './PageInterstitialUnit';
import { type LinkUnit, PlacementUnit } from './PlacementUnit';

/**
 * Creates the unit for a configuration entry. Returns null if the publisher has no promotions for this type of
 * placement.
 */
function makeUnit(entry: PlacementEntry): PlacementUnit | LinkUnit | null {
  switch (entry.gamePlacementType) {
    case PlacementType.INTERSTITIAL:
    case PlacementType.REWARDED:
      return isPhoneApp() ? new ImageInterstitialUnit(entry) : new PageInterstitialUnit(entry);
    case PlacementType.MORE_APPS:
      return new MoreGamesUnit(entry);
    case PlacementType.LOGO_URL:
      return new LogoLinkUnit();
    case PlacementType.STORE_BUTTONS:
      return new StoreButtonsUnit();
    default:
      return null;
  }
}

/** Shows the publisher's own promotions: pages and cards about other games, and links next to this one. */
class PublisherChannel extends AdChannel {
  private readonly units = new Map<number, PlacementUnit | LinkUnit>();
  private closeDelay = -1;
  /** The page or card that was shown last, or is still loading. Null once it has been removed. */
  private covering: PlacementUnit | null = null;

  configure(provider: object): void {
    this.closeDelay = Number(getConfigValue(provider, 'closeBtnTimeout', '-1'));
    for (const entry of this.entries) {
      const unit = makeUnit(entry);
      if (unit) this.units.set(entry.gamePlacementChannelID, unit);
    }
    const { crossPromotion } = settings.ads;
    if (isPhoneApp() && crossPromotion)
      within(limits.configuration, this.fetchDocument(crossPromotion), undefined).then(() => this.applyDocument());
    else this.applyDocument();
  }
  /**
   * Requests the promotions and saves them. If this takes longer than `limits.configuration`, they are used at the next
   * launch.
   */
  private async fetchDocument(server: string): Promise<void> {
    try {
      const query = `r=${50_000 + Math.floor(100_000 * Math.random())}`;
      const text = toText(await request({ url: `${server}/setup/viewer_ad_settings_web.sj?${query}` }));
      JSON.parse(text);
      Storage.setCrossPromoConfig(text);
    } catch {
      // `applyDocument` then uses the promotions of an earlier launch, or the built-in ones
    }
  }
  private applyDocument(): void {
    const saved = Storage.getCrossPromoConfig();
    const document = saved ? JSON.parse(saved) : crossPromotion;
    for (const unit of this.units.values()) unit.applySettings(document);
    // `?.` because servers may answer with any JSON, even null
    this.handle(document?.date === undefined ? AdapterEvent.LOAD_FAILED : AdapterEvent.LOADED);
  }

  override hasTarget({ gamePlacementChannelID }: PlacementEntry): boolean {
    return this.units.get(gamePlacementChannelID)?.hasTarget ?? false;
  }
  override show(entry: PlacementEntry, done: Done): void {
    const unit = this.units.get(entry.gamePlacementChannelID);
    if (!unit) done(AdResult.ERROR);
    else if (unit instanceof PlacementUnit) super.show(entry, done);
    else unit.open(done);
  }
  protected proceed(entry: PlacementEntry): void {
    const unit = this.units.get(entry.gamePlacementChannelID);
    if (this.state === 'initial' || !(unit instanceof PlacementUnit)) return;
    const show = this.pending;
    const answer = (step: () => void): void => {
      if (this.pending === show) step();
    };
    this.covering = unit;
    adContainer.armCloseButton(this.closeDelay, false, this.close);
    unit.load((failure) =>
      answer(() => {
        adContainer.removeCloseButton();
        if (failure !== undefined) {
          unit.hide();
          this.finish(failure);
          return;
        }
        this.handle(AdapterEvent.AD_STARTED);
        adContainer.showSpinner(false);
        unit.show(() => answer(() => this.finish(AdResult.SHOWN)));
      }),
    );
  }
  protected override stop(): void {
    this.covering?.hide();
    this.covering = null;
  }
}
channelFactories.set('Quillmarsh', () => new PublisherChannel());
