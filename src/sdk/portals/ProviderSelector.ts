import { getPageHost, getSecondLevelDomain } from '../core/browser';
import { settings } from '../core/settings';
import { shared } from '../core/shared';
import { FbInstantProvider } from './FbInstantProvider';
import { GameDistributionProvider } from './GameDistributionProvider';
import { IWinProvider } from './IWinProvider';
import { MsnProvider } from './MsnProvider';
import { PortalProvider } from './PortalProvider';
import type { ProviderName } from './ServiceProvider';
import { ShockwaveProvider } from './ShockwaveProvider';

/** The classes of portals that need one of their own. Other portals use `PortalProvider`. */
const makers = new Map<ProviderName, typeof PortalProvider>([
  ['iwin', IWinProvider],
  ['msn', MsnProvider],
  ['gamedistribution', GameDistributionProvider],
  ['shockwave', ShockwaveProvider],
  ['fbinstant', FbInstantProvider],
]);

const nameIn = (table: object, place: string | null): ProviderName | undefined =>
  place ? (Object.entries(table).find(([, places]) => places.includes(place))?.[0] as ProviderName) : undefined;
const name =
  nameIn(settings.portalHosts, getPageHost()) ?? nameIn(settings.portalDomains, getSecondLevelDomain()) ?? 'other';

export const provider = new (makers.get(name) ?? PortalProvider)(name);
shared.provider = provider;
