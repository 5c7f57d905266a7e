/*
 * Shows a promotion card made of three pictures: the card itself, a link button and a cancel
 * button. `load` fetches the pictures and assembles the card outside the page, `show` attaches it
 * to the ad layer, and `hide` detaches it but keeps it for the next show. Sizes and positions are
 * calculated from the pictures' natural sizes, so the layout has to wait until all three have
 * loaded.
 */
import { request } from '../../core/request';
import { isWebAddress, openPage } from '../../core/SdkUtils';
import { pictures } from '../../files/adDocuments';
import { reportError } from '../../reports/CrashReporter';
import * as adContainer from '../adContainer';
import { AdResult } from '../codes';
import { PlacementUnit } from './PlacementUnit';

/** The card's longer side, as a fraction of the layer's shorter side. */
const SHARE = 0.9;

/** Loads a picture. `address` is the path of a bundled file or a web address. */
async function fetchImage(address: string): Promise<HTMLImageElement> {
  const builtIn = pictures.get(address);
  if (builtIn === undefined && !isWebAddress(address)) throw new Error(`"${address}" is no address of a picture`);
  const blob =
    builtIn === undefined
      ? new Blob([await request({ url: address })])
      : new Blob([builtIn], { type: 'image/svg+xml' });
  const image = new Image();
  image.style.position = 'absolute';
  // The natural sizes that `layOut` needs are known only after `onload`.
  await new Promise((resolve, reject) => {
    image.onload = resolve;
    image.onerror = reject;
    image.src = URL.createObjectURL(blob);
  });
  return image;
}

/** A card in the phone app that promotes another game. One button opens that game's page, another closes the card. */
export class ImageInterstitialUnit extends PlacementUnit {
  protected override readonly requiredKeys = [
    'img',
    'url',
    'img_btn_url',
    'pos_btn_url_x',
    'pos_btn_url_y',
    'img_btn_cancel',
    'pos_btn_cancel_x',
    'pos_btn_cancel_y',
  ];
  private readonly card = document.createElement('div');
  /**
   * Kept after success, so that later loads reuse the card instead of building it again. A failure
   * resets it to null, and the next `load` starts afresh.
   */
  private images: Promise<readonly HTMLImageElement[]> | null = null;
  private end = (): void => {};

  load(done: (failure?: AdResult) => void): void {
    if (!this.isConfigured || !isWebAddress(this.getText('url'))) {
      done(AdResult.ERROR);
      return;
    }
    this.images ??= this.build();
    this.images.then(
      () => done(),
      (e) => {
        this.images = null;
        reportError(e instanceof Error ? e.message : "Image didn't load successfully", '');
        done(AdResult.ERROR);
      },
    );
  }
  private async build(): Promise<readonly HTMLImageElement[]> {
    const images = await Promise.all(
      ['img', 'img_btn_url', 'img_btn_cancel'].map((key) => fetchImage(this.getText(key))),
    );
    // The order is that of the keys above, and `layOut` relies on it as well.
    const [, link, cancel] = images as [HTMLImageElement, HTMLImageElement, HTMLImageElement];
    link.onclick = () => openPage(this.getText('url'));
    // `end` is looked up at the click, because each `show` replaces it.
    cancel.onclick = () => this.end();
    this.card.style.cssText = 'position:absolute;width:100%;height:100%';
    this.card.append(...images);
    // Added only once all pictures have loaded. As a successful build isn't repeated, there is one
    // listener per unit. It stays after `hide`, when `layOut` returns early because the card is
    // detached.
    addEventListener('resize', () => this.layOut(images));
    return images;
  }
  show(end: () => void): void {
    this.end = () => {
      this.hide();
      end();
    };
    adContainer.layer.append(this.card);
    this.images?.then((images) => this.layOut(images));
  }
  hide(): void {
    this.card.remove();
  }
  /** Centres the card in the layer. The buttons' positions are relative to the card's centre. */
  private layOut([card, link, cancel]: readonly HTMLImageElement[]): void {
    if (!this.card.isConnected || !card || !link || !cancel) return;
    const { clientWidth, clientHeight } = adContainer.layer;
    const { naturalWidth: width, naturalHeight: height } = card;
    // In a layer of 800 x 600, a card of 1200 x 1000 gets the scale 0.9 * 600 / 1200 = 0.45. It
    // measures 540 x 450, with its left edge at 130 and its top at 75. A button 200 wide with x =
    // 100 then starts at 130 + (500 + 100) * 0.45 = 400.
    const scale = (SHARE * Math.min(clientWidth, clientHeight)) / Math.max(width, height);
    const left = (clientWidth - Math.trunc(width * scale)) / 2;
    const top = (clientHeight - Math.trunc(height * scale)) / 2;
    const place = (image: HTMLImageElement, x: number, y: number): void => {
      const px = (value: number): string => `${Math.trunc(value)}px`;
      const { naturalWidth: w, naturalHeight: h } = image;
      Object.assign(image.style, {
        width: px(w * scale),
        height: px(h * scale),
        left: px(left + ((width - w) / 2 + x) * scale),
        top: px(top + ((height - h) / 2 + y) * scale),
      });
    };
    place(card, 0, 0);
    place(link, this.getNumber('pos_btn_url_x'), this.getNumber('pos_btn_url_y'));
    place(cancel, this.getNumber('pos_btn_cancel_x'), this.getNumber('pos_btn_cancel_y'));
  }
}
