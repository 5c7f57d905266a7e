// Loads the configuration of the advertisements, which a server provides for each game.
import { request } from '../core/request';
import * as SdkLog from '../core/SdkLog';
import { toText } from '../core/SdkUtils';
import * as Storage from '../core/Storage';
import { limits, settings } from '../core/settings';
import { within } from '../core/within';
import { provider as portal } from '../portals/ProviderSelector';
import * as AdStatsClient from '../reports/AdStatsClient';
import { getBundle, getPhonePlatform } from './identity';
import { type Configuration, readConfiguration } from './placements';

/** Returns the server's configuration, or else the one saved at an earlier launch, or else the built-in one. */
export async function loadConfiguration(): Promise<Configuration> {
  const { hasRemoteAds, builtInAds } = portal;
  if (hasRemoteAds) await within(limits.configuration, fetchConfiguration(), undefined);
  return readConfiguration(Storage.getAdConfig()) ?? readConfiguration(builtInAds)!;
}
/** Requests the configuration and saves it. If the answer is late, it is used at the next launch. */
async function fetchConfiguration(): Promise<void> {
  const { name, host: domain } = portal;
  const [platform, bundle] = [getPhonePlatform(), getBundle()];
  AdStatsClient.init(domain, bundle, Storage.getLaunchCount()).catch(SdkLog.error);
  const { configuration } = settings.ads;
  const template = platform ? configuration.phone : (configuration[name] ?? configuration.other);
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
