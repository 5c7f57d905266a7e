import assert from 'node:assert/strict';
import { test } from 'node:test';
import { AccessibilityImplementation } from '../accessibility/accessibility';
import { ProductManager } from '../adobe/utils';
import { GestureEvent, TransformGestureEvent } from '../events/gestures';
import { IOErrorEvent } from '../events/statusEvents';
import { XML } from '../xml/XML';
import { SystemUpdater } from './installation';
import { System } from './System';
import { Worker } from './workers';

test('the memory use is 0 unless the browser reports it', () => {
  const report = { jsHeapSizeLimit: 6e9, totalJSHeapSize: 5e9, usedJSHeapSize: 1e9 };
  assert.deepEqual([System.totalMemory, System.freeMemory, System.privateMemory], [0, 0, 0]);
  Object.defineProperty(performance, 'memory', { configurable: true, value: report });
  // The values are read before the fake report is removed, and compared after that, so a failing
  // comparison can't leave the report behind for later tests.
  const { totalMemory, totalMemoryNumber, freeMemory, privateMemory } = System;
  Reflect.deleteProperty(performance, 'memory');
  // `totalMemory` is a 32-bit number, so 5e9 wraps around: 5000000000 - 4294967296 = 705032704.
  // `totalMemoryNumber` keeps the full value.
  assert.deepEqual([totalMemory, totalMemoryNumber, freeMemory, privateMemory], [705032704, 5e9, 1e9, 1e9]);
  const xml = new XML('<a b="1"><c/></a>');
  System.disposeXML(xml);
  assert.equal(xml.toXMLString(), '<a/>');
});

test('unsupported classes do nothing, but still check their arguments', () => {
  const worker = new Worker();
  worker.addEventListener('x', () => assert.fail());
  // The listener was accepted but not registered, so the event reaches nobody, and `dispatchEvent`
  // returns true because nothing prevented the default action.
  assert.deepEqual([worker.hasEventListener('x'), worker.dispatchEvent(new GestureEvent('x'))], [false, true]);
  const { errno, stub } = new AccessibilityImplementation();
  assert.deepEqual([errno, stub], [0, false]);
  const products = new ProductManager();
  assert.equal(products.download('a', 'file-1', ['folder_2']), false);
  assert.throws(() => products.download('a', 'file', ['..']));
  const updater = new SystemUpdater();
  const told: string[] = [];
  updater.addEventListener(IOErrorEvent.IO_ERROR, (event: IOErrorEvent) => told.push(event.type));
  // The updater passes on the error of its product manager under its own type: "diskError" goes in
  // and "ioError" comes out.
  updater._pm.dispatchEvent(new IOErrorEvent('diskError'));
  assert.deepEqual(told, ['ioError']);
});

test('the clone of a gesture event has neither a position nor a velocity', () => {
  const gesture = new TransformGestureEvent('gestureZoom', true, false, 'begin', 40, 30, 2);
  gesture.velocity = 2;
  gesture.ctrlKey = true;
  const copy = gesture.clone() as TransformGestureEvent;
  // The position 40, 30 becomes 0, 0 and the velocity 2 becomes NaN, while scale, phase and
  // modifier key survive. Strict `deepEqual` treats NaN as equal to NaN.
  assert.deepEqual(
    [copy.localX, copy.localY, copy.scaleX, copy.scaleY, copy.velocity, copy.phase, copy.ctrlKey],
    [0, 0, 2, 1, Number.NaN, 'begin', true],
  );
});
