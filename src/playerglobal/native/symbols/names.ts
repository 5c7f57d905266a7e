// Makes named children available as properties of their clip.
import { classMembers, className } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import { MovieClip } from '../../display/MovieClip';

type Members = Record<string, unknown>;

/**
 * Returns whether a child's name can be a property of its clip. Names of existing members and names that start with
 * "__" can't.
 */
export const isMemberName = (name: string): boolean => !name.startsWith('__') && !(name in MovieClip.prototype);

export function setName(clip: DisplayObject, child: DisplayObject, name: string): void {
  if (isMemberName(name) && (clip as unknown as Members)[name] !== child) (clip as unknown as Members)[name] = child;
}
/**
 * Clears the clip's property that refers to a child. If the class declares the property, it gets its initial value
 * again instead of being deleted, because deleting it would slow down access to the clip's other properties.
 */
export function forgetName(clip: DisplayObject, child: DisplayObject): void {
  const name = child.__name;
  const members = clip as unknown as Members;
  if (!name || !isMemberName(name) || members[name] !== child) return;
  const defaults = Object.getPrototypeOf(clip);
  if (name in defaults) members[name] = defaults[name];
  else if (classMembers(className(clip) ?? '').has(name)) members[name] = undefined;
  else delete members[name];
}
