import assert from 'node:assert/strict';
import { test } from 'node:test';
import { clip, film, label, place, square } from '../../../tools/testing/fakes/timelines';
import { startContext } from '../../../tools/testing/renderer';
import { startStage } from '../../../tools/testing/stage';
import { define, scheduler } from '../../kernel/asc';
import type { Event } from '../events/Event';
import type { ProgressEvent } from '../events/statusEvents';
import jpeg from '../native/codec/fixtures/rgb444.jpg';
import gif from '../native/codec/fixtures/transparent.gif';
import { startCodec } from '../native/codec/startCodec';
import { swf } from '../native/format/swf/registry';
import { TagImportAssets } from '../native/format/swf/tags/assetNames';
import { current } from '../native/now';
import { FilmMovieClip } from '../native/symbols/FilmMovieClip';
import '../native/symbols/FilmShape';
import '../native/stage/frameLists';
import { make } from '../../../tools/film/values';
import { URLRequest } from '../net/URLRequest';
import { ApplicationDomain } from '../system/ApplicationDomain';
import { LoaderContext } from '../system/LoaderContext';
import { ByteArray } from '../utils/ByteArray';
import type { Bitmap } from './Bitmap';
import { Loader } from './Loader';
import type { MovieClip } from './MovieClip';

const asBytes = (content: Uint8Array | string): ByteArray =>
  new ByteArray().__fromArrayBuffer(typeof content === 'string' ? new TextEncoder().encode(content) : content.slice());
function filmBytes(): ByteArray {
  const bytes = new ByteArray();
  film([square(1)], [[label('here'), place(1, 1, { instanceName: 'box' })]]).publish(bytes);
  return bytes;
}
const addressOf = (bytes: ByteArray): string => URL.createObjectURL(new Blob([bytes.__bytes.slice()]));

/** Logs the events of a loader. `ended` resolves when loading has succeeded or failed. */
function listen(loader = new Loader()) {
  const log: string[] = [];
  const info = loader.contentLoaderInfo;
  let end: () => void;
  const ended = new Promise<void>((resolve) => {
    end = resolve;
  });
  for (const type of ['progress', 'construct', 'init', 'complete', 'ioError', 'securityError', 'unload'])
    info.addEventListener(type, (event: Event) => {
      const { bytesLoaded, bytesTotal } = event as ProgressEvent;
      log.push(
        type === 'progress' ? `${bytesLoaded} of ${bytesTotal}` : `${type}${loader.content ? ' with content' : ''}`,
      );
      if (/complete|Error/.test(type)) end();
    });
  return { loader, info, log, ended };
}

scheduler.start();
await startCodec();

test('a film is loaded from memory or from a URL, with the same events', async () => {
  const bytes = filmBytes();
  const { loader, info, log, ended } = listen();
  loader.loadBytes(bytes, new LoaderContext(false, new ApplicationDomain()));
  const domain = info.applicationDomain;
  await ended;
  const n = bytes.length;
  const end = ['init with content', 'complete with content'];
  assert.deepEqual(log, ['construct', `0 of ${n}`, `${n} of ${n}`, ...end]);
  const content = loader.content as MovieClip & { box: object };
  assert.ok(content.box && content.currentLabel === 'here' && content.loaderInfo === info);
  assert.ok(loader.getChildAt(0) === content && info.applicationDomain === domain);
  assert.match(info.url!, /\.swf\/\[\[DYNAMIC\]\]\/\d+$/);

  const second = listen();
  const address = addressOf(bytes);
  second.loader.load(new URLRequest(address));
  await second.ended;
  assert.deepEqual(second.log, [`${n} of ${n}`, 'construct', ...end]);
  const { url, bytes: loaded, contentType } = second.info;
  assert.deepEqual([url, loaded?.length, contentType], [address, n, 'application/x-shockwave-flash']);

  log.length = 0;
  loader.load(new URLRequest(address));
  assert.ok(
    !loader.content && !loader.numChildren && !log.length,
    'loading again removes the old content without events',
  );
  loader.close();
});

test('a film is loaded together with a film that it imports; a missing one is ignored', async () => {
  const imported = addressOf(filmBytes());
  const bytes = new ByteArray();
  film(
    [imported, '/nowhere.swf'].map((url) => make(TagImportAssets, { url })),
    [[]],
  ).publish(bytes);
  const { loader, log, ended } = listen();
  const before = swf.__instancesUids.length;
  loader.loadBytes(bytes);
  await ended;
  assert.equal(log.at(-1), 'complete with content');
  assert.equal(swf.__instancesUids.length, before + 2);
});

test('two films that import each other are downloaded once each', async () => {
  const names = ['a.swf', 'b.swf'];
  const fetched: string[] = [];
  const { open } = XMLHttpRequest.prototype;
  XMLHttpRequest.prototype.open = function (method: string, address: string | URL) {
    const name = String(address).split('/').at(-1)!;
    fetched.push(name);
    const bytes = new ByteArray();
    film([make(TagImportAssets, { url: names.find((other) => other !== name)! })], [[]]).publish(bytes);
    open.call(this, method, addressOf(bytes), true);
  };
  const { loader, log, ended } = listen();
  loader.load(new URLRequest('a.swf'));
  await ended;
  XMLHttpRequest.prototype.open = open;
  assert.deepEqual([log.at(-1), fetched], ['complete with content', names]);
});

test('pictures of each format are loaded; the codec module provides their bitmap at once', async () => {
  const svg = '\ufeff<?xml version="1.0"?><!-- a --> <svg xmlns="http://www.w3.org/2000/svg" width="7" height="5"/>';
  const files: [content: Uint8Array | string, type: string, width: number, isTransparent: boolean][] = [
    [jpeg, 'image/jpeg', 0, false],
    [gif, 'image/gif', 0, true],
    [svg, 'image/svg+xml', 7, true],
  ];
  for (const [content, type, width, isTransparent] of files) {
    const { loader, info, log, ended } = listen();
    loader.loadBytes(asBytes(content));
    const isEncoded = typeof content !== 'string';
    assert.equal(loader.content !== null, isEncoded, 'only SVG pictures, which the browser decodes, are shown later');
    assert.deepEqual(log, []);
    await ended;
    assert.deepEqual(log, ['init with content', 'complete with content']);
    const { bitmapData } = loader.content as Bitmap;
    assert.deepEqual([info.contentType, bitmapData?.transparent], [type, isTransparent]);
    assert.ok(width ? info.width === width : info.width > 0);
    assert.equal(loader.getChildAt(0), loader.content);
  }
  const { loader, log } = listen();
  loader.__loadBytes(asBytes(jpeg), true);
  assert.deepEqual(log, ['init with content', 'complete with content']);
});

test('changing the loaded bytes afterwards leaves the picture unchanged', async () => {
  startContext();
  for (const isDownload of [false, true]) {
    const bytes = asBytes(jpeg);
    const { loader, info, ended } = listen();
    if (isDownload) loader.load(new URLRequest(addressOf(bytes)));
    else loader.loadBytes(bytes);
    await ended;
    (info.bytes ?? bytes).clear();
    assert.notEqual((loader.content as Bitmap).bitmapData?.getPixel32(20, 20), 0);
  }
});

test('damaged, unsupported and missing files end in an "ioError" event', async () => {
  const damaged = filmBytes();
  damaged.length = 15;
  const packed = asBytes('CWS\u000a....not packed');
  const picture = asBytes(jpeg.slice(0, 10));
  for (const bytes of [damaged, packed, picture, asBytes('ID3 sound'), asBytes('neither')]) {
    for (const isDownload of [false, true]) {
      const { loader, log, ended } = listen();
      if (isDownload) loader.load(new URLRequest(addressOf(bytes)));
      else loader.loadBytes(bytes);
      await ended;
      assert.deepEqual(
        log.filter((line) => !line.includes(' of ')),
        ['ioError'],
      );
      assert.equal(loader.content, null);
    }
  }
  const { loader, log, ended } = listen();
  loader.load(new URLRequest('/nowhere.swf'));
  await ended;
  assert.equal(log.at(-1), 'ioError');
  assert.throws(() => loader.loadBytes(new ByteArray()), { id: 2100 });
  assert.throws(() => loader.loadBytes(null as unknown as ByteArray), { id: 2007 });
  assert.throws(() => loader.createSymbol('Box'), { message: 'No swf file is uploaded.' });
});

test('a film that is unloaded while it is prepared and then loaded again is shown once', async () => {
  const { loader, log, ended } = listen();
  loader.loadBytes(filmBytes());
  loader.unloadAndStop();
  loader.loadBytes(filmBytes());
  await ended;
  assert.equal(log.filter((line) => line.startsWith('construct')).length, 1);
  assert.equal(loader.numChildren, 1);
});

/** Loads the content with another loader. Events of loaders that were started earlier have been dispatched by then. */
async function loadAgain(content: Uint8Array | string): Promise<void> {
  const { loader, ended } = listen();
  loader.loadBytes(asBytes(content));
  await ended;
}
/** Waits for the "unload" event and for any later events of the same loader. */
async function unloaded(log: readonly string[], content: Uint8Array | string): Promise<void> {
  while (!log.includes('unload')) await new Promise((ok) => setTimeout(ok, 5));
  await loadAgain(content);
}

test('a loader dispatches no further events after its content was unloaded', async () => {
  for (const content of [jpeg, filmBytes().__bytes, '<svg xmlns="http://www.w3.org/2000/svg"/>']) {
    const { loader, info, log } = listen();
    loader.loadBytes(asBytes(content));
    loader.unload();
    await loadAgain(content);
    assert.deepEqual([log, loader.content, loader.numChildren, info.url], [['unload'], null, 0, null]);

    const { loader: second, log: secondLog } = listen();
    second.contentLoaderInfo.addEventListener('init', () => second.unload());
    second.loadBytes(asBytes(content));
    await unloaded(secondLog, content);
    assert.deepEqual(secondLog.slice(-2), ['init with content', 'unload']);
  }
  const { loader: unseen, info, log: late, ended } = listen();
  unseen.loadBytes(filmBytes());
  await ended;
  info.addEventListener('init', () => unseen.unload());
  late.length = 0;
  scheduler.pause(); // the page is hidden
  info.__contentComplete();
  await unloaded(late, filmBytes().__bytes);
  assert.deepEqual(late, ['init with content', 'unload']);

  const { loader, log } = listen();
  loader.contentLoaderInfo.addEventListener('progress', () => loader.unload());
  const bytes = filmBytes();
  loader.loadBytes(bytes);
  await unloaded(log, bytes.__bytes);
  assert.deepEqual(log, ['construct', `0 of ${bytes.length}`, 'unload']);
});

test('a film that unloads itself in its constructor or first frame dispatches no further events', async () => {
  startStage();
  let loader: Loader;
  class Leaving extends FilmMovieClip {
    constructor() {
      super();
      loader.unload();
    }
  }
  class Passing extends FilmMovieClip {
    constructor() {
      super();
      this.addFrameScript(0, () => loader.unload());
    }
  }
  define(Leaving, 'display.loader::Leaving');
  define(Passing, 'display.loader::Passing');
  for (const name of ['Leaving', 'Passing']) {
    const { log, ...rest } = listen();
    loader = rest.loader;
    const bytes = new ByteArray();
    film([], [[]], { 0: `display.loader.${name}` }).publish(bytes);
    loader.loadBytes(bytes);
    await unloaded(log, filmBytes().__bytes);
    assert.deepEqual([log, loader.numChildren], [['construct', 'unload'], 0], name);
  }
});

test('a clip that reloads a film in its constructor does not stop or skip frames of other clips', async () => {
  const { __frames } = current.stage ?? startStage();
  const bytes = new ByteArray();
  film([], [[], [], []]).publish(bytes);
  const { loader, ended } = listen();
  loader.loadBytes(bytes);
  await ended;
  class Taking extends FilmMovieClip {
    constructor() {
      super();
      loader.unloadAndStop();
      loader.loadBytes(bytes);
    }
  }
  define(Taking, 'display.loader::Taking');
  const clips = [film([clip(5, [], [])], [[], [place(1, 5)]], { 5: 'display.loader.Taking' }), film([], [[], []])].map(
    (timeline) => {
      const c = new FilmMovieClip();
      c.constructFromTag(timeline);
      return c;
    },
  );
  __frames.__frameEnter();
  const root = loader.content as FilmMovieClip;
  assert.deepEqual(
    [...clips, root].map((c) => c.currentFrame),
    [2, 2, 1],
  );
});
