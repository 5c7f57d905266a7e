/*
 * Replaces the owner, the host and the built-in advertisements with fixed values, and inherits
 * every method.
 */
import { settings } from '../core/settings';
import { yandexAds } from '../files/adDocuments';
import { PortalProvider } from './PortalProvider';

export class YandexProvider extends PortalProvider {
  override readonly owner = 'partner';
  override readonly host = settings.yandexDomain;
  override readonly builtInAds = yandexAds;
}
