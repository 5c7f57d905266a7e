/*
 * Checks the reports by recording what the page would send, while the patched `XMLHttpRequest`
 * leads the requests to harmless addresses. The modules keep their state between the tests: the
 * log that the first one fills is part of the crash reports in the second.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { settings } from '../core/settings';
import * as AdStatsClient from './AdStatsClient';
import * as CrashReporter from './CrashReporter';

/**
 * The sent requests: their address and JSON body. Only the request for the player's country gets an answer with data.
 */
const sent: [path: string, record: Record<string, unknown>][] = [];
const { open, send } = XMLHttpRequest.prototype;
/**
 * `send` isn't told the address, so `open` remembers the original one here for each request.
 */
const addresses = new WeakMap<XMLHttpRequest, string>();
XMLHttpRequest.prototype.open = function (method: string, url: string | URL): void {
  addresses.set(this, String(url));
  open.call(
    this,
    method,
    /country/.test(String(url)) ? 'data:text/plain,{"result":{"ip":"1.2.3.4","locale":"NL"}}' : '/status/200',
    true,
  );
};
XMLHttpRequest.prototype.send = function (body?: string | null): void {
  // A request without a body, such as the one for the country, isn't recorded. The body itself
  // isn't passed on.
  if (body) sent.push([addresses.get(this) ?? '', JSON.parse(body)]);
  send.call(this);
};

test('events that are logged early are sent after the start of the session', async () => {
  settings.statistics = 'https://statistics';
  AdStatsClient.logEvent('logo', 'Velmora');
  // Unlike `logEvent`, this doesn't wait for the session, so its report comes first in `sent`,
  // before 'start_session' and the queued 'logo'.
  AdStatsClient.logAdapterEvent('request_ad', new Error('no ad'), 'network');
  await AdStatsClient.init('host', 'bundle', 3);
  const [adapter, start, logo] = sent.splice(0);
  assert.deepEqual(
    [adapter?.[0], adapter?.[1].message, adapter?.[1].provider_call_num],
    ['https://statistics/set/error.php', 'no ad', 1],
  );
  assert.deepEqual([start?.[1].event_type, start?.[1].locale, start?.[1].session_num], ['start_session', 'NL', '3']);
  assert.deepEqual([logo?.[0], logo?.[1].creative_name], ['https://statistics/set/event.php', 'Velmora']);
  // With the line from above, the log would have 21 lines. It keeps 20, so the oldest is removed
  // and the text begins with number 0.
  for (let i = 0; i < 20; i++) AdStatsClient.logAdapterEvent('complete_ad', i, 'network');
  assert.match(AdStatsClient.getLog(), /^\[network\] complete_ad : 0;.*complete_ad : 19$/);
  sent.length = 0;
});

test('at most five errors of the page are reported, with their stack and the latest log', () => {
  // Ignored before `init`, and not counted either: five reports are still left afterwards.
  CrashReporter.reportError('before the start', '');
  Object.assign(settings.crashReports, { address: 'https://crashes/', applicationId: 'id', key: 'key' });
  CrashReporter.init('1.2', 'games.test');
  const [session] = sent.splice(0);
  assert.equal(session?.[0], 'https://crashes/functions/session');
  const error = new Error('boom');
  CrashReporter.setScreen('midroll');
  // With 0 earlier calls, the network and the placement start at the same moment, so both times
  // are 0 seconds. They are in the report because the screen is 'midroll'.
  AdStatsClient.setNetwork('network', 0);
  for (let i = 0; i < 7; i++) dispatchEvent(new ErrorEvent('error', { message: 'boom', error }));
  assert.equal(sent.length, 5);
  const [path, { details, api }] = sent[0]!;
  const { message, stack, log, version, appId, avgfps, rest } = details as Record<string, unknown>;
  assert.equal(path, 'https://crashes/functions/crash');
  // The version joins '1.2' and the build number 429 to 1.2429. The id is 'all' because
  // `sendSessionReport` wasn't called.
  assert.deepEqual(
    [message, stack, log, version, appId, avgfps],
    ['boom', error.stack, AdStatsClient.getLog(), 1.2429, 'all', 60],
  );
  const { providerName, providerShowTime, waterFallTime } = JSON.parse(String(rest));
  assert.deepEqual([providerName, providerShowTime, waterFallTime], ['network', 0, 0]);
  assert.deepEqual(api, { version: 1.6 });
});
