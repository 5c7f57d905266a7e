/*
 * Tests window ownership, visibility, sizes and stacking against a host simulated in memory.
 * `Window` extends `NativeWindow` and gives its own prototype the host's members, so the base
 * class itself still refuses to construct, as the first test expects. The stacking order lives in
 * the shared array `screen`, which `openAll` replaces before it builds the same family again. The
 * tests act through public methods and compare titles joined into strings.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { back } from '../../../tools/testing/fakes/back';
import { define } from '../../kernel/asc';
import { NativeWindowDisplayStateEvent } from '../events/applicationEvents';
import { Event } from '../events/Event';
import { Point } from '../geom/Point';
import { Rectangle } from '../geom/Rectangle';
import { NativeWindow } from './NativeWindow';
import { NativeWindowInitOptions } from './windowTypes';

/**
 * The constructor demands a `NativeWindowInitOptions`, so the given values are laid over a fresh
 * one and the others keep their defaults.
 */
const options = (values: Partial<NativeWindowInitOptions> = {}) => Object.assign(new NativeWindowInitOptions(), values);

test('the constructor checks its options, then throws an error, because the host has no windows', () => {
  const closed = { closed: true } as NativeWindow;
  // The second and third cases each break two rules, so their messages also fix the order of the
  // checks: transparency, then type, then owner.
  const cases: [values: Partial<NativeWindowInitOptions> | null, message: RegExp][] = [
    [null, /Unknown error/],
    [{ transparent: true, type: 'lightweight' }, /settings\. {2}Transparent windows .* set to "none"\.$/],
    [{ type: 'lightweight', owner: closed }, /Lightweight/],
    [{ owner: closed }, /Owner windows cannot be closed\.$/],
    [{}, /_init is not supported here/],
  ];
  for (const [values, message] of cases)
    assert.throws(() => new NativeWindow((values && options(values)) as NativeWindowInitOptions), { message });
  assert.deepEqual(
    [NativeWindow.isSupported, NativeWindow.supportsMenu, NativeWindow.systemMinSize],
    [false, false, null],
  );
});

/** The windows on the simulated screen, from front to back. */
let screen: Window[] = [];
/** Implements the host's part of a window in memory. */
class Window extends NativeWindow {
  /**
   * Field initialisers run after the base constructor, and so after `_init`, which therefore must
   * not use this list.
   */
  calls: string[] = [];
  /**
   * The window must be in `screen`: with an index of -1, `splice` would take out the last window
   * instead.
   */
  __move(at: number): void {
    screen.splice(screen.indexOf(this), 1);
    screen.splice(at, 0, this);
  }
  __setState(state: string): void {
    const before = this.displayState;
    // The state is stored before the event is dispatched, because the listeners of `NativeWindow`
    // read `_minimized` to decide what to show.
    Object.assign(this, { _displayState: state, _minimized: state === 'minimized' });
    this.dispatchEvent(new NativeWindowDisplayStateEvent('displayStateChange', false, false, before, state));
  }
  static {
    back(Window.prototype, {
      _init(given: NativeWindowInitOptions) {
        // These objects are created for each instance, as values on the prototype would be shared
        // by all windows.
        Object.assign(this, {
          _ownedWindows: [],
          _bounds: new Rectangle(0, 0, 100, 80),
          _systemChrome: given.systemChrome,
        });
        screen.unshift(this);
      },
      closed: false,
      alwaysInFront: false,
      stage: null,
      _visible: false,
      _minimized: false,
      _displayState: 'normal',
      _systemChrome: '',
      _title: '',
      _owner: null,
      _ownedWindows: null,
      _bounds: null,
      _maxSize: null,
      _minSize: null,
      _width: 0,
      _menu: null,
      close() {
        // Set first, so that listeners for the event already find the window closed. They close
        // the owned windows in turn.
        Object.assign(this, { closed: true });
        this.dispatchEvent(new Event('close'));
      },
      _activate() {
        this._visible = true;
      },
      _minimize() {
        this.__setState('minimized');
      },
      _restore() {
        this.__setState('normal');
      },
      _startResize: (edge: string) => edge,
      _orderToFront() {
        this.calls.push('front');
        this.__move(0);
        return 'host';
      },
      _orderToBack() {
        // The length is taken before the window is removed, so it is one too high afterwards;
        // `splice` limits it to the end.
        this.__move(screen.length);
      },
      _orderInFrontOf(other: Window) {
        screen.splice(screen.indexOf(this), 1);
        screen.splice(screen.indexOf(other), 0, this);
        return true;
      },
      _orderInBackOf(other: Window) {
        screen.splice(screen.indexOf(this), 1);
        screen.splice(screen.indexOf(other) + 1, 0, this);
        return true;
      },
      _listDisplayedWindowsInFrontToBackZOrder: () => screen.filter((w) => w._isDisplayed),
    });
    // Selects the path of the `bounds` setter that restores a window and stores its bounds at
    // once, without waiting for an event.
    back(NativeWindow, { _restoreIsAsync: () => false });
    define(this, 'NativeWindow.test::Window');
  }
}
function open(title: string, owner: Window | null = null): Window {
  const window = new Window(options({ owner }));
  window.title = title;
  window.activate();
  return window;
}
const order = () => screen.map((w) => w.title).join('');
/** Opens six windows: a owns b and c, b owns d, x and y have no owner and own none. */
function openAll() {
  screen = [];
  const a = open('a');
  const b = open('b', a);
  return { a, b, c: open('c', a), d: open('d', b), x: open('x'), y: open('y') };
}

test('changing the stacking order moves whole families of windows, with owners behind the windows they own', () => {
  const { a, b, c, d, x } = openAll();
  assert.equal(order(), 'yxdcba');
  b.orderToFront();
  assert.equal(order(), 'dbcayx');
  for (const w of [a, b, c, d]) w.calls = [];
  b.orderToFront();
  assert.deepEqual(
    [a, b, c, d].flatMap((w) => w.calls),
    [],
  );
  b.orderToBack();
  // b goes behind its sibling c together with d, and the whole family goes behind x and y.
  assert.equal(order(), 'yxcdba');
  assert.equal(x.orderToFront(), 'host');
  assert.equal(order(), 'xycdba');
  assert.equal(x.orderInBackOf(c), true);
  // c is in front of its owner a, so x goes behind the whole family, not between the two.
  assert.equal(order(), 'ycdbax');
  assert.equal(b.orderInFrontOf(c), true);
  assert.equal(order(), 'ydbcax');
  assert.equal(x.orderInFrontOf(c), true);
  assert.equal(order(), 'yxdbca');
  assert.deepEqual([a.orderInFrontOf(d), d.orderInBackOf(a), a.orderInFrontOf(a)], [false, false, false]);
});

test('owned windows are hidden, shown and closed together with their owner', () => {
  const { a, b, c, d } = openAll();
  const shown = () => [a, b, c, d].map((w) => (w._isDisplayed ? w.title : '-')).join('');
  c.minimize();
  a.minimize();
  assert.equal(shown(), '----');
  // Has no effect, since the owner a is minimised; this host doesn't even implement `_maximize`.
  b.maximize();
  a.restore();
  assert.equal(shown(), 'ab-d');
  a.visible = false;
  assert.equal(shown(), '----');
  b.visible = false;
  b.visible = true;
  assert.deepEqual([b.visible, b.actualVisibility()], [true, false]);
  a.visible = true;
  assert.equal(shown(), 'ab-d');
  b.close();
  assert.deepEqual([d.closed, [...a.listOwnedWindows()].map((w) => w?.title)], [true, ['c']]);
  assert.throws(() => b.title, { errorID: 3200 });
  assert.throws(
    () => {
      // b is closed, but the NaN is reported first, with 2004 instead of 3200.
      b.bounds = new Rectangle(0, 0, Number.NaN, 1);
    },
    { errorID: 2004 },
  );
  a.close();
  assert.equal(c.closed, true);
});

test('a window shrinks to its maximum size; setting its bounds restores it if it is minimised', () => {
  const a = open('a');
  a.minSize = new Point(500, 500);
  assert.equal(a.width, 100);
  a.maxSize = new Point(60, 300);
  assert.deepEqual([a.width, a.height], [60, 80]);
  a.minimize();
  // A zero size doesn't restore the window, unlike the 3 by 4 below.
  a.width = 0;
  assert.equal(a.displayState, 'minimized');
  a.bounds = new Rectangle(1, 2, 3, 4);
  assert.deepEqual([a.displayState, a.x], ['normal', 1]);
  assert.equal(a.startResize(), 'BR');
  a.menu = null;
  assert.throws(() => {
    open('b').menu = null;
    Object.assign(a, { _systemChrome: 'none' }).menu = null;
  }, /Window menus are only supported when systemChrome is set to "standard"\.$/);
});
