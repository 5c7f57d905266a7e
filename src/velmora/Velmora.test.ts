import assert from 'node:assert/strict';
import { test } from 'node:test';
import { clock, scheduler } from '../kernel/asc';
import { SoundMixer } from '../playerglobal/media/SoundMixer';
import { SoundTransform } from '../playerglobal/media/SoundTransform';
import { LibInit, type Library } from './LibInit';
import { Velmora } from './Velmora';

test('without game services, all calls return default values', () => {
  const { ui, user, game } = Velmora;
  assert.deepEqual(
    [Velmora.getSDKVersion(), Velmora.getServiceProvider(), Velmora.getDevicePlatform(), game.getState()],
    ['1.2', 'other', 'unknown', 'idle'],
  );
  assert.deepEqual([user.getName(), user.getID(), Velmora.getLeaderboard(5)], ['Guest', 'default', []]);
  assert.deepEqual(
    [ui.isElementAvailable(), ui.isElementAvailable('logo'), ui.isElementInteractive()],
    [false, true, false],
  );
  // Time and frames are advanced by hand. Nothing is awaited, so both nested callbacks have to run
  // within the three rounds below.
  let now = 0;
  clock.now = () => now;
  const order: string[] = [];
  Velmora.initializeAsync('any').then(() => {
    order.push('initialised');
    Velmora.startGameAsync().then(() => order.push('started'));
  });
  // Comes first in `order`, although `then` was called before it: the callback must not run at
  // once.
  order.push('called');
  for (let i = 0; i < 3; i++) {
    now++;
    scheduler.frame();
    scheduler.resolve();
  }
  assert.deepEqual(order, ['called', 'initialised', 'started']);
});

test('the services mute the sound, unless the game handles "mute" itself', () => {
  const listeners: [event: string, listener: (...args: never[]) => void][] = [];
  const fire = (name: string): void => {
    for (const [event, listener] of listeners) if (event === name) listener();
  };
  const calls: unknown[][] = [];
  // Has only the members that this test reaches. There is no `setRoot`, so `initializeAsync` works
  // only while there is no current stage.
  const services = {
    initializeAsync: (id: string) => calls.push([id]),
    on: (...pair: (typeof listeners)[number]) => listeners.push(pair),
    game: { endAsync: (...end: unknown[]) => calls.push(end) },
  };
  // `__library` reads `lib` at each call, so `Velmora` uses the new object from here on.
  Object.assign(LibInit, { lib: services as unknown as Library });
  const volume = (): number => SoundMixer.soundTransform.volume;
  SoundMixer.soundTransform = new SoundTransform(0.4);
  Velmora.initializeAsync('id');
  Velmora.game.endAsync('');
  Velmora.game.endAsync('lost', 7, 2); // works without a previous call of `start`
  assert.deepEqual(calls, [['id'], ['', 0, -1], ['lost', 7, 2]]);
  // Nothing has been saved yet, so this must leave the volume alone.
  fire('unmute');
  assert.equal(volume(), 0.4);
  fire('mute');
  // The second "mute" must not save the volume 0 over the saved 0.4.
  fire('mute');
  assert.equal(volume(), 0);
  fire('unmute');
  assert.equal(volume(), 0.4);
  let heard = 0;
  fire('mute');
  // Registered while muted: this stops later muting, but the saved volume can still be restored.
  Velmora.on('unmute', () => heard++);
  fire('unmute'); // restores the volume from before the services muted the sound
  assert.deepEqual([volume(), heard], [0.4, 1]);
  // Now `muteGame` returns early and saves nothing, so the "unmute" below only reaches the game's
  // listener.
  fire('mute');
  assert.equal(volume(), 0.4);
  fire('unmute');
  assert.deepEqual([volume(), heard], [0.4, 2]);
});
