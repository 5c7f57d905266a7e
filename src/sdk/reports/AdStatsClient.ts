// Tells the maker's server how sessions begin and how advertisements go. Nobody waits for it.
import { request } from '../core/HttpLoader';
import { settings } from '../core/settings';

const LOG_LENGTH = 20;
/** What each record tells of the session. */
const session = { ip: '', domain: '', game_bundle: '', session_num: '0', locale: '' };
let isStarted = false;
let placement = 'unknown';
let callNumber = 1;
const queue: [type: string, creative: string][] = [];
const log: string[] = [];

/** Its answer is never read. */
export function post(path: string, data: object): void {
  if (!settings.statistics) return;
  const what = {
    url: `${settings.statistics}/${path}`,
    method: 'POST',
    contentType: 'application/json',
    data,
  } as const;
  request(what).catch(() => {}); // not repeated
}

/** What was told before the server knows where the player is goes out then. */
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
    queue.push([type, creative]);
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
/** Of a network: it was asked for an advertisement, or has ended one. */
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
/** How many networks were tried before. */
export function setCallNumber(calls: number): void {
  callNumber = calls + 1;
}
/** The last lines, for reports of crashes. */
export const getLog = (): string => log.join(';');
