// Data that the game services save for one game on one device: the player's name, results, launches and saved game, and
// the configuration of the advertisements.
import { KeyTree } from './KeyTree';
import { fetchEarlierData } from './migration';
import { request } from './request';
import { SavedTree } from './SavedTree';
import * as SdkLog from './SdkLog';
import { encodeQuery, isPhoneApp, randomId, toText } from './SdkUtils';
import { limits, settings } from './settings';
import { within } from './within';

/** The part of the page's portal that is used here: `PortalProvider` describes all of it. */
interface Portal {
  readonly name: string;
  readonly owner: string;
  loadUserDataAsync(): Promise<string | undefined>;
  saveUserData(json: string): void;
}
const tree = new SavedTree();
let appId = '';
/** The portal to which the page belongs. `initializeAsync` sets it. */
let portal: Portal;
/** Resolves after the first attempt to read the database. */
let opening = Promise.resolve();
/**
 * True once the services have started without a record from the portal. A slow portal or database may still deliver
 * one, which is then merged with the changes made meanwhile.
 */
let acceptsLateRecord = false;
/** Play time of all earlier launches, in ms. */
let earlierPlayTime = 0;

export const getValue = <T>(key: string, initial: T): T => tree.getValue(key, initial);
export const getInt = (key: string, initial = 0): number => tree.getInt(key, initial);
export const getBool = (key: string, initial = false): boolean => Boolean(tree.getValue(key, initial));
export const setValue = (key: string, value: unknown, isSaved = true): void => tree.setValue(key, value, isSaved);

/** Opens the game's database. Never fails: without a database, the data are kept in memory. */
export async function initializeAsync(id: string, provider: Portal): Promise<void> {
  appId = id;
  portal = provider;
  opening = tree.open(`VelmoraSDK/${portal.name}/${id}`, () => {
    if (!acceptsLateRecord) return;
    const record = tree.getRecord();
    if (record) beginLaunch(record);
    else tree.save();
  });
  await within(limits.database, opening, undefined);
}
/** Called once the services have started. From now on, each save includes the play time. */
export function startSession(): void {
  tree.setValue('stats.session.loadDate', Date.now(), false);
  tree.beforeSave = () => tree.set('stats.install.playTime', getTotalPlayTime());
  tree.saveNow();
}

export async function loadUserDataAsync(): Promise<void> {
  if (!appId) throw new Error('APP_ID not configured');
  if (tree.player === null) throw new Error('USER_ID not configured');
  const fromPortal = portal.loadUserDataAsync().then(validRecord);
  const inTime = await within(limits.portal, fromPortal, undefined);
  const own = tree.getRecord();
  beginLaunch(inTime ?? own);
  acceptsLateRecord = !inTime;
  startPortalSaves(fromPortal, own !== undefined);
  await loadFromCloud();
  if (isPhoneApp() && !getUserData() && !getBool('user.migrated')) {
    setValue('user.migrated', true);
    fetchEarlierData(appId).then((data) => {
      if (data && !getUserData()) setUserData(data);
    }, SdkLog.error);
  }
}
/**
 * Returns `text` if it is a valid record with content, otherwise undefined. Damaged or empty records must not replace
 * the data of this device.
 */
function validRecord(text: string | undefined): string | undefined {
  const record = new KeyTree();
  return text && record.read(text) && record.toJson() !== '{}' ? text : undefined;
}
/**
 * Saves the data to the portal, too, from now on. First waits until the portal and the database have answered.
 * Otherwise, the empty data of a first launch could replace the player's data on the portal.
 */
async function startPortalSaves(record: Promise<string | undefined>, hasOwnData: boolean): Promise<void> {
  try {
    const late = await record;
    if (late && acceptsLateRecord) {
      acceptsLateRecord = false; // the portal's record is more important than that of a slow database
      beginLaunch(late);
    }
  } catch (e) {
    SdkLog.error(e);
    if (!hasOwnData) return;
  }
  await opening;
  tree.afterSave = saveToPortal;
  saveToPortal(tree.toJson());
}
function saveToPortal(json: string): void {
  try {
    portal.saveUserData(json);
  } catch (e) {
    SdkLog.error(e);
  }
}
/**
 * Loads the record of earlier launches and adds this launch to it. Called again if a slow database, portal or server
 * delivers another record, which replaces the first one.
 */
function beginLaunch(record: string | undefined): void {
  if (record) tree.adopt(record);
  earlierPlayTime = tree.getInt('stats.install.playTime');
  const now = Date.now();
  if (!tree.getInt('stats.install.date')) tree.set('stats.install.date', now);
  tree.set('stats.session.date', now);
  tree.set('stats.numLaunches', Math.max(0, getLaunchCount()) + 1);
  tree.saveNow(); // `save` would also delay the next save by three seconds
}
/**
 * If the page's address contains a player's id, loads that player's data from the server, unless this device already
 * has some.
 */
async function loadFromCloud(): Promise<void> {
  const user = new URLSearchParams(location.search).get('user_id');
  const isOurs = portal.owner === 'publisher';
  if (!user || !isOurs || !settings.cloudUserData || isPhoneApp() || getUserData()) return;
  const answer = askCloud('get', { user_id: user }).then((bytes) => JSON.parse(toText(bytes)));
  const cloud = await within(limits.portal, answer, null);
  const record = cloud?.result === 'ok' && validRecord(JSON.stringify(cloud.user_data));
  if (record) beginLaunch(record);
}
/** Stores the data on the server, from which `loadFromCloud` can load them on another page. */
export function saveToCloud(): void {
  askCloud('set', { user_id: getUserId(), user_data: tree.toJson() }).catch(() => {});
}
const askCloud = (action: 'get' | 'set', values: Readonly<Record<string, string>>): Promise<ArrayBuffer> =>
  request({
    url: settings.cloudUserData && `${settings.cloudUserData}/${action}/`,
    method: 'POST',
    contentType: 'application/x-www-form-urlencoded',
    data: encodeQuery(values),
    withCredentials: true, // the server identifies the browser by its cookie
  });

export const getAppId = (): string => appId;

// data about the player

export const getPlayerId = (): string | null => tree.player;
/** Sets the player's id, unless there already is one. */
export function setPlayerId(id: string): void {
  tree.player ??= id;
}
export const getUserId = (): string => userIdOf(tree);
/**
 * Returns the random id by which servers recognise this device. It is stored in the tree `of`, and created on the first
 * call.
 */
export function userIdOf(of: SavedTree): string {
  const known = of.getValue('user.uid', '');
  if (known) return known;
  const made = `${randomId()}${Date.now()}`;
  of.set('user.uid', made);
  of.save();
  return made;
}
export const getUserName = (): string => getValue('user.name', 'Guest');
export const setUserName = (name: string): void => setValue('user.name', name);
export const getUserPhoto = (): string | undefined => getValue('user.photo', undefined);
export const getUserData = (): string => getValue('user.data', '');
export const setUserData = (data: string): void => setValue('user.data', data);

// data about the player's results and launches

/** Returns the score of the last round. -1: it was 0, or there was no round. The same is true for `getLevel`. */
export const getScore = (): number => getInt('stats.install.score', -1);
export const setScore = (score: number): void => setValue('stats.install.score', score);
export const getLevel = (): number => getInt('stats.install.level', -1);
export const setLevel = (level: number): void => setValue('stats.install.level', level);
export const isLevelAutoIncrement = (): boolean => getBool('stats.install.level_auto_increment');
export const setLevelAutoIncrement = (): void => setValue('stats.install.level_auto_increment', true);
/** Adds 1 to the stored level. Reads it with `find`, because `getLevel` returns -1 for a stored 0. */
export const raiseLevel = (): void => setLevel(Number(tree.find('stats.install.level') ?? 0) + 1);
export const getLaunchCount = (): number => getInt('stats.numLaunches');
/**
 * Returns the milliseconds since the services started. While they are still starting, counts from their start in the
 * previous launch.
 */
export function getSessionTime(): number {
  const start = getInt('stats.session.loadDate');
  return start > 0 ? Date.now() - start : 0;
}
export const getTotalPlayTime = (): number => earlierPlayTime + getSessionTime();

// JSON texts that a server has sent to configure the advertisements

export const getAdConfig = (): string => getValue('cache.ad.config', '');
export const setAdConfig = (json: string): void => setValue('cache.ad.config', json);
let adConfigType = '';
/** Returns the type of the configuration in use, such as "no_adsense". */
export const getAdConfigType = (): string => adConfigType;
export function setAdConfigType(type: string): void {
  adConfigType = type;
}
export const getCrossPromoConfig = (): string => getValue('cache.ad.crosspromo.config', '');
export const setCrossPromoConfig = (json: string): void => setValue('cache.ad.crosspromo.config', json);
