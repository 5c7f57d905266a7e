// Placements are moments at which advertisements may be shown. Each has rules, and several networks to choose from.
import type { PromotedGame } from '../ui/LeaderboardPanel';
import type { PlacementEntry } from './AdChannel';
import { type PlacementType, typeOf } from './codes';

/** An advertising network. */
export interface Provider {
  readonly name: string;
  /** The network's settings from the configuration. */
  readonly entry: object;
}
/** One of the networks that a placement can choose. */
export interface NetworkChoice {
  readonly name: string;
  /** The network's weight, as configured. */
  readonly prob: number;
  readonly entry: PlacementEntry;
}
export interface Placement {
  readonly name: string;
  readonly type: PlacementType;
  readonly rules: Rules;
  state: 'waiting' | 'eligible' | 'blocked';
  readonly channels: readonly NetworkChoice[];
}
/** The default values of a placement's rules. Times are in seconds, `startTime` and `endTime` are dates. */
const defaults = {
  /** The required number of launches, including this one. */
  startSession: 0,
  startGameplayTime: 0,
  startGameplayTimeInSession: 0,
  showInterval: 0,
  startTime: '',
  endTime: '',
  /** The maximum number of shows per day. -1: no limit. */
  showNumsPerDay: -1,
};
type Rules = typeof defaults;

/** The current state that `judge` compares with the rules. Times are in seconds, but `now` is in ms. */
export interface Moment {
  readonly launches: number;
  readonly totalTime: number;
  readonly sessionTime: number;
  /**
   * The `sessionTime` of the last show, maybe in an earlier session. 0: never shown. `showInterval` thus isn't exact
   * across sessions: after a show at second 40, an interval of 100 also prevents shows from second 40 of the next one.
   */
  readonly lastShowTime: number;
  readonly showsToday: number;
  readonly now: number;
}
/** Returns whether a placement may be shown now. "blocked": it can't become eligible before the next launch. */
export function judge(rules: Rules, moment: Moment): Placement['state'] {
  if (moment.launches < rules.startSession) return 'blocked';
  const sinceShow = moment.sessionTime - moment.lastShowTime;
  const isAllowed =
    moment.totalTime >= rules.startGameplayTime &&
    moment.sessionTime >= rules.startGameplayTimeInSession &&
    // `sinceShow` is negative if the last show was in an earlier, longer session
    !(rules.showInterval && moment.lastShowTime && sinceShow >= 0 && sinceShow < rules.showInterval) &&
    (!rules.startTime || moment.now >= Date.parse(rules.startTime)) &&
    (!rules.endTime || moment.now <= Date.parse(rules.endTime)) &&
    (rules.showNumsPerDay === -1 || moment.showsToday < rules.showNumsPerDay);
  return isAllowed ? 'eligible' : 'waiting';
}

/** Picks a network at random, by its share of all weights. */
export function pickChannel(channels: readonly NetworkChoice[], chance = Math.random()): NetworkChoice | undefined {
  let left = chance * channels.reduce((sum, { prob }) => sum + prob, 0);
  return channels.find(({ prob }) => {
    left -= prob;
    return left < 0;
  });
}

// reading the configuration

type Json = Readonly<Record<string, unknown>>;
const isObject = (value: unknown): value is Json => typeof value === 'object' && value !== null;
const listOf = (value: unknown): readonly unknown[] => (Array.isArray(value) ? value : []);

export interface Configuration {
  readonly type: string;
  readonly providers: readonly Provider[];
  readonly placements: readonly Placement[];
  /** The other games that the leaderboard promotes. */
  readonly games: readonly PromotedGame[];
}
/** Returns null if the text isn't a JSON object. */
export function readConfiguration(text: string): Configuration | null {
  try {
    const document = JSON.parse(text);
    if (!isObject(document)) return null;
    const providers = listOf(document.providers)
      .filter(isObject)
      .filter(({ name, active }) => name && Number(active) === 1)
      .map((entry) => ({ name: String(entry.name), entry }));
    const list = listOf(document.placements);
    return { type: String(document.type ?? ''), providers, placements: readPlacements(list), games: readGames(list) };
  } catch {
    return null;
  }
}
/** Reads the placements up to the first damaged one. */
function readPlacements(list: readonly unknown[]): Placement[] {
  const placements: Placement[] = [];
  let id = 0;
  for (const placement of list) {
    if (!isObject(placement)) break;
    const { name, type = 'interstitial', channels } = placement;
    if (!name || !channels) continue;
    if (!Array.isArray(channels) || !channels.every(isObject)) break;
    const code = typeOf(String(type));
    placements.push({
      name: String(name),
      type: code,
      rules: readRules(placement),
      state: 'waiting',
      channels: channels
        .filter((channel) => channel.name)
        .map((channel) => ({
          name: String(channel.name),
          prob: Number.parseInt(String(channel.prob), 10) || 0,
          entry: {
            ...channel,
            gamePlacementChannelID: ++id,
            gamePlacementName: String(name),
            gamePlacementType: code,
          },
        })),
    });
  }
  return placements;
}
/** Reads the games of the last placement that has the type "cross_promo". */
function readGames(list: readonly unknown[]): PromotedGame[] {
  const promotion = list.filter(isObject).filter(({ name, type }) => name && type === 'cross_promo');
  return listOf(promotion.pop()?.games)
    .filter(isObject)
    .map(({ link, image }) => ({ link: String(link), image: String(image) }));
}
function readRules(placement: Json): Rules {
  const number = (key: Exclude<keyof Rules, 'startTime' | 'endTime'>): number =>
    key in placement ? Number(placement[key]) : defaults[key];
  const text = (key: 'startTime' | 'endTime'): string => (typeof placement[key] === 'string' ? placement[key] : '');
  return {
    startSession: number('startSession'),
    startGameplayTime: number('startGameplayTime'),
    startGameplayTimeInSession: number('startGameplayTimeInSession'),
    showInterval: number('showInterval'),
    startTime: text('startTime'),
    endTime: text('endTime'),
    showNumsPerDay: number('showNumsPerDay'),
  };
}
