/*
 * Runs the whole app in a browser page and checks it from outside, mostly through the global
 * scope. Importing `./main` starts the app, so the tests work on one running page and share its
 * stage, clipboard and storage. Tests that depend on the app's progress poll for a state with
 * `until` before they act. The last test starts the app a second time, in a frame with its own
 * global scope.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { cdp, setVisible } from '../tools/testing/driver';
import './main';
import { clipboard } from './kernel/clipboard';
import { IDBStorage } from './kernel/storage';

// the page's global scope, as scripts in the page and the browser's console see it
// biome-ignore lint/suspicious/noExplicitAny: the page's global scope has no types
const page = globalThis as any;

/**
 * Tests the condition before the first wait, then once per animation frame. It sets no time limit
 * of its own.
 */
const until = async (isDone: () => boolean): Promise<void> => {
  while (!isDone()) await new Promise(requestAnimationFrame);
};

test('the loading screen leads to the menu', async () => {
  await until(() => page.flash.display.Stage.current?.numChildren);
  const { game } = page.flash.display.Stage.current.getChildAt(0);
  // A function, so that each poll reads the current `content`. That can still be missing at first,
  // hence the `?.` in the next line.
  const film = () => game.getChildAt(0).content;
  await until(() => film()?.currentLabel === 'loader');
  film().loadBar.loader.dispatchEvent(new page.flash.events.MouseEvent('click'));
  await until(() => film().currentLabel === 'menu');
});

test('the page has the global `asc` and the packages of the class library', () => {
  const d = new page.flash.utils.Dictionary();
  // Two reads of a method give two function objects, so `===` can't tell that they are the same
  // method; `equality__F` can.
  assert.notEqual(d.toJSON, d.toJSON);
  assert.ok(page.asc.equality__F(d.toJSON, d.toJSON));
  // Both spellings, with `::` and with a dot before the class name, must lead to the same class
  // object.
  for (const name of ['flash.utils::Dictionary', 'flash.utils.Dictionary'])
    assert.equal(page.asc.definition(name), page.flash.utils.Dictionary);
  assert.equal(page.asc.definition('TypeError'), page.global.TypeError);
  // The class library has its own `TypeError`, separate from the browser's.
  assert.notEqual(page.global.TypeError, TypeError);
  d.mine = 1;
  assert.deepEqual(page.asc.In(new page.flash.errors.IOError()), []);
  assert.equal(page.asc.getClassInfo('flash.utils::Dictionary').n, 'flash.utils::Dictionary');
  assert.equal(page.asc.system.Capabilities.os, 'Linux');
  assert.match(document.querySelector<HTMLMetaElement>('meta[name=viewport]')?.content ?? '', /user-scalable=no/);
  page.asc.debug = true;
  assert.equal(page.asc.debug, true);
  // The switch belongs to the shared page, so it must not stay on for the later tests.
  page.asc.debug = false;
});

test('timeouts fire on the page’s animation frames', async () => {
  // The timer hands its extra argument `'now'` to the callback, which resolves the promise with
  // it.
  const fired = new Promise((ok) => page.asc.async.setTimeout(ok, 5, 'now'));
  assert.equal(await fired, 'now');
  setVisible(true);
});

test('a long text is copied completely, and pasted text is stored', async () => {
  for (const type of ['mousePressed', 'mouseReleased']) // browsers only allow copying after a click or key press
    await cdp('Input.dispatchMouseEvent', { type, x: 1, y: 1, button: 'left', clickCount: 1 });
  const text = 'x'.repeat(150_000);
  let copied = '';
  // While the copy event runs, the focused text field holds the text to copy. Reading just its
  // selected part shows whether the selection covers all 150,000 characters.
  document.addEventListener('copy', () => {
    const { value, selectionStart, selectionEnd } = document.activeElement as HTMLTextAreaElement;
    copied = value.slice(selectionStart, selectionEnd);
  });
  clipboard.setDataSync('air:html', '<b>');
  clipboard.setDataSync('air:text', text);
  assert.equal(copied.length, text.length);
  // A value that isn't text is copied as text: 42 becomes `'42'`.
  clipboard.setDataSync('air:text', 42);
  assert.equal(copied, '42');
  assert.deepEqual(clipboard.getFormatsSync(), ['air:text']);
  // Empties the clipboard first, so that the text read at the end can only come from the paste
  // event.
  clipboard.clearSync();
  const clipboardData = new DataTransfer();
  clipboardData.setData('text/plain', 'pasted');
  document.body.dispatchEvent(new ClipboardEvent('paste', { clipboardData }));
  assert.equal(clipboard.getDataSync('air:text'), 'pasted');
});

test('`IDBStorage`, which replaces a missing `localStorage`, keeps its entries', async () => {
  // Waits until the storage calls `ready`. The cast is needed because TypeScript doesn't follow
  // the assignment inside the callback and still takes `storage` for null.
  const start = async () => {
    let storage: IDBStorage | null = null;
    await new Promise<void>((ready) => {
      storage = new IDBStorage(ready);
    });
    return storage as unknown as IDBStorage;
  };
  const first = await start();
  assert.equal(first.getItem('a'), undefined);
  // Values are kept as text, so the number 5 comes back as `'5'`. The empty string is a key like
  // others and can be removed too.
  first.setItem('a', 5 as unknown as string);
  first.setItem('', 'empty');
  first.setItem('gone', 'x');
  first.removeItem('gone');
  first.removeItem('');
  assert.equal(first.getItem('a'), '5');
  assert.throws(() => first.setItem(null as unknown as string, 'x'), { message: /at least one argument required/ });
  // The second storage must not open before the writes of the first are finished, or it could read
  // old entries.
  await first.written();
  const later = await start();
  assert.deepEqual([later.getItem('a'), later.getItem('gone'), later.getItem('')], ['5', undefined, undefined]);
  assert.equal(IDBStorage.needToImplement(), false);
});

test('the app starts in a web view without the functions that are newer than 2019', async () => {
  const newer = `WeakRef FinalizationRegistry BigInt BigInt64Array BigUint64Array AggregateError structuredClone
    OffscreenCanvas createImageBitmap WebGL2RenderingContext Object.hasOwn Promise.any Array.prototype.at
    String.prototype.at String.prototype.replaceAll Array.prototype.findLast
    Uint8Array.fromBase64 TextEncoder.prototype.encodeInto Element.prototype.replaceChildren`;
  // For `Array.prototype.at`, `key` is `at` and the path leads from the global scope to
  // `Array.prototype`. For `WeakRef` the path is empty, so `reduce` returns the global scope
  // itself.
  const remove = `for (const name of ${JSON.stringify(newer.split(/\s+/))}) {
    const path = name.split('.');
    const key = path.pop();
    delete path.reduce((owner, step) => owner[step], globalThis)[key];
  }`;
  // A frame has its own built-in classes, so deleting them leaves the outer page intact. The plain
  // script runs before the module script, which browsers defer; the app therefore never sees the
  // deleted functions.
  const frame = document.createElement('iframe');
  const app = `<script type="module" src="${import.meta.url}"></script>`;
  frame.srcdoc = `<!doctype html><body><script>${remove}</script>${app}`;
  document.body.append(frame);
  // biome-ignore lint/suspicious/noExplicitAny: as above
  const old = frame.contentWindow as any;
  // Any label will do: it shows that the first clip has loaded.
  await until(() => old.flash?.display.Stage.current?.getChildAt(0)?.game?.getChildAt(0)?.content?.currentLabel);
  assert.equal(old.WeakRef, undefined);
  frame.remove();
});
