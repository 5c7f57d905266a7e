/*
 * Implements the checks, ownership and stacking of windows on top of primitives that the platform
 * supplies under names such as `_bounds` or `_orderToFront`. A public member typically goes
 * through `__open`, which refuses closed windows, and then uses its primitive. The constructor
 * links a window to its owner; from then on, listeners for close and display state events carry
 * changes down the tree, while `bRequestedVisibility` holds each window's own wish. Stacking
 * methods compute the wanted order first and then move windows one by one inside `__reorder`. The
 * static block at the end installs accessors and registers the primitives.
 */
import { ArgumentError, ASError, as, define, strict, toNumber, trace } from '../../kernel/asc';
import { IllegalOperationError } from '../errors/errors';
import type { NativeWindowDisplayStateEvent } from '../events/applicationEvents';
import { Event } from '../events/Event';
import { EventDispatcher } from '../events/EventDispatcher';
import { Point } from '../geom/Point';
import { Rectangle } from '../geom/Rectangle';
import { addUnbacked } from '../native/utils/surface';
import { NativeMenu } from '../ui/nativeMenus';
import { type Vector$any, vectorOf } from '../vec/Vector';
import type { Stage } from './Stage';
import { StageDisplayState } from './stageEnumerations';
import {
  arrange,
  findCommonOwner,
  findWindowWithLowestZ,
  getOwnedWindowsInFrontToBackZOrder,
  getSubtreeInFrontToBackZOrder,
  ownersOf,
} from './windowOrder';
import {
  NativeWindowDisplayState,
  NativeWindowInitOptions,
  NativeWindowResize,
  NativeWindowSystemChrome,
  NativeWindowType,
} from './windowTypes';

const { MINIMIZED } = NativeWindowDisplayState;
const DISPLAY_STATE_CHANGE = 'displayStateChange';
const SIDES = ['x', 'y', 'width', 'height'] as const;
/** Read-only properties. Each returns the platform's value, which has the same name with an underscore in front. */
const READERS = [
  'displayState',
  'systemChrome',
  'transparent',
  'type',
  'minimizable',
  'maximizable',
  'resizable',
  'active',
  'renderMode',
] as const;
/** The names of the properties that the platform has to implement. */
const PROPERTIES = [
  'closed',
  'stage',
  'alwaysInFront',
  '_minimized',
  '_visible',
  '_owner',
  '_ownedWindows',
  '_menu',
  '_title',
  '_bounds',
  '_minSize',
  '_maxSize',
  ...[...READERS, ...SIDES].map((name) => `_${name}`),
];
/** The names of the methods that the platform has to implement. */
const OPERATIONS = [
  '_init',
  '_minimize',
  '_maximize',
  '_restore',
  '_activate',
  'close',
  '_startMove',
  '_startResize',
  '_orderToFront',
  '_orderToBack',
  '_orderInFrontOf',
  '_orderInBackOf',
  '_listDisplayedWindowsInFrontToBackZOrder',
  'globalToScreen',
  'notifyUser',
] as const;
type Windows = Vector$any<NativeWindow | null>;

const requireNumbers = (values: readonly number[]): void => {
  if (values.some(Number.isNaN)) ASError.throwError(ArgumentError, 2004);
};
const requireSize = (value: Point): Point => {
  const size = strict(value, Point) ?? ASError.throwError(ArgumentError, 2007, 'size');
  requireNumbers([size.x, size.y]);
  return size;
};
const refuse = (message: string, chrome = ''): never => {
  throw new ASError(`Illegal window settings.  ${message}${chrome && ` when systemChrome is set to "${chrome}".`}`);
};

/** The types of the members that the platform has to implement. */
interface Host
  extends Readonly<Record<Exclude<(typeof OPERATIONS)[number], `_list${string}`>, (...values: unknown[]) => unknown>> {
  readonly closed: boolean;
  readonly stage: Stage | null;
  alwaysInFront: boolean;
  readonly _minimized: boolean;
  _visible: boolean;
  _owner: NativeWindow | null | undefined;
  readonly _ownedWindows: Windows;
  _menu: NativeMenu | null;
  _title: string | null;
  _bounds: Rectangle;
  _minSize: Point;
  _maxSize: Point;
  _listDisplayedWindowsInFrontToBackZOrder(): NativeWindow[];
}
export interface NativeWindow extends Host {}
/**
 * A window of the operating system. A window can own others, which stay in front of it and are hidden, shown and closed
 * with it. Web views don't support windows, so the constructor throws an error.
 */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the interface declares members of the prototype
export class NativeWindow extends EventDispatcher {
  static _supportsMenu = false;
  static _supportsNotifyUser = false;
  static _systemMinSize: Point | null = null;
  /** True while this class reorders windows: calls of `_ensureZOrder` are then ignored. */
  static _skipEnsureZOrder = false;
  declare static readonly _supportsTransparency: boolean;
  declare static readonly _isRootPlayer: () => boolean;
  declare static readonly _checkSupported: () => boolean;
  declare static readonly _checkAccess: () => void;
  declare static readonly _restoreIsAsync: () => boolean;
  static get isSupported(): boolean {
    return NativeWindow._checkSupported();
  }
  static get supportsMenu(): boolean {
    return NativeWindow.__readIfRoot(() => NativeWindow._supportsMenu) ?? false;
  }
  static get supportsNotification(): boolean {
    return NativeWindow.__readIfRoot(() => NativeWindow._supportsNotifyUser) ?? false;
  }
  static get supportsTransparency(): boolean {
    return NativeWindow.__readIfRoot(() => NativeWindow._supportsTransparency) ?? false;
  }
  static get systemMinSize(): Point | null {
    return NativeWindow.__readIfRoot(() => NativeWindow._systemMinSize?.clone()) ?? null;
  }
  /**
   * Runs `read` only after the access check. Outside the root player that check is skipped and the
   * result is null, which the getters turn into their defaults.
   */
  static __readIfRoot<T>(read: () => T): T | null {
    if (!NativeWindow._isRootPlayer()) return null;
    NativeWindow._checkAccess();
    return read();
  }

  /**
   * `declare` keeps these from becoming fields: own properties would hide the accessors that the
   * static block puts on the prototype.
   */
  declare readonly displayState: string;
  declare readonly systemChrome: string;
  declare readonly transparent: boolean;
  declare readonly type: string;
  declare readonly minimizable: boolean;
  declare readonly maximizable: boolean;
  declare readonly resizable: boolean;
  declare readonly active: boolean;
  declare readonly renderMode: string;
  declare x: number;
  declare y: number;
  declare width: number;
  declare height: number;
  /**
   * True if the application wants the window to be visible. It is only shown while all of its owners are shown, too.
   */
  bRequestedVisibility = false;

  constructor(initOptions: NativeWindowInitOptions) {
    super();
    const options =
      strict(initOptions, NativeWindowInitOptions) ?? ASError.throwError(ArgumentError, 2007, 'initOptions');
    const { transparent, type, systemChrome, owner } = options;
    const { NONE } = NativeWindowSystemChrome;
    if (transparent && systemChrome !== NONE) refuse('Transparent windows are only supported', NONE);
    if (type === NativeWindowType.LIGHTWEIGHT && systemChrome !== NONE)
      refuse('Lightweight windows are only supported', NONE);
    if (owner?.closed) refuse('Owner windows cannot be closed.');
    // The checks above come before `_init`, so refused options never reach the platform. The owner
    // is linked after it, because `_owner` and `alwaysInFront` are the platform's properties.
    this._init(options, false);
    if (!owner) return;
    this.alwaysInFront = owner.alwaysInFront;
    this._owner = owner;
    owner.addOwnedWindow(this);
  }
  /** Returns this window, or throws if it is closed. */
  get __open(): this {
    return this.closed ? ASError.throwError(IllegalOperationError, 3200) : this;
  }
  __leaveFullScreen(): void {
    const { stage } = this;
    if (stage && stage.displayState !== StageDisplayState.NORMAL) stage.displayState = StageDisplayState.NORMAL;
  }

  get title(): string | null {
    return this.__open._title;
  }
  set title(value: string | null) {
    this.__open._title = as(value, String);
  }
  get owner(): NativeWindow | null | undefined {
    return this._owner;
  }
  set menu(value: NativeMenu | null) {
    const menu = strict(value, NativeMenu);
    const { STANDARD } = NativeWindowSystemChrome;
    if (this.systemChrome !== STANDARD) refuse('Window menus are only supported', STANDARD);
    this._menu = menu;
  }

  // moving and resizing the window

  get bounds(): Rectangle {
    return this.__open._bounds;
  }
  set bounds(value: Rectangle) {
    const bounds = strict(value, Rectangle) ?? ASError.throwError(ArgumentError, 2007, 'rect');
    requireNumbers(SIDES.map((side) => bounds[side]));
    // The value has been checked by now, so NaN gives 2004 even on a closed window, which throws
    // 3200 only here.
    const isRestoring = this.__open.__prepareResize(bounds);
    if (!isRestoring || !NativeWindow._restoreIsAsync()) {
      if (isRestoring) this.restore();
      this._bounds = bounds;
      return;
    }
    // Where restoring is asynchronous, the bounds are stored only once the state has changed. The
    // listener is added before `restore()` so that it can't miss the event, and removes itself so
    // that later changes don't bring these bounds back.
    const store = (): void => {
      this.removeEventListener(DISPLAY_STATE_CHANGE, store);
      this._bounds = bounds;
    };
    this.addEventListener(DISPLAY_STATE_CHANGE, store);
    this.restore();
  }
  /**
   * Must be called before the size is changed. Returns true if the window is minimised, so that the caller must restore
   * it first. Otherwise, ends full-screen mode.
   */
  __prepareResize({ width, height }: { width: number; height: number }): boolean {
    // A width or height of 0 leaves a minimised window minimised. With current bounds of 100 by
    // 80, setting the width to 0 gives false, while setting it to 50 gives true.
    const isRestoring = this.displayState === MINIMIZED && width !== 0 && height !== 0;
    if (!isRestoring) this.__leaveFullScreen();
    return isRestoring;
  }
  __setSide(side: (typeof SIDES)[number], value: number): void {
    requireNumbers([value]);
    const { width, height } = this.bounds;
    // The new side replaces the current one, as in `{ width: 0, height: 80 }`. For `x` and `y` the
    // size stays as it is, so moving a minimised window of nonzero size restores it.
    if (this.__prepareResize({ width, height, [side]: value })) this.restore();
    Reflect.set(this, `_${side}`, value);
  }
  get minSize(): Point {
    return this.__open._minSize;
  }
  set minSize(value: Point) {
    const size = requireSize(value);
    this.__open._minSize = size;
  }
  get maxSize(): Point {
    return this.__open._maxSize;
  }
  set maxSize(value: Point) {
    const size = requireSize(value);
    this.__open._maxSize = size;
    // Works on a copy, so that the window changes only through the setter, which also restores it
    // or ends full-screen mode. For 100 by 80 and a maximum of 60 by 300, the result is 60 by 80.
    const bounds = this.bounds.clone();
    if (size.x >= bounds.width && size.y >= bounds.height) return;
    bounds.width = Math.min(bounds.width, size.x);
    bounds.height = Math.min(bounds.height, size.y);
    this.bounds = bounds;
  }
  startMove(): unknown {
    return this.__open._startMove();
  }
  startResize(edge: string = NativeWindowResize.BOTTOM_RIGHT): unknown {
    return this.__open._startResize(as(edge, String));
  }

  // showing, hiding and minimising the window

  get _isDisplayed(): boolean {
    return !this.closed && this._visible && !this._minimized;
  }
  get _ownerChainIsDisplayed(): boolean {
    // `ownersOf` starts with the window itself, hence `slice(1)`. Without owners the list is empty
    // and `every` returns true.
    return [...ownersOf(this)].slice(1).every((owner) => owner._isDisplayed);
  }
  minimize(): void {
    this.__open.__leaveFullScreen();
    NativeWindow.__reorder(() => this._minimize());
  }
  maximize(): void {
    if (!this.__open._ownerChainIsDisplayed) return;
    this.__leaveFullScreen();
    this._maximize();
  }
  restore(): void {
    if (!this.__open._ownerChainIsDisplayed) return;
    this.__leaveFullScreen();
    this._restore();
  }
  activate(): void {
    if (!this.__open._ownerChainIsDisplayed) return;
    this._activate();
    // The first activation counts as a request for visibility, like `visible = true`, and shows
    // the owned windows that have asked for it. Later ones skip this.
    if (this.bRequestedVisibility) return;
    this.bRequestedVisibility = true;
    this.__showOwned(true);
  }
  get visible(): boolean {
    return this.__open.bRequestedVisibility;
  }
  set visible(value: boolean) {
    const isWanted = Boolean(value);
    // The wish is kept even if the owner isn't displayed. `visible` then returns true and
    // `actualVisibility()` false until the owner is shown and passes the change on.
    this.__open.bRequestedVisibility = isWanted;
    if (isWanted === this._visible) return;
    this._showHide(isWanted && (this._owner?._isDisplayed ?? true));
  }
  actualVisibility(): boolean {
    return this.__open._visible;
  }
  _showHide(isShown: boolean): void {
    const { _owner: owner } = this;
    // `isShown` is what the owner permits, `bRequestedVisibility` what the window wants; both are
    // needed. If nothing changes, the recursion through `__showOwned` ends here.
    const isVisible = this.bRequestedVisibility && isShown;
    if (isVisible === this._visible) return;
    // Chosen before this window becomes visible: the first of the owner's windows from the front,
    // or the owner itself if that list is empty. This window then goes in front of it.
    const behind = isVisible && owner ? (getOwnedWindowsInFrontToBackZOrder(owner)[0] ?? owner) : owner;
    this._visible = isVisible;
    if (isVisible && owner) this._orderInFrontOf(behind);
    this.__showOwned(isVisible);
  }
  __showOwned(isShown: boolean): void {
    // Minimised windows are left out; `displayStateChangeForOwnedWindow` hides them if they are
    // restored while the owner isn't displayed.
    for (const owned of this.listOwnedWindows()) if (owned?.displayState !== MINIMIZED) owned?._showHide(isShown);
  }

  // the windows that this window owns

  listOwnedWindows(): Windows {
    // A fixed copy. Closing an owned window takes it out of `_ownedWindows`, so a loop over the
    // original would skip the next one: with b and c, removing b moves c to the index just
    // visited.
    return listOf(this._ownedWindows, true);
  }
  listOwnedWindowsOnScreen(): Vector$any<NativeWindow> {
    return listOf([...this._ownedWindows].filter((owned) => owned?._isDisplayed)) as Vector$any<NativeWindow>;
  }
  addOwnedWindow(window: NativeWindow): void {
    const owned = strict(window, NativeWindow)!;
    // The owner listens only while it owns windows: the first one adds both listeners, and
    // `removeOwnedWindow` takes them away with the last.
    if (!this._ownedWindows.length) {
      this.addEventListener(Event.CLOSE, this.closedOwnerWindow);
      this.addEventListener(DISPLAY_STATE_CHANGE, this.displayStateChangeForOwnerWindow);
    }
    owned.addEventListener(Event.CLOSE, () => this.removeOwnedWindow(owned));
    owned.addEventListener(DISPLAY_STATE_CHANGE, owned.displayStateChangeForOwnedWindow);
    this._ownedWindows.push(owned);
  }
  removeOwnedWindow(window: NativeWindow): void {
    const owned = strict(window, NativeWindow)!;
    const at = this._ownedWindows.indexOf(owned);
    // An unknown window has index -1, with which `splice` would remove the last entry.
    if (at >= 0) this._ownedWindows.splice(at, 1);
    owned.removeEventListener(DISPLAY_STATE_CHANGE, owned.displayStateChangeForOwnedWindow);
    if (this._ownedWindows.length) return;
    this.removeEventListener(Event.CLOSE, this.closedOwnerWindow);
    this.removeEventListener(DISPLAY_STATE_CHANGE, this.displayStateChangeForOwnerWindow);
  }
  closedOwnerWindow(_event: Event): void {
    // Closing spreads down the tree, since an owned window that has windows of its own runs the
    // same handler on its close event: a closes b, b closes d.
    for (const owned of this.listOwnedWindows()) owned?.close();
  }
  displayStateChangeForOwnedWindow(event: InstanceType<typeof NativeWindowDisplayStateEvent>): void {
    const { _owner: owner } = this;
    if (event.beforeDisplayState !== MINIMIZED || !owner || owner.closed) return;
    if (!owner._isDisplayed) this._showHide(false);
  }
  displayStateChangeForOwnerWindow(event: InstanceType<typeof NativeWindowDisplayStateEvent>): void {
    const { _owner: owner } = this;
    const isFree = !owner || owner.closed || owner._isDisplayed;
    if (event.beforeDisplayState === MINIMIZED && isFree)
      for (const owned of this.listOwnedWindows()) {
        // A window that was minimised by itself stays so when its owner returns.
        if (owned?._minimized) owned.minimize();
        else owned?._showHide(true);
      }
    else if (event.afterDisplayState === MINIMIZED)
      for (const owned of this.listOwnedWindows()) owned?._showHide(false);
  }

  // changing the stacking order of windows

  /** Runs `work`, which changes the stacking order. Meanwhile, `_ensureZOrder` ignores calls by the platform. */
  static __reorder<T>(work: () => T): T {
    // The flag isn't a counter, so a nested call would clear it too early; `work` should call the
    // platform's primitives only. `finally` clears it even if one throws, as otherwise
    // `_ensureZOrder` would stay switched off.
    NativeWindow._skipEnsureZOrder = true;
    try {
      return work();
    } finally {
      NativeWindow._skipEnsureZOrder = false;
    }
  }
  get __isAlone(): boolean {
    return !this._owner && !this._ownedWindows.length;
  }
  orderToFront(): unknown {
    if (this.__isAlone) return this._orderToFront();
    this._implOrderToFront();
    return true;
  }
  orderToBack(): unknown {
    if (this.__isAlone) return this._orderToBack();
    this._implOrderToBack();
    return true;
  }
  /**
   * Called by the platform when the stacking order of windows has changed. Moves this window to the front together with
   * its owners and the windows that they own, so that owned windows stay in front of their owners.
   */
  _ensureZOrder(): void {
    if (!NativeWindow._skipEnsureZOrder) this._implOrderToFront();
  }
  /**
   * Moves this window to the front, together with its owners and all windows that they own. Windows that are already in
   * the right place aren't moved.
   */
  _implOrderToFront(): void {
    // Listed from back to front, unlike the platform's list below, and without windows that aren't
    // displayed.
    const wanted = this._isDisplayed && arrange(this, true)?.filter((w) => w._isDisplayed);
    if (!wanted) return;
    NativeWindow.__reorder(() => {
      const current = this._listDisplayedWindowsInFrontToBackZOrder();
      const start = Math.min(wanted.length, current.length) - 1;
      // `current` is read backwards from `start` to match `wanted`. With y x d c b a on screen and
      // a c b d wanted, `start` is 3 and `current[3]` is c, not a, so all four are raised in turn:
      // d b c a y x. A second call finds them in place, `first` is -1 and nothing moves.
      const first = wanted.findIndex((w, i) => i <= start && current[start - i] !== w);
      if (first >= 0) for (const w of wanted.slice(first, start + 1)) w._orderToFront();
    });
  }
  _implOrderToBack(): void {
    const wanted = this._isDisplayed && arrange(this, false)?.filter((w) => w._isDisplayed);
    if (wanted)
      NativeWindow.__reorder(() => {
        // From front to back this time: each window sent to the back goes behind the one before,
        // so the owner, sent last, ends up rearmost.
        for (const w of wanted.reverse()) w._orderToBack();
      });
  }
  /**
   * Moves this window and those that it owns in front of another window. Returns false if that isn't possible, because
   * one of the windows isn't displayed or this one owns the other.
   */
  orderInFrontOf(window: NativeWindow): boolean {
    const other = strict(window, NativeWindow)!;
    if (!this._isDisplayed || !other._isDisplayed || [...ownersOf(other)].includes(this)) return false;
    const top = findCommonOwner(this, other);
    // The frontmost window of the other branch below the common owner. Without a common owner, the
    // whole other family counts: if d is the front window of c's family, x ordered in front of c
    // goes in front of d.
    const [target] = getSubtreeInFrontToBackZOrder(other, top);
    // From front to back, each window goes directly in front of `target` and so behind the
    // previous one. If b owns d and the target is c, this gives d c, then d b c. `every` stops at
    // the first refusal.
    return NativeWindow.__reorder(() =>
      getSubtreeInFrontToBackZOrder(this, top).every((w) => w._orderInFrontOf(target)),
    );
  }
  orderInBackOf(window: NativeWindow): boolean {
    const other = strict(window, NativeWindow)!;
    if (!this._isDisplayed || !other._isDisplayed || [...ownersOf(this)].slice(1).includes(other)) return false;
    const top = findCommonOwner(this, other);
    const target = findWindowWithLowestZ(other, top);
    // Reversed, so that each window, placed directly behind `target`, pushes the earlier ones
    // further back and the order within the branch is kept.
    return NativeWindow.__reorder(() =>
      getSubtreeInFrontToBackZOrder(this, top)
        .reverse()
        .every((w) => w._orderInBackOf(target)),
    );
  }
  _traceWindowList(list: readonly (NativeWindow | null)[], prefix: string | null = null): void {
    trace(`${prefix ?? ''}${list.map((window) => ` | ${window?.title}`).join('')}`);
  }
  _traceZOrderWindowList(prefix: string | null): void {
    this._traceWindowList(this._listDisplayedWindowsInFrontToBackZOrder(), prefix);
  }
  static {
    // Unless the platform replaces them, these two return false, so `isSupported` is false and
    // `__readIfRoot` gives null before it reaches `_checkAccess`.
    addUnbacked(NativeWindow, {
      idle: { _checkSupported: [[], false], _isRootPlayer: [[], false] },
      absent: ['_supportsTransparency', 'systemMaxSize'],
      failing: ['_checkAccess', '_restoreIsAsync'],
    });
    addUnbacked(NativeWindow.prototype, { absent: PROPERTIES, failing: OPERATIONS });
    for (const name of READERS)
      Object.defineProperty(NativeWindow.prototype, name, {
        configurable: true,
        get(this: NativeWindow) {
          return Reflect.get(this.__open, `_${name}`);
        },
      });
    for (const side of SIDES)
      Object.defineProperty(NativeWindow.prototype, side, {
        configurable: true,
        get(this: NativeWindow) {
          // Read from `_bounds` but written to `_x`, `_y`, `_width` or `_height`, so the platform
          // has to keep the two in step.
          return this.bounds[side];
        },
        set(this: NativeWindow, value: unknown) {
          this.__setSide(side, toNumber(value));
        },
      });
    define(this, 'flash.display::NativeWindow');
  }
}
/**
 * Only methods may use this constant: the static block of the class runs before this line, when it
 * has no value yet.
 */
const listOf = (windows: readonly (NativeWindow | null)[], isFixed = false): Windows => {
  const list = vectorOf<NativeWindow>('flash.display::NativeWindow').create(...windows);
  list.fixed = isFixed;
  return list;
};
