// Helpers for overlays, which are HTML elements above the stage.
import { Capabilities } from '../../system/Capabilities';

/** Overlays are laid out for a stage of this width, in pixels, and then scaled to the actual size. */
const LAYOUT_WIDTH = 1920;

type Settings = { readonly [key: string]: string | number | Settings };
/** Returns a copy of `defaults` in which the values of `given` replace those with the same key. */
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
/** Creates a button without the browser's default style. */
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
/** Keeps input on this element from reaching the stage. Pressing it doesn't move the keyboard focus. */
export function isolateInput(element: HTMLElement): void {
  for (const type of INPUT) element.addEventListener(type, (event) => event.stopPropagation());
  for (const type of ['mousedown', 'contextmenu']) element.addEventListener(type, (event) => event.preventDefault());
}

/**
 * Calls the listener when the mouse or a finger is released outside the element, or a context menu is requested there.
 * Returns a function that removes the listener.
 */
export function onReleaseOutside(element: HTMLElement, listener: () => void): () => void {
  const listen = (event: Event): void => {
    // releasing the right button must not close the menu that its press has opened
    const isOtherButton = event.type === 'mouseup' && (event as MouseEvent).button !== 0;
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

/** An overlay in the upper left corner of the stage or, mirrored, in the upper right one. */
export abstract class CornerOverlay {
  abstract readonly body: HTMLElement;
  private viewport = [0, 0, 0, 0];
  constructor(private side = 'left') {}
  /** Returns the elements that must not be mirrored, such as text. */
  protected abstract getUnmirrored(): readonly HTMLElement[];
  /** Returns the length of the stage, in CSS pixels, to which the size of the overlay is proportional. */
  protected abstract getReferenceLength(width: number, height: number): number;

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
    const scale = this.getReferenceLength(width, height) / LAYOUT_WIDTH;
    this.body.style.transform = `translate(${isRight ? x + width : x}px, ${y}px) scale(${isRight ? -scale : scale}, ${scale})`;
    for (const { style } of this.getUnmirrored()) style.transform = isRight ? 'scaleX(-1)' : '';
  }
}
