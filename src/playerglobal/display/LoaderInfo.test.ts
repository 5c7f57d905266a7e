/*
 * Checks how `LoaderInfo` reports progress, builds the loader's URL and chooses a size. The tests
 * write its underscored fields and call its internal methods directly, so nothing is really
 * loaded, and they record the events with `listen`.
 */
import assert from 'node:assert/strict';
import { afterEach, test } from 'node:test';
import { scheduler, settings } from '../../kernel/asc';
import { Event } from '../events/Event';
import { URLRequest } from '../net/URLRequest';
import type { Loader } from './Loader';
import { LoaderInfo } from './LoaderInfo';
import { Sprite } from './Sprite';

// Both values are shared by all tests here, so a base URL or project name left by one of them
// would change `loaderURL` in the next.
afterEach(() => {
  URLRequest.__base = null;
  settings.projectName = '';
});

/**
 * The byte counts are read when a listener runs, not when the event is created. A delayed event
 * therefore logs the progress reached by then.
 */
const listen = (info: LoaderInfo): string[] => {
  const log: string[] = [];
  for (const type of ['progress', 'construct', Event.INIT, Event.COMPLETE])
    info.addEventListener(type, () => log.push(`${type} ${info.bytesLoaded}/${info.bytesTotal}`));
  return log;
};

test('"progress" is dispatched only if the progress has increased', () => {
  const info = new LoaderInfo();
  const log = listen(info);
  info.__setProgress(20, 40);
  // Neither 10 after 20 nor 5 after 40 is an increase, so this call leaves no entry.
  info.__setProgress(10, 5);
  info.__setProgress(30, 40);
  info.__contentComplete();
  // Progress is already 40/40, so the second completion adds only "init" and "complete".
  info.__contentComplete();
  assert.deepEqual(log, [
    ...['progress 20/40', 'progress 30/40', 'progress 40/40'],
    ...['init 40/40', 'complete 40/40', 'init 40/40', 'complete 40/40'],
  ]);
});

test('events are delayed until the page is visible again', () => {
  const info = new LoaderInfo();
  const log = listen(info);
  scheduler.pause();
  info.__setProgress(0, 1024);
  info.__contentComplete();
  assert.deepEqual(log, []);
  scheduler.frame();
  scheduler.resolve();
  assert.deepEqual(log, ['progress 1024/1024', 'progress 1024/1024', 'init 1024/1024', 'complete 1024/1024']);
});

test("the loader's URL consists of the base URL, one slash and the name of the project", () => {
  const info = new LoaderInfo();
  settings.projectName = 'Game';
  for (const address of ['/data/app', '/data/app/', '\\data\\app\\']) {
    URLRequest.__base = address;
    assert.equal(info.loaderURL, '/data/app/Game.swf');
  }
  settings.projectName = '';
  assert.equal(info.loaderURL, '/data/app/App.swf');
});

test('width and height are those of the loaded film, or else of the displayed content', () => {
  const info = new LoaderInfo();
  assert.deepEqual([info.width, info.height], [0, 0]);
  const content = new Sprite();
  content.graphics.beginFill(0);
  content.graphics.drawRect(0, 0, 30, 20);
  info._content = content;
  assert.deepEqual([info.width, info.height], [30, 20]);
  // The frame size wins over the content, which still measures 30 by 20.
  info._frameSize = { width: 640, height: 480 };
  assert.deepEqual([info.width, info.height], [640, 480]);
  assert.equal(info.loader, null);
  info._loader = {} as Loader;
  assert.equal(info.loader, info._loader);
  assert.equal(new LoaderInfo().uncaughtErrorEvents, info.uncaughtErrorEvents);
});
