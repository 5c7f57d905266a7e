/*
 * Checks the cover over the game, the bundled pictures and the phone app's bundle names. The first
 * test is one long sequence on shared module state: it needs the cover before the game has
 * started, then fires the start event and goes on with the same elements, so its steps can't be
 * reordered.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Clock } from '../../../tools/testing/clock';
import { ui } from '../api/UiApi';
import { fire } from '../core/SdkEventBus';
import * as SdkRoot from '../core/SdkRoot';
import { pictures } from '../files/adDocuments';
import loaderSvg from '../files/loader.svg';
import { svg } from '../files/markup';
import * as adContainer from './adContainer';
import { phoneBundle } from './identity';

const at = (x: number, y: number): Element | null => document.elementFromPoint(x, y);
const button = (): HTMLElement | null => document.getElementById('sdkHTML5AdsCloseButton');

test('the cover is invisible until the game has started; then it dims the game and gets a close button', async () => {
  SdkRoot.ensureParent();
  adContainer.attach();
  adContainer.show();
  assert.equal(at(200, 200), adContainer.layer);
  // Relies on the order in which `attach` appends the children: backdrop first, then spinner.
  const [backdrop, spinner] = [...(adContainer.layer.parentElement?.children ?? [])] as HTMLElement[];
  assert.ok(backdrop && spinner);
  assert.equal(backdrop.style.display + spinner.style.display, 'nonenone');
  const clock = new Clock();
  let closings = 0;
  const close = (): void => void closings++;
  adContainer.armCloseButton(5000, false, close);
  clock.pass(5000);
  assert.equal(closings, 1);
  // `show` returns early while the cover is shown, so without this the later call would start no
  // fade.
  adContainer.hide();
  assert.notEqual(at(200, 200), adContainer.layer);

  fire('sdk.game.started');
  ui.setTheme('light', 0.7, 'default');
  adContainer.show();
  assert.equal(backdrop.style.background, 'rgb(255, 255, 255)');
  assert.equal(backdrop.style.opacity, '0.7');
  assert.equal(spinner.querySelector('#VelmLoaderSVG')?.getAttribute('fill'), '#000000');
  adContainer.armCloseButton(0, false, close);
  clock.pass(0);
  const { right, top, width } = button()!.getBoundingClientRect();
  const side = Math.min(innerWidth, innerHeight);
  // In thousandths of the window's shorter side: with 600 px, the insets are 12 px and the width
  // is 45 px.
  assert.deepEqual(
    [innerWidth - right, top, width].map((px) => Math.round((px / side) * 1000)),
    [20, 20, 75],
  );
  button()?.click();
  assert.equal(closings, 2);
  adContainer.armCloseButton(-1, true, close);
  assert.equal(button(), null);
  assert.equal(clock.waiting, 0);

  assert.ok(!adContainer.isCoveredByVendor());
  const box = adContainer.addBox('box');
  box.style.display = 'block';
  assert.ok(!adContainer.isCoveredByVendor());
  const ad = document.createElement('iframe');
  ad.style.cssText = 'width:100%;height:100%';
  box.append(ad);
  // An iframe without an address loads as soon as it is appended, so it already counts as loaded
  // here. One that hasn't loaded would be skipped.
  assert.ok(adContainer.isCoveredByVendor());
  adContainer.hide();
});

test('each bundled picture is valid, and a new element for each use', () => {
  for (const picture of pictures.values()) assert.ok(svg(picture));
  assert.notEqual(svg(loaderSvg), svg(loaderSvg));
});

test('advertisers know the phone app by a name of its own', () => {
  // A leading "part" is dropped only if other parts follow, so the last case keeps it.
  assert.equal(phoneBundle('part.site.game', 'android'), 'com.quillmarsh.site.game.partners');
  assert.equal(phoneBundle('part.game', 'huawei'), 'com.quillmarsh.game.huawei');
  assert.equal(phoneBundle('part', 'ios'), 'com.quillmarsh.part.partners');
});
