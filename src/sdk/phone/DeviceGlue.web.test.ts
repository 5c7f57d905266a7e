/*
 * Tests the phone app's glue and the reading of earlier data, with plain objects in place of
 * Cordova and its plugins. The first test sends document events and compares what reaches the
 * event bus and whether the exit window is open. Its steps build on each other, since the mute
 * state, the started game and the open window carry over. The second gives each read its own
 * hidden page and moves time by hand.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Clock } from '../../../tools/testing/clock';
import { fetchEarlierData } from '../core/migration';
import { velmora } from '../core/page';
import { fire, on } from '../core/SdkEventBus';
import * as SdkRoot from '../core/SdkRoot';
import { settings } from '../core/settings';
import * as DeviceGlue from './DeviceGlue';

/**
 * Returns false if a listener has called preventDefault, which works only because the event is
 * cancelable.
 */
const tell = (name: string): boolean => document.dispatchEvent(new Event(name, { cancelable: true }));

test('pauses and calls mute the game, and the back button asks whether to quit', () => {
  const heard: string[] = [];
  for (const name of ['mute', 'unmute', 'pause', 'resume'] as const) on(name, () => heard.push(name));
  let ring = (_state: string): void => {};
  // The glue reads these globals when 'deviceready' arrives, so they must exist before that.
  // Without the idfa plugin it doesn't ask for tracking.
  Object.assign(globalThis, {
    cordova: {},
    PhoneCallTrap: {
      onCall(listener: typeof ring) {
        ring = listener;
      },
    },
  });
  SdkRoot.ensureParent();
  DeviceGlue.start();
  tell('deviceready');

  tell('pause');
  tell('resume');
  ring('RINGING');
  velmora.isMuted = true; // as during an advertisement
  ring('IDLE');
  tell('resume');
  velmora.isMuted = false;
  // Five signals give three events: while `isMuted` is true, neither the end of the call nor
  // 'resume' unmutes the game.
  assert.equal(heard.splice(0).join(), 'mute,unmute,mute');

  const isAsked = (): boolean => document.getElementById('screen') !== null;
  // Before the game has started, the back button's default action is prevented, but no window
  // opens.
  assert.equal(tell('backbutton'), false);
  assert.ok(!isAsked());
  fire('sdk.game.started');
  velmora.isMuted = true;
  tell('backbutton');
  assert.ok(!isAsked());
  velmora.isMuted = false;
  tell('backbutton');
  assert.ok(isAsked());
  tell('backbutton');
  assert.ok(!isAsked());
  // Opening the exit window pauses the game and closing it resumes it.
  assert.equal(heard.splice(0).join(), 'pause,resume');

  settings.phone.inGameBackEvent = true;
  const keys: number[] = [];
  const keep = (event: KeyboardEvent): void => {
    keys.push(event.keyCode);
    // Cancelling keyup alone is enough for the glue to count the back key as consumed, so the
    // window stays closed.
    event.preventDefault();
  };
  document.addEventListener('keyup', keep);
  tell('backbutton');
  assert.ok(!isAsked());
  document.removeEventListener('keyup', keep);
  tell('backbutton');
  assert.ok(isAsked());
  // Only the first press is recorded, since the listener was removed before the second.
  assert.deepEqual(keys, [16777238]);
});

test("an earlier version's data are read by a hidden page, which is closed even if it fails", async () => {
  const clock = new Clock();
  const open = (answer: unknown): { tell(event: string): void; data: Promise<string>; state: string[] } => {
    const listeners = new Map<string, () => void>();
    const state: string[] = [];
    const page = {
      addEventListener: (event: string, listener: () => void) => listeners.set(event, listener),
      executeScript({ code }: { code: string }, done: (results: unknown[]) => void) {
        state.push(code);
        // Only the script that asks for the data gets the answer. The others get 0.
        done([code.includes('getData') ? answer : 0]);
      },
      close: () => state.push('closed'),
    };
    Object.assign(globalThis, {
      cordova: { file: { applicationDirectory: 'file:///app/' }, InAppBrowser: { open: () => page } },
    });
    return { tell: (event) => listeners.get(event)?.(), data: fetchEarlierData('id"'), state };
  };
  const good = open('saved');
  good.tell('loadstop');
  clock.pass(2000);
  assert.equal(await good.data, 'saved');
  // The quotation mark in the ID must arrive escaped, or it would end the string in the script too
  // early. The `&& 0` makes the script's result a plain number instead of a promise.
  assert.deepEqual(good.state, ['Velmora.initializeAsync("id\\"") && 0', 'Velmora.user.getData()', 'closed']);
  const silent = open('');
  // This page never reports an event, so only the passing of time can end the wait.
  clock.pass(20_000);
  const missing = open('');
  missing.tell('loaderror');
  assert.deepEqual(
    [await silent.data, await missing.data, silent.state, missing.state],
    ['', '', ['closed'], ['closed']],
  );
  assert.equal(clock.waiting, 0);
});
