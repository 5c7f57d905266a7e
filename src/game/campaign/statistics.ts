// Reports statistics and achievements to a games portal. Does nothing until a portal is connected.
import { int } from '../../kernel/asc';
import { currentRecord, saveChange } from './savedRecord';

export interface Portal {
  readonly stats: { submit(name: string, value: number): void };
}
export const portal = {
  /** The API of the portal; null until the portal is connected. */
  api: null as Portal | null,
};

export function submitStatistic(name: string, value: number): void {
  portal.api?.stats.submit(name, int(value));
}
/** Submits an achievement to the portal. Also saves it, so that it can be submitted again in later sessions. */
export function submitAchievement(name: string): void {
  if (!portal.api) return;
  portal.api.stats.submit(name, 1);
  if (!currentRecord) return;
  saveChange({ kongAchievements: [...new Set(currentRecord.kongAchievements).add(name)] }, true);
}
