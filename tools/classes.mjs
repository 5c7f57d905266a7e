// Reads which classes, interfaces and package functions the sources register, and creates a record of each. It lists
// base classes, members and their types. The app needs these records for reflection (src/kernel/records.ts).
import fs from 'node:fs';
import path from 'node:path';
import { fileURLToPath } from 'node:url';
import { SyntaxKind as K } from 'typescript/ast';
import { API } from 'typescript/sync';
import { replaceFile } from './replaceFile.mjs';

/** @import { ClassRecord, MemberRecord, ParameterRecord } from '../src/kernel/records' */
/** @typedef {'class' | 'interface' | 'function'} Kind */
/**
 * A member of a class or interface. `place` says where the record lists it, such as "own tr v" for `fa.tr.v`, or
 * "static pr m" for `pr.m`.
 * @typedef {{ place: string, entry: MemberRecord }} Member
 */
/**
 * A type that a file declares, or a function that it registers. `kind` is missing if there is no record to create.
 *
 * Class records only contain registered names: `is` is the name of the type, or of what replaces a type that isn't
 * registered. For an alias, that is the type behind it; for a class, its base class; otherwise "Object".
 * @typedef {object} Declaration
 * @property {string} is
 * @property {Kind} [kind]
 * @property {string} [base]
 * @property {ParameterRecord[] | null} [parameters]
 * @property {Member[]} [members]
 * @property {boolean} [isFinal]
 * @property {boolean} [isDynamic]
 * @property {string[]} [interfaces]
 * @property {string[]} [unlisted] the names of members that the record omits
 */
/**
 * The declarations of a file by their identifiers, and its re-exports: pairs of a file and a table from the exported
 * names to those in that file. `export *` has no table.
 * @typedef {{ types: Record<string, Declaration>, reexports: [string, Record<string, string>?][] }} FileContents
 */

/**
 * The app includes every file of these folders, even if nothing imports it. So code can look up each of their classes
 * by name.
 */
const ROOMS = ['playerglobal', 'controls', 'buttons', 'game'];
/** Contains what `read` returned for each file, with the time at which the file was changed. */
const CACHE = '.cache/classes.json';

/** Returns the paths of all source files, without tests and declarations. */
export const sources = () =>
  fs
    .readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter((f) => f.endsWith('.ts') && !/\.(test|d)\.ts$/.test(f))
    .map((f) => `src/${f}`);

const has = (node, kind) => node.modifiers?.some((m) => m.kind === kind) ?? false;
const isCallOf = (node, name) => node?.kind === K.CallExpression && node.expression.text === name;
const option = (options, name) => options?.properties?.find((p) => p.name.text === name)?.initializer;
const isOn = (options, name) => option(options, name)?.kind === K.TrueKeyword;

/**
 * Yields `{ id, name, kind, options }` for each class, interface and function that a file registers. `id` is the
 * identifier in the source, `name` the registered name. Without a `kind`, the app itself creates the record. Functions
 * also have their `node`.
 * @returns {Generator<{ id: string, name: string, kind?: Kind, options?: any, node?: any }>}
 */
function* definitions(sf) {
  const functions = new Map(
    sf.statements.filter((s) => s.kind === K.FunctionDeclaration).map((s) => [s.name?.text, s]),
  );
  for (const s of sf.statements) {
    if (s.kind === K.ClassDeclaration) {
      const block = s.members.find((m) => m.kind === K.ClassStaticBlockDeclaration);
      const call = block?.body.statements.map((e) => e.expression).find((e) => isCallOf(e, 'define'));
      if (call) yield { id: s.name.text, name: call.arguments[1]?.text, kind: 'class', options: call.arguments[2] };
    }
    if (s.kind === K.VariableStatement)
      for (const { name, initializer } of s.declarationList.declarations) {
        if (initializer?.kind !== K.CallExpression) continue;
        const first = initializer.arguments[0]?.text;
        if (isCallOf(initializer, 'defineInterface')) yield { id: name.text, name: first, kind: 'interface' };
        // A class that a function creates, such as `const X = eventClass('flash.events::X', …)`. That function also
        // creates the class record, at run time.
        else if (first && (first === name.text || first.endsWith(`::${name.text}`)))
          yield { id: name.text, name: first };
      }
    if (s.kind === K.ExpressionStatement && isCallOf(s.expression, 'defineFunctions')) {
      const [packageName, table] = s.expression.arguments;
      for (const p of table.properties) {
        const id = p.name.text;
        const name = packageName.text ? `${packageName.text}::${id}` : id;
        const node = functions.get((p.initializer ?? p.name).text);
        if (node) yield { id, name, kind: 'function', node };
      }
    }
  }
}

/** Maps type names in TypeScript to those in class records, where "*" means any type. */
const TYPE_NAMES = {
  number: 'Number',
  string: 'String',
  boolean: 'Boolean',
  object: 'Object',
  unknown: '*',
  undefined: '*',
  void: 'void',
  never: 'void',
  AnyClass: 'Class',
  EventListener: 'Function',
  Partial: 'Object',
  Record: 'Object',
};

/** Returns the type of a member that has no declared type, by its initial value. */
const typeOfValue = (value) =>
  ({
    [K.TrueKeyword]: 'Boolean',
    [K.FalseKeyword]: 'Boolean',
    [K.NumericLiteral]: 'Number',
    [K.PrefixUnaryExpression]: 'Number',
    [K.StringLiteral]: 'String',
    [K.ArrayLiteralExpression]: 'Array',
  })[value?.kind] ?? '*';

/** The type `this`. */
const THIS = '#this';

/**
 * Returns the types that a file declares by their identifiers, and its re-exports. This depends on the file alone, so
 * it can be cached: types of the sources are references such as "src/game/Cor.ts#Cor", and "A|B" is a union. `link`
 * replaces both.
 * @returns {FileContents}
 */
function read(file, sf) {
  const sourceOf = (s) => `${path.join(path.dirname(file), s.moduleSpecifier.text)}.ts`;
  const namesOf = (elements) => elements.map((e) => [e.name.text, (e.propertyName ?? e.name).text]);
  const imports = new Map();
  /** @type {FileContents['reexports']} */
  const reexports = [];
  for (const s of sf.statements) {
    if (s.kind === K.ImportDeclaration)
      for (const [name, id] of namesOf(s.importClause?.namedBindings?.elements ?? []))
        imports.set(name, `${sourceOf(s)}#${id}`);
    if (s.kind === K.ExportDeclaration && s.moduleSpecifier)
      reexports.push([sourceOf(s), s.exportClause && Object.fromEntries(namesOf(s.exportClause.elements))]);
  }
  const refer = (name) => imports.get(name) ?? `${file}#${name}`;

  /** @returns {string} */
  const type = (node) => {
    if (!node) return '*';
    switch (node.kind) {
      case K.ArrayType:
      case K.TupleType:
        return 'Array';
      case K.FunctionType:
        return 'Function';
      case K.ConstructorType:
        return 'Class';
      case K.ThisType:
        return THIS;
      case K.TypeOperator:
      case K.ParenthesizedType:
        return type(node.type);
      case K.IntersectionType:
        return type(node.types[0]);
      case K.TypeLiteral:
        return 'Object';
      case K.LiteralType:
        return (
          { [K.StringLiteral]: 'String', [K.NumericLiteral]: 'Number', [K.NullKeyword]: '*' }[node.literal.kind] ??
          'Boolean'
        );
      case K.UnionType: {
        const types = node.types.filter((t) => t.literal?.kind !== K.NullKeyword && t.kind !== K.UndefinedKeyword);
        return types.map(type).join('|') || '*';
      }
    }
    const text = sf.text.slice(node.pos, node.end).trim().replace(/<.*/s, '');
    return TYPE_NAMES[text] ?? (/^[A-Z]$|[^\w$.]/.test(text) ? '*' : refer(text));
  };
  const declaredType = (node) => (node.type ? type(node.type) : typeOfValue(node.initializer));
  /** @returns {ParameterRecord[]} */
  const parametersOf = (m) =>
    m.parameters.map((p) => ({
      t: declaredType(p),
      ...(p.questionToken || p.initializer || p.dotDotDotToken ? { o: 1 } : {}),
    }));

  /** Returns the members of a class or interface: where the record lists each, and its entry there. */
  const membersOf = (node) => {
    /** @type {Member[]} */
    const members = [];
    /** @type {(m: any, list: 'v' | 'a' | 'm', entry: Omit<MemberRecord, 'n' | 'b'>) => void} */
    const add = (m, list, entry) => {
      const n = m.name.text;
      const isInternal = n.startsWith('_') || has(m, K.PrivateKeyword) || has(m, K.ProtectedKeyword);
      const place = `${has(m, K.StaticKeyword) ? 'static' : 'own'} ${isInternal ? 'pr' : 'tr'} ${list}`;
      const twin = list === 'a' && members.find((x) => x.place === place && x.entry.n === n);
      if (twin) twin.entry.a = 'readwrite';
      else members.push({ place, entry: /** @type {MemberRecord} */ ({ n, ...entry }) });
    };
    const variable = (m) =>
      add(m, 'v', { a: has(m, K.ReadonlyKeyword) ? 'readonly' : 'readwrite', t: declaredType(m) });
    for (const m of node.members) {
      if (m.kind === K.Constructor) for (const p of m.parameters) if (p.modifiers?.length) variable(p);
      if (!m.name?.text) continue;
      if (m.kind === K.PropertyDeclaration || m.kind === K.PropertySignature) variable(m);
      if (m.kind === K.MethodDeclaration || m.kind === K.MethodSignature)
        add(m, 'm', { r: type(m.type), ...(m.parameters.length ? { p: parametersOf(m) } : {}) });
      if (m.kind === K.GetAccessor) add(m, 'a', { a: 'readonly', t: type(m.type) });
      if (m.kind === K.SetAccessor) add(m, 'a', { a: 'writeonly', t: type(m.parameters[0].type) });
    }
    return members;
  };

  /** @type {FileContents['types']} */
  const types = {};
  for (const node of sf.statements) {
    if (node.kind === K.TypeAliasDeclaration) types[node.name.text] = { is: type(node.type) };
    if (node.kind !== K.ClassDeclaration && node.kind !== K.InterfaceDeclaration) continue;
    const extended = node.heritageClauses?.find((h) => h.token === K.ExtendsKeyword)?.types[0];
    const base = extended && refer((extended.expression ?? extended.typeName).text);
    const construction = node.members.find((m) => m.kind === K.Constructor);
    types[node.name.text] = {
      is: (node.kind === K.ClassDeclaration && base) || 'Object',
      base,
      parameters: construction?.parameters.length ? parametersOf(construction) : null,
      members: membersOf(node),
    };
  }
  for (const { id, name, kind, node, options } of definitions(sf)) {
    if (!name) throw new Error(`${file}: ${id} must be registered under a name in plain quotes`);
    const textsOf = (key) => option(options, key)?.elements.map((e) => e.text);
    try {
      // functions aren't types, and the same one may be registered under several names
      types[kind === 'function' ? name : id] = {
        ...(node ? { parameters: parametersOf(node) } : types[id]),
        is: name,
        kind,
        isFinal: isOn(options, 'final'),
        isDynamic: isOn(options, 'dynamic'),
        interfaces: textsOf('implements')?.map(refer),
        unlisted: textsOf('unlisted'),
      };
    } catch (cause) {
      throw new Error(`${file}: ${id} must be registered with options that are written out`, { cause });
    }
  }
  return { types, reexports };
}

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
  /** @type {(type: string, own?: string) => string} */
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
  const allMembers = ({ base, members }) => {
    const parent = base && find(base);
    if (!parent?.members || parent.kind) return members;
    const isOwn = ({ place, entry }) => members.some((m) => m.place === place && m.entry.n === entry.n);
    return [...members, ...allMembers(parent).filter((m) => !isOwn(m))];
  };
  const basesOf = {
    class: (base, name) => (base && base !== 'Object' && base !== name ? [base, 'Object'] : ['Object']),
    interface: (base) => base && [base],
    function: () => ['Function'],
  };
  /** @type {(type: Declaration) => ClassRecord} */
  const recordOf = (type) => {
    const { is: name, kind, base, parameters = null, isFinal, isDynamic, interfaces, unlisted = [] } = type;
    /** @type {ClassRecord} */
    const record = {
      t: kind,
      n: name,
      ...(isFinal ? { if: 1 } : {}),
      ...(isDynamic ? { id: 1 } : {}),
      bs: basesOf[kind](base && nameOf(base), name),
      in: interfaces,
      fa: { tr: { c: parameters } },
    };
    for (const { place, entry } of kind === 'class' ? allMembers(type) : (type.members ?? [])) {
      if (unlisted.includes(entry.n)) continue;
      const [side, view, list] = /** @type {['own' | 'static', 'tr' | 'pr', 'v' | 'a' | 'm']} */ (place.split(' '));
      const traits = side === 'own' ? record.fa : record;
      traits[view] ??= {};
      traits[view][list] ??= [];
      traits[view][list].push(entry);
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
  const version = fs.statSync(fileURLToPath(import.meta.url)).mtimeMs;
  const known = fs.existsSync(CACHE) ? JSON.parse(fs.readFileSync(CACHE, 'utf8')) : {};
  const files = {};
  let parser = null;
  try {
    for (const file of sources) {
      const time = `${fs.statSync(file).mtimeMs} ${version}`;
      if (known[file]?.time === time) files[file] = known[file];
      else {
        parser ??= new API();
        files[file] = { time, ...read(file, parser.createSourceFileFromFile(file).sourceFile) };
      }
    }
  } finally {
    parser?.close();
  }
  if (parser) replaceFile(CACHE, JSON.stringify(files));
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
