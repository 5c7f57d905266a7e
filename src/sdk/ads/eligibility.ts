// Decides whether a placement may be shown now, by its rules and its earlier shows.
import * as Storage from '../core/Storage';
import { judge, type Placement } from './placements';

const DAY = 86_400_000;
/** The number of the current day. It changes at noon UTC. */
const today = (): number => Math.round(Date.now() / DAY);
const inSeconds = (ms: number): number => Math.round(ms / 1000);

const showsToday = (name: string): number =>
  Storage.getInt(`ad_${name}_lastShowDay`) === today() ? Storage.getInt(`ad_${name}_showNumsPerDay`) : 0;

export function isEligible(placement: Placement): boolean {
  if (placement.state === 'blocked') return false;
  const verdict = judge(placement.rules, {
    launches: Storage.getLaunchCount(),
    totalTime: inSeconds(Storage.getTotalPlayTime()),
    sessionTime: inSeconds(Storage.getSessionTime()),
    lastShowTime: Storage.getInt(`ad_${placement.name}_lastShowTime`),
    showsToday: showsToday(placement.name),
    now: Date.now(),
  });
  if (verdict === 'blocked') placement.state = verdict;
  return verdict === 'eligible';
}
/**
 * Records the time and number of a placement's shows, for its rules. Called when a show starts, even if nothing appears
 * later.
 */
export function countShow({ name }: Placement): void {
  const shows = showsToday(name) + 1;
  Storage.setValue(`ad_${name}_lastShowDay`, today());
  Storage.setValue(`ad_${name}_showNumsPerDay`, shows);
  Storage.setValue(`ad_${name}_lastShowTime`, inSeconds(Storage.getSessionTime()));
}
