// Loads the configuration of the advertisements, which a server provides for each game.
import { request } from '../core/request';
import * as SdkLog from '../core/SdkLog';
import { toText } from '../core/SdkUtils';
import * as Storage from '../core/Storage';
import { limits, settings } from '../core/settings';
import { shared } from '../core/shared';
import { within } from '../core/within';
import { builtInConfiguration } from '../files/adDocuments';
import * as AdStatsClient from '../reports/AdStatsClient';
import { getBundle, getDomain, getPhonePlatform } from './identity';
import { type Configuration, readConfiguration } from './placements';

/** Portals for which no configuration is requested, because they show their own advertisements or none. */
const UNCONFIGURED = ['msn', 'shockwave', 'gamedistribution'];

/** Returns the server's configuration, or else the one saved at an earlier launch, or else the built-in one. */
export async function loadConfiguration(): Promise<Configuration> {
  const portal = shared.provider?.name ?? 'other';
  if (!UNCONFIGURED.includes(portal)) await within(limits.configuration, fetchConfiguration(portal), undefined);
  return readConfiguration(Storage.getAdConfig()) ?? (readConfiguration(builtInConfiguration(portal)) as Configuration);
}
/** Requests the configuration and saves it. If the answer is late, it is used at the next launch. */
async function fetchConfiguration(portal: string): Promise<void> {
  const [platform, domain, bundle] = [getPhonePlatform(), getDomain(), getBundle()];
  AdStatsClient.init(domain, bundle, Storage.getLaunchCount()).catch(SdkLog.error);
  const { configuration } = settings.ads;
  const template = platform ? configuration.phone : (configuration[portal] ?? configuration.other);
  if (!template) return;
  const address = template.replace('[platform]', platform).replace('[appID]', bundle);
  try {
    const answer = await request({
      url: `${address}?r=${1000 * Math.random()}`,
      method: 'POST',
      contentType: 'application/json',
      data: { domain },
    });
    const text = toText(answer);
    if (readConfiguration(text)) Storage.setAdConfig(text);
  } catch {
    SdkLog.error("Bundle wasn't initialized by Velmora!");
  }
}
