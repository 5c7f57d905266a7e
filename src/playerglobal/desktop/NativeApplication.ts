import { ArgumentError, ASError, as, define, int, of, settings, strict, toNumber, type uint } from '../../kernel/asc';
import { NativeWindow } from '../display/NativeWindow';
import { Event } from '../events/Event';
import { EventDispatcher } from '../events/EventDispatcher';
import type { EventListener } from '../events/IEventDispatcher';
import { KeyboardEvent, TimerEvent } from '../events/inputEvents';
import { addUnbacked } from '../native/utils/surface';
import { NativeMenu } from '../ui/nativeMenus';
import { Timer } from '../utils/Timer';
import { XML } from '../xml/XML';

const INVOKES = ['invoke', 'browserInvoke'];
/** Milliseconds after the last change of the network until the event is dispatched. */
const NETWORK_DELAY = 2000;
/** Milliseconds between checks whether an idle user has become active again. */
const IDLE_CHECK_INTERVAL = 500;
const ICON_SIZES = [16, 32, 48, 128];
/** The smallest `idleThreshold`, in seconds. */
const MIN_THRESHOLD = 5;
/** The largest `idleThreshold`, in seconds. */
const MAX_THRESHOLD = 86400;
const DESCRIPTOR = `<application xmlns="http://ns.adobe.com/air/application/33.0"><initialWindow>
<resizable>true</resizable><visible>true</visible><depthAndStencil>true</depthAndStencil></initialWindow></application>`;

/** The running application. There is only one instance. */
export class NativeApplication extends EventDispatcher {
  static readonly kInvalidParamError = 2004;
  static _instance: NativeApplication | null = null;
  static readonly supportsMenu = false;
  static readonly supportsDockIcon = false;
  static readonly supportsSystemTrayIcon = false;
  static readonly supportsDefaultApplication = false;
  static readonly supportsStartAtLogin = false;
  static get nativeApplication(): NativeApplication {
    NativeApplication._instance ??= new NativeApplication();
    return NativeApplication._instance;
  }

  /** All "invoke" and "browserInvoke" events so far. Listeners that are added later receive them, too. */
  readonly queuedEvents: Event[] = [];
  /** Running timers, each of which sends the events of `queuedEvents` to a new listener. */
  readonly timers = new Set<Timer>();
  networkChangeTimer: Timer | null = null;
  presenceChangeTimer: Timer | null = null;
  nPresenceIdleThreshold: int = 300;
  bPresenceUserIsIdle = false;
  inDispatchInvokeEvent = false;
  /** Seconds since the user's last input. */
  declare readonly timeSinceLastUserInput: int;
  declare readonly menu: NativeMenu | null;
  declare readonly activeWindow: NativeWindow | null;
  declare readonly performKeyEquivalent: (event: KeyboardEvent) => boolean;
  declare readonly _menuPerformKeyEquivalent: (menu: NativeMenu, event: KeyboardEvent) => boolean;
  declare readonly _activate: (window: NativeWindow | null) => void;
  constructor() {
    super();
    this.addEventListener(KeyboardEvent.KEY_DOWN, this._onKeyDownCapture, true, int.MIN_VALUE);
    this.addEventListener(KeyboardEvent.KEY_DOWN, this._onKeyDownBubble, false, int.MIN_VALUE);
  }

  get applicationID(): string {
    return settings.projectName;
  }
  /** Each read creates a new document. */
  get applicationDescriptor(): XML {
    return new XML(DESCRIPTOR);
  }
  get openedWindows(): NativeWindow[] {
    return [];
  }
  /** Seconds without input after which the user counts as idle. */
  get idleThreshold(): int {
    return this.nPresenceIdleThreshold;
  }
  /** Has no effect in a web view, because `_isRootPlayer` returns false there. */
  set idleThreshold(value: int) {
    const seconds = toNumber(value) | 0;
    if (!this._isRootPlayer()) return;
    if (seconds < MIN_THRESHOLD || seconds > MAX_THRESHOLD)
      ASError.throwError(ArgumentError, NativeApplication.kInvalidParamError);
    this.nPresenceIdleThreshold = seconds;
  }
  _isRootPlayer(): boolean {
    return false;
  }

  /** Activates the given window. Null: the last visible window in `openedWindows`. Does nothing in a web view. */
  activate(window: NativeWindow | null = null): void {
    const given = strict(window, NativeWindow);
    if (this._isRootPlayer()) this._activate(given ?? this.openedWindows.filter((w) => w.visible).pop() ?? null);
  }
  /** Stops the event if the key is the shortcut of a menu item. */
  _onKeyDownCapture(event: KeyboardEvent): void {
    if (event.isDefaultPrevented()) return;
    const menuOfWindow = NativeWindow.supportsMenu ? this.activeWindow?.menu : null;
    const menu = NativeApplication.supportsMenu ? this.menu : menuOfWindow;
    if (!menu || !this._menuPerformKeyEquivalent(menu, event)) return;
    event.preventDefault();
    event.stopPropagation();
  }
  _onKeyDownBubble(event: KeyboardEvent): void {
    if (!event.isDefaultPrevented()) this.performKeyEquivalent(event);
  }

  // methods that read the file types in the application's descriptor

  __fileTypeOf(extension: string): XML {
    const wanted = as(extension, String);
    const types = of(this.applicationDescriptor.fileTypes.fileType) as XML[];
    const found = types.find((type) => String(type.extension).toLowerCase() === wanted);
    return found ?? ASError.throwError(ArgumentError, NativeApplication.kInvalidParamError);
  }
  /** Throws for unknown file types, and for "air", which belongs to the installer. */
  verifyKnownExtension(extension: string): void {
    if (/^air$/i.test(extension)) ASError.throwError(ArgumentError, NativeApplication.kInvalidParamError);
    this.__fileTypeOf(extension);
  }
  getKnownExtensionName(extension: string): string {
    return String(this.__fileTypeOf(extension).name);
  }
  getKnownExtensionContentType(extension: string): string {
    return String(this.__fileTypeOf(extension).contentType);
  }
  getKnownExtensionIcons(extension: string): string[] {
    const { icon } = this.__fileTypeOf(extension);
    return ICON_SIZES.map((size) => String(icon[`image${size}x${size}`]));
  }

  override dispatchEvent(event: Event): boolean {
    const given = strict(event, Event)!;
    if (!this.inDispatchInvokeEvent && INVOKES.includes(given.type)) this.queuedEvents.push(given);
    return super.dispatchEvent(given);
  }
  override addEventListener(
    type: string,
    listener: EventListener,
    useCapture = false,
    priority: int = 0,
    useWeakReference = false,
  ): void {
    const name = as(type, String)!;
    if (INVOKES.includes(name)) this.__replay(name, listener, Boolean(useCapture));
    super.addEventListener(name, listener, useCapture, priority, useWeakReference);
    if (name === Event.USER_IDLE) this.__watchPresence();
  }
  override removeEventListener(type: string, listener: EventListener, useCapture = false): void {
    super.removeEventListener(type, listener, useCapture);
    if (type === Event.USER_IDLE) this.__watchPresence();
  }
  __replay(type: string, listener: EventListener, useCapture: boolean): void {
    const events = this.queuedEvents.slice();
    const timer = new Timer(0, 1);
    this.timers.add(timer);
    timer.addEventListener(TimerEvent.TIMER, () => {
      this.timers.delete(timer);
      const target = new EventDispatcher(this);
      target.addEventListener(type, listener, useCapture);
      for (const event of events) {
        this.inDispatchInvokeEvent = true;
        try {
          target.dispatchEvent(event);
        } finally {
          this.inDispatchInvokeEvent = false;
        }
      }
    });
    timer.start();
  }

  /** While `userIdle` has listeners, a timer checks whether the user is idle. This method starts or stops the timer. */
  __watchPresence(): void {
    if (!this.hasEventListener(Event.USER_IDLE)) {
      this.presenceChangeTimer?.stop();
      this.presenceChangeTimer = null;
    } else if (!this.presenceChangeTimer) {
      this.presenceChangeTimer = new Timer(1000 * this.idleThreshold);
      this.presenceChangeTimer.addEventListener(TimerEvent.TIMER, this.onCheckForPresenceChange);
      this.presenceChangeTimer.start();
    }
  }
  onCheckForPresenceChange(_event: Event): void {
    const left = this.idleThreshold - this.timeSinceLastUserInput;
    const wasIdle = this.bPresenceUserIsIdle;
    this.bPresenceUserIsIdle = left <= 0;
    if (wasIdle !== this.bPresenceUserIsIdle)
      this.dispatchEvent(new Event(wasIdle ? Event.USER_PRESENT : Event.USER_IDLE));
    if (this.presenceChangeTimer)
      this.presenceChangeTimer.delay = this.bPresenceUserIsIdle ? IDLE_CHECK_INTERVAL : 1000 * left;
  }
  /** Called for each change of the network. Several changes in a row dispatch a single event. */
  onNetworkChange(): void {
    if (this.networkChangeTimer) {
      this.networkChangeTimer.delay = NETWORK_DELAY;
      return;
    }
    this.networkChangeTimer = new Timer(NETWORK_DELAY, 1);
    this.networkChangeTimer.addEventListener(TimerEvent.TIMER, () => {
      this.networkChangeTimer = null;
      this.dispatchEvent(new Event(Event.NETWORK_CHANGE));
    });
    this.networkChangeTimer.start();
  }
  static {
    const extension = [(v: unknown) => as(v, String)];
    const event = (v: unknown) => strict(v, KeyboardEvent);
    const menu = (v: unknown) => strict(v, NativeMenu);
    const window = (v: unknown) => strict(v, NativeWindow);
    addUnbacked(NativeApplication.prototype, {
      fixed: {
        runtimeVersion: '1.0',
        runtimePatchLevel: 0 as uint,
        publisherID: '',
        menu: null,
        autoExit: false,
        icon: null,
        systemIdleMode: null,
        startAtLogin: false,
        executeInBackground: false,
        isCompiledAOT: false,
        activeWindow: null,
        timeSinceLastUserInput: 0,
      },
      idle: {
        exit: [int],
        copy: [[], false],
        cut: [[], false],
        paste: [[], false],
        clear: [[], false],
        selectAll: [[], false],
        getDefaultApplication: [extension, null],
        isSetAsDefaultApplication: [extension, false],
        setAsDefaultApplication: extension,
        removeAsDefaultApplication: extension,
        performKeyEquivalent: [[event], false],
        _menuPerformKeyEquivalent: [[menu, event], false],
        _activate: [window],
      },
    });
    define(this, 'flash.desktop::NativeApplication');
  }
}
