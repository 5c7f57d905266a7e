/*
 * Chooses the portal's class once, when this module is first loaded, and exports the one instance
 * that the game uses. The page's host is looked up first, then its second-level domain, and a page
 * in neither table gets the name 'other'. A name without an entry in `classes` still reaches the
 * instance, but with the behaviour of the base class.
 */
import { getPageHost, getSecondLevelDomain } from '../core/browser';
import { settings } from '../core/settings';
import { FbInstantProvider } from './FbInstantProvider';
import { GameDistributionProvider } from './GameDistributionProvider';
import { IWinProvider } from './IWinProvider';
import { MsnProvider } from './MsnProvider';
import { PortalProvider } from './PortalProvider';
import { PublisherProvider } from './PublisherProvider';
import type { ProviderName } from './ServiceProvider';
import { ShockwaveProvider } from './ShockwaveProvider';
import { YandexProvider } from './YandexProvider';

/** The class of each portal. */
const classes = new Map<ProviderName, typeof PortalProvider>([
  ['quillmarsh', PublisherProvider],
  ['dunmerry', PublisherProvider],
  ['velmora', PublisherProvider],
  ['iwin', IWinProvider],
  ['msn', MsnProvider],
  ['gamedistribution', GameDistributionProvider],
  ['shockwave', ShockwaveProvider],
  ['fbinstant', FbInstantProvider],
  ['yandex', YandexProvider],
]);

/**
 * Returns the first key whose value includes `place`. A null or empty place gives undefined, so
 * that `??` below goes on to the next table.
 */
const nameIn = (table: object, place: string | null): ProviderName | undefined =>
  place ? (Object.entries(table).find(([, places]) => places.includes(place))?.[0] as ProviderName) : undefined;
const name =
  nameIn(settings.portalHosts, getPageHost()) ?? nameIn(settings.portalDomains, getSecondLevelDomain()) ?? 'other';

/** The portal to which the page belongs. */
export const provider = new (classes.get(name) ?? PortalProvider)(name);
