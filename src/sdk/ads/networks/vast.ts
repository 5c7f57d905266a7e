// The networks whose video advertisements `ImaVideoPlayer` shows.
import { addScript } from '../../core/SdkUtils';
import { settings } from '../../core/settings';
import { provider as portal } from '../../portals/ProviderSelector';
import { ImaVideoPlayer, type VastOptions } from './ImaVideoPlayer';
import { addNetwork } from './NetworkChannel';

/**
 * Some networks use this object itself and not a copy, so a change made to it for one of them
 * would affect the others.
 */
const EAGER = { isEager: true, endsWhenIdle: true };
const LATE = { readsDelayLate: true, isOnBlack: true };
const CLOSED = { resumeMessage: 'Unknown, but probably closed successfully' };

/** Registers the page with the Smart AdServer network. The publisher's own pages are already registered there. */
function announcePage(): void {
  const { callServer, callPage, insertion } = settings.ads.networks.smartadserver;
  if (!callServer || portal.owner === 'publisher') return;
  // The random number makes it unlikely that two requests have the same address and that one is
  // answered from a cache.
  const time = Math.round(1e10 * Math.random());
  // Nothing waits for this script. The empty handler keeps a failed load from becoming an
  // unhandled rejection.
  addScript(`${callServer}/ac?pgid=${callPage}&insid=${insertion}&tmstp=${time}&out=js`).catch(() => {});
}

/** The options with which `ImaVideoPlayer` plays each network's videos, by the network's name in the settings. */
const networks: Readonly<Partial<Record<keyof typeof settings.ads.networks, VastOptions>>> = {
  Adsolut: EAGER,
  selectmedia: EAGER,
  netlink: EAGER,
  harrenmedia: EAGER,
  harrenmediabanner: { ...EAGER, takesAnyAd: true },
  marsmedia: { ...EAGER, readsDelayLate: true },
  velismedia: { ...EAGER, readsDelayLate: true },
  pubnx: { ...EAGER, readsDelayLate: true },
  pulsepoint: { ...EAGER, readsDelayLate: true, isOnBlack: true, refusesWhenBusy: true },
  lifestreet: { ...EAGER, readsDelayLate: true, resumesAfter: 0 },
  smartadserver: { ...CLOSED, isOnBlack: true, prepare: announcePage },
  cpmstar_ima: {
    ...CLOSED,
    isOnBlack: true,
    isShownEarly: true,
    // A function, because the answer depends on the network's configuration. Without a `VAST`
    // value, the default `0` means no forced redraw.
    needsForcedRedraw: (config) => config.get('VAST', '0') === '1',
  },
  aol: { ...LATE, ...CLOSED, resumesAfter: 500 },
  adsterra: { ...LATE, ...CLOSED },
  exoclick: { ...LATE, resumeMessage: 'ad shown succesfully' },
  facebookaudiencenetwork: { ...LATE, ...CLOSED, allowsVpaid: true },
  adsense: { endsWhenIdle: true, isOnBlack: true, refusesWhenBusy: true },
};
// Importing the module is enough to register the networks. Each player is created only when its
// factory is called.
for (const [name, options] of Object.entries(networks))
  addNetwork({ ...options, name, adapter: () => new ImaVideoPlayer(name, options) });
