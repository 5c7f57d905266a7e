/*
 * Tests saving, choosing and loading files in a browser, without real dialogs or downloads. The
 * `click` methods of inputs and links are replaced: `choose` plays the part of the user in a
 * dialog, and `downloads` collects what was saved. The tests share one `log` of event types, which
 * `watch` empties whenever it is given a reference to observe.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { clock, scheduler } from '../../kernel/asc';
import { ByteArray } from '../utils/ByteArray';
import { XML } from '../xml/XML';
import { FileFilter } from './FileFilter';
import { FileReference } from './FileReference';
import { FileReferenceList } from './FileReferenceList';

const log: string[] = [];
const watch = <T extends FileReference | FileReferenceList>(reference: T): T => {
  log.length = 0;
  for (const type of ['select', 'cancel', 'open', 'complete', 'ioError'])
    reference.addEventListener(type, ({ type }) => log.push(type));
  return reference;
};
/**
 * Must be called before the step that causes the event, since an earlier event is missed.
 */
const event = (reference: FileReference, type: string): Promise<unknown> =>
  new Promise((done) => reference.addEventListener(type, done));
// Prevents real file dialogs: the browser would close them some time later, which dispatches "cancel".
HTMLInputElement.prototype.click = (): void => {};
/** Chooses files in an open file dialog. Without files, cancels the dialog. */
function choose(input: HTMLInputElement | null, ...files: File[]): void {
  // A `FileList` has no constructor, so a `DataTransfer` is used to build one.
  const chosen = new DataTransfer();
  for (const file of files) chosen.items.add(file);
  Object.assign(input!, { files: chosen.files });
  input?.dispatchEvent(new Event(files.length ? 'change' : 'cancel'));
}

/** The contents of the files that the page has offered as downloads, by file name. */
const downloads: Record<string, string> = {};
// The request is synchronous, so that the contents are already recorded when `save` returns.
HTMLAnchorElement.prototype.click = function (): void {
  const request = new XMLHttpRequest();
  request.open('GET', this.href, false);
  request.send();
  downloads[this.download] = request.responseText;
};

test('a saved file can be chosen and loaded again', async () => {
  const bytes = new ByteArray();
  bytes.writeUTF('abc');
  const saving = watch(new FileReference());
  saving.save(bytes, 'x.sav');
  assert.deepEqual([log, saving.name], [['open', 'complete'], 'x.sav']);
  saving.save('é', 'y.sav');
  assert.deepEqual({ ...downloads }, { 'x.sav': 'é' }, 'the file keeps its first name');
  new FileReference().save(new XML('<a/>'));
  assert.equal(downloads.saved_file, '<a/>');
  // The data is checked before "open" is dispatched, so the log stays empty.
  assert.throws(() => watch(saving).save(null), /invalid data/);
  assert.deepEqual(log, []);

  const loading = watch(new FileReference());
  // Without a chosen file, reading fails at once: "ioError" is dispatched, and "open" isn't.
  loading.load();
  assert.deepEqual(log.splice(0), ['ioError']);
  assert.equal(loading.browse(), true);
  choose(loading._input, new File([bytes.__bytes.slice()], 'game.sav'));
  // `writeUTF` puts a length of two bytes before the three letters, which makes 5 bytes.
  assert.deepEqual([loading.name, loading.type, loading.size], ['game.sav', '.sav', 5]);
  const loaded = event(loading, 'complete');
  loading.load();
  // "complete" is still absent, because a `FileReader` delivers its result asynchronously.
  assert.deepEqual(log, ['select', 'open']);
  await loaded;
  assert.equal(loading.data?.readUTF(), 'abc');

  loading.browse();
  // Large enough that its reading should still be under way when the small file is loaded. The
  // second `load` must abort it, or its data and a second "complete" would arrive too.
  const large = new File([new Uint8Array(5e7)], 'large');
  choose(loading._input, large);
  loading.load();
  loading.browse();
  choose(loading._input, new File(['small'], 'small'));
  loading.load();
  log.length = 0;
  await event(loading, 'complete');
  const again = new FileReference();
  again.__setFile(large);
  again.load();
  await event(again, 'complete'); // by now, the first load would have completed, too
  assert.deepEqual([log, loading.data?.length], [['complete'], 5]);
});

test('a file dialog without a result counts as cancelled a second after the page has regained the focus', () => {
  // Replaces the clock, so that `wait` can let seconds pass at once and then run the scheduled
  // work.
  let time = 0;
  clock.now = () => time;
  const wait = (ms: number): void => {
    time += ms;
    scheduler.frame();
    scheduler.resolve();
  };
  const [chosen, closed] = [new FileReference(), watch(new FileReference())];
  chosen.browse();
  chosen.addEventListener('cancel', () => log.push('never'));
  // The focus returns before the file arrives, as it can in a browser. The choice must then
  // prevent the "cancel" that the focus would lead to.
  dispatchEvent(new Event('focus'));
  choose(chosen._input, new File(['a'], 'a'));
  closed.browse();
  // Time alone doesn't cancel: the second counts from the focus at 2000 ms. Nothing has happened
  // at 2900, and "cancel" has come by 3100.
  wait(2000);
  dispatchEvent(new Event('focus'));
  wait(900);
  assert.deepEqual(log, []);
  wait(200);
  // Neither another focus nor a "cancel" event from the input itself may report the same dialog
  // twice.
  dispatchEvent(new Event('focus'));
  wait(2000);
  choose(closed._input);
  assert.deepEqual(log, ['cancel']);
  // A file that arrives after the assumed cancellation is still accepted.
  choose(closed._input, new File(['a'], 'late'));
  assert.deepEqual([log, closed.name], [['cancel', 'select'], 'late']);
});

test('a file dialog offers the types of its filters, and dispatches "cancel" when it is closed', () => {
  const one = watch(new FileReference());
  const accepted = (...extensions: string[]): string | null | undefined => {
    one.browse(extensions.map((extension) => new FileFilter('', extension)));
    return one._input?.getAttribute('accept');
  };
  // Patterns of several filters are joined into one list. "*.*" leaves the attribute empty, and
  // without filters it isn't set at all.
  assert.deepEqual(
    [accepted('*.sav'), accepted('*.jpg; *.png', '*.txt'), accepted('*.*'), accepted()],
    ['.sav', '.jpg,.png,.txt', '', null],
  );
  choose(one._input);
  assert.deepEqual([log, one.name], [['cancel'], null]);

  const list = watch(new FileReferenceList());
  list.browse();
  choose(list._input, new File(['a'], 'a'), new File(['bc'], 'b.c'));
  assert.deepEqual(
    list.fileList?.map(({ name, type, size }) => [name, type, size]),
    [
      ['a', '', 1],
      ['b.c', '.c', 2],
    ],
  );
  assert.deepEqual(log, ['select']);
});
