/*
 * Checks event classes for desktop features by building events directly, without dispatching them.
 * The tests follow a constructor's values into the fields, through `clone` and into the type
 * checks, then cover the stack trace that is copied late. Each test makes its own objects, so
 * their order does not matter.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Clipboard } from '../desktop/Clipboard';
import { NativeDragOptions } from '../desktop/drag';
import { SQLError } from '../errors/errors';
import {
  FileListEvent,
  HTMLUncaughtScriptExceptionEvent,
  InvokeEvent,
  NativeDragEvent,
  NativeProcessExitEvent,
  NativeWindowDisplayStateEvent,
  ScreenMouseEvent,
  SQLErrorEvent,
} from './applicationEvents';
import { Event } from './Event';

test('fields have default values if the constructor gets only the event type', () => {
  const drag = new NativeDragEvent('nativeDragStart');
  // The strict `deepEqual` treats NaN as equal to NaN, which `===` would not.
  assert.deepEqual([drag.bubbles, drag.cancelable, drag.buttonDown, drag.stageX], [false, true, true, Number.NaN]);
  assert.equal(new NativeDragEvent('nativeDragDrop').buttonDown, false);
  const click = new ScreenMouseEvent(ScreenMouseEvent.CLICK);
  assert.deepEqual([click.type, click.localX, click.screenX, click.bubbles], ['click', 0, Number.NaN, false]);
  assert.deepEqual(
    [new InvokeEvent('invoke').reason, new NativeProcessExitEvent('exit').exitCode],
    ['standard', Number.NaN],
  );
  const state = new NativeWindowDisplayStateEvent('displayStateChange');
  assert.deepEqual([state.bubbles, state.afterDisplayState], [true, '']);
});

test('`clone` copies the constructor arguments, or returns a plain `Event`', () => {
  const drag = new NativeDragEvent('nativeDragStart', true, false, 1, 2, null, null, null, 'copy', true);
  // `buttonDown` is no constructor argument. The clone derives it from the type again, so the copy
  // is expected to have true despite this change.
  drag.buttonDown = false;
  const copy = drag.clone() as NativeDragEvent;
  assert.deepEqual([copy.localY, copy.dropAction, copy.controlKey, copy.buttonDown], [2, 'copy', true, true]);
  assert.equal(new FileListEvent('select', false, false, []).clone().constructor, Event);
  const error = new SQLErrorEvent('error', false, false, new SQLError('open', 'd', 'broken', 7));
  assert.deepEqual([error.text, (error.clone() as SQLErrorEvent).errorID], ['broken', 7]);
});

test('constructors reject objects of wrong classes', () => {
  // Fills the first six arguments, so that `values` start at `clipboard`. The cast lets wrong
  // classes get past the compiler and reach the runtime check.
  const drag = (...values: unknown[]) => new NativeDragEvent('x', false, true, 0, 0, null, ...(values as [null, null]));
  const [clipboard, options] = [new Clipboard(), new NativeDragOptions()];
  assert.equal(drag(clipboard, options).allowedActions, options);
  for (const make of [
    () => drag(options),
    () => drag(clipboard, clipboard),
    () => new SQLErrorEvent('x', false, false, new Error('x') as never),
  ])
    assert.throws(make, { errorID: 1034 });
});

test('the stack trace of a script exception is copied at the first read', () => {
  const thrown = { stackTrace: ['line 1'] };
  const event = new HTMLUncaughtScriptExceptionEvent(thrown);
  const stack = event.stackTrace;
  thrown.stackTrace.push('line 2');
  assert.ok(stack !== thrown.stackTrace && event.stackTrace === stack);
  assert.deepEqual([stack, new HTMLUncaughtScriptExceptionEvent('text').stackTrace], [['line 1'], null]);
});
