// Named children are members of their clip.
import { classMembers, className } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import { MovieClip } from '../../display/MovieClip';

type Members = Record<string, unknown>;

/** Names that every clip has already mean something else, and those with "__" are the engine's. */
export const isMemberName = (name: string): boolean => !name.startsWith('__') && !(name in MovieClip.prototype);
/** Games have names with "_", too. */
export const isEngineName = (name: string): boolean => name.startsWith('_') && !isMemberName(name);

export function setName(clip: DisplayObject, child: DisplayObject, name: string): void {
  if (isMemberName(name) && (clip as unknown as Members)[name] !== child) (clip as unknown as Members)[name] = child;
}
/** Declared members get their default: to delete them would leave the clip with slow ones. */
export function forgetName(clip: DisplayObject, child: DisplayObject): void {
  const name = child.__name;
  const members = clip as unknown as Members;
  if (!name || !isMemberName(name) || members[name] !== child) return;
  const defaults = Object.getPrototypeOf(clip);
  if (name in defaults) members[name] = defaults[name];
  else if (classMembers(className(clip) ?? '').has(name)) members[name] = undefined;
  else delete members[name];
}
