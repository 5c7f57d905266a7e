import * as SdkRoot from '../core/SdkRoot';
import { svg } from '../files/markup';
import panelHorSvg from '../files/panelHor.svg';
import panelVertSvg from '../files/panelVert.svg';

interface ModalButton {
  readonly label: string;
  readonly picture: string;
  readonly colour: string;
  press(): void;
}
/** The message's font size in wide (`hor`) and in tall windows (`vert`), as a fraction of the panel's height. */
interface FontSizes {
  readonly hor: number;
  readonly vert: number;
}
/** In tall windows, the top edge of the lowest button, as a fraction of the panel's height. */
const LAST_BUTTON = 1600 / 2200;
/** In tall windows, the distance between the top edges of two buttons, as a fraction of the panel's height. */
const BUTTON_STEP = 550 / 2200;

/**
 * A message with buttons that covers the game and blocks its input. The buttons are side by side in wide windows, and
 * stacked in tall ones.
 */
export class ModalWindow {
  isShown = false;
  private overlay: HTMLElement | null = null;
  private fit = (): void => {};

  constructor(
    private readonly message: string,
    private readonly fontSizes: FontSizes,
    private readonly buttons: readonly ModalButton[],
  ) {}

  show(): void {
    if (this.isShown) return;
    this.isShown = true;
    const overlay = element('width:100%;height:100%;left:0;top:0;pointer-events:auto');
    overlay.id = 'screen';
    const panel = element('font-family:sans-serif;user-select:none;-webkit-user-select:none');
    const backs = [panelVertSvg, panelHorSvg].map(picture);
    const message = element('text-align:center;color:#444');
    message.textContent = this.message;
    const buttons = this.buttons.map(({ label, picture: file, colour, press }) => {
      const button = element(`text-align:center;cursor:pointer;color:${colour}`);
      const text = element('width:100%;left:0;top:0');
      text.textContent = label;
      button.append(picture(file), text);
      button.onclick = press;
      return button;
    });
    panel.append(...backs, message, ...buttons);
    overlay.append(panel);
    this.overlay = overlay;
    this.fit = () => this.layOut(panel, backs, message, buttons);
    this.fit();
    addEventListener('resize', this.fit);
    SdkRoot.add(overlay);
  }
  close(): void {
    removeEventListener('resize', this.fit);
    this.overlay?.remove();
    this.overlay = null;
    this.isShown = false;
  }

  private layOut(panel: HTMLElement, backs: HTMLElement[], message: HTMLElement, buttons: HTMLElement[]): void {
    const { width, height } = SdkRoot.getGameSize();
    const isWide = width > height;
    const w = isWide ? 0.4 * width : (width * 2200) / 4500;
    const h = isWide ? 0.625 * w : w;
    place(panel, (width - w) / 2, (height - h) / 2, w, h);
    for (const [i, back] of backs.entries()) back.style.display = (i === 1) === isWide ? 'block' : 'none';

    const messageWidth = Math.trunc(isWide ? 0.71875 * w : (1850 / 2200) * w);
    const messageTop = isWide ? 0.15 * h : (270 / 2200) * h;
    place(message, (w - messageWidth) / 2, messageTop, messageWidth, (isWide ? 0.285 : 0.25) * h);
    message.style.fontSize = `${h * (isWide ? this.fontSizes.hor : this.fontSizes.vert)}px`;

    const buttonWidth = Math.trunc(isWide ? 0.28125 * w : (960 / 2200) * w);
    const buttonHeight = isWide ? 0.1825 * h : (400 / 2200) * h;
    const gap = (w - buttons.length * buttonWidth) / (buttons.length + 1);
    for (const [i, button] of buttons.entries()) {
      const left = isWide ? gap + i * (gap + buttonWidth) : (w - buttonWidth) / 2;
      const top = isWide ? 0.6 * h : (LAST_BUTTON - (buttons.length - 1 - i) * BUTTON_STEP) * h;
      place(button, left, top, buttonWidth, buttonHeight);
      button.style.fontSize = `${isWide ? 0.09125 * h : buttonHeight / 2}px`;
      button.style.lineHeight = `${(isWide ? 0.165 : 0.175) * h}px`;
    }
  }
}

function element(style: string): HTMLElement {
  const box = document.createElement('div');
  box.style.cssText = `position:absolute;${style}`;
  return box;
}
function picture(text: string): HTMLElement {
  const box = element('left:0;top:0;width:100%;height:100%');
  const image = svg(text);
  image.style.cssText = 'display:block;width:100%;height:100%';
  box.append(image);
  return box;
}
function place({ style }: HTMLElement, left: number, top: number, width: number, height: number): void {
  style.left = `${left}px`;
  style.top = `${top}px`;
  style.width = `${width}px`;
  style.height = `${height}px`;
}
