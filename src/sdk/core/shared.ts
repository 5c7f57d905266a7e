import type { AdsManager } from '../ads/AdsManager';
import type { PortalProvider } from '../portals/PortalProvider';

/** Objects of higher modules for use in lower ones, which can't import them. The higher modules set them. */
export const shared: {
  /** The provider of the portal that the page belongs to. Set before the game can call the services. */
  provider: PortalProvider | null;
  /** The manager of the advertisements. Null until the services begin to start. */
  ads: AdsManager | null;
} = { provider: null, ads: null };
