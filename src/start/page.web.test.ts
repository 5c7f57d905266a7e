/*
 * Runs the app's page in frames, with its scripts swapped for others, and polls the text that the
 * page shows. Limits are measured on the test's own clock, which isn't sped up: one second here is
 * twenty seconds for the page's timers.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import page from '../../app/index.html';

/**
 * Opens the app's page with other scripts, and with timers that run twenty times as fast. Returns a function that reads
 * the page's text.
 */
function open(scripts: Record<string, string>): () => string {
  const fast = 'const wait = setTimeout; setTimeout = (act, time, ...more) => wait(act, time / 20, ...more);';
  let html = page.replace('<head>', `<head><base href="/nowhere/"><script>${fast}</script>`);
  // A script that `scripts` doesn't name keeps its relative address, which the base puts under
  // /nowhere/. The last test relies on this.
  for (const [name, source] of Object.entries(scripts)) html = html.replace(`src="${name}"`, `src="${source}"`);
  const frame = document.createElement('iframe');
  frame.srcdoc = html;
  document.body.append(frame);
  return () => frame.contentDocument?.body?.textContent?.trim() ?? '';
}
async function until(isDone: () => boolean): Promise<void> {
  while (!isDone()) await new Promise((done) => setTimeout(done, 20));
}

test('the page tells the player if a script takes too long, until it has loaded', async () => {
  const start = performance.now();
  const text = open({ 'early.js': '/silence/early', 'main.js': 'data:text/javascript,asc={}' });
  await until(() => /has not come yet.*Try again/s.test(text()));
  assert.ok(performance.now() - start > 1400);
  await fetch('/answer/early');
  // A frame without a body also reads as empty, but the message was seen above, so here it has
  // gone.
  await until(() => text() === '');
});
test('the page waits longer for its script while other files are arriving', async () => {
  const start = performance.now();
  // The page's 20000 ms pass in 1000 ms here.
  const progress = 'data:text/javascript,setTimeout(()=>{lastProgress=1},20000)';
  const text = open({ 'early.js': progress, 'main.js': '/silence/main' });
  await until(() => /has not come yet/.test(text()));
  // 2150 ms are 43 s for the page, against 28 s (1400 ms) in the test above.
  assert.ok(performance.now() - start > 2150);
  await fetch('/answer/main');
});
test('the page tells the player if a script is missing', async () => {
  const text = open({});
  await until(() => /could not be loaded.*Try again/s.test(text()));
});
