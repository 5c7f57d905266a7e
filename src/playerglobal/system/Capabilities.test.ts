/*
 * Checks the values that `Capabilities` derives from the host and from the browser's globals. Each
 * case builds new constants or changes the shared `host` object, sets made-up screen and window
 * values where it needs them, and then reads the result. The hook after each test undoes these
 * changes, so no test depends on an earlier one.
 */
import assert from 'node:assert/strict';
import { afterEach, test } from 'node:test';
import { type Host, host } from '../../kernel/host';
import { Capabilities, readConstants } from './Capabilities';

const page = globalThis as Record<string, unknown>;
const { CONSTS } = Capabilities;
const { os, osVersion } = host;
afterEach(() => {
  Capabilities.CONSTS = CONSTS;
  // The `os` getter reads `host` directly instead of `CONSTS`, so restoring the constants alone
  // wouldn't be enough.
  Object.assign(host, { os, osVersion });
  for (const name of ['screen', 'outerWidth', 'outerHeight', 'devicePixelRatio']) delete page[name];
});
const setHost = (changes: Partial<Host>, screen: [number, number], outer: [number, number], ratio: number): void => {
  Capabilities.CONSTS = readConstants({ ...host, ...changes });
  page.screen = { width: screen[0], height: screen[1] };
  [page.outerWidth, page.outerHeight] = outer;
  page.devicePixelRatio = ratio;
};
const readScreen = () => [Capabilities.screenResolutionX, Capabilities.screenResolutionY, Capabilities.screenDPI];

test('the version begins with the code of the platform', () => {
  const codes = { iOS: 'IOS', 'Mac OS X': 'MAC', Android: 'AND', Linux: 'LNX', Windows: 'WIN', 'Search Bot': 'UNK' };
  for (const [os, code] of Object.entries(codes))
    assert.equal(readConstants({ ...host, os }).version, `${code} 33,0,2,288`);
});

test('the screen size is in device pixels on phones and Macs, and has the orientation of the window', () => {
  setHost({ os: 'Windows' }, [1920, 1080], [1920, 1040], 1.25);
  assert.deepEqual(readScreen(), [1920, 1080, 96]);
  // A window of 800 x 1040 is upright while the screen is wide, so the sides are swapped.
  setHost({ os: 'Windows' }, [1920, 1080], [800, 1040], 1.25);
  assert.deepEqual(readScreen(), [1080, 1920, 96]);
  setHost({ os: 'Windows' }, [1080, 1920], [1080, 1880], 1);
  assert.deepEqual(readScreen(), [1080, 1920, 96]);
  setHost({ os: 'Mac OS X' }, [1440, 900], [1440, 860], 2);
  assert.deepEqual(readScreen(), [2880, 1800, 227]);
  // The window counts here, not the screen: 412 * 2.625 = 1081.5 and 869 * 2.625 = 2281.125.
  setHost({ os: 'Android', mobile: true }, [412, 915], [412, 869], 2.625);
  assert.deepEqual(readScreen(), [1081.5, 2281.125, 353.0625]);
});

test('the name of the operating system includes its version if that is known', () => {
  Object.assign(host, { os: 'Android', osVersion: '11' });
  assert.equal(Capabilities.manufacturer, 'Pellox Android 11');
  host.osVersion = '-';
  assert.equal(Capabilities.os, 'Android');
});
