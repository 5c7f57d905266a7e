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
/** Sets how many networks were tried before the current one. The statistics count from 1. */
export function setCallNumber(calls: number): void {
  callNumber = calls + 1;
}
/** Returns the last log lines, for crash reports. */
export const getLog = (): string => log.join(';');
