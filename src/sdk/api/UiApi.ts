// `Velmora.ui`: links and screens of the services that the game can open, and their style.
import { AdsManager } from '../ads/AdsManager';
import * as adContainer from '../ads/adContainer';
import { openPage } from '../core/SdkUtils';
import { provider } from '../portals/ProviderSelector';
import * as AppearAnimation from '../ui/AppearAnimation';

export const UIElements = { MORE_GAMES: 'moregames', LOGO: 'logo', LEADERBOARDS: 'leaderboards' } as const;
export const Theme = { DARK: 'dark', LIGHT: 'light' } as const;

/** Returns true if a click on the element would open something. */
function hasTarget(element: string): boolean {
  const ads = AdsManager.instance;
  if (!ads) return false;
  if (element === UIElements.LOGO) return ads.isPlacementReady('logo_url');
  if (element !== UIElements.MORE_GAMES) return false;
  return provider.moreGamesPage !== '' || ads.isPlacementReady('more_apps');
}

export const ui = {
  openElement(element: string = UIElements.MORE_GAMES): void {
    if (element === UIElements.LEADERBOARDS) provider.showLeaderboards();
    else if (element === UIElements.LOGO) AdsManager.instance?.openLogoLink();
    else if (element !== UIElements.MORE_GAMES || !AdsManager.instance) return;
    else if (provider.moreGamesPage) openPage(provider.moreGamesPage);
    else AdsManager.instance.showMoreGames();
  },
  /**
   * Returns true if the game should show the element. The logo is always shown, the other elements only if they can be
   * opened.
   */
  isElementAvailable(element: string = UIElements.MORE_GAMES): boolean {
    if (element === UIElements.LEADERBOARDS) return provider.hasLeaderboards();
    return element === UIElements.LOGO || hasTarget(element);
  },
  isElementInteractive: (element: string = UIElements.MORE_GAMES): boolean => hasTarget(element),
  setTheme(theme: string = Theme.DARK, backgroundAlpha = 0.5, loaderColor: string | null = 'default'): void {
    const isDefault = !loaderColor || loaderColor === 'default';
    const ownColor = theme === Theme.LIGHT ? '#000000' : '#ffffff';
    adContainer.setStyle({ theme, backgroundAlpha, loaderColor: isDefault ? ownColor : loaderColor });
  },
  getStyle: () => adContainer.style,
  animateTo(...target: Parameters<typeof AppearAnimation.animateTo>): void {
    if (provider.isStartAnimated) AppearAnimation.animateTo(...target);
  },
  updateAnimationRect: AppearAnimation.updateAnimationRect,
};
