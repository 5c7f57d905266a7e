/** Through which the rest of the services asks for advertisements. There are none yet: each question gets its neutral answer. */
export class AdsManager {
  async initializeAsync(): Promise<void> {}
  showPreroll(done?: () => void): void {
    done?.();
  }
  showMidroll(done?: () => void): void {
    done?.();
  }
  showMoreGames(): void {}
  openLogoLink(): void {}
  showStoreButtons(): void {}
  showStoreButtonsAfterPreroll(done?: () => void): void {
    done?.();
  }
  showStoreButtonsAfterMidroll(): void {}
  isPlacementReady(_placement: string): boolean {
    return false;
  }
  isMidrollDue(): boolean {
    return false;
  }
  setPersonalizedAds(_isAllowed: boolean): void {}
  queryConsentStatus(_onStatus: (status: string) => void, onError: (message: string) => void): void {
    onError("admob not found, can't update consent");
  }
  /** Of the network that shows an advertisement now. */
  getChannelName(): string {
    return '';
  }
  getShowSeconds(): number {
    return 0;
  }
  getWaterfallSeconds(): number {
    return 0;
  }
}
