// Class records: what a class declares, generated from its source, read by reflection, object encoding and enumeration.
import { recordOfMaker } from './classes';

export interface ParameterRecord {
  t: string;
  o?: 1;
}
export interface TagRecord {
  n: string;
  c?: string;
  v?: { k: string; v: string }[];
}
export interface MemberRecord {
  n: string;
  b: string;
  a?: 'readonly' | 'readwrite' | 'writeonly';
  t?: string;
  r?: string;
  p?: ParameterRecord[];
  d?: TagRecord[];
}
export interface TraitsRecord {
  c?: ParameterRecord[] | null;
  v?: MemberRecord[];
  a?: MemberRecord[];
  m?: MemberRecord[];
  d?: TagRecord[];
}
/** `t` kind, `n` qualified name, `if` final, `id` dynamic, `bs` bases, `in` interfaces, `fa` instance side; `tr` public, `pr` other members. */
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

/** For makers of class families: the record of a class without members of its own, whose parameters may all be left out. */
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

/** By qualified name; text until first read. */
export const classInfo = new Map<string, string | ClassRecord>();
/** Filled by the byte buffers: unpacks the Base64 text of a compressed record. */
export const packedRecords: { unpack: ((text: string) => string) | null } = { unpack: null };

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
  if (!packedRecords.unpack) throw new Error('A compressed class record was read before the byte buffers started');
  return JSON.parse(packedRecords.unpack(text)) as ClassRecord;
}

/** Adds what the build leaves out of the text: whose member one is, and that those of `pr` are internal. */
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
/** Declared instance members of a class and its bases, each with its declared type; methods have none. */
export function classMembers(name: string): ReadonlyMap<string, string | undefined> {
  let found = members.get(name);
  if (found) return found;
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
  found = table;
  members.set(name, found);
  return found;
}
