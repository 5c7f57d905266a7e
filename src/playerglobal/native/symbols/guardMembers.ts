// A suspended clip must resume before game code uses it (`TimelineInternal.__resume`). The members of the API do this.
// Properties that game code or the timeline has added to the clip are replaced by accessors until then. Those that its
// class declares aren't, because that would make all code that uses them slower.
import { classMembers, className } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';

export type GuardedMembers = ReadonlyMap<string, unknown>;

/**
 * Replaces the properties that the clip's class doesn't declare by accessors. These resume the suspended clip before
 * they read or write the property. Returns the replaced values by name, or null if there are none.
 */
export function guardMembers(clip: DisplayObject): GuardedMembers | null {
  const declared = classMembers(className(clip) ?? '');
  const defaults = Object.getPrototypeOf(clip);
  const fields = clip as unknown as Record<string, unknown>;
  const members = new Map<string, unknown>();
  for (const name of Object.keys(clip)) {
    if (name.startsWith('__') || name in defaults || declared.has(name)) continue;
    members.set(name, fields[name]);
    Object.defineProperty(clip, name, {
      configurable: true,
      enumerable: true,
      get() {
        clip.__internal.__resume();
        return fields[name];
      },
      set(value: unknown) {
        clip.__internal.__resume();
        fields[name] = value;
      },
    });
  }
  return members.size ? members : null;
}
/** Replaces the accessors by normal properties again. `members`: the result of `guardMembers`. */
export function releaseMembers(clip: DisplayObject, members: GuardedMembers): void {
  for (const [name, value] of members)
    Object.defineProperty(clip, name, { value, configurable: true, enumerable: true, writable: true });
}
