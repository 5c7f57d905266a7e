// What a games portal is told of the campaign. Without its interface nothing is told, and nothing noted.
import { int } from '../../kernel/asc';
import { changeRecord, saved } from '../game/savedRecord';

export interface Portal {
  readonly stats: { submit(name: string, value: number): void };
}
export const portal = {
  /** What the portal's module holds, once it is connected. */
  api: null as Portal | null,
};

export function submitStatistic(name: string, value: number): void {
  portal.api?.stats.submit(name, int(value));
}
/** An achievement is noted with the saved games, to be told again at each connection. */
export function submitAchievement(name: string): void {
  if (!portal.api) return;
  portal.api.stats.submit(name, 1);
  if (!saved.record) return;
  changeRecord({ kongAchievements: [...new Set(saved.record.kongAchievements).add(name)] }, true);
}
