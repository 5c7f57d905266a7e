/*
 * Tests how promised files get from a clipboard to the file system, and how the clipboard for web
 * pages converts its data. `drop` puts promises on a clipboard and hands it to a manager, `tick`
 * lets the manager work, and the results are read from `contents`, the map behind the in-memory
 * file system. Synchronous promises carry a `ByteArray`; asynchronous ones carry a `Source`, whose
 * events the tests dispatch by hand.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { back } from '../../../tools/testing/fakes/back';
import { memoryFiles } from '../../../tools/testing/fakes/files';
import { clock, define, scheduler } from '../../kernel/asc';
import { Event } from '../events/Event';
import { EventDispatcher } from '../events/EventDispatcher';
import { type ErrorEvent, HTTPStatusEvent } from '../events/statusEvents';
import { files } from '../filesystem/backEnd';
import { File } from '../filesystem/File';
import { ByteArray } from '../utils/ByteArray';
import type { IDataInput } from '../utils/IDataInput';
import { Clipboard } from './Clipboard';
import { FilePromiseManager } from './FilePromiseManager';
import { FilePromiseWrapper } from './FilePromiseWrapper';
import { IFilePromise } from './IFilePromise';
import { JSClipboard } from './JSClipboard';

let now = 0;
clock.now = () => now;
/**
 * Moves the simulated time by 101 ms and runs the scheduler for one frame. Nothing is written
 * between two calls unless a test dispatches events.
 */
const tick = (): void => {
  now += 101;
  scheduler.frame();
  scheduler.resolve();
};
File.separator = '/';
let contents = new Map<string, Uint8Array>();
// Each test gets an empty file system, so names like `a.txt` are free again.
beforeEach(() => {
  contents = new Map();
  files.backEnd = memoryFiles(contents);
});
const bytesOf = (text: string): ByteArray => {
  const bytes = new ByteArray();
  bytes.writeUTFBytes(text);
  // Writing leaves the position at the end, where `bytesAvailable` would be 0.
  bytes.position = 0;
  return bytes;
};

/** A data source that announces its data by events. */
class Source extends EventDispatcher {
  /**
   * Tests replace this object before they dispatch an event, as data arriving from outside would.
   */
  content = bytesOf('');
  get bytesAvailable(): number {
    return this.content.bytesAvailable;
  }
  readBytes(...args: Parameters<ByteArray['readBytes']>): void {
    this.content.readBytes(...args);
  }
  static {
    define(this, 'promises.test::Source');
  }
}
class Promised implements IFilePromise {
  /**
   * Collects what `reportError` receives, so that a test can tell a reported failure from a silent
   * one.
   */
  readonly errors: string[] = [];
  constructor(
    readonly relativePath: string,
    readonly source: ByteArray | Source,
  ) {}
  get isAsync(): boolean {
    // The type of the source decides which way the manager takes: a `Source` has to be awaited, a
    // `ByteArray` is complete at once.
    return this.source instanceof Source;
  }
  open(): IDataInput {
    return this.source as IDataInput;
  }
  close(): void {}
  reportError(event: ErrorEvent): void {
    this.errors.push(event.text);
  }
  static {
    // The interface must be registered here, since TypeScript's `implements` leaves no trace at
    // run time.
    define(this, 'promises.test::Promised', { implements: [IFilePromise] });
  }
}
function drop(...promises: unknown[]): FilePromiseManager {
  const clipboard = new Clipboard();
  clipboard.setData('air:file promise list', promises);
  const manager = new FilePromiseManager();
  // `addPromises` returns true only if it found promises to write. Nothing is written yet at this
  // point.
  assert.ok(manager.addPromises(clipboard, '/drop'));
  return manager;
}

test('promised files are written one by one, only inside the directory, and replace no existing file', () => {
  const manager = drop(
    new Promised('a.txt', bytesOf('one')),
    'no promise',
    new Promised('../../a.txt', bytesOf('two')),
  );
  tick();
  assert.deepEqual([...contents.keys()], ['/drop/a.txt']);
  tick();
  // The path `../../a.txt` is kept inside `/drop`. As `a.txt` is taken there, the file gets the
  // name `a(2).txt`. The string between the promises is skipped and doesn't use up a tick.
  assert.deepEqual([...contents.keys()], ['/drop/a.txt', '/drop/a(2).txt']);
  assert.equal(new TextDecoder().decode(contents.get('/drop/a(2).txt')), 'two');
  assert.ok(!manager.addPromises(null, '/drop') && !manager.addPromises(new Clipboard(), '/drop'));
});

test('at most two asynchronous promises are written at once; the next starts when one is done', () => {
  const sources = [new Source(), new Source(), new Source()];
  const promises = sources.map((source, i) => new Promised(`${i}`, source));
  const manager = drop(...promises);
  tick();
  assert.equal(manager._activePromises.size, 2);
  const [first, second, third] = sources as [Source, Source, Source];
  first.content = bytesOf('data');
  // The content has to be in place before this event, because the listeners read from the source
  // while it is dispatched.
  first.dispatchEvent(new Event('progress'));
  first.dispatchEvent(new Event('complete'));
  assert.equal(new TextDecoder().decode(contents.get('/drop/0')), 'data');
  second.dispatchEvent(new HTTPStatusEvent('httpStatus', false, false, 302));
  // The first promise is finished, so a size of 2 shows that the third has taken its place. It
  // also shows that status 302 doesn't end the second.
  assert.equal(manager._activePromises.size, 2);
  second.dispatchEvent(new HTTPStatusEvent('httpStatus', false, false, 404));
  // Status 404 ends the promise and leaves no file, but `reportError` isn't called for it.
  assert.ok(!contents.has('/drop/1') && !promises[1]?.errors.length);
  // Takes the first entry of the set, which by now holds nothing but the third promise.
  const [wrapper] = manager._activePromises;
  wrapper?.onTimeout(new Event('timer'));
  // A timeout, in contrast to the 404, is reported to the promise. It leaves no file either.
  assert.deepEqual([promises[2]?.errors.length, contents.has('/drop/2'), manager._activePromises.size], [1, false, 0]);
  assert.ok(third);
});

test('file promises can only be passed to a system that supports them', () => {
  const promise = new Promised('a', bytesOf(''));
  assert.throws(() => new FilePromiseWrapper(promise), TypeError);
  const said: unknown[] = [];
  // The host methods are added to a subclass, so that `FilePromiseWrapper` itself stays without
  // them.
  class Lent extends FilePromiseWrapper {}
  back(Lent.prototype, {
    nativeInitMethodClosures() {},
    nativeOnHTTPStatus: (status: unknown) => said.push(status),
  });
  const source = new Source();
  const lent = new Lent(new Promised('a', source));
  lent.open();
  source.dispatchEvent(new HTTPStatusEvent('httpStatus', false, false, 200));
  lent.close();
  source.dispatchEvent(new HTTPStatusEvent('httpStatus', false, false, 201));
  // Status 201 is missing from the list because `close` has removed the listener.
  assert.deepEqual([said, lent.relativePath()], [[200], 'a']);
});

test('the clipboard for web pages converts MIME types and checks the data', () => {
  const view = new JSClipboard(true, true);
  view.setData('text/plain', 'hi');
  view.setData('custom', 5);
  assert.deepEqual([view.types, view.clipboard.getData('air:text')], [['text/plain', 'custom'], 'hi']);
  // A list with two addresses is refused by returning false, not by an error.
  assert.equal(view.setData('text/uri-list', 'http://a/\nhttp://b/'), false);
  view.setData('text/uri-list', '#c\r\nhttp://a/\r\n#d');
  // Lines that start with # are comments in this format and are dropped, which leaves one address.
  assert.equal(view.getData('text/uri-list'), 'http://a/');
  assert.throws(() => view.setData('text/plain', 5), { message: 'Data for text/plain must be of type String' });
  assert.throws(() => view.setData(JSClipboard.FILE_LIST_TYPE, [1]), /flash\.filesystem\.File$/);
  view.effectAllowed = 'linkMove';
  view.effectAllowed = 'anything';
  view.dropEffect = 'move';
  view.dropEffect = 'moving';
  // Unknown words are ignored and the last valid value stays. `linkMove` doesn't include copying,
  // so `allowCopy` is false.
  assert.deepEqual([view.effectAllowed, view.dragOptions?.allowCopy, view.dropEffect], ['linkMove', false, 'move']);
  const readOnly = new JSClipboard(false, false, view.clipboard);
  readOnly.clearAllData();
  readOnly.clearData('custom');
  // The view shares the clipboard of the first one but may not change it: all three types survive
  // both attempts to clear them.
  assert.deepEqual([readOnly.setData('a', 1), readOnly.types.length, readOnly.dropEffect], [false, 3, null]);
});
