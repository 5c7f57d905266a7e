/*
 * Checks the event classes from the outside: what they print, clone, compute, reset and report to
 * reflection. The first test runs a table of events through `toString` and `clone`, and the later
 * ones cover what printed text can't show, such as fields that aren't printed or that a clone must
 * lose. Two states outlive a test: the pools, which belong to the classes, and `current.stage`,
 * which the drawing test has to set back to null.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { ArgumentError, className, getClassInfo, In, is } from '../../kernel/asc';
import type { Stage } from '../display/Stage';
import type { Point } from '../geom/Point';
import { current } from '../native/now';
import { integer } from '../native/utils/values';
import { ByteArray } from '../utils/ByteArray';
import { SoftKeyboardEvent } from './deviceEvents';
import { Event } from './Event';
import { EventDispatcher } from './EventDispatcher';
import { eventClass } from './eventClass';
import { PressAndTapGestureEvent } from './gestures';
import { FocusEvent, KeyboardEvent, MouseEvent, TextEvent, TimerEvent, TouchEvent } from './inputEvents';
import { AVStatusEvent } from './mediaEvents';
import * as status from './statusEvents';

/**
 * The message and the number come back in several expectations: as `ArgumentError: boom` in
 * printed text, as the `text` of an uncaught error, and as `errorID` 1009.
 */
const error = new ArgumentError('boom', 1009);
const list = ['a'];

test('`toString` prints the fields, and `clone` copies the constructor arguments', () => {
  // The stage coordinates are 0 and not NaN because both local coordinates are given, but the
  // events have no target that could convert them.
  const pointer = 'localX=1 localY=2 stageX=0 stageY=0';
  // Expands short names, so `keys('ctrl alt')` gives `ctrlKey=false altKey=false`.
  const keys = (names: string) =>
    names
      .split(' ')
      .map((n) => `${n}Key=false`)
      .join(' ');
  // Some rows also pin down conversions: a `delta` of 2.9 is cut to 2, a `keyCode` of -1 wraps to
  // 4294967295, and the gesture prints its coordinates as 0 although 1 to 4 were passed. None of
  // these events was dispatched, so `eventPhase=2` is the initial value.
  const table: [event: Event, text: string][] = [
    [
      new MouseEvent('x', true, false, 1, 2, null, true, false, false, true, 2.9),
      `[MouseEvent type="x" bubbles=true cancelable=false eventPhase=2 ${pointer} relatedObject=null ctrlKey=true altKey=false shiftKey=false buttonDown=true delta=2 commandKey=false controlKey=false clickCount=0]`,
    ],
    [
      new TouchEvent('x', true, false, 7, true, 1, 2),
      `[TouchEvent type="x" bubbles=true cancelable=false eventPhase=2 touchPointID=7 isPrimaryTouchPoint=true ${pointer} sizeX=NaN sizeY=NaN pressure=NaN relatedObject=null ${keys('ctrl alt shift command control')} timestamp=NaN touchIntent=null isTouchPointCanceled=false]`,
    ],
    [
      new KeyboardEvent('x', true, false, 97, -1),
      `[KeyboardEvent type="x" bubbles=true cancelable=false eventPhase=2 charCode=97 keyCode=4294967295 keyLocation=0 ${keys('ctrl alt shift')}]`,
    ],
    [new TextEvent('x'), '[TextEvent type="x" bubbles=false cancelable=false eventPhase=2 text=""]'],
    [
      new FocusEvent('x'),
      '[FocusEvent type="x" bubbles=true cancelable=false eventPhase=2 relatedObject=null shiftKey=false keyCode=0 direction="none"]',
    ],
    [new TimerEvent('x'), '[TimerEvent type="x" bubbles=false cancelable=false eventPhase=2]'],
    [
      new status.ErrorEvent('x', false, false, 't', 5),
      '[ErrorEvent type="x" bubbles=false cancelable=false eventPhase=2 text="t" errorID=5]',
    ],
    [
      new status.AsyncErrorEvent('x', false, false, 't', error),
      '[AsyncErrorEvent type="x" bubbles=false cancelable=false text="t" error=ArgumentError: boom]',
    ],
    [
      new status.IOErrorEvent('x', false, true, 't', 2032),
      '[IOErrorEvent type="x" bubbles=false cancelable=true eventPhase=2 text="t"]',
    ],
    [
      new status.SecurityErrorEvent('x'),
      '[SecurityErrorEvent type="x" bubbles=false cancelable=false eventPhase=2 text=""]',
    ],
    [
      new status.HTTPStatusEvent('x', false, false, 404, true),
      '[HTTPStatusEvent type="x" bubbles=false cancelable=false eventPhase=2 status=404 redirected=true responseURL=null]',
    ],
    [
      new status.ProgressEvent('x', false, false, 1, 2),
      '[ProgressEvent type="x" bubbles=false cancelable=false eventPhase=2 bytesLoaded=1 bytesTotal=2]',
    ],
    [
      new status.StatusEvent('x', false, false, 'c', 'l'),
      '[StatusEvent type="x" bubbles=false cancelable=false eventPhase=2 code="c" level="l"]',
    ],
    [new status.NetStatusEvent('x'), '[NetStatusEvent type="x" bubbles=false cancelable=false info=null]'],
    [
      new status.DataEvent('x', false, false, 'abc'),
      '[DataEvent type="x" bubbles=false cancelable=false eventPhase=2 data="abc"]',
    ],
    [
      new status.SyncEvent('x', false, false, list),
      '[SyncEvent type="x" bubbles=false cancelable=false eventPhase=2 changeList=a]',
    ],
    [
      new status.ActivityEvent('x', false, false, true),
      '[ActivityEvent type="x" bubbles=false cancelable=false eventPhase=2 activating=true]',
    ],
    [
      new status.FullScreenEvent('x', false, false, true),
      '[FullScreenEvent type="x" bubbles=false cancelable=false eventPhase=2 fullScreen=true interactive=false]',
    ],
    [
      new PressAndTapGestureEvent('x', true, false, 'all', 1, 2, 3, 4, true),
      `[PressAndTapGestureEvent type="x" bubbles=true cancelable=false phase="all" localX=0 localY=0 tapLocalX=0 tapLocalY=0 ctrlKey=true altKey=false shiftKey=false]`,
    ],
  ];
  for (const [event, text] of table) {
    assert.equal(String(event), text);
    // A clone that lost a printed field would differ in its text. Fields that aren't printed, such
    // as the `errorID` of an `IOErrorEvent`, escape this comparison and are checked in the next
    // test.
    const copy = event.clone();
    assert.equal(String(copy), text);
    assert.ok(copy !== event && className(copy) === className(event));
  }
});

test('only some events also clone fields that the constructor does not set', () => {
  // `movementX` and `isRelatedObjectInaccessible` are listed under `others` of `MouseEvent`, which
  // doesn't set `copiesOthers`, so the copy keeps their defaults.
  const mouse = new MouseEvent('x');
  mouse.movementX = 5;
  mouse.isRelatedObjectInaccessible = true;
  const copy = mouse.clone() as MouseEvent;
  assert.ok(copy.movementX === 0 && !copy.isRelatedObjectInaccessible && mouse.movementX === 5);

  assert.equal((new status.IOErrorEvent('x', false, false, '', 2032).clone() as status.IOErrorEvent).errorID, 2032);
  const http = new status.HTTPStatusEvent('x');
  http.responseURL = 'u';
  // The clone shares the header array with its original, so a change to the array is seen through
  // both events.
  const answer = http.clone() as status.HTTPStatusEvent;
  assert.ok(answer.responseHeaders === http.responseHeaders && answer.responseURL === 'u');
  // Separately constructed events must not share one default array, or headers added to one would
  // appear in the other.
  assert.notEqual(new status.HTTPStatusEvent('x').responseHeaders, http.responseHeaders);
  // The number wasn't passed by itself; it is that of the error.
  assert.equal(new status.AsyncErrorEvent('x', false, false, 't', error).errorID, 1009);
  // The string goes to `data`, while the `text` of the event stays empty.
  assert.equal(new status.DataEvent('x', false, false, 'abc').text, '');
});

test('an `UncaughtErrorEvent` has the text of its error; its clone has the text, but not the error', () => {
  const textOf = (thrown?: unknown) => new status.UncaughtErrorEvent('x', true, true, thrown).text;
  // The four cases are an error, which gives its message, an error event, which gives its text,
  // and two values without a text, undefined and 5, which give an empty string.
  assert.deepEqual([error, new status.ErrorEvent('x', false, false, 'inner'), undefined, 5].map(textOf), [
    ...['boom', 'inner', '', ''],
  ]);
  // Passing undefined selects the defaults of the class, and both are true, as the assertion on
  // `bubbles` and `cancelable` below requires.
  const event = new status.UncaughtErrorEvent('x', undefined, undefined, error);
  const copy = event.clone();
  assert.ok(event.bubbles && event.cancelable && event.error === error && !('error' in copy));
  assert.equal(String(copy), '[ErrorEvent type="x" bubbles=true cancelable=true eventPhase=2 text="boom" errorID=0]');
  assert.ok(is(copy, TextEvent) && !is(copy, status.UncaughtErrorEvent));
});

test('stage coordinates are computed by the current target', () => {
  const event = new MouseEvent('click');
  assert.ok(event.bubbles && Number.isNaN(event.stageX) && Number.isNaN(event.stageY));
  // One coordinate isn't enough: `localY` is still NaN, so `stageX` remains NaN, too.
  event.localX = 1;
  assert.ok(Number.isNaN(event.stageX));
  event.localY = 2;
  // A plain dispatcher has no `__localToGlobal`, so the position falls back to (0, 0).
  event.target = new EventDispatcher();
  assert.deepEqual([event.stageX, event.stageY], [0, 0]);
  // This stub shifts the point by (10, 20), so (1, 2) becomes (11, 22). `p` and `result` are the
  // same object here, which works because both sums are computed before `__setTo` is called.
  event.target = { __localToGlobal: (p: Point, result: Point) => result.__setTo(p.x + 10, p.y + 20) };
  assert.deepEqual([event.stageX, event.stageY], [11, 22]);
});

test('an event taken from the pool has default values again', () => {
  const event = MouseEvent.__pool.get().__init(MouseEvent.CLICK);
  event.movementX = 3;
  event._localX = 4;
  event.ctrlKey = true;
  event.__setTarget(event, event);
  // Releasing cleans the target and the fields under `others`. Constructor parameters such as
  // `localX` are reset later, by `__init`.
  MouseEvent.__pool.release(event);
  assert.ok(event.movementX === 0 && event.target === null);
  // Getting the same object back proves the reuse, without which the next comparison would say
  // nothing about leftovers such as `ctrlKey`.
  assert.equal(MouseEvent.__pool.get().__init(MouseEvent.MOUSE_UP, false), event);
  assert.equal(String(event), String(new MouseEvent(MouseEvent.MOUSE_UP, false)));
  // Each created class has a pool of its own, so a pooled `ErrorEvent` can't be a mouse event.
  assert.ok(!('localX' in status.ErrorEvent.__pool.get()));
});

test('`updateAfterEvent` draws the stage immediately', () => {
  let drawn = 0;
  // This call comes before the fake stage is set, so it mustn't add to `drawn`; the expected count
  // of 1 belongs to the keyboard event alone.
  new TimerEvent('timer').updateAfterEvent();
  current.stage = { __frames: { __updateAfterEvent: () => drawn++ } } as unknown as Stage;
  new KeyboardEvent('keyDown').updateAfterEvent();
  // `current` is shared by the whole program, so the fake stage must not outlive this test.
  current.stage = null;
  assert.equal(drawn, 1);
  const touch = new TouchEvent('touchBegin');
  assert.ok(touch.getSamples(new ByteArray()) === 0 && !touch.isToolButtonDown(0));
});

test('an event class can have a default type, and inherit `clone` and `toString`', () => {
  // The class has a default type but no `head`, which allows `new Quiet()` and leaves `toString`
  // to `Event`.
  const Quiet = eventClass('test::Quiet', Event, {
    constants: { QUIET: 'quiet', LEVEL: 3 },
    type: 'quiet',
    parameters: [{ level: integer(0) }],
    isClonedAsBase: true,
  });
  const event = new Quiet();
  assert.ok(event.type === Quiet.QUIET && event.level === 0);
  assert.equal(new Quiet('loud', true, false, 2.5).level, 2);
  assert.ok(!is(event.clone(), Quiet) && event.clone().type === 'quiet');
  // The inherited text names `Event` and omits `level`.
  assert.equal(String(event), '[Event type="quiet" bubbles=false cancelable=false eventPhase=2]');
});

test('reflection lists the fields and constants of created classes', () => {
  const record = getClassInfo('flash.events::ProgressEvent');
  assert.deepEqual(record?.bs, ['flash.events::Event', 'Object']);
  // Index 3 is the first parameter after `type`, `bubbles` and `cancelable`, here `bytesLoaded`;
  // `o: 1` marks it as optional.
  assert.deepEqual(record?.fa?.tr.c?.[3], { t: 'Number', o: 1 });
  assert.deepEqual(record?.fa?.tr.a?.[0], { n: 'bytesLoaded', b: record?.n, a: 'readwrite', t: 'Number' });
  assert.ok(!In(new status.ProgressEvent('x')).includes('_bytesLoaded'), 'private fields are not dynamic members');
  assert.deepEqual(record?.tr?.v?.[0], { n: 'PROGRESS', b: record?.n, a: 'readonly', t: 'String' });
  // Counts the parameters without the mark `o`. `ProgressEvent` requires only `type`,
  // `AVStatusEvent` requires nothing, and `SoftKeyboardEvent` reports all 3 + 2 as required
  // because of `needsAll`.
  const needed = [status.ProgressEvent, AVStatusEvent, SoftKeyboardEvent].map(
    (c) => getClassInfo(className(c)!)?.fa?.tr.c?.filter((parameter) => !parameter.o).length,
  );
  assert.deepEqual(needed, [1, 0, 5], 'the number of required constructor arguments');
});
