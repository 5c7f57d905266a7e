// What the page elements over the stage have in common.
import { Capabilities } from '../../system/Capabilities';

/** The width, in the overlays' own pixels, of the stage that they are laid out for. */
const LAYOUT_WIDTH = 1920;

type Settings = { readonly [key: string]: string | number | Settings };
/** The defaults, with what is given for the same keys. */
export function configure<T extends Settings>(defaults: T, given: unknown): T {
  const values = (given ?? {}) as Partial<Record<string, unknown>>;
  const pairs = Object.entries(defaults).map(([key, value]) => {
    const other = values[key];
    return [key, typeof value === 'object' ? configure(value, other) : (other ?? value)];
  });
  return Object.fromEntries(pairs) as T;
}

export function createElement<K extends keyof HTMLElementTagNameMap>(
  tag: K,
  style: Partial<CSSStyleDeclaration>,
  attributes: Readonly<Record<string, string>> = {},
): HTMLElementTagNameMap[K] {
  const element = document.createElement(tag);
  Object.assign(element.style, style);
  for (const [name, value] of Object.entries(attributes)) element.setAttribute(name, value);
  return element;
}
/** A button without the page's looks. A click on it comes from the mouse, a finger, a key or a screen reader. */
export const createButton = (style: Partial<CSSStyleDeclaration>, attributes: Readonly<Record<string, string>>) =>
  createElement(
    'button',
    {
      border: 'none',
      background: 'none',
      padding: '0',
      font: 'inherit',
      color: 'inherit',
      textAlign: 'left',
      ...style,
    },
    { type: 'button', ...attributes },
  );

const INPUT = [
  'touchstart',
  'touchmove',
  'touchend',
  'touchcancel',
  'mousedown',
  'mousemove',
  'mouseup',
  'contextmenu',
  'keydown',
  'keyup',
];
/** What happens on this element never reaches the stage. A press there leaves the keys with who has them. */
export function keepInput(element: HTMLElement): void {
  for (const type of INPUT) element.addEventListener(type, (event) => event.stopPropagation());
  for (const type of ['mousedown', 'contextmenu']) element.addEventListener(type, (event) => event.preventDefault());
}

/** Calls when the mouse or a finger is lifted outside the element, or asks for another menu there, until the answer is called. */
export function onReleaseOutside(element: HTMLElement, listener: () => void): () => void {
  const listen = (event: Event): void => {
    const isOtherButton = event.type === 'mouseup' && (event as MouseEvent).button !== 0; // the one that opened a menu
    if (!isOtherButton && !element.contains(event.target as Node)) listener();
  };
  const types = ['mouseup', 'touchend', 'touchcancel', 'contextmenu'];
  for (const type of types) document.addEventListener(type, listen, true);
  return () => {
    for (const type of types) document.removeEventListener(type, listen, true);
  };
}

export const pixelRatio = (): number => {
  const ratio = Capabilities.__getPixelAspectRatio();
  return ratio > 0 ? ratio : 1;
};

/** Stands in the upper left corner of the stage, or mirrored in the right one. */
export abstract class CornerOverlay {
  abstract readonly body: HTMLElement;
  private viewport = [0, 0, 0, 0];
  constructor(private side = 'left') {}
  /** What reads from the left in both corners. */
  protected abstract getUpright(): readonly HTMLElement[];
  /** The side of the stage, in pixels of the page, that its size follows. */
  protected abstract getExtent(width: number, height: number): number;

  get align(): string {
    return this.side === 'right' ? 'right' : 'left';
  }
  set align(value: string) {
    this.side = value;
    this.place();
  }
  get visible(): boolean {
    return this.body.style.display !== 'none';
  }
  set visible(value: boolean) {
    this.body.style.display = value ? '' : 'none';
  }
  setViewport(...viewport: [x: number, y: number, width: number, height: number]): void {
    this.viewport = viewport.map(Math.trunc);
    this.place();
  }
  protected place(): void {
    const [x, y, width, height] = this.viewport as [number, number, number, number];
    const isRight = this.align === 'right';
    const scale = this.getExtent(width, height) / LAYOUT_WIDTH;
    this.body.style.transform = `translate(${isRight ? x + width : x}px, ${y}px) scale(${isRight ? -scale : scale}, ${scale})`;
    for (const { style } of this.getUpright()) style.transform = isRight ? 'scaleX(-1)' : '';
  }
}
