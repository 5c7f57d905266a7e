import { getPageHost, getSecondLevelDomain } from '../core/browser';
import { settings } from '../core/settings';
import { shared } from '../core/shared';
import { PortalProvider } from './PortalProvider';
import type { ProviderName, ServiceProvider } from './ServiceProvider';

const makers = new Map<ProviderName, () => ServiceProvider>();

const nameIn = (table: object, place: string | null): ProviderName | undefined =>
  place ? (Object.entries(table).find(([, places]) => places.includes(place))?.[0] as ProviderName) : undefined;
const name =
  nameIn(settings.portalHosts, getPageHost()) ?? nameIn(settings.portalDomains, getSecondLevelDomain()) ?? 'other';

/** The page's address tells whose page it is. */
export const provider = makers.get(name)?.() ?? new PortalProvider(name);
shared.provider = provider;
