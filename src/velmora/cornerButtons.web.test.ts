/*
 * Checks where the corner buttons stand, when they are visible and what a click passes to the
 * services. The film with their drawings is registered and the stage started before the first
 * button is created. The fake services record each opened element in a list, which the test
 * compares at the end of the clicks.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import films from 'made-films';
import { startStage } from '../../tools/testing/stage';
import { BUTTONS_FILM } from '../start/filmPaths';
import 'all-classes';
import { MouseEvent } from '../playerglobal/events/inputEvents';
import { startCodec } from '../playerglobal/native/codec/startCodec';
import { SWF } from '../playerglobal/native/format/swf/SWF';
import { ByteArray } from '../playerglobal/utils/ByteArray';
import { Logo, MoreGames } from './cornerButtons';

test('the buttons are placed in their corners and open screens of the services', async () => {
  await startCodec();
  for (const { path, bytes, hash } of films)
    if (path === BUTTONS_FILM) SWF.createInstance(new ByteArray().__fromArrayBuffer(bytes), hash).register();
  startStage();
  const opened: (string | undefined)[] = [];
  const sdk = {
    UIElements: { LOGO: 'logo' },
    ui: {
      isElementAvailable: (name?: string) => name === 'logo',
      isElementInteractive: () => true,
      openElement: (name?: string) => opened.push(name),
    },
  };
  const logo = new Logo(640, 480, sdk);
  const more = new MoreGames(640, 480, sdk);
  // The scale is 640 / 1024 = 0.625. For `more`, y is 480 - 32.5 - 31 * 0.625 = 428.125, cut to
  // 428.
  assert.deepEqual([logo.x, logo.y, more.x, more.y], [557, 440, 57, 428]);
  assert.deepEqual([logo.visible, more.visible], [true, false]);
  // The hidden button gets its event too, and opens its screen without a name.
  for (const button of [logo, more]) button.dispatchEvent(new MouseEvent(MouseEvent.CLICK));
  assert.deepEqual(opened, ['logo', undefined]);
  // No branch handles 'middle', so y keeps its 440 and only x changes.
  logo.align('middle', 'left');
  assert.deepEqual([logo.x, logo.y], [82, 440]);

  const alone = new Logo();
  assert.deepEqual([alone.x, alone.y, alone.scaleX], [891, 705, 1]);
  assert.deepEqual([alone.visible, alone.buttonMode], [true, false]);
  const upright = new MoreGames(480, 640, sdk, false);
  assert.equal(upright.y, Math.trunc(640 - (52 + 26) * (640 / 768)));
});
