/*
 * Draws a settings panel over the stage as HTML elements: a handle with dots and a strip of toggle
 * buttons. Each button reads and writes its setting directly in the runtime, so the runtime holds
 * the true state and the button only mirrors it. While the strip is open, a timer refreshes the
 * buttons. A press changes the setting and then stores the states of the panel's buttons in a
 * shared object, from which the constructor restores those marked as kept at the next start.
 * Opening and closing share one animation method, whose timer blocks presses until the movement is
 * over.
 */
import { type int, logFailure, toNumber } from '../../../kernel/asc';
import { host } from '../../../kernel/host';
import { MagicDebug } from '../../debug/MagicDebug';
import { StageDisplayState } from '../../display/stageEnumerations';
import { SoundMixer } from '../../media/SoundMixer';
import { SharedObject } from '../../net/SharedObject';
import { current } from '../now';
import type { Panel } from '../stage/settings';
import { CornerOverlay, configure, createButton, createElement, isolateInput, onReleaseOutside } from './overlay';

/**
 * The casts widen the colours so that a configuration can give either CSS text or a number. Times
 * are in milliseconds.
 */
const DEFAULTS = {
  size: { panel: { width: 150, height: 150, corner: 5 }, icon: { width: 60, height: 60 } },
  margin: { panel: { x: 12, y: 12 } },
  color: {
    main: 'white' as string | number,
    icon: 0x595959 as string | number,
    buttonSelect: 0xe6e6e6 as string | number,
    shadowToggle: 'black' as string | number,
    shadowPanel: 'rgba(0,0,0,0.5)' as string | number,
  },
  time: { panelShow: 200, buttonsShow: 100, buttonsSelect: 100, updateInterval: 100 },
};
type Config = typeof DEFAULTS;
/**
 * A number is read as 0xRRGGBB and padded to six digits, because CSS reads shorter ones
 * differently: 0xff becomes "#0000ff", not "#ff".
 */
const cssColor = (color: string | number): string =>
  typeof color === 'number' ? `#${color.toString(16).padStart(6, '0')}` : color;

const DATA_NAME = 'asc.panel-data';
const LOUDSPEAKER = '<path d="M6 21h11l14-12v42L17 39H6z" fill="currentColor" stroke="none"/>';
/**
 * Repeats one corner in quarter turns about (30, 30), the centre of the 60 by 60 view box that
 * `update` puts around an icon.
 */
const corners = (path: string): string =>
  [0, 90, 180, 270].map((angle) => `<path d="${path}" transform="rotate(${angle} 30 30)"/>`).join('');
const wand = (fill: string): string => `<path d="M8 52 34 26M42 6l3 9 9 3-9 3-3 9-3-9-9-3 9-3z" fill="${fill}"/>`;

interface Setting {
  readonly label: string;
  /** True if the setting is restored at the next start. */
  readonly isKept?: boolean;
  readonly closesPanel?: boolean;
  /**
   * The state selects the icon. For "Mute", on means silent, so the first icon is the one with
   * sound waves.
   */
  readonly icons: readonly [off: string, on: string];
  /**
   * Must be cheap and free of side effects, because the open panel polls it.
   */
  isOn(): boolean;
  set(isOn: boolean): void;
}
const SETTINGS = new Map<string, Setting>([
  [
    'sound',
    {
      label: 'Mute',
      isKept: true,
      icons: [
        `${LOUDSPEAKER}<path d="M37 22q6 8 0 16M43 16q11 14 0 28M49 10q16 20 0 40"/>`,
        `${LOUDSPEAKER}<path d="M39 22l16 16M55 22 39 38"/>`,
      ],
      isOn: () => SoundMixer.__muted,
      set: (isOn) => SoundMixer.__setMute(isOn),
    },
  ],
  [
    'displayState',
    {
      label: 'Full screen',
      closesPanel: true,
      icons: [corners('M8 22V8h14'), corners('M8 22h14V8')],
      isOn: () => current.stage?.displayState === StageDisplayState.FULL_SCREEN,
      set(isOn) {
        // Without a stage the request is dropped, and `isOn` keeps returning false.
        if (current.stage) current.stage.displayState = isOn ? StageDisplayState.FULL_SCREEN : StageDisplayState.NORMAL;
      },
    },
  ],
  [
    'magicDebug',
    {
      label: 'Show what is cached',
      icons: [wand('none'), wand('currentColor')],
      isOn: () => MagicDebug.enabled,
      set(isOn) {
        MagicDebug.enabled = isOn;
      },
    },
  ],
]);

/** A button that switches a setting of the runtime and shows its current state. */
class ASCPanelButton {
  readonly body: HTMLButtonElement;
  /**
   * The state that the icon was last drawn for. Null differs from both states, so the first
   * `update` always draws.
   */
  private shown: boolean | null = null;
  constructor(
    readonly id: string,
    readonly setting: Setting,
    private readonly config: Config,
  ) {
    const { size, color, time } = config;
    this.body = createButton(
      {
        width: `${size.panel.width}px`,
        height: `${size.panel.height}px`,
        borderRadius: `${size.panel.corner}px`,
        color: cssColor(color.icon),
        cursor: 'pointer',
        transition: `background ${time.buttonsSelect}ms`,
      },
      { 'aria-label': setting.label },
    );
    const press = (isPressed: boolean) => () => {
      this.body.style.background = isPressed ? cssColor(color.buttonSelect) : 'none';
    };
    this.body.addEventListener('pointerdown', press(true));
    // A pointer can leave the button before it is released, or be cancelled by the browser. With
    // "pointerup" alone, the button could stay highlighted.
    for (const type of ['pointerup', 'pointercancel', 'pointerleave']) this.body.addEventListener(type, press(false));
    this.update();
  }
  getState(): int {
    return this.setting.isOn() ? 1 : 0;
  }
  /**
   * Odd numbers mean on and even ones off, so `click` can just add one: 0 becomes 1, which is on,
   * and 1 becomes 2, which is off. Afterwards the icon is drawn from what the setting reports, not
   * from the requested state, so a request without effect isn't shown as done.
   */
  setState(state: int): void {
    const isOn = state % 2 !== 0;
    if (isOn !== this.setting.isOn()) this.setting.set(isOn);
    this.update();
  }
  click(): void {
    this.setState(this.getState() + 1);
  }
  update(): void {
    const isOn = this.setting.isOn();
    // By default the open panel calls this ten times per second, so the SVG is rebuilt only after
    // a change.
    if (isOn === this.shown) return;
    this.shown = isOn;
    const { width, height } = this.config.size.icon;
    this.body.setAttribute('aria-pressed', String(isOn));
    this.body.innerHTML =
      `<svg viewBox="0 0 60 60" width="${width}" height="${height}" style="display:block;margin:auto" ` +
      `fill="none" stroke="currentColor" stroke-width="5">${this.setting.icons[isOn ? 1 : 0]}</svg>`;
  }
}

type PanelEvent = 'open' | 'close' | 'click';
interface PanelOptions {
  readonly align?: string;
  readonly buttons?: readonly unknown[];
  readonly zIndex?: number;
  readonly config?: unknown;
}

/** Three dots in a corner of the stage. A click on them opens a row of buttons for settings of the runtime. */
export class ASCPanel extends CornerOverlay implements Panel {
  static get instance(): ASCPanel | null {
    return current.stage?.__panel as ASCPanel | null;
  }
  readonly body: HTMLElement;
  private readonly config: Config;
  private readonly handle: HTMLButtonElement;
  private readonly strip: HTMLElement;
  private readonly buttons: readonly ASCPanelButton[];
  private readonly listeners: Readonly<Record<PanelEvent, (() => void)[]>> = { open: [], close: [], click: [] };
  private readonly storage = SharedObject.getLocal(DATA_NAME);
  /**
   * This is the data object of `storage` itself, so `flush` stores what `press` writes here. The
   * keys are button ids. An id that was never stored is undefined, which `getSavedState` turns
   * into 0.
   */
  private readonly saved = this.storage.data as Record<string, int | undefined>;
  private isOpen = false;
  /**
   * True while an animation runs. Presses on the buttons and releases outside the panel are
   * ignored meanwhile, but the handle still works and reverses the movement.
   */
  private isMoving = false;
  private moveTimer = 0;
  private updateTimer = 0;

  constructor({ align, buttons = [], zIndex = 64, config }: PanelOptions = {}) {
    super(align);
    this.config = configure(DEFAULTS, config);
    this.body = createElement('div', {
      position: 'absolute',
      left: '0',
      top: '0',
      width: '0',
      height: '0',
      zIndex: String(zIndex),
      transformOrigin: '0 0',
      userSelect: 'none',
    });
    this.handle = this.body.appendChild(createHandle(cssColor(this.config.color.shadowToggle)));
    this.strip = this.body.appendChild(this.createStrip());
    // The order of the ids is the order of the buttons. An id that is unknown or not offered here
    // is skipped without an error.
    this.buttons = buttons.flatMap((id) => {
      const setting = isOffered(id) && SETTINGS.get(id as string);
      return setting ? [new ASCPanelButton(id as string, setting, this.config)] : [];
    });
    for (const button of this.buttons) {
      this.strip.appendChild(button.body);
      button.body.addEventListener('click', () => this.press(button));
      // A saved 0, like a missing value, leaves the setting as the runtime has it: restoring can
      // turn a setting on, but not off.
      if (button.setting.isKept && this.getSavedState(button.id)) button.setState(1);
    }
    isolateInput(this.body);
    this.handle.addEventListener('click', () => {
      if (this.isOpen) this.close();
      else this.open();
      // Comes after "open" or "close", so listeners already see the new value of `showed`.
      this.dispatch('click');
    });
    onReleaseOutside(this.body, () => {
      if (this.isOpen && !this.isMoving) this.close();
    });
    this.place();
    // Applies the closed state at once. This has to follow the creation of the buttons, because
    // `show` also sets their opacity.
    this.show(false);
  }
  private createStrip(): HTMLElement {
    const { size, margin, color } = this.config;
    return createElement(
      'div',
      {
        position: 'absolute',
        left: `${margin.panel.x}px`,
        top: `${margin.panel.y}px`,
        display: 'flex',
        background: cssColor(color.main),
        borderRadius: `${size.panel.corner}px`,
        boxShadow: `0 0 40px ${cssColor(color.shadowPanel)}`,
      },
      { role: 'group' },
    );
  }

  get showed(): boolean {
    return this.isOpen;
  }
  on(name: PanelEvent, listener: () => void): void {
    this.listeners[name].push(listener);
  }
  private dispatch(name: PanelEvent): void {
    for (const listener of this.listeners[name]) listener();
  }

  protected override getUnmirrored(): readonly HTMLElement[] {
    return this.buttons.map(({ body }) => body);
  }
  protected override getReferenceLength(width: number, height: number): number {
    return Math.max(width, height);
  }

  /**
   * May be called while the panel is open: the timer is then replaced, not doubled, and "open" is
   * dispatched again. The buttons are updated immediately because they aren't refreshed while the
   * panel is closed.
   */
  open(isAnimated = true): void {
    this.isOpen = true;
    this.show(isAnimated);
    clearInterval(this.updateTimer);
    this.update();
    // A setting can change without a click here, for example when the user leaves full screen with
    // the Escape key.
    this.updateTimer = window.setInterval(() => this.update(), this.config.time.updateInterval);
    this.dispatch('open');
  }
  /**
   * Does nothing if the panel is closed, so "close" is never dispatched twice in a row.
   */
  close(isAnimated = true): void {
    if (!this.isOpen) return;
    this.isOpen = false;
    this.show(isAnimated);
    clearInterval(this.updateTimer);
    this.dispatch('close');
  }
  /**
   * Shows or hides the row of buttons, depending on `isOpen`. The strip behind the buttons opens before they appear,
   * and closes after they have disappeared.
   */
  private show(isAnimated: boolean): void {
    const { isOpen, strip } = this;
    const { size, time } = this.config;
    // The duration of the first step, which is also the delay of the second. With the defaults,
    // opening grows the strip for 200 ms, then fades the buttons in for 100 ms. Closing fades them
    // out for 100 ms, then shrinks the strip for 200 ms. Both take 300 ms, the time after which
    // `isMoving` ends.
    const first = isOpen ? time.panelShow : time.buttonsShow;
    const change = (element: HTMLElement, property: string, duration: number, delay: number): void => {
      element.style.transition = isAnimated ? `${property} ${duration}ms ${delay}ms` : 'none';
    };
    change(strip, 'all', time.panelShow, isOpen ? 0 : first);
    strip.style.width = isOpen ? `${size.panel.width * this.buttons.length}px` : '0';
    strip.style.height = isOpen ? `${size.panel.height}px` : '0';
    // With opacity 0 alone, the invisible buttons would still take clicks meant for the handle.
    // The strip's transition covers all properties, so when closing with animation it stays
    // visible until it has shrunk.
    strip.style.visibility = isOpen ? 'visible' : 'hidden';
    for (const { body } of this.buttons) {
      change(body, 'opacity', time.buttonsShow, isOpen ? first : 0);
      body.style.opacity = isOpen ? '1' : '0';
    }
    this.handle.setAttribute('aria-expanded', String(isOpen));
    // If the direction changes midway, the timer of the earlier movement would otherwise end
    // `isMoving` too early.
    clearTimeout(this.moveTimer);
    this.isMoving = isAnimated;
    if (isAnimated)
      this.moveTimer = window.setTimeout(() => {
        this.isMoving = false;
      }, time.panelShow + time.buttonsShow);
  }
  private update(): void {
    for (const button of this.buttons) button.update();
  }

  private press(button: ASCPanelButton): void {
    if (!this.isOpen || this.isMoving) return;
    button.click();
    if (button.setting.closesPanel) this.close(false);
    // Settings without `isKept` are stored as well, but the constructor doesn't restore them.
    for (const other of this.buttons) this.saved[other.id] = other.getState();
    try {
      this.storage.flush();
    } catch (e) {
      // If storing fails, the setting stays changed for this session.
      logFailure(e);
    }
  }
  getSavedState(id: string): int {
    return toNumber(this.saved[id] ?? 0);
  }
}

/**
 * Returns true if the panel can show the button with this id. Phones and apps have no button for full screen, because
 * they always fill the screen.
 */
const isOffered = (id: unknown): boolean =>
  id !== 'displayState' || (!host.mobile && !Reflect.has(globalThis, 'cordova') && Boolean(document.fullscreenEnabled));

/** Creates the button with the three dots that opens the panel. Its clickable area is larger than the dots. */
function createHandle(shadow: string): HTMLButtonElement {
  const handle = createButton(
    { position: 'absolute', left: '0', top: '0', width: '90px', height: '144px', cursor: 'pointer' },
    { 'aria-label': 'Settings' },
  );
  // Each dot is 14 pixels high and the next begins 20 pixels lower, which leaves gaps of 6 pixels.
  for (const top of [36, 56, 76])
    handle.appendChild(
      createElement('span', {
        position: 'absolute',
        left: '40px',
        top: `${top}px`,
        width: '14px',
        height: '14px',
        borderRadius: '50%',
        background: 'white',
        boxShadow: `0 0 4px ${shadow}`,
      }),
    );
  return handle;
}
