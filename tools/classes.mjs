// Creates a record of each class, interface and package function that the sources register. It lists base classes,
// members and their types. The app needs these records for reflection (src/kernel/records.ts).
import fs from 'node:fs';
import path from 'node:path';
import { COMPUTED, readDeclarations, THIS } from './declarations.mjs';
import { sources } from './files.mjs';

/** @import { ClassRecord } from '../src/kernel/records' */
/** @import { Declaration, FileContents, Member } from './declarations.mjs' */

/**
 * The app includes every file of these folders of src/, even if nothing imports it. So code can look up each of their
 * classes by name.
 */
const FOLDERS = ['playerglobal', 'controls', 'velmora', 'game'];
/** Types that the build can't read, because TypeScript computes them from others. */
const UNREADABLE = [COMPUTED, 'Readonly', 'NonNullable', 'InstanceType', 'ReturnType', 'Extract', 'Exclude'];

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
    const isOverridden = ({ isStatic, entry }) =>
      members.some((own) => own.isStatic === isStatic && own.entry.n === entry.n);
    return [...members, ...allMembers(parent).filter((member) => !isOverridden(member))];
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
    const members = kind === 'class' ? allMembers(type) : (type.members ?? []);
    for (const { isStatic, isInternal, isChild, list, entry } of members) {
      // The class of the child can depend on this type: see src/playerglobal/native/symbols/linkage.ts
      if (isChild && UNREADABLE.includes(nameOf(entry.t ?? '', name)))
        throw new Error(
          `${name} must declare the type of "${entry.n}" by its name, because the build can't compute it`,
        );
      if (unlisted.includes(entry.n)) continue;
      const side = isStatic ? record : record.fa;
      const access = isInternal ? 'pr' : 'tr';
      const traits = side[access] ?? {};
      side[access] = traits;
      traits[list] = [...(traits[list] ?? []), entry];
    }
    return record;
  };
  /** @type {Record<string, string>} */
  const records = {};
  for (const { types } of Object.values(files))
    for (const type of Object.values(types))
      if (type.kind)
        records[type.is] = JSON.stringify(recordOf(type), (key, value) =>
          typeof value === 'string' && key !== 'n' ? nameOf(value, type.is).replace(COMPUTED, '*') : value,
        );
  return records;
}

/**
 * The declarations of each file that has been parsed, with the time at which the file was changed.
 * @type {Map<string, FileContents & { time: number }>}
 */
const parsed = new Map();
/** Returns the records of all files. When `npm start` builds again, only changed files are parsed. */
function readRecords(files) {
  const times = new Map(files.map((file) => [file, fs.statSync(file).mtimeMs]));
  const changed = files.filter((file) => parsed.get(file)?.time !== times.get(file));
  for (const file of changed) parsed.set(file, { time: times.get(file), ...readDeclarations(file) });
  return link(Object.fromEntries(files.map((file) => [file, parsed.get(file)])));
}

/**
 * esbuild plugin for two modules. `class-records` exports the records of all registered classes, interfaces and
 * functions by their names. `all-classes` exports the same, and imports every file in the folders `FOLDERS`.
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
        const imports = FOLDERS.flatMap((folder) => files.filter((f) => f.startsWith(`src/${folder}/`)));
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
