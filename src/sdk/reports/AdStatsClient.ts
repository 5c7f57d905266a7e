// Sends statistics of sessions and advertisements to the publisher's server. Nothing waits for the responses.
import { request } from '../core/request';
import { settings } from '../core/settings';

/** How many lines the log for crash reports keeps. */
const LOG_LENGTH = 20;
/** How many events can wait for the start of the session. Later ones are dropped. */
const QUEUE_LENGTH = 100;
/** Fields that are part of each report. */
const session = { ip: '', domain: '', game_bundle: '', session_num: '0', locale: '' };
let isStarted = false;
let placement = 'unknown';
let callNumber = 1;
/** The network whose turn it is, or was last. Times are in ms since 1970. */
let network = '';
let networkStart = 0;
let placementStart = 0;
/** Events that were logged before the session has started. */
const queue: [type: string, creative: string][] = [];
const log: string[] = [];

/** Sends a report once, and ignores the response. */
export function post(path: string, data: object): void {
  if (!settings.statistics) return;
  const what = {
    url: `${settings.statistics}/${path}`,
    method: 'POST',
    contentType: 'application/json',
    data,
  } as const;
  request(what).catch(() => {});
}

/**
 * Requests the player's country from the server, then sends the events that were logged meanwhile. If the request
 * fails, `logEvent` sends nothing until the next launch.
 */
export async function init(domain: string, bundle: string, launch: number): Promise<void> {
  Object.assign(session, { domain, game_bundle: bundle, session_num: String(launch) });
  try {
    const answer = await request({
      url: settings.statistics && `${settings.statistics}/get-country/`,
      contentType: 'text/plain',
    });
    const { ip, locale } = JSON.parse(answer).result;
    Object.assign(session, { ip, locale });
  } catch {
    return;
  }
  isStarted = true;
  logEvent('start_session');
  for (const event of queue.splice(0)) logEvent(...event);
}
export function logEvent(type: string, creative = ''): void {
  if (!isStarted) {
    if (queue.length < QUEUE_LENGTH) queue.push([type, creative]);
    return;
  }
  post('set/event.php', {
    ...session,
    time: String(Date.now()),
    event_type: type,
    ...(creative ? { creative_name: creative } : {}),
    ...(type === 'start_session' ? { useragent: navigator.userAgent } : {}),
  });
}
/** Reports that a network was requested to show an advertisement, or has finished one. */
export function logAdapterEvent(type: 'request_ad' | 'complete_ad', message: unknown, provider: string): void {
  const text = message instanceof Error ? message.message : String(message ?? '');
  const { ip, domain, game_bundle, session_num, locale } = session;
  post('set/error.php', {
    provider_name: provider,
    ip,
    domain,
    game_bundle,
    session_num,
    locale,
    event_type: type,
    provider_call_num: callNumber,
    message: text,
    placement,
  });
  log.push(`[${provider}] ${type} : ${text}`);
  if (log.length > LOG_LENGTH) log.shift();
}
export function setPlacement(name: 'preroll' | 'midroll'): void {
  placement = name;
}
/** Called when a network's turn begins. `calls`: how many networks were tried before it for the same placement. */
export function setNetwork(name: string, calls: number): void {
  callNumber = calls + 1;
  network = name;
  networkStart = Date.now();
  if (calls === 0) placementStart = networkStart;
}
/** Describes the current or last show, for crash reports. */
export function aboutShow(): object {
  const secondsSince = (start: number): number => (start ? Math.floor((Date.now() - start) / 1000) : 0);
  return {
    providerName: network,
    providerShowTime: secondsSince(networkStart),
    waterFallTime: secondsSince(placementStart),
  };
}
/** Returns the last log lines, for crash reports. */
export const getLog = (): string => log.join(';');
