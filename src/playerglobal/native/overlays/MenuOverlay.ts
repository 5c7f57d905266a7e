/*
 * Shows a list of items as a menu above the stage, reusing one element for successive openings.
 * `open` fills that element with rows, attaches it to a parent and starts a timer that keeps it in
 * place while the parent's size or the resolution changes. What has to be undone later is
 * collected in the function `end`, which doubles as the sign that the menu is open. `close` runs
 * it, whether an item was chosen, Escape was pressed or the pointer was released elsewhere.
 */
import { host } from '../../../kernel/host';
import { createButton, createElement, isolateInput, onReleaseOutside, pixelRatio } from './overlay';

export interface MenuItem {
  /** The text of the item. Anything after a tab is shown as a hint on the right. */
  readonly caption: string | null;
  readonly enabled: boolean;
  readonly visible: boolean;
  readonly separatorBefore: boolean;
  /**
   * Runs after the menu has closed. An enabled item without it just closes the menu.
   */
  click?(): void;
}
/** Minimum distance to the edges of the parent, in device pixels. */
const MARGIN = 12;
const GREY = '#a1a192';
const HIGHLIGHT = '#ebebeb';
/**
 * Milliseconds between two checks of the parent's size while the menu is open.
 */
const CHECK_INTERVAL = 100;

/**
 * A context menu above the stage. Its lengths are in device pixels, so that zooming the page doesn't change its size.
 */
export class MenuOverlay {
  private readonly menu = createElement(
    'div',
    {
      position: 'absolute',
      zIndex: '128',
      left: '0',
      top: '0',
      transformOrigin: '0 0',
      minWidth: '250px',
      padding: '4px 0',
      background: 'white',
      border: '1px solid #c8c8c8',
      boxShadow: '2px 2px 6px rgba(0,0,0,0.3)',
      cursor: 'default',
      userSelect: 'none',
      whiteSpace: 'nowrap',
      font: `9pt ${host.font || 'Arial'}`,
    },
    { role: 'menu' },
  );
  /**
   * The requested position, kept as it was before clamping, so that the menu can return to it when
   * the parent grows again.
   */
  private place: readonly [x: number, y: number] = [0, 0];
  /**
   * The resolution and parent size of the last placement. An empty string matches no such key and
   * so forces a new one.
   */
  private placedFor = '';
  private end: (() => void) | null = null;
  constructor() {
    isolateInput(this.menu);
    this.menu.addEventListener('keydown', (event) => this.onKey(event));
  }
  get opened(): boolean {
    return this.end !== null;
  }
  /** Opens the menu at (x, y), in device pixels, but never beyond the edges of its parent. */
  open(parent: HTMLElement | null, items: readonly MenuItem[] | null, x: number, y: number): void {
    // Ends the timer and listeners of an earlier opening, which would otherwise keep running. It
    // comes before the check for items, so an empty list also closes an open menu.
    this.close();
    if (!parent || !items?.length) return;
    this.menu.textContent = '';
    this.menu.append(...items.flatMap((item) => this.createRow(item)));
    parent.appendChild(this.menu);
    this.place = [Math.trunc(x), Math.trunc(y)];
    this.placedFor = '';
    // The menu must already be attached and filled here, because its measured size decides where
    // it fits.
    this.update(parent);
    const check = setInterval(() => this.update(parent), CHECK_INTERVAL);
    const stopListening = onReleaseOutside(this.menu, () => this.close());
    // Read before the first item takes the focus, so that closing can give the focus back.
    const { activeElement } = document;
    this.end = () => {
      clearInterval(check);
      stopListening();
      if (activeElement instanceof HTMLElement) activeElement.focus({ preventScroll: true });
    };
    this.buttons()[0]?.focus({ preventScroll: true });
  }
  close(): void {
    // `end` is cleared before it runs, so `opened` is already false then and a second call does
    // nothing.
    const { end } = this;
    this.end = null;
    this.menu.remove();
    end?.();
  }

  private createRow(item: MenuItem): HTMLElement[] {
    const { caption, enabled, visible, separatorBefore } = item;
    // "Build\tB" gives the text "Build" and the hint "B". With more than one tab, the parts
    // between the first and the last aren't shown.
    const texts = (caption ?? '').split('\t');
    const row = createButton(
      {
        display: 'flex',
        width: '100%',
        justifyContent: 'space-between',
        padding: '4px 24px',
        outline: 'none',
        color: enabled ? 'black' : GREY,
        visibility: visible ? 'visible' : 'hidden',
      },
      { role: 'menuitem', 'aria-disabled': String(!enabled), tabindex: '-1' },
    );
    row.append(texts[0]!);
    if (texts.length > 1) {
      const hint = createElement('span', { marginLeft: '26px', color: GREY });
      hint.append(texts[texts.length - 1]!);
      row.append(hint);
    }
    // Other rows get no listeners, so clicking them neither highlights them nor closes the menu. A
    // hidden row still takes up its height.
    if (enabled && visible) {
      row.addEventListener('pointerenter', () => row.focus({ preventScroll: true }));
      row.addEventListener('pointerleave', () => row.blur());
      row.addEventListener('focus', () => highlight(row, true));
      row.addEventListener('blur', () => highlight(row, false));
      row.addEventListener('click', () => {
        // Closing first restores the old focus and lets the handler open a menu again without
        // having it closed afterwards.
        this.close();
        item.click?.();
      });
    }
    const line = () => createElement('hr', { margin: '4px 0', border: 'none', borderTop: '1px solid #dcdcdc' });
    return separatorBefore ? [line(), row] : [row];
  }
  private buttons(): HTMLElement[] {
    return Array.from(this.menu.querySelectorAll<HTMLElement>('[aria-disabled=false]')).filter(
      ({ style }) => style.visibility !== 'hidden',
    );
  }
  private onKey(event: KeyboardEvent): void {
    // Undefined for keys other than these two arrows. Enter needs no code, because the browser
    // turns it into a click on the focused button.
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
    if (event.key === 'Escape') this.close();
    if (!step) return;
    event.preventDefault();
    const buttons = this.buttons();
    const at = buttons.indexOf(document.activeElement as HTMLElement);
    // Adding the length keeps the index from being negative: with three buttons, up from 0 gives
    // (0 - 1 + 3) % 3 = 2, and down from 2 gives 0. Without buttons the index is NaN and nothing
    // is focused.
    buttons[(at + step + buttons.length) % buttons.length]?.focus({ preventScroll: true });
  }
  /** Repositions the menu if the size or resolution of the parent has changed. */
  private update(parent: HTMLElement): void {
    const ratio = pixelRatio();
    const { clientWidth, clientHeight } = parent;
    const key = `${ratio} ${clientWidth} ${clientHeight}`;
    if (key === this.placedFor) return;
    this.placedFor = key;
    const [x, y] = this.place;
    // The menu is scaled by 1 / ratio, so its unscaled width counts as device pixels. With ratio
    // 2, a parent 800 CSS pixels wide and a menu of 300, the limit is 1600 - 300 - 12 = 1288; x =
    // 1500 becomes 1288, or 644 CSS pixels.
    const left = Math.min(Math.max(x, 0), clientWidth * ratio - this.menu.offsetWidth - MARGIN);
    const top = Math.min(Math.max(y, 0), clientHeight * ratio - this.menu.offsetHeight - MARGIN);
    this.menu.style.transform = `translate(${left / ratio}px, ${top / ratio}px) scale(${1 / ratio})`;
  }
}
function highlight(row: HTMLElement, isOn: boolean): void {
  row.style.background = isOn ? HIGHLIGHT : 'none';
  const hint = row.querySelector('span');
  if (hint) hint.style.color = isOn ? 'inherit' : GREY;
}
