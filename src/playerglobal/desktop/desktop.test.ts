/*
 * Tests the desktop classes against a host that has no native desktop, and adds single host
 * features with `back` where a test needs them. Time is simulated: `clock.now` reads the variable
 * `now`, and `runTimers` moves it forward before it runs the scheduler. The clock, the
 * `debugFlags` and the single `NativeApplication` are shared by the tests, so a test that changes
 * them affects those after it.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { back } from '../../../tools/testing/fakes/back';
import { clock, scheduler } from '../../kernel/asc';
import { renderAtlas, renderDraw } from '../debug/debugFlags';
import { Event } from '../events/Event';
import { KeyboardEvent } from '../events/inputEvents';
import { File } from '../filesystem/File';
import { debugFlags } from '../native/now';
import { XML } from '../xml/XML';
import { Clipboard, ClipboardTransferMode } from './Clipboard';
import { NativeDragOptions } from './drag';
import { DockIcon, Icon, InteractiveIcon } from './icons';
import { NativeApplication } from './NativeApplication';
import { NativeProcess, NativeProcessStartupInfo } from './NativeProcess';
import { quoteArgument } from './quoteArgument';
import { Updater } from './Updater';

let now = 0;
clock.now = () => now;
/**
 * The time must advance before the frame, because timers compare their due time with `clock.now`.
 */
function runTimers(milliseconds: number): void {
  now += milliseconds;
  scheduler.frame();
  scheduler.resolve();
}
/**
 * Turns the outcome of a call into one value: null if it returns, the error's `errorID` if it
 * throws, and 0 if the error has none.
 */
const idOf = (call: () => unknown): number | null => {
  try {
    call();
    return null;
  } catch (e) {
    return (e as { errorID?: number }).errorID ?? 0;
  }
};

test('a listener that is added late also receives the earlier invoke events', () => {
  const app = NativeApplication.nativeApplication;
  assert.equal(NativeApplication.nativeApplication, app);
  const heard: string[] = [];
  app.dispatchEvent(new Event('invoke'));
  app.dispatchEvent(new Event('invoke'));
  app.addEventListener('invoke', (e) => heard.push((e as Event).target === app ? 'app' : 'other'));
  // The earlier events aren't delivered inside `addEventListener`; they arrive once the timers
  // run.
  assert.deepEqual(heard, []);
  runTimers(10);
  assert.deepEqual(heard, ['app', 'app']);
  app.dispatchEvent(new Event('invoke'));
  assert.equal(heard.length, 3);
});

test('userIdle and userPresent are dispatched once for each change', () => {
  const log: string[] = [];
  let idle = 0;
  const app = back(new NativeApplication(), {
    get timeSinceLastUserInput() {
      return idle;
    },
  });
  const listener = () => log.push('idle');
  // Removing a function that was never added must not disturb the count of listeners, neither
  // before the real one is added nor after it. The timer checked below would otherwise be missing.
  app.removeEventListener('userIdle', () => {});
  app.addEventListener('userIdle', listener);
  app.removeEventListener('userIdle', () => {});
  app.addEventListener('userPresent', () => log.push('present'));
  assert.ok(app.presenceChangeTimer);
  // 300 and 301 together give one 'idle', and 0 and 10 together give one 'present', because only a
  // change of state is dispatched.
  for (const seconds of [100, 300, 301, 0, 10]) {
    idle = seconds;
    app.onCheckForPresenceChange(new Event('timer'));
  }
  assert.deepEqual(log, ['idle', 'present']);
  app.removeEventListener('userIdle', listener);
  // The `userPresent` listener is still registered here, yet the timer is gone: it depends on the
  // listeners of `userIdle`.
  assert.equal(app.presenceChangeTimer, null);
  app.idleThreshold = 3;
  // The value 3 isn't accepted, so the threshold still reads 300 seconds.
  assert.equal(app.idleThreshold, 300);
});

test('on a host with native windows and menus, the application controls them and knows file types', () => {
  const activated: unknown[] = [];
  const app = back(new NativeApplication(), {
    _isRootPlayer: () => true,
    openedWindows: [{ visible: true, title: 'a' }, { visible: false }],
    _activate: (window: { title: string }) => activated.push(window.title),
    menu: {},
    _menuPerformKeyEquivalent: () => true,
    applicationDescriptor: new XML(`<application><fileTypes><fileType><name>game.save</name><extension>SAVE</extension>
      <contentType>x/save</contentType><icon><image48x48>a.png</image48x48></icon></fileType></fileTypes></application>`),
  });
  app.activate();
  // Called without a window, `activate` picks the visible one and passes over the hidden one.
  assert.deepEqual(activated, ['a']);
  const key = new KeyboardEvent('keyDown', true, true);
  app._onKeyDownCapture(key);
  // The menu would accept the key, but it isn't asked until the class reports `supportsMenu`.
  assert.equal(key.isDefaultPrevented(), false);
  back(NativeApplication, { supportsMenu: true });
  app._onKeyDownCapture(key);
  assert.equal(key.isDefaultPrevented(), true);
  assert.deepEqual(
    [app.getKnownExtensionName('save'), app.getKnownExtensionContentType('save')],
    ['game.save', 'x/save'],
  );
  // There is one place for each icon size, and a size that the descriptor doesn't name gives ''.
  // The file type is found although the descriptor writes its extension in capitals.
  assert.deepEqual(app.getKnownExtensionIcons('save'), ['', '', 'a.png', '']);
  for (const extension of ['AIR', 'txt'])
    assert.equal(
      idOf(() => app.verifyKnownExtension(extension)),
      2004,
    );
});

test('several changes of the network in a row dispatch one event', () => {
  const app = new NativeApplication();
  let changes = 0;
  app.addEventListener('networkChange', () => changes++);
  app.onNetworkChange();
  runTimers(1500);
  // The second change restarts the wait. At the check below, 3000 ms have passed since the first
  // change but only 1500 since the second, so nothing has been dispatched; 600 ms later the single
  // event is out.
  app.onNetworkChange();
  runTimers(1500);
  assert.equal(changes, 0);
  runTimers(600);
  assert.equal(changes, 1);
});

test('processes, icons and updates check their arguments, then throw where the host lacks support', () => {
  const info = new NativeProcessStartupInfo();
  const process = new NativeProcess();
  const write = (name: string, value: unknown) => () => Reflect.set(info, name, value);
  const ids = [
    () => process.start(info),
    write('executable', null),
    write('executable', new File()),
    write('workingDirectory', null),
    write('workingDirectory', new File()),
    () => new InteractiveIcon().width,
    () => new DockIcon().width,
    () => new Updater().update(new File(), '1'),
  ].map(idOf);
  // The third entry is 0 because `isValidExecutable` itself throws, without an id. The two nulls
  // are calls that succeed: a working directory may be null, and `DockIcon` replaces the throwing
  // `width` of its base class.
  assert.deepEqual(ids, [3214, 3214, 0, null, 3215, 2071, null, 0]);
  const icon = new Icon();
  const bitmaps: unknown[] = [];
  icon.bitmaps = bitmaps;
  assert.equal(icon.bitmaps, bitmaps);
  assert.equal(String(new NativeDragOptions()), '[NativeDragOptions allowCopy=true,allowMove=true,allowLink=true]');
  const quoted = ['plain', 'a b', 'say "hi"', '"', 'a\tb', 'C:\\my dir\\', ''].map(quoteArgument);
  // A lone quote is escaped but not enclosed, as it contains no blank. The backslash at the end of
  // `C:\my dir\` is doubled, or it would escape the closing quote.
  assert.deepEqual(quoted, ['plain', '"a b"', '"say \\"hi\\""', '\\"', '"a\tb"', '"C:\\my dir\\\\"', '']);
});

test("toggling a debug view also toggles the renderer's debug mode", () => {
  // A count left from earlier drawing must be back at 0 once the view is switched on.
  debugFlags.renderDrawCnt = 5;
  assert.ok(renderDraw() && debugFlags.renderDebug && debugFlags.renderDrawCnt === 0);
  assert.ok(renderAtlas());
  assert.equal(renderAtlas(), false);
  // Switching the atlas view off also ends the debug mode, even though the draw view is still on.
  assert.deepEqual([debugFlags.renderDebug, debugFlags.renderDraw], [false, true]);
  // The flags outlive this test, so the one still set is cleared by hand.
  debugFlags.renderDraw = false;
});

test("a new clipboard stores one value for each format, the system's clipboard only text", () => {
  const general = Clipboard.generalClipboard;
  const own = new Clipboard();
  own.setData('a', 1);
  own.setData('b', 2);
  own.setData('a', 3);
  // `formats` hands out a copy, so removing an entry from it doesn't remove the format from the
  // clipboard.
  own.formats.pop();
  // Setting 'a' again replaces its value without a second entry. An unknown format gives null on
  // an own clipboard, but undefined on the system's.
  assert.deepEqual(
    [own.formats, own.getData('a'), own.getData('c'), general.getData('c')],
    [['a', 'b'], 3, null, undefined],
  );
  general.setData('air:html', '<b>');
  general.setData('air:text', 'abc');
  assert.deepEqual(
    [general.formats, general.getData('air:text'), own.hasFormat('air:text')],
    [['air:text'], 'abc', false],
  );
  assert.throws(() => new ClipboardTransferMode(), { message: 'Abstract class Error' });
});
