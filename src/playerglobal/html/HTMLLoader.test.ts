/*
 * Tests HTMLLoader and HTMLHost without a browser engine. Page extends HTMLLoader with fake engine
 * functions, which record their calls in `said`, while the events that a page sends collect in its
 * `heard` list. Time stands still until `pass` moves the clock and runs the scheduler, so a test
 * decides when delayed work happens. `open` builds a page on the stage that `beforeEach` renews,
 * and clears the recorded calls.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { back } from '../../../tools/testing/fakes/back';
import { FakeStage } from '../../../tools/testing/fakes/stage';
import { clock, define, scheduler } from '../../kernel/asc';
import { Clipboard } from '../desktop/Clipboard';
import { JSClipboard } from '../desktop/JSClipboard';
import { Sprite } from '../display/Sprite';
import { NativeDragEvent } from '../events/applicationEvents';
import { Event } from '../events/Event';
import { FocusEvent, KeyboardEvent, MouseEvent } from '../events/inputEvents';
import type { ErrorEvent } from '../events/statusEvents';
import { Matrix } from '../geom/Matrix';
import { Point } from '../geom/Point';
import { Rectangle } from '../geom/Rectangle';
import { URLRequest } from '../net/URLRequest';
import { HTMLHost } from './HTMLHost';
import { HTMLLoader } from './HTMLLoader';
import { HTMLWindowCreateOptions } from './records';

let now = 0;
clock.now = () => now;
/**
 * The clock has to move before the frame, so that work that has become due runs in this frame.
 */
function pass(milliseconds: number): void {
  now += milliseconds;
  scheduler.frame();
  scheduler.resolve();
}
let stage: FakeStage;
beforeEach(() => {
  stage = FakeStage.start();
  // At 24 frames per second, a third of a frame is 1000 / 72, or about 13.9 milliseconds.
  Object.assign(stage, { frameRate: 24, focus: null });
});

test('the constructor of HTMLLoader throws, because there is no browser engine', () => {
  assert.throws(() => new HTMLLoader(), TypeError);
  assert.throws(() => HTMLLoader.createRootWindow(), TypeError);
  assert.deepEqual([HTMLLoader.pageGroupSeq, HTMLLoader.isSupported, HTMLLoader.swfCapability], [0, false, 0]);
  // The matrix maps y to 100 - y, so the edges 20 and 60 become 80 and 40. The result starts at
  // the smaller one and keeps its height of 40.
  const flipped = HTMLLoader.transformRect(new Rectangle(10, 20, 30, 40), new Matrix(1, 0, 0, -1, 0, 100));
  assert.equal(String(flipped), '(x=10, y=40, w=30, h=40)');
});

/** The calls that a page made to the browser engine, each with its name and arguments. */
let said: unknown[][] = [];
/**
 * The first two are the load functions, in the order in which a test below calls them; that test
 * takes them by position.
 */
const OPERATIONS = [
  'loadHTMLString_impl',
  'nativeLoadHTMLFromURLRequest',
  '_SetIdleTimeout',
  'nativeLayout',
  'historyGo',
];
/**
 * Recorded under these short names, but installed with the prefix `nativeOn`. Each answers true.
 */
const INPUT = ['MouseDown', 'MouseUp', 'MouseWheel', 'KeyDown', 'KeyUp', 'ContextMenu', 'Copy', 'NativeDragEnter'];
class Page extends HTMLLoader {
  heard: string[] = [];
  static {
    // Makes a function that records its name and arguments and then returns the given answer. The
    // name is at index 0, so argument n is found at index n + 1.
    const tell =
      (name: string, answer?: unknown) =>
      (...values: unknown[]) => {
        said.push([name, ...values]);
        return answer;
      };
    back(Page, {
      createClipboard: (...values: ConstructorParameters<typeof JSClipboard>) => new JSClipboard(...values),
    });
    back(Page.prototype, {
      ...Object.fromEntries(OPERATIONS.map((name) => [name, tell(name)])),
      ...Object.fromEntries(INPUT.map((name) => [`nativeOn${name}`, tell(name, true)])),
      // Stores the area as text, so that later changes to the rectangle can't alter the record.
      nativePaint: (area: Rectangle) => said.push(['nativePaint', String(area)]),
      nativeFocusIn: tell('nativeFocusIn'),
      nativeFocusOut: tell('nativeFocusOut'),
      onTextInput() {},
      initHTMLEngine() {},
      // Makes a width of 1000 the first one that is refused.
      validateDimensions: (width: number) => width < 1000,
      // The fractions reveal whether the page rounds screen coordinates.
      nativeWindowGlobalToScreen: (point: Point) => new Point(point.x + 100.4, point.y + 100.5),
      location: 'app:/a.html',
      m_nativeWindow: null,
      m_Width: 0,
      m_Height: 0,
      m_scrollX: 0,
      m_scrollY: 0,
      m_contentWidth: 100,
      m_contentHeight: 100,
      m_BitmapData: null,
      m_htmlContextMenuItems: [],
      paintsDefaultBackground: false,
      pageGroupName: null,
    });
    define(this, 'HTMLLoader.test::Page');
  }
}
function open(): Page {
  const page = new Page();
  stage.addChild(page);
  const types = [
    'htmlDOMInitialize',
    'complete',
    'locationChange',
    'error',
    'scroll',
    'htmlBoundsChange',
    'htmlRender',
  ];
  // Events without an error id leave a space at the end, because `join` writes undefined as an
  // empty text; `trim` removes it.
  for (const type of types)
    page.addEventListener(type, (e: Event) => page.heard.push([type, (e as ErrorEvent).errorID].join(' ').trim()));
  // Drops the calls made during setup, so that tests can compare the whole list.
  said = [];
  return page;
}

test("a page combines repeated events, and can't load another document while it initialises one", () => {
  const page = open();
  back(page, { m_jsGlobalObj: {} });
  const illegal = { message: 'Illegal load operation' };
  // The listener runs during initialisation, the only moment here at which loading is refused.
  page.addEventListener('htmlDOMInitialize', () => assert.throws(() => page.loadString('x'), illegal));
  page.handleOnDocumentCreated();
  assert.deepEqual([page.heard, page.window], [['htmlDOMInitialize'], { runtime: null }]);
  page.handleOnLoadEvents();
  // The second round repeats each event before the first has been sent. `heard` still has one
  // entry afterwards, as these events wait for the scheduler.
  for (const code of [3201, 3202]) {
    page.onLocationChange();
    page.onPDFError(code);
    page.dispatchContentBoundsChangedEvent();
  }
  assert.deepEqual([page.loaded, page.heard.length], [true, 1]);
  pass(2);
  pass(2);
  // Each type arrives once, and of the two errors the first is kept. Sorting leaves the order of
  // arrival out of the comparison.
  assert.deepEqual(page.heard.slice(1).sort(), ['complete', 'error 3201', 'htmlBoundsChange', 'locationChange']);
  assert.throws(() => page.loadString(null!), { errorID: 2007 });
  page.loadString('x');
  page.load(new URLRequest('y'));
  assert.deepEqual([page.loaded, said.map(([name]) => name)], [false, OPERATIONS.slice(0, 2)]);
  page.heard = [];
  page.close();
  // After `close`, a new document no longer causes an event.
  page.handleOnDocumentCreated();
  assert.deepEqual(page.heard, []);
  assert.throws(() => page.addChild(new Sprite()), { errorID: 2037 });
  assert.throws(
    () => {
      page.idleTimeout = -1;
    },
    { errorID: 2006 },
  );
  // The sprite that receives the input is hidden from the public list of children.
  assert.deepEqual([page.numChildren, page.contains(page.m_eventSprite)], [0, false]);
});

test('changed areas are painted together, a third of a frame later', () => {
  const page = open();
  page.width = 50;
  page.height = 40;
  assert.equal(page.__painter.m_paintTimer.delay, 1000 / 72);
  // 14 milliseconds are just enough for the paint timer. Setting width and height leads to one
  // layout and one paint of the full 50 by 40 area.
  pass(14);
  assert.deepEqual(said, [['nativeLayout'], ['nativePaint', '(x=0, y=0, w=50, h=40)']]);
  assert.deepEqual([page.heard, page.__painter.m_bitmap.bitmapData?.width], [['htmlRender'], 50]);
  page.__painter.invalidateRect(new Rectangle(1, 1, 2, 2));
  // The areas span x from 1 to 3 and from 5 to 7, and y from 1 to 4 together. The page paints
  // their union once: x=1, y=1, w=6, h=3.
  page.__painter.invalidateRect(new Rectangle(5, 1, 2, 3));
  pass(14);
  assert.deepEqual(said[3], ['nativePaint', '(x=1, y=1, w=6, h=3)']);
  assert.ok(page.canShowPlugins());
  page.alpha = 0.5;
  assert.equal(page.canShowPlugins(), false);

  // The content is 100 wide, so a width of 10 allows scrolling up to 90. At a width of 50 the
  // limit falls to 50, which pulls the position back from 80.
  page.width = 10;
  page.scrollH = 80;
  page.width = 50;
  assert.equal(page.scrollH, 50);
  // A negative width becomes 0 instead of an error.
  page.width = -5;
  assert.equal(page.width, 0);
  assert.throws(
    () => {
      page.width = 1000;
    },
    { message: 'Invalid HTMLLoader dimensions. width = 1000, height = 40' },
  );
});

test('a page marks repeated keys, and closes its popup on escape, scrolling and loss of focus', () => {
  const page = open();
  const sprite = page.m_eventSprite;
  const press = (type: string, keyCode: number) => {
    // The event returns to the pool after dispatch, and the next key press may use the same
    // object. A page that kept the event instead of its key code would compare it with itself.
    const event = KeyboardEvent.__pool.get().__init(type); // reused, as by the stage
    sprite.dispatchEvent(Object.assign(event, { charCode: keyCode, keyCode }));
    KeyboardEvent.__pool.release(event);
  };
  // Only the second 65 is a repeat. The last 65 follows a 66, and the one after `keyUp` starts a
  // new press.
  for (const keyCode of [65, 65, 66, 65]) press('keyDown', keyCode);
  press('keyUp', 65);
  press('keyDown', 65);
  const repeats = said.filter(([name]) => name === 'KeyDown').map((call) => call[7]);
  assert.deepEqual(repeats, [false, true, false, false, false]);

  let closed = 0;
  const popup = { close: () => closed++, isActive: () => false };
  const openPopup = () => Object.assign(page.__popup, { m_activePopupWindow: popup });
  // Each action alone must close the popup. Key code 27 is Escape.
  const closing = [
    () => press('keyDown', 27),
    () => page.dispatchContentScrolledEvent(),
    () => {
      page.scrollV = 7;
    },
    () => sprite.dispatchEvent(new MouseEvent('mouseWheel', true, false, 1, 1)),
    () => {
      sprite.dispatchEvent(new FocusEvent('focusOut'));
      // Losing the focus takes effect only after the scheduler has run.
      pass(2);
    },
  ];
  for (const [i, close] of closing.entries()) {
    openPopup();
    close();
    // The total grows by exactly one, so an action that closes the popup twice fails as well.
    assert.equal(closed, i + 1, String(close));
  }
});

test('a page receives mouse events and takes the focus', () => {
  const page = open();
  page.x = 10;
  const send = (type: string) => {
    // The last true is the shift key.
    const event = new MouseEvent(type, true, true, 1.5, 2.4, null, false, false, true);
    page.m_eventSprite.dispatchEvent(event);
    return event;
  };
  send('rightMouseDown');
  // The local position 1.5, 2.4 is rounded to 2, 2. On the screen, x is 1.5 + 10 + 100.4 = 111.9,
  // so 112, and y is 2.4 + 100.5 = 102.9, so 103.
  assert.deepEqual(said, [['MouseDown', 2, 2, 112, 103, 2, 0, true, false, false, false]]);
  assert.equal((stage as unknown as { focus: unknown }).focus, page.m_eventSprite);
  send('mouseDown');
  // While the button is down, the page listens on the stage, which also hears a release outside
  // the page.
  assert.ok(stage.hasEventListener('mouseUp'));
  send('mouseUp');
  assert.equal(stage.hasEventListener('mouseUp'), false);
  send('contextMenu');
  assert.deepEqual(said.pop(), ['ContextMenu', 2, 2, 112, 103, false, false, false, false]);
  // Must be cancelable, or `isDefaultPrevented` could not become true.
  const copy = new Event('copy', false, true);
  page.dispatchEvent(copy);
  assert.ok(copy.isDefaultPrevented());
});

test('a page decides which drop action a drag event gets', () => {
  const page = open();
  // Plays the part of a script that accepts the drag. The clipboard is the ninth argument, the
  // same one that the assertion on `said` reads at index 9, after the name.
  back(page, {
    nativeOnNativeDragOver(...values: unknown[]) {
      const clipboard = values[8] as JSClipboard;
      clipboard.dropEffect = 'link';
      clipboard.propagationStopped = true;
    },
    nativeOnNativeDragDrop() {},
  });
  const clipboard = new Clipboard();
  const send = (type: string) => {
    const event = new NativeDragEvent(type, true, true, 1, 1, null, clipboard);
    page.m_eventSprite.dispatchEvent(event);
    return event;
  };
  // No script has chosen an effect yet, so the drop is refused.
  assert.equal(send('nativeDragEnter').dropAction, 'none');
  assert.equal((said.flat()[9] as JSClipboard).clipboard, clipboard);
  assert.equal(send('nativeDragOver').dropAction, 'link');
  send('nativeDragDrop');
  // The drop ends the drag, and the page lets go of the clipboard.
  assert.equal(page.__input.m_clipboard, null);
});

test('the host of a page reads and changes the native window', () => {
  const page = open();
  const host = new HTMLHost();
  page.htmlHost = host;
  assert.deepEqual([host.htmlLoader, host.windowRect], [page, null]);
  // A host that already has a page refuses even the same page until it is released with null.
  assert.throws(() => host.setHTMLControl(page), { errorID: 2004 });
  // Without a native window this does nothing and must not throw.
  host.windowFocus();
  const window = { title: 'own', bounds: new Rectangle(1, 2, 3, 4), closed: false };
  Object.assign(stage, { nativeWindow: window });
  const rectangle = new Rectangle();
  // The page fills the rectangle that it is given instead of returning one.
  page.onGetWindowRect(rectangle);
  assert.equal(rectangle.width, 3);
  host._titlePrefix = 'own: ';
  // The scheme is compared without regard to case, so the first page belongs to the application
  // and gets no prefix.
  const titles = ['APP:/x', 'http://a/'].map((location) => {
    back(page, { location });
    page.onSetTitle('page');
    return window.title;
  });
  assert.deepEqual(titles, ['page', 'own: page']);
  // With default behaviours, the host tries to create a root window, which throws here. Without
  // them it returns null before it reads the options, so null is accepted.
  assert.throws(() => host.createWindow(new HTMLWindowCreateOptions()), TypeError);
  assert.equal(new HTMLHost(false).createWindow(null!), null);
  page.htmlHost = null;
  assert.equal(host.htmlLoader, null);
});
