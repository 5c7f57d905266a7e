// Class records list the members that each class declares. The build generates them from the source. Reflection, object
// encoding and `for in` loops read them.
import { recordOfMaker } from './classes';
import { kernelHooks } from './hooks';

/** A parameter: `t` is its type, `o` is 1 if it is optional. */
export interface ParameterRecord {
  t: string;
  o?: 1;
}
/** A metadata tag: `n` name, `c` the arguments as written, `v` the arguments as pairs of key and value. */
export interface TagRecord {
  n: string;
  c?: string;
  v?: { k: string; v: string }[];
}
/**
 * A member: `n` name, `b` declaring class, `a` access, `t` type, `r` return type, `p` parameters, `d` metadata tags.
 */
export interface MemberRecord {
  n: string;
  b: string;
  a?: 'readonly' | 'readwrite' | 'writeonly';
  t?: string;
  r?: string;
  p?: ParameterRecord[];
  d?: TagRecord[];
}
/**
 * A group of members: `c` parameters of the constructor, `v` variables, `a` accessors, `m` methods, `d` metadata tags.
 */
export interface TraitsRecord {
  c?: ParameterRecord[] | null;
  v?: MemberRecord[];
  a?: MemberRecord[];
  m?: MemberRecord[];
  d?: TagRecord[];
}
/**
 * A class, or another definition of the kind `t`: `n` qualified name, `if` final, `id` dynamic, `bs` base classes, `in`
 * interfaces, `tr` public static members, `pr` other static members, `fa.tr` public instance members, `fa.pr` other
 * instance members.
 */
export interface ClassRecord {
  t?: 'class' | 'function' | 'interface' | 'var';
  n?: string;
  if?: 1;
  id?: 1;
  bs?: string[];
  in?: string[];
  fa?: { tr: TraitsRecord; pr?: TraitsRecord };
  tr?: TraitsRecord;
  pr?: TraitsRecord;
}

/**
 * Returns the record of a class without members of its own, for classes that a function creates. All constructor
 * parameters are optional.
 */
export const recordOfClass = (
  name: string,
  base: string,
  parameters: readonly string[],
  dynamic = true,
): ClassRecord => ({
  t: 'class',
  n: name,
  ...(dynamic && { id: 1 }),
  bs: [base, 'Object'],
  fa: { tr: { c: parameters.map((t) => ({ t, o: 1 })) } },
});

/** Class records by qualified name. A record is parsed when it is first read. */
export const classInfo = new Map<string, string | ClassRecord>();

export function getClassInfo(name: string): ClassRecord | undefined {
  const stored = classInfo.get(name) ?? recordOfMaker(name) ?? undefined;
  if (stored === undefined) return undefined;
  const record = typeof stored === 'string' ? complete(read(stored), name) : stored;
  classInfo.set(name, record);
  return record;
}
function read(text: string): ClassRecord {
  if (!text) return {};
  if (text.startsWith('{') && text.endsWith('}')) return JSON.parse(text) as ClassRecord;
  return JSON.parse(kernelHooks.unpackRecord(text)) as ClassRecord;
}

/**
 * Adds what the build omits to save space: the declaring class of each member, and the tag "internal" of the members in
 * `pr`.
 */
function complete(record: ClassRecord, name: string): ClassRecord {
  const { fa, tr, pr } = record;
  const internal = [pr, fa?.pr];
  for (const traits of [tr, fa?.tr, ...internal])
    for (const member of [traits?.v, traits?.a, traits?.m].flatMap((list) => list ?? [])) {
      if (member.b) continue;
      member.b = name;
      if (internal.includes(traits)) member.d = [{ n: 'internal' }];
    }
  return record;
}

const members = new Map<string, ReadonlyMap<string, string | undefined>>();
/**
 * Returns the instance members that a class and its base classes declare, with their types. The type of a method is
 * undefined.
 */
export function classMembers(name: string): ReadonlyMap<string, string | undefined> {
  const known = members.get(name);
  if (known) return known;
  const table = new Map<string, string | undefined>([['constructor', '*']]);
  const visited = new Set<string>();
  for (let current: string | undefined = name; current && !visited.has(current); ) {
    const record = getClassInfo(current);
    if (!record?.fa) break;
    visited.add(current);
    for (const side of [record.fa.pr, record.fa.tr])
      for (const list of [side?.v, side?.m, side?.a]) for (const m of list ?? []) table.set(m.n, m.t);
    current = record.bs?.[0];
  }
  members.set(name, table);
  return table;
}
