/*
 * Feeds `readHost` with made-up browser facts and compares what it derives from them. Each row
 * pairs the facts with one line of expected text, and a last check reads the version of a plugin.
 * Since the facts are passed in, the real `navigator` plays no part in these results.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { type HostFacts, readHost } from './host';

test('browser, system and device are recognised by the user agent', () => {
  // `more` overrides the defaults. `cookieEnabled` is set, so `readHost` doesn't try to write a
  // cookie.
  const facts = (userAgent: string, more: Partial<HostFacts> = {}): HostFacts => ({
    userAgent,
    appVersion: userAgent.replace(/^Mozilla\//, ''),
    appName: 'Netscape',
    platform: '',
    maxTouchPoints: 0,
    cookieEnabled: true,
    ...more,
  });
  // Begins the user agents of two rows: with five touch points the device counts as an iOS tablet,
  // without them as a Mac.
  const mac = 'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) AppleWebKit/537.36 (KHTML, like Gecko)';
  // For tablets that present themselves as desktop computers, fixed versions are expected: the
  // third row gives Safari 13.0 although its user agent says 14.0. Chrome on a Mac is listed with
  // WebKit, because the system takes precedence over the browser.
  const rows: [HostFacts, string][] = [
    [
      facts(
        'Mozilla/5.0 (Linux; Android 10; Pixel 3) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/91.0.4472.120 Mobile Safari/537.36',
      ),
      'Chrome 91.0.4472.120 Chromium Android 10 true Roboto',
    ],
    [
      facts(
        'Mozilla/5.0 (iPhone; CPU iPhone OS 14_4 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/14.0 Mobile/15E148 Safari/604.1',
      ),
      'Safari 14.0 WebKit iOS 14.4 true -apple-system',
    ],
    [
      facts(`${mac} Version/14.0 Safari/605.1.15`, { platform: 'MacIntel', maxTouchPoints: 5 }),
      'Safari 13.0 WebKit iOS 13.0 true -apple-system',
    ],
    [
      facts('Mozilla/5.0 (X11; Linux x86_64) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/145.0.0.0 Safari/537.36', {
        userAgentData: { platform: 'Android' },
      }),
      'Chrome 145.0.0.0 Chromium Android 10.0 true Roboto',
    ],
    [
      facts('Mozilla/5.0 (Windows NT 10.0; Win64; x64) AppleWebKit/537.36 Chrome/70.0 Safari/537.36 Edge/18.17763'),
      'Microsoft Edge 18.17763 Chakra Windows 10 false Segoe UI',
    ],
    [
      facts('Mozilla/5.0 (Windows NT 6.1) AppleWebKit/537.36 Chrome/90.0 Safari/537.36'),
      'Chrome 90.0 Chromium Windows 7 false Times New Roman',
    ],
    [facts(`${mac} Chrome/90.0 Safari/537.36`), 'Chrome 90.0 WebKit Mac OS X 10_15_7 false -apple-system'],
    [
      facts('Mozilla/5.0 (X11; Linux x86_64; rv:60.0) Gecko/20100101 Firefox/60.0'),
      'Firefox 60.0 Monkey Linux - false _sans',
    ],
    [facts('Something odd', { appVersion: '4.5 (x)' }), 'Netscape 4.5 Chromium - - false _sans'],
  ];
  for (const [from, expected] of rows) {
    const h = readHost(from);
    assert.equal(
      [h.browser, h.browserVersion, h.browserEngine, h.os, h.osVersion, h.mobile, h.font].join(' '),
      expected,
    );
  }
  // Without `mimeTypes` the description alone decides: 32, 0 and 465 become "32.0 r465".
  const plugin = { name: 'Shockwave Flash', description: 'Shockwave Flash 32.0 r465' };
  assert.equal(readHost(facts('', { plugins: [plugin] })).flashVersion, '32.0 r465');
});
