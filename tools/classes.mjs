// Reads which classes, interfaces and package functions the sources register, and creates a record of each. It lists
// base classes, members and their types. The app needs these records for reflection (src/kernel/records.ts).
import fs from 'node:fs';
import path from 'node:path';
import { fileURLToPath } from 'node:url';
import * as ts from 'typescript/ast';
import * as is from 'typescript/ast/is';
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
 * @property {Member[]} [members] only of classes and interfaces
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
const ROOMS = ['playerglobal', 'controls', 'velmora', 'game'];
/** Contains what `read` returned for each file, with the time at which the file was changed. */
const CACHE = '.cache/classes.json';

/** Returns the paths of all source files, without tests and declarations. */
export const sources = () =>
  fs
    .readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter((f) => f.endsWith('.ts') && !/\.(test|d)\.ts$/.test(f))
    .map((f) => `src/${f}`);

/** @type {(node: ts.Node, kind: ts.SyntaxKind) => boolean} */
const has = (node, kind) => /** @type {ts.ModifiersBase} */ (node).modifiers?.some((m) => m.kind === kind) ?? false;
/** Returns the text of a name or of a string literal, and '' for any other node. */
const textOf = (/** @type {ts.Node | undefined} */ node) =>
  node && (is.isIdentifier(node) || is.isStringLiteral(node)) ? node.text : '';
/** Returns the arguments if the node is a call of the function `name`. */
const argumentsOf = (/** @type {ts.Node | undefined} */ node, name) =>
  node && is.isCallExpression(node) && textOf(node.expression) === name ? node.arguments : null;
/** Returns the properties of an object literal with their names and values. `{ a }` is the same as `{ a: a }`. */
const propertiesOf = (/** @type {ts.Node | undefined} */ node) =>
  node && is.isObjectLiteralExpression(node)
    ? node.properties.flatMap((p) => {
        if (is.isPropertyAssignment(p)) return { name: textOf(p.name), value: p.initializer };
        return is.isShorthandPropertyAssignment(p) ? { name: textOf(p.name), value: p.name } : [];
      })
    : [];

/**
 * Yields each class, interface and function that a file registers. `id` is the identifier in the source, `name` the
 * registered name. Without a `kind`, the app itself creates the record. Functions also have their `node`.
 * @param {ts.SourceFile} sf
 * @returns {Generator<{ id: string, name: string, kind?: Kind, options?: ts.Node, node?: ts.FunctionDeclaration }>}
 */
function* definitions(sf) {
  const functions = new Map(sf.statements.filter(is.isFunctionDeclaration).map((s) => [textOf(s.name), s]));
  for (const s of sf.statements) {
    if (is.isClassDeclaration(s)) {
      const calls = s.members.find(is.isClassStaticBlockDeclaration)?.body.statements.filter(is.isExpressionStatement);
      const call = calls?.map((e) => argumentsOf(e.expression, 'define')).find(Boolean);
      if (call) yield { id: textOf(s.name), name: textOf(call[1]), kind: 'class', options: call[2] };
    }
    if (is.isVariableStatement(s))
      for (const { name, initializer } of s.declarationList.declarations) {
        if (!initializer || !is.isCallExpression(initializer)) continue;
        const id = textOf(name);
        const first = textOf(initializer.arguments[0]);
        if (argumentsOf(initializer, 'defineInterface')) yield { id, name: first, kind: 'interface' };
        // A class that a function creates, such as `const X = eventClass('flash.events::X', …)`. That function also
        // creates the class record, at run time.
        else if (first && (first === id || first.endsWith(`::${id}`))) yield { id, name: first };
      }
    const [packageName, table] = (is.isExpressionStatement(s) && argumentsOf(s.expression, 'defineFunctions')) || [];
    for (const { name: id, value } of propertiesOf(table)) {
      const name = textOf(packageName) ? `${textOf(packageName)}::${id}` : id;
      const node = functions.get(textOf(value));
      if (node) yield { id, name, kind: 'function', node };
    }
  }
}

const CLIP = 'flash.__native.format.swf.instance::MovieClip';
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
  // The types of the film's clips. Their children count as clips, too, so a text is declared as `TextField & Clips[…]`.
  Clips: CLIP,
  Pages: CLIP,
};

/** Returns the type of a member that has no declared type, by its initial value. */
const typeOfValue = (/** @type {ts.Node | undefined} */ value) =>
  ({
    [ts.SyntaxKind.TrueKeyword]: 'Boolean',
    [ts.SyntaxKind.FalseKeyword]: 'Boolean',
    [ts.SyntaxKind.NumericLiteral]: 'Number',
    [ts.SyntaxKind.PrefixUnaryExpression]: 'Number',
    [ts.SyntaxKind.StringLiteral]: 'String',
    [ts.SyntaxKind.ArrayLiteralExpression]: 'Array',
  })[value?.kind ?? ts.SyntaxKind.Unknown] ?? '*';

/** The type `this`. */
const THIS = '#this';

/**
 * Returns the types that a file declares by their identifiers, and its re-exports. This depends on the file alone, so
 * it can be cached: types of the sources are references such as "src/game/Cor.ts#Cor", and "A|B" is a union. `link`
 * replaces both.
 * @param {string} file
 * @param {ts.SourceFile} sf
 * @returns {FileContents}
 */
function read(file, sf) {
  const sourceOf = (/** @type {ts.Node} */ specifier) => `${path.join(path.dirname(file), textOf(specifier))}.ts`;
  const namesOf = (/** @type {ts.NamedImportBindings | ts.NamedExportBindings | undefined} */ list) =>
    list && (is.isNamedImports(list) || is.isNamedExports(list))
      ? list.elements.map((e) => [textOf(e.name), textOf(e.propertyName ?? e.name)])
      : [];
  /** @type {Map<string, string>} */
  const imports = new Map();
  /** @type {FileContents['reexports']} */
  const reexports = [];
  for (const s of sf.statements) {
    if (is.isImportDeclaration(s))
      for (const [name, id] of namesOf(s.importClause?.namedBindings))
        imports.set(name, `${sourceOf(s.moduleSpecifier)}#${id}`);
    if (is.isExportDeclaration(s) && s.moduleSpecifier)
      reexports.push([sourceOf(s.moduleSpecifier), s.exportClause && Object.fromEntries(namesOf(s.exportClause))]);
  }
  const refer = (name) => imports.get(name) ?? `${file}#${name}`;

  /** @type {(node: ts.TypeNode) => boolean} */
  const isNothing = (node) =>
    node.kind === ts.SyntaxKind.UndefinedKeyword ||
    (is.isLiteralTypeNode(node) && node.literal.kind === ts.SyntaxKind.NullKeyword);
  /** @type {(node: ts.TypeNode | undefined) => string} */
  const type = (node) => {
    if (!node || isNothing(node)) return '*';
    if (is.isArrayTypeNode(node) || is.isTupleTypeNode(node)) return 'Array';
    if (is.isFunctionTypeNode(node)) return 'Function';
    if (is.isConstructorTypeNode(node)) return 'Class';
    if (is.isThisTypeNode(node)) return THIS;
    if (is.isTypeOperatorNode(node) && node.operator === ts.SyntaxKind.KeyOfKeyword) return 'String';
    if (is.isTypeOperatorNode(node) || is.isParenthesizedTypeNode(node)) return type(node.type);
    if (is.isIndexedAccessTypeNode(node)) return type(node.objectType) === CLIP ? CLIP : '*';
    if (is.isIntersectionTypeNode(node)) return type(node.types[0]);
    if (is.isTypeLiteralNode(node)) return 'Object';
    if (is.isLiteralTypeNode(node)) return typeOfValue(node.literal);
    if (is.isUnionTypeNode(node)) {
      const types = node.types.filter((t) => !isNothing(t));
      return types.map(type).join('|') || '*';
    }
    const text = sf.text.slice(node.pos, node.end).trim().replace(/<.*/s, '');
    return TYPE_NAMES[text] ?? (/^[A-Z]$|[^\w$.]/.test(text) ? '*' : refer(text));
  };
  /** @type {(node: ts.ParameterDeclaration | ts.PropertyDeclaration | ts.PropertySignatureDeclaration) => string} */
  const declaredType = (node) => (node.type ? type(node.type) : typeOfValue(node.initializer));
  /** @type {(node: ts.FunctionLikeBase) => ParameterRecord[]} */
  const parametersOf = ({ parameters }) =>
    parameters.map((p) => ({
      t: declaredType(p),
      ...(p.questionToken || p.initializer || p.dotDotDotToken ? { o: 1 } : {}),
    }));

  /**
   * Returns the members of a class or interface: where the record lists each, and its entry there.
   * @param {ts.ClassDeclaration | ts.InterfaceDeclaration} node
   */
  const membersOf = (node) => {
    /** @type {Member[]} */
    const members = [];
    /** @type {(m: ts.Node & { name?: ts.Node }, list: 'v' | 'a' | 'm', entry: Omit<MemberRecord, 'n' | 'b'>) => void} */
    const add = (m, list, entry) => {
      const n = textOf(m.name);
      if (!n) return; // the names of the others are expressions, such as `[Symbol.iterator]`
      const isInternal =
        n.startsWith('_') || has(m, ts.SyntaxKind.PrivateKeyword) || has(m, ts.SyntaxKind.ProtectedKeyword);
      const place = `${has(m, ts.SyntaxKind.StaticKeyword) ? 'static' : 'own'} ${isInternal ? 'pr' : 'tr'} ${list}`;
      const twin = list === 'a' && members.find((x) => x.place === place && x.entry.n === n);
      if (twin) twin.entry.a = 'readwrite';
      else members.push({ place, entry: /** @type {MemberRecord} */ ({ n, ...entry }) });
    };
    /** @type {(m: Parameters<typeof declaredType>[0]) => void} */
    const variable = (m) =>
      add(m, 'v', { a: has(m, ts.SyntaxKind.ReadonlyKeyword) ? 'readonly' : 'readwrite', t: declaredType(m) });
    for (const m of node.members) {
      if (is.isConstructorDeclaration(m)) for (const p of m.parameters) if (p.modifiers?.length) variable(p);
      if (is.isPropertyDeclaration(m) || is.isPropertySignatureDeclaration(m)) variable(m);
      if (is.isMethodDeclaration(m) || is.isMethodSignatureDeclaration(m))
        add(m, 'm', { r: type(m.type), ...(m.parameters.length ? { p: parametersOf(m) } : {}) });
      if (is.isGetAccessorDeclaration(m)) add(m, 'a', { a: 'readonly', t: type(m.type) });
      if (is.isSetAccessorDeclaration(m)) add(m, 'a', { a: 'writeonly', t: type(m.parameters[0].type) });
    }
    return members;
  };

  /** @type {FileContents['types']} */
  const types = {};
  for (const node of sf.statements) {
    if (is.isTypeAliasDeclaration(node)) types[node.name.text] = { is: type(node.type) };
    if (!is.isClassDeclaration(node) && !is.isInterfaceDeclaration(node)) continue;
    const extended = node.heritageClauses?.find((h) => h.token === ts.SyntaxKind.ExtendsKeyword)?.types[0];
    const base = extended && refer(textOf(is.isTypeReferenceNode(extended) ? extended.typeName : extended.expression));
    const construction = [...node.members].find(is.isConstructorDeclaration);
    types[textOf(node.name)] = {
      is: (is.isClassDeclaration(node) && base) || 'Object',
      base,
      parameters: construction?.parameters.length ? parametersOf(construction) : null,
      members: membersOf(node),
    };
  }
  for (const { id, name, kind, node, options } of definitions(sf)) {
    if (!name) throw new Error(`${file}: ${id} must be registered under a name in plain quotes`);
    if (options && (!is.isObjectLiteralExpression(options) || options.properties.some(is.isSpreadAssignment)))
      throw new Error(`${file}: ${id} must be registered with options that are written out`);
    /** @type {(key: string) => ts.Node | undefined} */
    const option = (key) => propertiesOf(options).find((p) => p.name === key)?.value;
    /** @type {(key: string) => string[] | undefined} */
    const textsOf = (key) => {
      const list = option(key);
      if (!list) return undefined;
      if (!is.isArrayLiteralExpression(list)) throw new Error(`${file}: ${id} must be registered with a list "${key}"`);
      return list.elements.map(textOf);
    };
    // functions aren't types, and the same one may be registered under several names
    types[kind === 'function' ? name : id] = {
      ...(node ? { parameters: parametersOf(node) } : types[id]),
      is: name,
      kind,
      isFinal: option('final')?.kind === ts.SyntaxKind.TrueKeyword,
      isDynamic: option('dynamic')?.kind === ts.SyntaxKind.TrueKeyword,
      interfaces: textsOf('implements')?.map(refer),
      unlisted: textsOf('unlisted'),
    };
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
  const version = fs.statSync(fileURLToPath(import.meta.url)).mtimeMs;
  const known = fs.existsSync(CACHE) ? JSON.parse(fs.readFileSync(CACHE, 'utf8')) : {};
  /** @type {Record<string, FileContents & { time: string }>} */
  const files = {};
  /** @type {API | null} */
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
