// Builds the addresses from which `ImaVideoPlayer` loads the networks' advertisements.
import { getEmbeddingHost, getReferrerHost, isMobile } from '../../core/browser';
import * as Storage from '../../core/Storage';
import { settings } from '../../core/settings';
import type { NetworkConfig } from './AdNetworkAdapter';

/** The addresses of a network's advertisements, by placement. Placements without their own use `adTagUrl`. */
export interface Tags {
  readonly adTagUrl: string;
  readonly preroll?: string;
  readonly midroll?: string;
  readonly interstitial?: string;
  readonly rewarded?: string;
}

/**
 * Data about the page that is inserted into ad request URLs. The player's privacy choices come from the page's query.
 */
class Page {
  /**
   * An unknown referrer gives "", so that no address contains the text "null" or "undefined".
   */
  readonly host = getReferrerHost() ?? '';
  readonly url = `${location.protocol === 'http:' ? 'http' : 'https'}://${getEmbeddingHost() ?? ''}`;
  readonly address = encodeURIComponent(this.url);
  /**
   * Takes the part after the last dot: "com.studio.chess" gives "chess". Without a dot,
   * `lastIndexOf` returns -1, the slice starts at 0 and the whole id is used.
   */
  readonly game = Storage.getAppId().slice(Storage.getAppId().lastIndexOf('.') + 1);
  /**
   * Must stay above the fields below it. Initializers run from top to bottom, and `npa`, `gdpr`,
   * `consent` and `ltd` all read the query while the object is being created.
   */
  private readonly query = new URLSearchParams(location.search);
  readonly npa = encodeURIComponent(this.query.get('npa') ?? '0');
  readonly gdpr = this.part('gdpr', 'gdpr');
  readonly consent = this.part('gdpr_consent', 'gdpr_consent');
  /**
   * Added if the query has `gdpr` but no consent text: "?gdpr=1" gives "&ltd=1", and
   * "?gdpr=1&gdpr_consent=abc" gives "". An empty `gdpr_consent` counts as none.
   */
  readonly ltd = this.gdpr && !this.query.get('gdpr_consent') ? '&ltd=1' : '';
  /** Returns a parameter of the page's query as `&as=value`, or "" if it is missing. */
  part(key: string, as: string): string {
    const value = this.query.get(key);
    // Only a missing parameter is left out; an empty one yields `&as=`. `get` returns the decoded
    // value, so it has to be encoded again before it goes into another address.
    return value === null ? '' : `&${as}=${encodeURIComponent(value)}`;
  }
  /**
   * A getter, so each use draws a new whole number from 0 to 999. Addresses built by separate
   * calls can therefore differ, which a plain field would prevent.
   */
  get random(): number {
    return Math.floor(1000 * Math.random());
  }
}

/** The publisher's account with a network. The network's configuration can override values in `core/settings.ts`. */
class Account {
  /**
   * Starts as true and can only become false. `need` and `address` clear it instead of throwing,
   * so a maker runs to its end and `makeTags` checks the outcome once, afterwards.
   */
  isComplete = true;
  private readonly own: Readonly<Record<string, string>>;
  constructor(
    name: string,
    private readonly config: NetworkConfig,
  ) {
    this.own = settings.ads.networks[name as keyof typeof settings.ads.networks];
  }
  /**
   * Returns a value of the account, or "" if it is missing; then the network isn't used. With `configKey`, the
   * network's configuration can override the value, also for a single `placement`.
   */
  need(key: string, configKey = '', placement = ''): string {
    const value = configKey ? this.config.of(placement, configKey, this.own[key]) : this.own[key];
    // An empty string counts as missing too, so a blank entry in the settings or the configuration
    // switches the network off.
    if (!value) this.isComplete = false;
    return value ?? '';
  }
  /**
   * Returns the address of the network's server. If it is missing, or if the configuration has one that isn't https,
   * the network isn't used.
   */
  address(configKey: string): string {
    const value = this.config.get(configKey, this.own.server);
    const isSafe = value.startsWith('https://') || value === this.own.server;
    if (!value || !isSafe) this.isComplete = false;
    return value;
  }
  /**
   * For optional values: unlike `need`, a missing one leaves `isComplete` alone, and `initial`
   * stands in for it.
   */
  read(key: string, initial = '', placement = ''): string {
    return this.config.of(placement, key, initial);
  }
}

type Maker = (account: Account, page: Page) => Tags;
/** Uses the same address for all placements. */
const forAll = (tag: string): Tags => ({ adTagUrl: tag, preroll: tag, midroll: tag, interstitial: tag });
/** Makes one address for the opening advertisement, and one for the later ones. */
const openingAndLater = (make: (isLater: boolean) => string): Tags => {
  // Calls `make` twice even if it ignores `isLater`. The two addresses then still get their own
  // `p.random`, so the later request need not repeat the number of the opening one.
  const [early, late] = [make(false), make(true)];
  return { adTagUrl: early, preroll: early, midroll: late, interstitial: late };
};
/** Makes an address for each placement. `placement` is "" for `adTagUrl`. */
const forEach = (make: (placement: string) => string): Tags => ({
  adTagUrl: make(''),
  preroll: make('preroll'),
  midroll: make('midroll'),
  interstitial: make('interstitial'),
});
const VIEW = '&unviewed_position_start=1';

/**
 * Keyed by the network's name, with exact case. Names in square brackets such as [WIDTH] stay in
 * the addresses as they are; this code replaces only [KEY] and [PAGE_URL], in `pubnx`.
 */
const makers: Readonly<Record<string, Maker>> = {
  // The configuration can override the channel through `avChannelId`, but not the server or the
  // publisher. The page's privacy parameters are passed on under the names that this server uses.
  Adsolut: (a, p) =>
    openingAndLater(
      () =>
        `${a.need('server')}/api/adserver/vast3/?AV_PUBLISHERID=${a.need('publisher')}` +
        `&AV_CHANNELID=${a.need('channel', 'avChannelId')}` +
        `&AV_URL=${p.address}&cb=${p.random}&AV_WIDTH=[WIDTH_MACRO]&AV_HEIGHT=[HEIGHT_MACRO]&AV_CCPA=0` +
        p.part('gdpr', 'AV_GDPR') +
        p.part('gdpr_consent', 'AV_CONSENT'),
    ),
  selectmedia: (a, p) =>
    openingAndLater(
      () =>
        `${a.need('server')}/api/adserver61/vast/?AV_PUBLISHERID=${a.need('publisher')}` +
        `&AV_CHANNELID=${a.need('channel')}` +
        `&AV_URL=${p.address}&cb=${p.random}&AV_WIDTH=[WIDTH]&AV_HEIGHT=[HEIGHT]&AV_SCHAIN=&AV_CCPA=0` +
        '&AV_GDPR=[GDPR_MACRO]&AV_CONSENT=[CONSENT_MACRO]&logo=false&usevslot=1&vastretry=1',
    ),
  // The address is built once, so all placements share one `correlator`. Within `cust_params`, the
  // equals sign is written as %3D because the pair is itself the value of a parameter.
  netlink: (a, p) =>
    forAll(
      `${a.need('server')}/gampad/ads?iu=${a.need('unit')}&description_url=${p.address}&tfcd=0&url=${p.address}` +
        '&sz=300x250%7C400x1086%7C480x640%7C400x300%7C480x360%7C640x480%7C1024x768&gdfp_req=1&output=vast' +
        `${VIEW}&env=vp&impl=s&correlator=${p.random}&cust_params=game%3D${p.game}` +
        `&npa=${p.npa}${p.consent}${p.gdpr}${p.ltd}`,
    ),
  marsmedia: (a, p) =>
    forEach(
      (placement) =>
        `${a.need('server')}/gampad/ads?iu=${a.read('iu', '', placement)}&description_url=${p.url}` +
        `&tfcd=0&npa=0&sz=640x480&gdfp_req=1&output=vast${VIEW}&env=vp&impl=s&correlator=[Cachebuster]`,
    ),
  // Reads the ids from the configuration under `id`, `id_preroll`, `id_midroll`, `id_interstitial`
  // and `id_rewarded`. This is the one maker that also sets `rewarded`.
  pulsepoint: (a, p) => {
    const tag = (key: string): string =>
      `${a.need('server')}/TagPublish/getvideo.aspx?cp=${a.read('key')}&ct=${a.read(key)}&cwu=${p.host}` +
      '&mrnd=[CB]&if=6&cf=Video&vpt=1&vw=[WIDTH]&vh=[HEIGHT]';
    return { ...forEach((placement) => tag(placement ? `id_${placement}` : 'id')), rewarded: tag('id_rewarded') };
  },
  velismedia: (a, p) =>
    forAll(
      `${a.need('server')}/gampad/ads?iu=${a.need('unit')}&description_url=${encodeURIComponent(`${p.url}/`)}` +
        '&tfcd=0&npa=0&sz=1x1%7C300x250%7C300x600%7C320x480%7C400x300%7C640x360%7C640x480%7C800x600&gdfp_req=1' +
        `&output=vast${VIEW}&env=vp&impl=s&correlator=[CACHEBUSTER]&cust_params=game%3D${p.game}`,
    ),
  // Splitting and joining replaces every occurrence and inserts the value literally, whereas
  // `replace` with a string would change just the first one and give "$&" a special meaning.
  pubnx: (a, p) => {
    const address = a.address('vzId');
    return forEach((placement) =>
      address
        .split('[KEY]')
        .join(a.read('vzId', '', placement))
        .split('[PAGE_URL]')
        .join(p.host),
    );
  },
  // `ab` is 1 for the opening advertisement and 2 for the midroll. There is no `interstitial`, so
  // that placement falls back to `adTagUrl`, which has `ab=1`.
  smartadserver: (a, p) => {
    const tag = (place: number): string =>
      `${a.need('server')}/ac?siteid=${a.need('site', 'siteid')}&pgid=${a.need('page', 'pgid')}` +
      `&fmtid=${a.need('format')}` +
      `&ab=${place}&tgt=&oc=1&out=vast2&ps=1&pb=0&visit=S&vcn=s&vaf=0&tmstp=[timestamp]&vph=[height]&vpw=[width]` +
      `&pgdomain=${p.host}${p.consent}${p.gdpr}`;
    return { adTagUrl: tag(1), preroll: tag(1), midroll: tag(2) };
  },
  harrenmediabanner: (a, p) =>
    openingAndLater(
      () =>
        `${a.need('server')}/gampad/ads?iu=${a.need('unit')}&description_url=${p.address}` +
        `&tfcd=0&sz=640x480%7C320x480%7C480x320&gdfp_req=1&output=vast${VIEW}&env=vp&impl=s&correlator=${p.random}` +
        `&cust_params=game%3D${p.game}&npa=${p.npa}${p.consent}${p.gdpr}${p.ltd}`,
    ),
  // Here `isLater` matters: it switches `vpos` from preroll to midroll and adds the start delay.
  // Phones ask for smaller sizes.
  harrenmedia: (a, p) =>
    openingAndLater(
      (isLater) =>
        `${a.need('server')}/gampad/ads?correlator=${p.random}&iu=${a.need('unit')}&env=vp&gdfp_req=1` +
        '&output=xml_vast2' +
        `&sz=${isMobile ? '400x300|480x320|320x480' : '480x360|640x480|1024x768'}&description_url=${p.address}` +
        `&tfcd=0&vpmute=0&vpa=0&vad_format=linear&url=${p.address}` +
        (isLater ? '&vpos=midroll&videoad_start_delay=0' : '&vpos=preroll') +
        `${VIEW}&cust_params=game%3D${p.game}&npa=${p.npa}${p.consent}${p.gdpr}${p.ltd}`,
    ),
  aol: (a, p) => {
    // With `test` set to "1", all placements use the test account from the settings. The normal
    // server and key aren't read then, so they may be missing.
    if (a.read('test', '0') === '1')
      return forAll(
        `${a.need('testServer')}/a/h/${a.need('testKey')}?cb=[CACHE_BREAKER]&pageUrl=${a.need('testPage')}` +
          '&ctx.pubid=QUILLMARSH&eov=eov',
      );
    // Escapes just colons and slashes: "a.test:8080" becomes "a.test%3A8080".
    const page = p.host.replace(/:/g, '%3A').replace(/\//g, '%2F');
    return forEach(
      (placement) =>
        `${a.need('server')}/a/h/${a.need('key', 'key', placement)}?cb=[CACHE_BREAKER]${p.gdpr}${p.consent}` +
        `&pet=${placement || 'preroll'}&pageUrl=${page}&eov=eov`,
    );
  },
  // The `custom` parameter is an encoded list of the width and height. The square brackets are
  // left unescaped, so the placeholders keep their plain form.
  adsterra: (a, p) =>
    forEach(
      (placement) =>
        `${a.need('server')}/watch.xml?key=${a.need('key', 'idzone', placement)}` +
        '&custom=%7B%27width%27%3A%27[WIDTH]%27%2C%27height%27%3A%27[HEIGHT]%27%7D&cb=[CACHE_BUSTERS]' +
        `&vastref=${p.host}`,
    ),
  exoclick: (a) =>
    forEach((placement) => `${a.need('server')}/splash.php?idzone=${a.need('zone', 'idzone', placement)}`),
  facebookaudiencenetwork: (a) => ({
    adTagUrl: `${a.address('base_url')}?placementid=${a.read('placementid')}&pageurl=${a.need('page', 'pageurl')}`,
  }),
  cpmstar_ima: (a, p) =>
    forEach((placement) => {
      const pool = `${a.need('pool', 'poolid', placement)}&subpoolid=${a.read('subpoolid', '1', placement)}`;
      // Both paths end with the name of a parameter and its equals sign, so `pool` has to follow
      // directly. Pool "5" gives "poolid=5&subpoolid=1", or "zonefile=5&subpoolid=1" if `VAST` is
      // "1".
      const path =
        a.read('VAST', '0') === '1'
          ? '/cached/xml/zonevpaid.aspx?w=960&h=540&module=instream&nonlinear=false&zonefile='
          : '/view.aspx?vast=2&vpaid=1&poolid=';
      return a.need('server') + path + pool + p.consent + p.gdpr;
    }),
  lifestreet: (a) =>
    forEach((placement) => {
      // Returns "" for a missing value, so the parameter is left out altogether. The privacy
      // values come from the network's configuration here, not from the page's query.
      const optional = (key: string, as: string): string => a.read(key) && `&${as}=${a.read(key)}`;
      return (
        `${a.address('main_lifestreet_url')}${a.need('slot', 'slot_id', placement)}` +
        `?adkey=${a.need('key', 'adkey', placement)}` +
        `&ad_size=${a.read('ad_size_width', '640', placement)}x${a.read('ad_size_height', '400', placement)}` +
        optional('gdpr', '__gdpr') +
        optional('consent', '__consent')
      );
    }),
  adsense: (a) => {
    // The values are joined without encoding, so those in the configuration must already be fit
    // for an address. Only `client`, `description_url` and `channel` are required.
    const values = [
      ['ad_type', a.read('ad_type', 'video')],
      ['client', a.need('client', 'client')],
      ['description_url', a.need('page', 'description_url')],
      ['videoad_start_delay', a.read('videoad_start_delay', '0')],
      ['hl', a.read('hl', 'en')],
      ['max_ad_duration', a.read('max_ad_duration', '30000')],
      ['sdmax', a.read('sdmax', '60000')],
      ['channel', a.need('channel', 'channel')],
      ['adsafe', a.read('adsafe', 'high')],
      ['adtest', a.read('adtest', 'off')],
    ];
    return { adTagUrl: `${a.address('main_google_url')}?${values.map((pair) => pair.join('=')).join('&')}` };
  },
};

/** Repairs colons and slashes that are escaped twice in some addresses of the configuration. */
const unescapeTwice = (tag: string): string => tag.replace(/%253A/gi, '%3A').replace(/%252F/gi, '%2F');

/** Returns the addresses of a network's advertisements. `adTagUrl` is empty if the account is incomplete. */
export function makeTags(name: string, config: NetworkConfig): Tags {
  // Needs a new account for each call, because `isComplete` never returns to true.
  const account = new Account(name, config);
  const tags = makers[name]?.(account, new Page());
  // All or nothing: if a required value is missing for a single placement, the addresses of the
  // others are dropped too. A name without a maker ends here as well.
  if (!tags || !account.isComplete) return { adTagUrl: '' };
  return Object.fromEntries(
    Object.entries(tags).map(([placement, tag]) => [placement, unescapeTwice(tag)]),
  ) as unknown as Tags;
}
