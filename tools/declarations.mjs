// Reads what a source file declares and registers, from the syntax tree that TypeScript's parser makes of it.
import path from 'node:path';
import * as ts from './typescript.mjs';

/** @import { MemberRecord, ParameterRecord } from '../src/kernel/records' */
/** @typedef {'class' | 'interface' | 'function'} Kind */
/**
 * A member of a class or interface. `list` is the list of the record in which it appears: variables (v), accessors (a)
 * or methods (m).
 * @typedef {{ isStatic: boolean, isInternal: boolean, list: 'v' | 'a' | 'm', entry: MemberRecord }} Member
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

/** @type {(node: ts.Node, kind: ts.SyntaxKind) => boolean} */
const has = (node, kind) => /** @type {ts.ModifiersBase} */ (node).modifiers?.some((m) => m.kind === kind) ?? false;
/** Returns the text of a name or of a string literal, and '' for any other node. */
const textOf = (/** @type {ts.Node | undefined} */ node) =>
  node && (ts.isIdentifier(node) || ts.isStringLiteral(node)) ? node.text : '';
/** Returns the arguments if the node is a call of the function `name`. */
const argumentsOf = (/** @type {ts.Node | undefined} */ node, name) =>
  node && ts.isCallExpression(node) && textOf(node.expression) === name ? node.arguments : null;
/** Returns the properties of an object literal with their names and values. `{ a }` is the same as `{ a: a }`. */
const propertiesOf = (/** @type {ts.Node | undefined} */ node) =>
  node && ts.isObjectLiteralExpression(node)
    ? node.properties.flatMap((p) => {
        if (ts.isPropertyAssignment(p)) return { name: textOf(p.name), value: p.initializer };
        return ts.isShorthandPropertyAssignment(p) ? { name: textOf(p.name), value: p.name } : [];
      })
    : [];

/**
 * A class, interface or function that a file registers. `id` is the identifier in the source, `name` the registered
 * name. Without a `kind`, the app itself creates the record. Functions also have their `node`.
 * @typedef {{ id: string, name: string, kind?: Kind, options?: ts.Node, node?: ts.FunctionDeclaration }} Definition
 */
/**
 * Yields everything that a file registers.
 * @param {ts.SourceFile} tree
 * @returns {Generator<Definition>}
 */
function* definitions(tree) {
  const functions = new Map(tree.statements.filter(ts.isFunctionDeclaration).map((s) => [textOf(s.name), s]));
  for (const s of tree.statements) {
    if (ts.isClassDeclaration(s)) {
      const calls = s.members.find(ts.isClassStaticBlockDeclaration)?.body.statements.filter(ts.isExpressionStatement);
      const call = calls?.map((e) => argumentsOf(e.expression, 'define')).find(Boolean);
      if (call) yield { id: textOf(s.name), name: textOf(call[1]), kind: 'class', options: call[2] };
    }
    if (ts.isVariableStatement(s))
      for (const { name, initializer } of s.declarationList.declarations) {
        if (!initializer || !ts.isCallExpression(initializer)) continue;
        const id = textOf(name);
        const first = textOf(initializer.arguments[0]);
        if (argumentsOf(initializer, 'defineInterface')) yield { id, name: first, kind: 'interface' };
        // A class that a function creates, such as `const X = eventClass('flash.events::X', …)`. That function also
        // creates the class record, at run time.
        else if (first && (first === id || first.endsWith(`::${id}`))) yield { id, name: first };
      }
    const [packageName, table] = (ts.isExpressionStatement(s) && argumentsOf(s.expression, 'defineFunctions')) || [];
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

/** The type `this` in declarations. */
export const THIS = '#this';

/** Returns true for `undefined` and `null`. */
const isNothing = (/** @type {ts.TypeNode} */ node) =>
  node.kind === ts.SyntaxKind.UndefinedKeyword ||
  (ts.isLiteralTypeNode(node) && node.literal.kind === ts.SyntaxKind.NullKeyword);

/**
 * Returns the types that a file declares by their identifiers, and its re-exports. This depends on the file alone, so
 * it can be cached: types of the sources are references such as "src/game/Cor.ts#Cor", and "A|B" is a union. `link`
 * replaces both.
 * @param {string} file
 * @param {ts.SourceFile} tree
 * @returns {FileContents}
 */
export function readDeclarations(file, tree) {
  const reader = new Reader(file, tree);
  const types = reader.declaredTypes();
  for (const definition of definitions(tree)) {
    const { id, name, kind } = definition;
    const registration = reader.registration(definition);
    // functions aren't types, and the same one may be registered under several names
    if (kind === 'function') types[name] = registration;
    else types[id] = { ...types[id], ...registration };
  }
  return { types, reexports: reader.reexports };
}

/** Reads the declarations of one file. */
class Reader {
  /** @type {Map<string, string>} */
  #imports = new Map();
  /** @type {FileContents['reexports']} */
  reexports = [];

  /**
   * @param {string} file
   * @param {ts.SourceFile} tree
   */
  constructor(file, tree) {
    this.file = file;
    this.tree = tree;
    const sourceOf = (/** @type {ts.Node} */ specifier) => `${path.join(path.dirname(file), textOf(specifier))}.ts`;
    const namesOf = (/** @type {ts.NamedImportBindings | ts.NamedExportBindings | undefined} */ list) =>
      list && (ts.isNamedImports(list) || ts.isNamedExports(list))
        ? list.elements.map((e) => [textOf(e.name), textOf(e.propertyName ?? e.name)])
        : [];
    for (const s of tree.statements) {
      if (ts.isImportDeclaration(s))
        for (const [name, id] of namesOf(s.importClause?.namedBindings))
          this.#imports.set(name, `${sourceOf(s.moduleSpecifier)}#${id}`);
      if (ts.isExportDeclaration(s) && s.moduleSpecifier)
        this.reexports.push([
          sourceOf(s.moduleSpecifier),
          s.exportClause && Object.fromEntries(namesOf(s.exportClause)),
        ]);
    }
  }

  /** Returns the types that the file declares, by their identifiers. */
  declaredTypes() {
    /** @type {FileContents['types']} */
    const types = {};
    for (const node of this.tree.statements) {
      if (ts.isTypeAliasDeclaration(node)) types[node.name.text] = { is: this.#type(node.type) };
      if (ts.isClassDeclaration(node) || ts.isInterfaceDeclaration(node))
        types[textOf(node.name)] = this.#typeWithMembers(node);
    }
    return types;
  }
  /**
   * Returns what the registration of a class, interface or function adds to its declaration.
   * @param {Definition} definition
   * @returns {Declaration}
   */
  registration({ id, name, kind, node, options }) {
    const { file } = this;
    if (!name) throw new Error(`${file}: ${id} must be registered under a name in plain quotes`);
    if (options && (!ts.isObjectLiteralExpression(options) || options.properties.some(ts.isSpreadAssignment)))
      throw new Error(`${file}: ${id} must be registered with options that are written out`);
    /** @type {(key: string) => ts.Node | undefined} */
    const option = (key) => propertiesOf(options).find((p) => p.name === key)?.value;
    /** @type {(key: string) => string[] | undefined} */
    const textsOf = (key) => {
      const list = option(key);
      if (!list) return undefined;
      if (!ts.isArrayLiteralExpression(list)) throw new Error(`${file}: ${id} must be registered with a list "${key}"`);
      return list.elements.map(textOf);
    };
    return {
      ...(node && { parameters: this.#parameters(node) }),
      is: name,
      kind,
      isFinal: option('final')?.kind === ts.SyntaxKind.TrueKeyword,
      isDynamic: option('dynamic')?.kind === ts.SyntaxKind.TrueKeyword,
      interfaces: textsOf('implements')?.map((id) => this.#refer(id)),
      unlisted: textsOf('unlisted'),
    };
  }

  #refer(name) {
    return this.#imports.get(name) ?? `${this.file}#${name}`;
  }
  /**
   * @param {ts.TypeNode | undefined} node
   * @returns {string}
   */
  #type(node) {
    if (!node || isNothing(node)) return '*';
    if (ts.isArrayTypeNode(node) || ts.isTupleTypeNode(node)) return 'Array';
    if (ts.isFunctionTypeNode(node)) return 'Function';
    if (ts.isConstructorTypeNode(node)) return 'Class';
    if (ts.isThisTypeNode(node)) return THIS;
    if (ts.isTypeOperatorNode(node) && node.operator === ts.SyntaxKind.KeyOfKeyword) return 'String';
    if (ts.isTypeOperatorNode(node) || ts.isParenthesizedTypeNode(node)) return this.#type(node.type);
    if (ts.isIndexedAccessTypeNode(node)) return this.#type(node.objectType) === CLIP ? CLIP : '*';
    if (ts.isIntersectionTypeNode(node)) return this.#type(node.types[0]);
    if (ts.isTypeLiteralNode(node)) return 'Object';
    if (ts.isLiteralTypeNode(node)) return typeOfValue(node.literal);
    if (ts.isUnionTypeNode(node)) {
      const types = node.types.filter((t) => !isNothing(t));
      return types.map((t) => this.#type(t)).join('|') || '*';
    }
    const text = this.tree.text.slice(node.pos, node.end).trim().replace(/<.*/s, '');
    return TYPE_NAMES[text] ?? (/^[A-Z]$|[^\w$.]/.test(text) ? '*' : this.#refer(text));
  }
  /** @param {ts.ParameterDeclaration | ts.PropertyDeclaration | ts.PropertySignatureDeclaration} node */
  #declaredType(node) {
    return node.type ? this.#type(node.type) : typeOfValue(node.initializer);
  }
  /**
   * @param {ts.FunctionLikeBase} node
   * @returns {ParameterRecord[]}
   */
  #parameters({ parameters }) {
    return parameters.map((p) => ({
      t: this.#declaredType(p),
      ...(p.questionToken || p.initializer || p.dotDotDotToken ? { o: 1 } : {}),
    }));
  }

  /**
   * @param {ts.ClassDeclaration | ts.InterfaceDeclaration} node
   * @returns {Declaration}
   */
  #typeWithMembers(node) {
    const extended = node.heritageClauses?.find((h) => h.token === ts.SyntaxKind.ExtendsKeyword)?.types[0];
    const base =
      extended && this.#refer(textOf(ts.isTypeReferenceNode(extended) ? extended.typeName : extended.expression));
    const construction = [...node.members].find(ts.isConstructorDeclaration);
    return {
      is: (ts.isClassDeclaration(node) && base) || 'Object',
      base,
      parameters: construction?.parameters.length ? this.#parameters(construction) : null,
      members: this.#members(node),
    };
  }
  /** @param {ts.ClassDeclaration | ts.InterfaceDeclaration} node */
  #members(node) {
    /** @type {Member[]} */
    const members = [];
    /** @type {(m: ts.Node & { name?: ts.Node }, list: Member['list'], entry: Omit<MemberRecord, 'n' | 'b'>) => void} */
    const add = (m, list, entry) => {
      const n = textOf(m.name);
      if (!n) return; // the names of the others are expressions, such as `[Symbol.iterator]`
      const isInternal =
        n.startsWith('_') || has(m, ts.SyntaxKind.PrivateKeyword) || has(m, ts.SyntaxKind.ProtectedKeyword);
      const isStatic = has(m, ts.SyntaxKind.StaticKeyword);
      const twin = list === 'a' && members.find((x) => x.isStatic === isStatic && x.entry.n === n);
      if (twin) twin.entry.a = 'readwrite';
      else members.push({ isStatic, isInternal, list, entry: /** @type {MemberRecord} */ ({ n, ...entry }) });
    };
    /** @type {(m: ts.ParameterDeclaration | ts.PropertyDeclaration | ts.PropertySignatureDeclaration) => void} */
    const variable = (m) =>
      add(m, 'v', { a: has(m, ts.SyntaxKind.ReadonlyKeyword) ? 'readonly' : 'readwrite', t: this.#declaredType(m) });
    for (const m of node.members) {
      if (ts.isConstructorDeclaration(m)) for (const p of m.parameters) if (p.modifiers?.length) variable(p);
      if (ts.isPropertyDeclaration(m) || ts.isPropertySignatureDeclaration(m)) variable(m);
      if (ts.isMethodDeclaration(m) || ts.isMethodSignatureDeclaration(m))
        add(m, 'm', { r: this.#type(m.type), ...(m.parameters.length ? { p: this.#parameters(m) } : {}) });
      if (ts.isGetAccessorDeclaration(m)) add(m, 'a', { a: 'readonly', t: this.#type(m.type) });
      if (ts.isSetAccessorDeclaration(m)) add(m, 'a', { a: 'writeonly', t: this.#type(m.parameters[0].type) });
    }
    return members;
  }
}
