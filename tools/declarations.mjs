// Reads which types a source file declares and which it registers, from its syntax tree.
import { posix as path } from 'node:path';
import { traverseFast } from '@babel/types';
import { parseFile } from './syntax.mjs';

/** @import * as t from '@babel/types' */
/** @import { MemberRecord, ParameterRecord } from '../src/kernel/records' */
/** @typedef {'class' | 'interface' | 'function'} Kind */
/**
 * A member of a class or interface. `list` is the list of the record in which it appears: variables (v), accessors (a)
 * or methods (m). `isChild`: a field in which a clip can get a child from the film.
 * @typedef {{ isStatic: boolean, isInternal: boolean, isChild: boolean, list: 'v' | 'a' | 'm', entry: MemberRecord }} Member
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
 * Returns the text of a name or of a string literal, and '' for any other node.
 * @type {(node: t.Node | null | undefined) => string}
 */
const textOf = (node) => {
  if (node?.type === 'Identifier') return node.name;
  if (node?.type === 'TSQualifiedName') return `${textOf(node.left)}.${textOf(node.right)}`;
  return node?.type === 'StringLiteral' ? node.value : '';
};
/** Returns the arguments if the node is a call of the function `name`. */
const argumentsOf = (/** @type {t.Node | null | undefined} */ node, name) =>
  node?.type === 'CallExpression' && textOf(node.callee) === name ? node.arguments : null;
/** Returns the properties of an object literal with their names and values. `{ a }` is the same as `{ a: a }`. */
const propertiesOf = (/** @type {t.Node | null | undefined} */ node) =>
  node?.type === 'ObjectExpression'
    ? node.properties.flatMap((p) => (p.type === 'ObjectProperty' ? { name: textOf(p.key), value: p.value } : []))
    : [];
const isTrue = (/** @type {t.Node | undefined} */ node) => node?.type === 'BooleanLiteral' && node.value;

/**
 * A class, interface or function that a file registers. `id` is the identifier in the source, `name` the registered
 * name. Without a `kind`, the app itself creates the record. Functions also have their `node`.
 * @typedef {{ id: string, name: string, kind?: Kind, options?: t.Node, node?: t.FunctionDeclaration }} Definition
 */
/**
 * Yields everything that a file registers.
 * @param {t.Statement[]} statements
 * @returns {Generator<Definition>}
 */
function* definitions(statements) {
  const functions = new Map(statements.flatMap((s) => (s.type === 'FunctionDeclaration' ? [[textOf(s.id), s]] : [])));
  for (const s of statements) {
    if (s.type === 'ClassDeclaration') {
      const block = s.body.body.find((m) => m.type === 'StaticBlock');
      const call = block?.body
        .map((e) => e.type === 'ExpressionStatement' && argumentsOf(e.expression, 'define'))
        .find(Boolean);
      if (call) yield { id: textOf(s.id), name: textOf(call[1]), kind: 'class', options: call[2] };
    }
    if (s.type === 'VariableDeclaration')
      for (const { id: variable, init } of s.declarations) {
        if (init?.type !== 'CallExpression') continue;
        const id = textOf(variable);
        const first = textOf(init.arguments[0]);
        if (argumentsOf(init, 'defineInterface')) yield { id, name: first, kind: 'interface' };
        // A class that a function creates, such as `const X = eventClass('flash.events::X', …)`. That function also
        // creates the class record, at run time.
        else if (first && (first === id || first.endsWith(`::${id}`))) yield { id, name: first };
      }
    const [packageName, table] =
      (s.type === 'ExpressionStatement' && argumentsOf(s.expression, 'defineFunctions')) || [];
    for (const { name: id, value } of propertiesOf(table)) {
      const name = textOf(packageName) ? `${textOf(packageName)}::${id}` : id;
      const node = functions.get(textOf(value));
      if (node) yield { id, name, kind: 'function', node };
    }
  }
}

/** The type `this` in declarations. */
export const THIS = '#this';
/** A type that only TypeScript can compute, such as `typeof a`. In class records it is "*", any type. */
export const COMPUTED = '(computed)';
const CLIP = 'flash.__native.format.swf.instance::MovieClip';
/** Maps type names in TypeScript to those in class records. */
const TYPE_NAMES = {
  AnyClass: 'Class',
  EventListener: 'Function',
  Partial: 'Object',
  Record: 'Object',
  // The types of the film's clips. Their children count as clips, too, so a text is declared as `TextField & Clips[…]`.
  Clips: CLIP,
  Pages: CLIP,
};
/** The types in class records of other declared types and of initial values, by the kinds of their syntax nodes. */
const TYPES_BY_KIND = {
  TSNumberKeyword: 'Number',
  NumericLiteral: 'Number',
  UnaryExpression: 'Number',
  TSStringKeyword: 'String',
  StringLiteral: 'String',
  TSBooleanKeyword: 'Boolean',
  BooleanLiteral: 'Boolean',
  TSArrayType: 'Array',
  TSTupleType: 'Array',
  ArrayExpression: 'Array',
  TSObjectKeyword: 'Object',
  TSTypeLiteral: 'Object',
  TSFunctionType: 'Function',
  TSConstructorType: 'Class',
  TSVoidKeyword: 'void',
  TSNeverKeyword: 'void',
  TSThisType: THIS,
  TSUnknownKeyword: '*',
  TSNullKeyword: '*',
};

/**
 * Returns the types that a file declares by their identifiers, and its re-exports. This depends on the file alone, so
 * it can be cached: types of the sources are references such as "src/game/Cor.ts#Cor", and "A|B" is a union. `link`
 * replaces both.
 * @param {string} file
 * @returns {FileContents}
 */
export function readDeclarations(file) {
  const reader = new Reader(file);
  const types = reader.declaredTypes();
  for (const definition of definitions(reader.statements)) {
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

  /** @param {string} file */
  constructor(file) {
    this.file = file;
    const statements = parseFile(file);
    /** The statements of the file, without `export`. */
    this.statements = statements.map((s) => (s.type === 'ExportNamedDeclaration' && s.declaration) || s);
    const sourceOf = (/** @type {t.StringLiteral} */ { value }) => `${path.join(path.dirname(file), value)}.ts`;
    for (const s of statements) {
      if (s.type === 'ImportDeclaration')
        for (const i of s.specifiers)
          if (i.type === 'ImportSpecifier')
            this.#imports.set(i.local.name, `${sourceOf(s.source)}#${textOf(i.imported)}`);
      if (s.type === 'ExportAllDeclaration') this.reexports.push([sourceOf(s.source)]);
      if (s.type === 'ExportNamedDeclaration' && s.source) {
        const names = s.specifiers.map((e) => (e.type === 'ExportSpecifier' ? [textOf(e.exported), e.local.name] : []));
        this.reexports.push([sourceOf(s.source), Object.fromEntries(names)]);
      }
    }
  }

  /** Returns the types that the file declares, by their identifiers. */
  declaredTypes() {
    /** @type {FileContents['types']} */
    const types = {};
    for (const node of this.statements) {
      traverseFast(node, (n) => {
        if (n.type === 'TSTypeParameter') types[n.name] ??= { is: '*' };
      });
      if (node.type === 'TSTypeAliasDeclaration') types[node.id.name] = { is: this.#type(node.typeAnnotation) };
      if (node.type === 'ClassDeclaration' || node.type === 'TSInterfaceDeclaration')
        types[textOf(node.id)] = this.#typeWithMembers(node);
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
    if (options && (options.type !== 'ObjectExpression' || options.properties.some((p) => p.type === 'SpreadElement')))
      throw new Error(`${file}: ${id} must be registered with options that are written out`);
    const option = (key) => propertiesOf(options).find((p) => p.name === key)?.value;
    /** @type {(key: string) => string[] | undefined} */
    const textsOf = (key) => {
      const list = option(key);
      if (!list) return undefined;
      if (list.type !== 'ArrayExpression') throw new Error(`${file}: ${id} must be registered with a list "${key}"`);
      return list.elements.map(textOf);
    };
    return {
      ...(node && { parameters: this.#parameters(node.params) }),
      is: name,
      kind,
      isFinal: isTrue(option('final')),
      isDynamic: isTrue(option('dynamic')),
      interfaces: textsOf('implements')?.map((id) => this.#refer(id)),
      unlisted: textsOf('unlisted'),
    };
  }

  #refer(name) {
    return this.#imports.get(name) ?? `${this.file}#${name}`;
  }
  /**
   * Returns the type that a node declares, or the type of an initial value. "*" means any type.
   * @param {t.Node | null | undefined} node
   * @returns {string}
   */
  #type(node) {
    switch (node?.type) {
      case 'TSTypeAnnotation':
      case 'TSParenthesizedType':
        return this.#type(node.typeAnnotation);
      case 'TSTypeOperator':
        return node.operator === 'keyof' ? 'String' : this.#type(node.typeAnnotation);
      case 'TSLiteralType':
        return this.#type(node.literal);
      case 'TSIndexedAccessType':
        return this.#type(node.objectType) === CLIP ? CLIP : COMPUTED;
      case 'TSIntersectionType':
        return this.#type(node.types[0]);
      case 'TSUnionType': {
        const types = node.types.filter(({ type }) => type !== 'TSUndefinedKeyword' && type !== 'TSNullKeyword');
        return types.map((type) => this.#type(type)).join('|') || '*';
      }
      case 'TSTypeReference': {
        const name = textOf(node.typeName);
        return TYPE_NAMES[name] ?? this.#refer(name);
      }
      default:
        return TYPES_BY_KIND[node?.type ?? ''] ?? COMPUTED;
    }
  }
  /** @returns {ParameterRecord[]} */
  #parameters(nodes) {
    return nodes.map((node) => {
      const parameter = node.type === 'TSParameterProperty' ? node.parameter : node;
      const { left = parameter, right } = parameter; // `left = right`, if there is a default value
      const isOptional = right || parameter.optional || parameter.type === 'RestElement';
      return { t: this.#type(left.typeAnnotation ?? right), ...(isOptional ? { o: 1 } : {}) };
    });
  }

  /**
   * @param {t.ClassDeclaration | t.TSInterfaceDeclaration} node
   * @returns {Declaration}
   */
  #typeWithMembers(node) {
    const isClass = node.type === 'ClassDeclaration';
    const extended = isClass ? node.superClass : node.extends?.[0]?.expression;
    const base = extended ? this.#refer(textOf(extended)) : undefined;
    /** @type {any[]} */
    const nodes = node.body.body;
    const construction = nodes.find(({ kind }) => kind === 'constructor');
    return {
      is: (isClass && base) || 'Object',
      base,
      parameters: construction?.params.length ? this.#parameters(construction.params) : null,
      members: this.#members(nodes),
    };
  }
  #members(nodes) {
    /** @type {Member[]} */
    const members = [];
    /** @type {(node: any, list: Member['list'], entry: Omit<MemberRecord, 'n' | 'b'>) => void} */
    const add = ({ key, computed, accessibility, declare, static: isStatic = false }, list, entry) => {
      const n = textOf(key);
      if (!n || computed) return; // the names of the others are expressions, such as `[Symbol.iterator]`
      const isInternal = n.startsWith('_') || accessibility === 'private' || accessibility === 'protected';
      const isChild = declare && !isStatic && !n.startsWith('__');
      const twin = list === 'a' && members.find((x) => x.isStatic === isStatic && x.entry.n === n);
      if (twin) twin.entry.a = 'readwrite';
      else members.push({ isStatic, isInternal, isChild, list, entry: /** @type {MemberRecord} */ ({ n, ...entry }) });
    };
    const addVariable = (node, t) => add(node, 'v', { a: node.readonly ? 'readonly' : 'readwrite', t });
    for (const node of nodes) {
      if (node.type === 'ClassProperty' || node.type === 'TSPropertySignature')
        addVariable(node, this.#type(node.typeAnnotation ?? node.value));
      // the default values are those of members of interfaces, whose nodes have other names for the same
      const { kind, params = node.parameters, returnType = node.typeAnnotation } = node;
      if (kind === 'get') add(node, 'a', { a: 'readonly', t: this.#type(returnType) });
      if (kind === 'set') add(node, 'a', { a: 'writeonly', t: this.#parameters(params)[0].t });
      if (kind === 'method')
        add(node, 'm', { r: this.#type(returnType), ...(params.length && { p: this.#parameters(params) }) });
      if (kind === 'constructor')
        for (const p of params)
          if (p.type === 'TSParameterProperty')
            addVariable({ ...p, key: p.parameter.left ?? p.parameter }, this.#parameters([p])[0].t);
    }
    return members;
  }
}
