// Tells the statistics server of the session, of what players tap, and how each network did. Nobody waits for it.
import { request } from '../core/HttpLoader';
import { toText } from '../core/SdkUtils';
import { settings } from '../core/settings';

const LINES = 20;

const player = { ip: '', locale: '' };
let page = { domain: '', game_bundle: '', session_num: '0' };
let isStarted = false;
let placement = 'unknown';
let callNumber = 1;
let waiting: [type: string, creative: string][] = [];
let lines: string[] = [];

const to = (path: string): string => settings.statistics && `${settings.statistics}/${path}`;
/** Its answer is never read. */
export function post(path: string, data: object): void {
  request({ url: to(path), method: 'POST', contentType: 'application/json', data }).catch(() => {});
}

/** Events go out once the server has told where the player is. */
export async function init(domain: string, bundle: string, session: number): Promise<void> {
  page = { domain, game_bundle: bundle, session_num: String(session) };
  waiting = [];
  lines = [];
  const answer = await request({ url: to('get-country/') }).catch(() => null);
  if (!answer?.byteLength) return;
  const { ip = '', locale = '' } = JSON.parse(toText(answer)).result ?? {};
  Object.assign(player, { ip, locale });
  isStarted = true;
  logEvent('start_session');
  for (const event of waiting.splice(0)) logEvent(...event);
}

export function logEvent(type: string, creative = ''): void {
  if (!isStarted) {
    waiting.push([type, creative]);
    return;
  }
  post('set/event.php', {
    ip: player.ip,
    domain: page.domain,
    game_bundle: page.game_bundle,
    time: String(Date.now()),
    session_num: page.session_num,
    locale: player.locale,
    event_type: type,
    ...(creative && { creative_name: creative }),
    ...(type === 'start_session' && { useragent: navigator.userAgent }),
  });
}

/** Errors are no JSON: their text goes out. */
const textOf = (message: unknown): string =>
  message instanceof Error ? message.message : message === undefined || message === null ? '' : String(message);

export function logAdapterEvent(type: 'request_ad' | 'complete_ad', message: unknown, network: string): void {
  const text = textOf(message);
  post('set/error.php', {
    provider_name: network,
    ip: player.ip,
    domain: page.domain,
    game_bundle: page.game_bundle,
    session_num: page.session_num,
    locale: player.locale,
    event_type: type,
    provider_call_num: callNumber,
    message: text,
    placement,
  });
  lines = [...lines, `[${network}] ${type} : ${text}`].slice(-LINES);
}
export function setPlacement(name: string): void {
  placement = name;
}
/** How many networks were asked before this one. */
export function setCallNumber(n: number): void {
  callNumber = n + 1;
}
/** The last lines about networks, for crash reports. */
export const getLog = (): string => lines.join(';');
