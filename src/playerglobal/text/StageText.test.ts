/*
 * Checks which text objects programs can't create, and how events travel from a `StageTextImpl` to
 * the `StageText` that it represents. As a real `StageText` can't be constructed, a plain
 * `EventDispatcher` takes its place.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Event } from '../events/Event';
import { EventDispatcher } from '../events/EventDispatcher';
import { KeyboardEvent } from '../events/inputEvents';
import { Keyboard } from '../ui/Keyboard';
import { StageText, StageTextInitOptions } from './StageText';
import { StageTextImpl } from './StageTextImpl';
import { StaticText } from './StaticText';

test('creating a `StageText` or a public `StaticText` throws an error', () => {
  assert.throws(() => new StageText(), TypeError);
  assert.throws(() => new StageText(new StageTextInitOptions()), TypeError);
  assert.throws(() => new StaticText(), { id: 2012 });
});

test('a `StageTextImpl` forwards events to its `StageText`, except for the keys of clipboard commands', () => {
  const heard: string[] = [];
  const stageText = new EventDispatcher();
  for (const type of ['keyDown', 'change'])
    stageText.addEventListener(type, (event: Event) => {
      heard.push(`${event}`);
      // Every relayed event is prevented here, which shows for which types this has an effect on
      // the original event.
      event.preventDefault();
    });
  const place = new StageTextImpl();
  const dispatcher = new EventDispatcher();
  place.addListenersForASImpl(stageText as StageText, dispatcher);
  // This listener is added after the relay, so it hears only events that the relay didn't stop.
  dispatcher.addEventListener('keyDown', () => heard.push('after'));
  const key = (keyCode: number, ctrlKey = false) => new KeyboardEvent('keyDown', true, false, 0, keyCode, 0, ctrlKey);
  // C alone is relayed, prevented and stopped. With Ctrl it skips the relay, so only "after" is
  // heard. The change event is relayed, but preventing its copy doesn't affect the original, so
  // the result is true.
  assert.equal(dispatcher.dispatchEvent(key(Keyboard.C)), false);
  assert.ok(dispatcher.dispatchEvent(key(Keyboard.C, true)));
  assert.ok(dispatcher.dispatchEvent(new Event('change', true)));
  assert.deepEqual(
    heard.map((text) => text.slice(0, 40)),
    ['[KeyboardEvent type="keyDown" bubbles=fa', 'after', '[Event type="change" bubbles=false cance'],
  );
  // the object isn't on the stage, so the default action is prevented
  assert.equal(place.dispatchEvent(key(Keyboard.BACK)), false);
});
