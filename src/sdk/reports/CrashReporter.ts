// Reports starts and errors to the publisher's server. Nothing waits for the responses.
import { getBrowserName, getLanguage, getOsName } from '../core/browser';
import * as CommonStorage from '../core/CommonStorage';
import { isGlobalCopy } from '../core/page';
import { request } from '../core/request';
import * as SdkLog from '../core/SdkLog';
import * as SdkRoot from '../core/SdkRoot';
import * as Storage from '../core/Storage';
import { settings } from '../core/settings';
import { aboutShow, getLog } from './AdStatsClient';

const BUILD = 429;
const MAX_RATE = 60;
let isStarted = false;
let device = '';
let driver = 'unknown';
let version = 0;
let isAppKnown = false;
let frameRate = 0;
let reportsLeft = 5;
let scripts = 'unknown';
/** The screen that the player sees. */
export type Screen = 'logo' | 'preroll' | 'game' | 'midroll' | 'moregames';
let screenName: Screen = 'logo';
export function setScreen(name: Screen): void {
  screenName = name;
}

const MARKETS = new Map([
  ['Android', 'android'],
  ['iOS', 'ios'],
]);
const getAppId = (): string => (isAppKnown ? Storage.getAppId() : 'all');
const about = (): object => ({
  appId: getAppId(),
  market: MARKETS.get(getOsName()) ?? 'html5',
  version,
  os: getOsName(),
  browser: getBrowserName(),
});
/** Calls a cloud function of the server, which speaks Parse's REST protocol. */
function call(name: 'session' | 'crash', details: object): void {
  if (!isStarted) return;
  const { address, applicationId, key } = settings.crashReports;
  request({
    url: `${address}functions/${name}`,
    method: 'POST',
    contentType: 'application/json',
    headers: {
      'X-Parse-Application-Id': applicationId,
      'X-Parse-REST-API-Key': key,
      'X-HTTP-Method-Override': 'POST',
    },
    data: { api: { version: 1.6 }, user: { udid: CommonStorage.getUserId(), name: scripts }, details },
  }).catch(() => {});
}

/** Starts to report errors. Called once the storage that all games share is open. */
export function init(sdkVersion: string, pageHost: string): void {
  if (!settings.crashReports.address) return;
  device = `${location.protocol}//${pageHost.replace('www.', '')}`;
  driver = findDriver();
  version = Number(`${sdkVersion}${BUILD}`);
  isStarted = true;
  if (isGlobalCopy) call('session', { ...about(), device });
  addEventListener('error', ({ message, error }) =>
    reportError(message || 'unknown error', error?.stack || 'no stack'),
  );
  measureRate(performance.now());
}
function findDriver(): string {
  const gl = document.createElement('canvas').getContext('webgl', { antialias: false });
  const info = gl?.getExtension('WEBGL_debug_renderer_info');
  const name = info && gl?.getParameter(info.UNMASKED_RENDERER_WEBGL);
  gl?.getExtension('WEBGL_lose_context')?.loseContext();
  return name || 'unknown';
}
let lastFrame = 0;
function measureRate(now: number): void {
  frameRate = Math.min(MAX_RATE, Math.round(1000 / (now - lastFrame)));
  lastFrame = now;
  requestAnimationFrame(measureRate);
}

/**
 * Reports the start of the game. Called once `Storage` has the game's id, which this report and all later ones include.
 */
export function sendSessionReport(): void {
  isAppKnown = true;
  call('session', { ...about(), device });
}
/** Sets the addresses of the game's downloaded scripts, separated by commas. All later reports contain them. */
export function setScriptList(list: string): void {
  scripts = list;
}

export function reportError(message: string, stack: string): void {
  if (!isStarted || reportsLeft === 0) return;
  reportsLeft--;
  const size = ({ width, height }: SdkRoot.Size): string => `${width}x${height}`;
  const { fullscreenElement, webkitFullscreenElement } = document as { webkitFullscreenElement?: Element } & Document;
  const time = Storage.getSessionTime();
  const isInBreak = screenName === 'preroll' || screenName === 'midroll';
  call('crash', {
    ...about(),
    message,
    subject: 'Unhandled error',
    device,
    stack,
    driver,
    viewport: `${size(SdkRoot.getParentSize())} / ${size(SdkRoot.getScreenSize())}`,
    fullscreen: Boolean(fullscreenElement ?? webkitFullscreenElement),
    locale: getLanguage(),
    time,
    avgfps: time <= 1000 ? MAX_RATE : frameRate,
    screen: screenName,
    log: getLog(),
    rest: JSON.stringify({ ...aboutBrowser(), ...(isInBreak && aboutShow()) }),
  });
}
const aboutBrowser = (): object => {
  const { userAgent, appVersion, appName } = navigator;
  return { bundle: getAppId(), userAgent, appVersion, appName };
};

/** Settles like `operation`, and reports its failure if that is an `Error`. */
export async function reported<T>(operation: Promise<T>): Promise<T> {
  try {
    return await operation;
  } catch (e) {
    if (e instanceof Error) {
      SdkLog.error(e);
      reportError(e.message, e.stack ?? '');
    }
    throw e;
  }
}
