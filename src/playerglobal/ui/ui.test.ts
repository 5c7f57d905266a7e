/*
 * Checks how browser key events become key codes and character codes, samples the key tables, and
 * checks the touch input mode without a touch screen. The events are plain objects with just `key`
 * and `keyCode`, so the tests need no browser.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Keyboard } from './Keyboard';
import { Multitouch } from './Multitouch';

test('each key has the code of the character that it writes', () => {
  const keys: [key: string, keyCode: number, charCode: number][] = [
    ['a', 65, 97],
    ['A', 65, 65],
    [' ', 32, 32],
    ['Enter', 13, 13],
    ['Tab', 9, 9],
    ['Escape', 27, 27],
    ['Delete', 46, 127],
    ['ArrowLeft', 37, 0],
    ['Pause', 19, 0],
    ['F5', 116, 0],
    ['F16', 127, 0],
    ['Meta', 91, 0],
    ['End', 35, 0],
  ];
  // 'a' and 'A' share the key code 65, so the result must depend on `key`. F16 has the key code
  // 127 but writes nothing, while Delete gives the character code 127.
  for (const [key, keyCode, charCode] of keys)
    assert.equal(Keyboard.__getCharCode({ key, keyCode } as KeyboardEvent), charCode, key);
  assert.equal(Keyboard.__getCharCode(null), 0);
});

test('keys have the same codes in all browsers', () => {
  const keys: [key: string, keyCode: number, code: number][] = [
    ['=', 61, Keyboard.EQUAL],
    ['+', 171, Keyboard.EQUAL],
    ['-', 173, Keyboard.MINUS],
    [':', 59, Keyboard.SEMICOLON],
    ['-', 189, Keyboard.MINUS],
    ['a', 65, Keyboard.A],
    ['AudioVolumeMute', 173, 173],
  ];
  // Neither field is enough alone: 173 becomes MINUS for '-', but stays 173 for AudioVolumeMute.
  for (const [key, keyCode, code] of keys)
    assert.equal(Keyboard.__getKeyCode({ key, keyCode } as KeyboardEvent), code, key);
});

test('the tables of key codes and key names are complete', () => {
  assert.deepEqual([Keyboard.PAUSE, Keyboard.SEARCH, Keyboard.Z, Keyboard.F15], [16777224, 16777247, 90, 126]);
  assert.equal(Keyboard.CharCodeStrings.length, 72);
  assert.equal(Keyboard.CharCodeStrings[71], Keyboard.KEYNAME_MODESWITCH);
  assert.deepEqual(
    [Keyboard.STRING_F35, Keyboard.STRING_INSERT, Keyboard.STRING_MODESWITCH],
    ['\uf726', '\uf727', '\uf747'],
  );
});

test('without a touch screen, the input mode cannot be changed', () => {
  // The assignment throws no error, but the mode stays 'none'.
  Multitouch.inputMode = 'touchPoint';
  assert.deepEqual([Multitouch.maxTouchPoints, Multitouch.inputMode], [0, 'none']);
});
