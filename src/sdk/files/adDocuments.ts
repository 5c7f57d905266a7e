// The advertisement configurations that are used until a server has sent one.
import { settings } from '../core/settings';
import cardSvg from './card.svg';
import cardCloseSvg from './cardClose.svg';
import cardPlaySvg from './cardPlay.svg';

/**
 * Every cpmstar_ima key made below holds this same pool.
 */
const { pool } = settings.ads.networks.cpmstar_ima;
/**
 * For the prefix 'midroll_' this gives two entries: midroll_poolid with the pool and
 * midroll_subpoolid with '1'.
 */
const pools = Object.fromEntries(
  ['', 'preroll_', 'midroll_', 'rewarded_'].flatMap((prefix) => [
    [`${prefix}poolid`, pool],
    [`${prefix}subpoolid`, '1'],
  ]),
);
const own = { name: 'Quillmarsh', active: 1 };
const moreApps = {
  name: 'more_apps',
  type: 'more_apps',
  channels: [{ name: 'Quillmarsh', prob: 1, plname: 'more_apps', more_apps_type: 'iframe' }],
};
/**
 * The rules are spread before `channels`, so they can add fields such as showInterval but can't
 * replace the single channel, which has the whole probability of 1.
 */
const rewarded = (name: string, network: string, rules = {}): object => ({
  name,
  type: 'rewarded',
  ...rules,
  channels: [{ name: network, prob: 1 }],
});

/** Bundled pictures by the addresses that configurations use for them. */
export const pictures: ReadonlyMap<string, string> = new Map([
  ['ad/card/background.svg', cardSvg],
  ['ad/card/play.svg', cardPlaySvg],
  ['ad/card/close.svg', cardCloseSvg],
]);
/** A card that links to the maker's other games, if these have an address. */
const card = settings.ads.makerPages && {
  img: 'ad/card/background.svg',
  url: settings.ads.makerPages,
  img_btn_url: 'ad/card/play.svg',
  pos_btn_url_x: 0,
  pos_btn_url_y: 222,
  img_btn_cancel: 'ad/card/close.svg',
  pos_btn_cancel_x: 362,
  pos_btn_cancel_y: -262,
};

/**
 * The text is built once, when this module loads, so a later change to the settings doesn't reach
 * it. The pool entries lie directly in the provider's object, beside closeBtnTimeout. Only the
 * midroll carries limits on when it may be shown.
 */
export const defaultAds = JSON.stringify({
  type: 'no_adsense',
  providers: [own, { name: 'cpmstar_ima', active: 1, closeBtnTimeout: 10000, ...pools }],
  placements: [
    rewarded('preroll', 'cpmstar_ima'),
    rewarded('midroll', 'cpmstar_ima', { startGameplayTimeInSession: 30, showInterval: 30 }),
    moreApps,
  ],
});
/**
 * Here the midroll has no startGameplayTimeInSession or showInterval, unlike the one in
 * `defaultAds`.
 */
export const yandexAds = JSON.stringify({
  providers: [{ name: 'yandexgames', active: 1 }, own],
  placements: [rewarded('preroll', 'yandexgames'), rewarded('midroll', 'yandexgames'), moreApps],
});

/** The publisher's promotions. */
export const crossPromotion = {
  date: '2026-12-31',
  version: '1',
  pl: {
    more_apps: { more_apps: { generic: {} } },
    interstitial: { interstitial: { generic: card } },
  },
};
