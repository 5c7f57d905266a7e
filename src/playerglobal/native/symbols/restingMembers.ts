// A clip that rests off the stage catches up when code touches it. Its class's members see to that themselves; others, such as
// named children of a clip without a class of its own, are kept behind accessors meanwhile.
import { classMembers, className } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import { isEngineName } from './names';

export type RestingMembers = ReadonlyMap<string, unknown>;

/** Null: it has none. */
export function guardMembers(clip: DisplayObject): RestingMembers | null {
  const declared = classMembers(className(clip) ?? '');
  const defaults = Object.getPrototypeOf(clip);
  const fields = clip as unknown as Record<string, unknown>;
  const members = new Map<string, unknown>();
  for (const name of Object.keys(clip)) {
    if (isEngineName(name) || name in defaults || declared.has(name)) continue;
    members.set(name, fields[name]);
    Object.defineProperty(clip, name, {
      configurable: true,
      enumerable: true,
      get() {
        clip.__restoreTimeline();
        return fields[name];
      },
      set(value: unknown) {
        clip.__restoreTimeline();
        fields[name] = value;
      },
    });
  }
  return members.size ? members : null;
}
export function releaseMembers(clip: DisplayObject, members: RestingMembers): void {
  for (const [name, value] of members)
    Object.defineProperty(clip, name, { value, configurable: true, enumerable: true, writable: true });
}
