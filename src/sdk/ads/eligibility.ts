// Whether a placement may show now, by its rules and by what was shown before.
import * as Storage from '../core/Storage';
import { judge, type Placement } from './placements';

const DAY = 86_400_000;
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
/** A show counts when it starts, not when it is seen. */
export function countShow({ name }: Placement): void {
  const shows = showsToday(name) + 1;
  Storage.setValue(`ad_${name}_lastShowDay`, today());
  Storage.setValue(`ad_${name}_showNumsPerDay`, shows);
  Storage.setValue(`ad_${name}_lastShowTime`, inSeconds(Storage.getSessionTime()));
}
