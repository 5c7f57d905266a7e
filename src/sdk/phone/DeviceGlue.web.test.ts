import assert from 'node:assert/strict';
import { test } from 'node:test';
import { target } from '../core/page';
import { fire, on } from '../core/SdkEventBus';
import { settings } from '../core/settings';
import * as SdkRoot from '../ui/SdkRoot';
import * as DeviceGlue from './DeviceGlue';

const tell = (name: string): boolean => document.dispatchEvent(new Event(name, { cancelable: true }));

test('the phone mutes the game, and its back button leaves it', () => {
  const heard: string[] = [];
  for (const name of ['mute', 'unmute', 'pause', 'resume'] as const) on(name, () => heard.push(name));
  let ring = (_state: string): void => {};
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
  target.isMuted = true; // an advertisement
  ring('IDLE');
  tell('resume');
  target.isMuted = false;
  assert.equal(heard.splice(0).join(), 'mute,unmute,mute');

  const isAsked = (): boolean => document.getElementById('screen') !== null;
  assert.equal(tell('backbutton'), false);
  assert.ok(!isAsked());
  fire('sdk.game.started');
  target.isMuted = true;
  tell('backbutton');
  assert.ok(!isAsked());
  target.isMuted = false;
  tell('backbutton');
  assert.ok(isAsked());
  tell('backbutton');
  assert.ok(!isAsked());
  assert.equal(heard.splice(0).join(), 'pause,resume');

  settings.phone.inGameBackEvent = true;
  const keys: number[] = [];
  const keep = (event: KeyboardEvent): void => {
    keys.push(event.keyCode);
    event.preventDefault();
  };
  document.addEventListener('keyup', keep);
  tell('backbutton');
  assert.ok(!isAsked());
  document.removeEventListener('keyup', keep);
  tell('backbutton');
  assert.ok(isAsked());
  assert.deepEqual(keys, [16777238]);
});
