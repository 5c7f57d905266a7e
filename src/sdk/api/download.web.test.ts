/*
 * Tests downloads and the start of the services through the public `Velmora` object, which
 * importing `main` creates. The services can be initialised only once per page, so the failing
 * start runs in a reloaded copy of the page.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { reload } from '../../../tools/testing/reload';
import { on } from '../core/SdkEventBus';
import '../main';

interface Services {
  initializeAsync(id: string): Promise<void>;
  startGameAsync(): Promise<void>;
  downloadAsync(addresses: unknown, sizes?: unknown, id?: string): Promise<void>;
  setRoot(element: HTMLElement): unknown;
  readonly evalArray: string[];
}
/**
 * A blob address has the origin of the page, so it passes the check of addresses without https.
 */
const script = (text: string): string => URL.createObjectURL(new Blob([text], { type: 'text/javascript' }));
const page = globalThis as unknown as { Velmora: Services; order?: string[] };

test('a download runs the scripts and starts the services, but unsafe addresses are rejected', async () => {
  const { Velmora } = page;
  page.order = [];
  await Velmora.downloadAsync([]);
  for (const wrong of [undefined, [''], 'http://elsewhere.example/a.js', ['data:text/javascript,order.push(0)']])
    await assert.rejects(Velmora.downloadAsync(wrong));
  on('sdk.inited', () => page.order?.push('inited'));
  // The first call also starts the services; the second finds them begun and only downloads.
  const download = Promise.all(
    ['first', 'second'].map((name) => Velmora.downloadAsync(script(`order.push("${name}")`), 20, 'part.site.game')),
  );
  const host = document.body.appendChild(document.createElement('div'));
  Velmora.setRoot(host);
  // The services are still starting, so the new root is only remembered. It is applied before the
  // promise of `initializeAsync` resolves.
  assert.equal(document.getElementById('sdk_root_div')?.parentNode === host, false);
  await Promise.all([Velmora.initializeAsync('part.site.game'), download]);
  // Sorted, because the downloads and the start may finish in any order.
  assert.deepEqual(page.order?.sort(), ['first', 'inited', 'second']);
  assert.equal(document.getElementById('sdk_root_div')?.parentNode, host);
});

test('the loading screen is removed if the services fail to start', async () => {
  const frame = (await reload()) as unknown as { Velmora: Services; document: Document };
  const loader = (): HTMLElement | null => frame.document.getElementById('sdk_loader_div');
  // The loading screen must have been there, or else its absence at the end would prove nothing.
  while (!loader()) await new Promise(requestAnimationFrame);
  await assert.rejects(frame.Velmora.initializeAsync(''));
  assert.equal(loader(), null);
});
