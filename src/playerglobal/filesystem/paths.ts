// Functions for paths that are separated by "/" or, on Windows, by a backslash. Windows paths can also start with a
// drive or a server.

type Separator = '/' | '\\';

/**
 * Appends `components` to a path and removes ".", ".." and repeated separators. `isConfined`: the result can't be
 * outside of `path`.
 */
export function normalize(
  path: string,
  separator: Separator,
  components: readonly string[] = [],
  isConfined = false,
): string {
  const isWindows = separator === '\\';
  let parts = (isWindows ? path.replace(/\//g, separator) : path).split(separator);
  let root = isWindows ? '' : separator;
  if (isWindows && parts.length > 2 && !parts[0] && !parts[1] && parts[2]) {
    root = `${separator}${separator}${parts[2]}${separator}`;
    parts = parts.slice(3);
  } else if (isWindows && parts.length > 1 && parts[0]?.endsWith(':')) {
    root = `${parts[0]}${separator}`;
    parts = parts.slice(1);
  }
  const kept: string[] = [];
  const walk = (names: readonly string[], floor: number) => {
    for (const name of names) {
      if (name === '..') {
        if (kept.length > floor) kept.pop();
      } else if (name && name !== '.') kept.push(name);
    }
  };
  walk(parts, 0);
  walk(components, isConfined ? kept.length : 0);
  const text = kept.join(separator);
  if (root) return root + text;
  const hasDrive = (kept[0]?.indexOf(':') ?? -1) >= 0;
  if (kept.length === 1 && hasDrive && !text.startsWith(':')) return text + separator;
  return text ? (hasDrive ? text : separator + text) : separator;
}
export const isRelative = (path: string, separator: Separator): boolean =>
  separator === '/' ? !path.startsWith('/') : !/^[\\/]|:/.test(path);

export function hasPrefix(path: string, prefix: string, separator: Separator): boolean {
  if (path.length <= prefix.length) return path === prefix;
  return path.startsWith(prefix) && (prefix.endsWith(separator) || path[prefix.length] === separator);
}

const partsOf = (path: string, separator: Separator): string[] => {
  const parts = path.split(separator);
  return parts.length === 1 && !parts[0] ? [] : parts;
};
/**
 * Returns the relative path from `from` to `to`. `separator` is the one that both arguments use; the result always uses
 * "/". Returns null if they are on different drives, or if the result would need ".." and `mayClimb` is false.
 */
export function relativePath(from: string, to: string, separator: Separator, mayClimb: boolean): string | null {
  const [a, b] = [partsOf(from, separator), partsOf(to, separator)];
  let shared = 0;
  while (shared < a.length && shared < b.length && a[shared] === b[shared]) shared++;
  if (!mayClimb) return shared === a.length ? b.slice(shared).join('/') : null;
  if (!shared) return null;
  const isVolume = separator === '\\' ? !a[0] && !a[1] : !a[0] && (a[1] === 'mnt' || a[1] === 'Volumes');
  if (shared < 3 && isVolume) return null;
  return [...a.slice(shared).map(() => '..'), ...b.slice(shared)].join('/');
}
