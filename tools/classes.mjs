// Creates a record of each class, interface and package function that the sources register. It lists base classes,
// members and their types. The app needs these records for reflection (src/kernel/records.ts).
import fs from 'node:fs';
import path from 'node:path';
import { readDeclarations, THIS } from './declarations.mjs';
import { replaceFile, sources } from './files.mjs';
import { parse } from './typescript.mjs';

/** @import { ClassRecord } from '../src/kernel/records' */
/** @import { Declaration, FileContents, Member } from './declarations.mjs' */

/**
 * The app includes every file of these folders, even if nothing imports it. So code can look up each of their classes
 * by name.
 */
const ROOMS = ['playerglobal', 'controls', 'velmora', 'game'];
/** Contains the declarations of each file, with the time at which the file was changed. */
const CACHE = '.cache/classes.json';

/**
 * Returns the records of all registered classes, interfaces and functions: for each name, a text in JSON. The records
 * don't repeat the class of each member, nor mark internal members: `kernel/records.ts` adds both.
 * @param {Record<string, FileContents>} files
 */
function link(files) {
  /**
   * Finds the type behind a reference: in its file, or in one that this file re-exports.
   * @returns {Declaration | null}
   */
  const find = (reference) => {
    const [file, id] = reference.split('#');
    const { types = {}, reexports = [] } = files[file] ?? {};
    if (types[id]) return types[id];
    for (const [from, names] of reexports) {
      const found = (!names || names[id]) && find(`${from}#${names?.[id] ?? id}`);
      if (found) return found;
    }
    return null;
  };
  /** @type {(type: string, own: string) => string} */
  const nameOf = (type, own) => {
    if (!/[#|]/.test(type)) return type;
    if (type === THIS) return own;
    if (!type.includes('|')) return nameOf(find(type)?.is ?? type.split('#')[1], own);
    const names = new Set(type.split('|').map((t) => nameOf(t, own)));
    return names.size === 1 ? [...names][0] : '*';
  };
  /**
   * Returns the members of a class, and those of its base classes that aren't registered and so have no record.
   * @type {(type: Declaration) => Member[]}
   */
  const allMembers = ({ base, members = [] }) => {
    const parent = base ? find(base) : null;
    if (!parent?.members || parent.kind) return members;
    const isOwn = ({ place, entry }) => members.some((m) => m.place === place && m.entry.n === entry.n);
    return [...members, ...allMembers(parent).filter((m) => !isOwn(m))];
  };
  /** @type {(type: Declaration) => string[] | undefined} */
  const basesOf = ({ is: name, kind, base }) => {
    if (kind === 'function') return ['Function'];
    const known = base && nameOf(base, name);
    if (kind === 'interface') return known ? [known] : undefined;
    return known && known !== 'Object' && known !== name ? [known, 'Object'] : ['Object'];
  };
  /** @type {(type: Declaration) => ClassRecord} */
  const recordOf = (type) => {
    const { is: name, kind, parameters = null, isFinal, isDynamic, interfaces, unlisted = [] } = type;
    const record = /** @type {ClassRecord & Required<Pick<ClassRecord, 'fa'>>} */ ({
      t: kind,
      n: name,
      ...(isFinal ? { if: 1 } : {}),
      ...(isDynamic ? { id: 1 } : {}),
      bs: basesOf(type),
      in: interfaces,
      fa: { tr: { c: parameters } },
    });
    for (const { place, entry } of kind === 'class' ? allMembers(type) : (type.members ?? [])) {
      if (unlisted.includes(entry.n)) continue;
      const [side, view, list] = /** @type {['own' | 'static', 'tr' | 'pr', 'v' | 'a' | 'm']} */ (place.split(' '));
      const traits = side === 'own' ? record.fa : record;
      const members = traits[view] ?? {};
      traits[view] = members;
      members[list] = [...(members[list] ?? []), entry];
    }
    return record;
  };
  /** @type {Record<string, string>} */
  const records = {};
  for (const { types } of Object.values(files))
    for (const type of Object.values(types))
      if (type.kind)
        records[type.is] = JSON.stringify(recordOf(type), (key, value) =>
          typeof value === 'string' && key !== 'n' ? nameOf(value, type.is) : value,
        );
  return records;
}

/** Returns the records of all sources. Only files that have changed since the last build are parsed. */
function readRecords(sources) {
  /** @type {Record<string, FileContents & { time?: string }>} */
  const known = fs.existsSync(CACHE) ? JSON.parse(fs.readFileSync(CACHE, 'utf8')) : {};
  const version = fs.statSync('tools/declarations.mjs').mtimeMs;
  const times = new Map(sources.map((file) => [file, `${fs.statSync(file).mtimeMs} ${version}`]));
  const changed = sources.filter((file) => known[file]?.time !== times.get(file));
  for (const [file, tree] of parse(changed)) known[file] = { time: times.get(file), ...readDeclarations(file, tree) };
  const files = Object.fromEntries(sources.map((file) => [file, known[file]]));
  if (changed.length) replaceFile(CACHE, JSON.stringify(files));
  return link(files);
}

/**
 * esbuild plugin for two modules. `class-records` exports the records of all registered classes, interfaces and
 * functions by their names. `all-classes` exports the same, and imports every file in the folders `ROOMS`.
 */
export const allClasses = {
  name: 'all-classes',
  setup(build) {
    const filter = /^(all-classes|class-records)$/;
    build.onResolve({ filter }, ({ path }) => ({ path, namespace: 'classes', sideEffects: path === 'all-classes' }));
    build.onLoad({ filter, namespace: 'classes' }, ({ path: name }) => {
      const files = sources();
      const watchDirs = [...new Set(files.map((f) => path.resolve(path.dirname(f))))];
      if (name === 'all-classes') {
        const imports = ROOMS.flatMap((room) => files.filter((f) => f.startsWith(`src/${room}/`)));
        const contents = [...imports.map((f) => `import './${f}';`), `export { default } from 'class-records';`];
        return { contents: contents.join('\n'), resolveDir: process.cwd(), watchDirs };
      }
      try {
        return { contents: JSON.stringify(readRecords(files)), loader: 'json', watchDirs };
      } catch (e) {
        return { errors: [{ text: `The classes can't be read: ${e.message}` }], watchDirs };
      }
    });
  },
};
