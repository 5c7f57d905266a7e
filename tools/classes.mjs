// Reads which classes, interfaces and package functions the sources register, and creates a record of each. It lists
// base classes, members and their types. The app needs these records for reflection (src/kernel/records.ts).
import fs from 'node:fs';
import path from 'node:path';
import { SyntaxKind as K } from 'typescript/ast';
import { API } from 'typescript/sync';

/**
 * The app includes every file of these folders, even if nothing imports it. So code can look up each of their classes
 * by name.
 */
const ROOMS = ['playerglobal', 'controls', 'buttons', 'game'];

const has = (node, kind) => node.modifiers?.some((m) => m.kind === kind) ?? false;
const isCallOf = (node, name) => node?.kind === K.CallExpression && node.expression.text === name;
const option = (options, name) => options?.properties?.find((p) => p.name.text === name)?.initializer;
const isOn = (options, name) => option(options, name)?.kind === K.TrueKeyword;
const isObject = (o) => Object.keys(o).length > 0;

/**
 * Yields `{ id, name, kind, node, options }` for each class, interface and function that a file registers. `id` is the
 * identifier in the source, `name` the registered name. Without a `kind`, the app itself creates the record.
 */
function* definitions(sf) {
  const functions = new Map(
    sf.statements.filter((s) => s.kind === K.FunctionDeclaration).map((s) => [s.name?.text, s]),
  );
  const interfaces = new Map(
    sf.statements.filter((s) => s.kind === K.InterfaceDeclaration).map((s) => [s.name.text, s]),
  );
  for (const s of sf.statements) {
    if (s.kind === K.ClassDeclaration) {
      const block = s.members.find((m) => m.kind === K.ClassStaticBlockDeclaration);
      const call = block?.body.statements.map((e) => e.expression).find((e) => isCallOf(e, 'define'));
      if (call)
        yield { id: s.name.text, name: call.arguments[1]?.text, kind: 'class', node: s, options: call.arguments[2] };
    }
    if (s.kind === K.VariableStatement)
      for (const { name, initializer } of s.declarationList.declarations) {
        if (initializer?.kind !== K.CallExpression) continue;
        const first = initializer.arguments[0]?.text;
        if (isCallOf(initializer, 'defineInterface'))
          yield { id: name.text, name: first, kind: 'interface', node: interfaces.get(name.text) };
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

/**
 * Returns functions that create the class records of a file's definitions. `nameOf` returns the name that records use
 * for an identifier. `classOf` returns the declaration of a class that isn't registered, and null for all others.
 * The records don't repeat the class of each member, nor mark internal members: `kernel/records.ts` adds both.
 */
function recorder(sf, nameOf, classOf) {
  const type = (node, own) => {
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
        return own;
      case K.TypeOperator:
      case K.ParenthesizedType:
        return type(node.type, own);
      case K.IntersectionType:
        return type(node.types[0], own);
      case K.TypeLiteral:
        return 'Object';
      case K.LiteralType:
        return (
          { [K.StringLiteral]: 'String', [K.NumericLiteral]: 'Number', [K.NullKeyword]: '*' }[node.literal.kind] ??
          'Boolean'
        );
      case K.UnionType: {
        const types = new Set(
          node.types
            .filter((t) => t.literal?.kind !== K.NullKeyword && t.kind !== K.UndefinedKeyword)
            .map((t) => type(t, own)),
        );
        return types.size === 1 ? [...types][0] : '*';
      }
    }
    const text = sf.text.slice(node.pos, node.end).trim().replace(/<.*/s, '');
    return TYPE_NAMES[text] ?? (/^[A-Z]$|[^\w$.]/.test(text) ? '*' : nameOf(text));
  };
  const declaredType = (node, own) => (node.type ? type(node.type, own) : typeOfValue(node.initializer));
  const parameters = (m, own) =>
    m.parameters.map((p) => ({
      t: declaredType(p, own),
      ...(p.questionToken || p.initializer || p.dotDotDotToken ? { o: 1 } : {}),
    }));

  const members = (name, node, unlisted = []) => {
    const sides = { inst: { pub: {}, priv: {} }, stat: { pub: {}, priv: {} } };
    let construction = null;
    const add = (m, list, rest) => {
      const isInternal = m.name.text.startsWith('_') || has(m, K.PrivateKeyword) || has(m, K.ProtectedKeyword);
      const side = sides[has(m, K.StaticKeyword) ? 'stat' : 'inst'][isInternal ? 'priv' : 'pub'];
      side[list] ??= [];
      const twin = list === 'a' && side.a.find((x) => x.n === m.name.text);
      if (twin) twin.a = 'readwrite';
      else side[list].push({ n: m.name.text, ...rest });
    };
    const variable = (m) =>
      add(m, 'v', { a: has(m, K.ReadonlyKeyword) ? 'readonly' : 'readwrite', t: declaredType(m, name) });
    for (const m of node.members) {
      if (m.kind === K.Constructor) {
        construction = m.parameters.length ? parameters(m, name) : null;
        for (const p of m.parameters) if (p.modifiers?.length) variable(p);
      }
      if (!m.name?.text || unlisted.includes(m.name.text)) continue;
      if (m.kind === K.PropertyDeclaration || m.kind === K.PropertySignature) variable(m);
      if (m.kind === K.MethodDeclaration || m.kind === K.MethodSignature)
        add(m, 'm', { r: type(m.type, name), ...(m.parameters.length ? { p: parameters(m, name) } : {}) });
      if (m.kind === K.GetAccessor) add(m, 'a', { a: 'readonly', t: type(m.type, name) });
      if (m.kind === K.SetAccessor) add(m, 'a', { a: 'writeonly', t: type(m.parameters[0].type, name) });
    }
    return { construction, ...sides };
  };
  const identifiers = (node, token) =>
    (node.heritageClauses ?? [])
      .filter((h) => h.token === token)
      .flatMap((h) => h.types.map((t) => (t.expression ?? t.typeName).text));
  const heritage = (node, token) => identifiers(node, token).map(nameOf);
  /**
   * Returns the members of a class, except those named in `unlisted`. Base classes that aren't registered have no
   * record of their own, so their members are included.
   */
  const allMembers = (name, node, unlisted) => {
    const all = members(name, node, unlisted);
    const [base] = identifiers(node, K.ExtendsKeyword).map(classOf);
    if (!base) return all;
    const inherited = base.make.allMembers(name, base.node, unlisted);
    for (const side of ['inst', 'stat'])
      for (const view of ['pub', 'priv'])
        for (const [list, found] of Object.entries(inherited[side][view])) {
          const own = all[side][view][list] ?? [];
          all[side][view][list] = [...own, ...found.filter(({ n }) => !own.some((m) => m.n === n))];
        }
    return all;
  };

  return {
    allMembers,
    /**
     * Records only contain the names of registered types. Returns the name that replaces a type that isn't registered:
     * for an alias, that of the type behind it; for a class, that of its base class; otherwise "Object".
     */
    unregistered: (node) => {
      if (node.kind === K.TypeAliasDeclaration) return type(node.type);
      return (node.kind === K.ClassDeclaration && heritage(node, K.ExtendsKeyword)[0]) || 'Object';
    },
    class: ({ name, node, options }) => {
      const unlisted = option(options, 'unlisted')?.elements.map((e) => e.text);
      const { construction, inst, stat } = allMembers(name, node, unlisted);
      const [base] = heritage(node, K.ExtendsKeyword);
      const implemented = (option(options, 'implements')?.elements ?? []).map((e) => nameOf(e.text));
      return {
        t: 'class',
        n: name,
        ...(isOn(options, 'final') ? { if: 1 } : {}),
        ...(isOn(options, 'dynamic') ? { id: 1 } : {}),
        bs: base && base !== 'Object' && base !== name ? [base, 'Object'] : ['Object'],
        ...(implemented.length ? { in: implemented } : {}),
        fa: { tr: { c: construction, ...inst.pub }, ...(isObject(inst.priv) ? { pr: inst.priv } : {}) },
        ...(isObject(stat.pub) ? { tr: stat.pub } : {}),
        ...(isObject(stat.priv) ? { pr: stat.priv } : {}),
      };
    },
    interface: ({ name, node }) => {
      const { inst } = node ? members(name, node) : { inst: { pub: {} } };
      const [base] = node ? heritage(node, K.ExtendsKeyword) : [];
      return { t: 'interface', n: name, ...(base ? { bs: [base] } : {}), fa: { tr: { c: null, ...inst.pub } } };
    },
    function: ({ name, node }) => ({
      t: 'function',
      n: name,
      bs: ['Function'],
      fa: { tr: { c: parameters(node, name) } },
    }),
  };
}

/** Returns the records of all registered classes, interfaces and functions: for each name, a text in JSON. */
function readRecords(root = process.cwd()) {
  const api = new API({ cwd: root });
  try {
    const { program } = api.createSnapshot({ openProjects: [path.join(root, 'tsconfig.json')] }).getProjects()[0];
    const files = program
      .getSourceFileNames()
      .filter((f) => f.startsWith(`${root}/src/`) && !/\.test\.ts$|\.d\.ts$/.test(f))
      .map((file) => ({ file, sf: program.getSourceFile(file) }));
    const registered = new Map();
    const unregistered = new Map();
    /**
     * The re-exports of each file. Each has the file from which it exports, and a map from the exported names to the
     * names in that file; for `export *`, the map is undefined.
     */
    const reexports = new Map();
    /** Finds where a name is declared: in this file, or in one that this file re-exports. */
    const origin = (file, id) => {
      const place = `${file}#${id}`;
      if (registered.has(place) || unregistered.has(place)) return place;
      for (const [from, names] of reexports.get(file) ?? []) {
        const found = (!names || names.has(id)) && origin(from, names?.get(id) ?? id);
        if (found) return found;
      }
      return null;
    };
    for (const f of files) {
      f.found = [...definitions(f.sf)];
      for (const { id, name } of f.found) {
        if (!name)
          throw new Error(`${path.relative(root, f.file)}: ${id} must be registered under a name in plain quotes`);
        registered.set(`${f.file}#${id}`, name);
      }
      const sourceOf = (s) => `${path.resolve(path.dirname(f.file), s.moduleSpecifier.text)}.ts`;
      const namesOf = (elements) => elements.map((e) => [e.name.text, (e.propertyName ?? e.name).text]);
      const imports = new Map();
      reexports.set(f.file, []);
      for (const s of f.sf.statements) {
        if (s.kind === K.ImportDeclaration)
          for (const [name, id] of namesOf(s.importClause?.namedBindings?.elements ?? []))
            imports.set(name, [sourceOf(s), id]);
        if (s.kind === K.ExportDeclaration && s.moduleSpecifier)
          reexports.get(f.file).push([sourceOf(s), s.exportClause && new Map(namesOf(s.exportClause.elements))]);
      }
      const placeOf = (name) => origin(...(imports.get(name) ?? [f.file, name]));
      const nameOf = (name) => {
        const place = placeOf(name);
        const type = unregistered.get(place);
        return registered.get(place) ?? type?.make.unregistered(type.node) ?? imports.get(name)?.[1] ?? name;
      };
      const classOf = (name) => {
        const place = placeOf(name);
        const type = unregistered.get(place);
        return registered.has(place) || type?.node.kind !== K.ClassDeclaration ? null : type;
      };
      f.make = recorder(f.sf, nameOf, classOf);
      for (const node of f.sf.statements)
        if ([K.TypeAliasDeclaration, K.InterfaceDeclaration, K.ClassDeclaration].includes(node.kind))
          unregistered.set(`${f.file}#${node.name.text}`, { make: f.make, node });
    }
    const records = {};
    for (const { file, found, make } of files)
      for (const d of found.filter(({ kind }) => kind))
        try {
          records[d.name] = JSON.stringify(make[d.kind](d));
        } catch (cause) {
          const text = `${path.relative(root, file)}: ${d.id} must be registered with options that are written out`;
          throw new Error(text, { cause });
        }
    return records;
  } finally {
    api.close();
  }
}

const sourcesOf = (room) =>
  fs.existsSync(`src/${room}`)
    ? fs
        .readdirSync(`src/${room}`, { recursive: true })
        .filter((f) => f.endsWith('.ts') && !/\.test\.ts$|\.d\.ts$/.test(f))
        .map((f) => path.resolve('src', room, f))
    : [];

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
      if (name === 'class-records') {
        const watchDirs = [path.resolve('src')];
        try {
          return { contents: JSON.stringify(readRecords()), loader: 'json', watchDirs };
        } catch (e) {
          return { errors: [{ text: `The classes can't be read: ${e.message}` }], watchDirs };
        }
      }
      const files = ROOMS.flatMap(sourcesOf);
      const imports = files.map((f) => `import ${JSON.stringify(f)};`).join('\n');
      return {
        contents: `${imports}\nexport { default } from 'class-records';`,
        resolveDir: process.cwd(),
        watchFiles: files,
      };
    });
  },
};
