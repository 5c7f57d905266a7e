// Reads the registered classes from the sources: their records, and the module that brings them all into the bundle.
import path from 'node:path';
import { SyntaxKind as K } from 'typescript/ast';
import { API } from 'typescript/sync';

const has = (node, kind) => node.modifiers?.some((m) => m.kind === kind) ?? false;
const isDefine = (s) => s.kind === K.ExpressionStatement && s.expression.expression?.text === 'define';

export function readClasses(cwd = process.cwd()) {
  const api = new API({ cwd });
  try {
    const program = api.createSnapshot({ openProjects: [path.join(cwd, 'tsconfig.json')] }).getProjects()[0].program;
    const found = [];
    const byFile = new Map();
    for (const file of program.getSourceFileNames()) {
      if (!file.startsWith(`${cwd}/src/`) || file.endsWith('.test.ts')) continue;
      const sf = program.getSourceFile(file);
      const imports = new Map();
      for (const s of sf.statements) {
        if (s.kind === K.ImportDeclaration)
          for (const e of s.importClause?.namedBindings?.elements ?? [])
            imports.set(
              e.name.text,
              `${path.resolve(path.dirname(file), s.moduleSpecifier.text)}.ts#${(e.propertyName ?? e.name).text}`,
            );
        if (s.kind !== K.ClassDeclaration) continue;
        const block = s.members.find((m) => m.kind === K.ClassStaticBlockDeclaration);
        const call = block?.body.statements.find(isDefine)?.expression;
        if (!call) continue;
        const name = call.arguments[1].text;
        byFile.set(`${file}#${s.name.text}`, name);
        found.push({ name, file, node: s, sf, imports });
      }
    }
    const classes = found.map(({ name, file, node, sf, imports }) => {
      const known = (n) => byFile.get(imports.get(n) ?? `${file}#${n}`) ?? n;
      const type = (t) => {
        if (!t) return '*';
        const text = sf.text
          .slice(t.pos, t.end)
          .trim()
          .replace(/\s*\|\s*null$/, '');
        return (
          { number: 'Number', string: 'String', boolean: 'Boolean', unknown: '*', object: 'Object' }[text] ??
          known(text.replace(/<.*/s, ''))
        );
      };
      const params = (m) =>
        m.parameters.map((p) => ({ t: type(p.type), ...(p.questionToken || p.initializer ? { o: 1 } : {}) }));
      const sides = { inst: { pub: {}, priv: {} }, stat: { pub: {}, priv: {} } };
      let c = null;
      for (const m of node.members) {
        if (m.kind === K.Constructor) {
          c = m.parameters.length ? params(m) : null;
          for (const p of m.parameters)
            if (p.modifiers?.length)
              add(p, 'v', { a: has(p, K.ReadonlyKeyword) ? 'readonly' : 'readwrite', t: type(p.type) });
        }
        if (m.kind === K.PropertyDeclaration)
          add(m, 'v', { a: has(m, K.ReadonlyKeyword) ? 'readonly' : 'readwrite', t: type(m.type) });
        if (m.kind === K.MethodDeclaration)
          add(m, 'm', { r: type(m.type), ...(m.parameters.length ? { p: params(m) } : {}) });
        if (m.kind === K.GetAccessor || m.kind === K.SetAccessor) {
          const side = sides[has(m, K.StaticKeyword) ? 'stat' : 'inst'][m.name.text.startsWith('_') ? 'priv' : 'pub'];
          const other = side.a?.find((x) => x.n === m.name.text);
          if (other) other.a = 'readwrite';
          else
            add(
              m,
              'a',
              m.kind === K.GetAccessor
                ? { a: 'readonly', t: type(m.type) }
                : { a: 'writeonly', t: type(m.parameters[0].type) },
            );
        }
      }
      function add(m, list, rest) {
        const hiddenMember = m.name.text.startsWith('_') || has(m, K.PrivateKeyword) || has(m, K.ProtectedKeyword);
        const side = sides[has(m, K.StaticKeyword) ? 'stat' : 'inst'][hiddenMember ? 'priv' : 'pub'];
        side[list] ??= [];
        side[list].push({ n: m.name.text, b: name, ...rest });
      }
      const some = (o) => Object.keys(o).length > 0;
      const base = node.heritageClauses?.find((h) => h.token === K.ExtendsKeyword)?.types[0].expression.text;
      const { inst, stat } = sides;
      return {
        file,
        record: {
          t: 'class',
          n: name,
          bs: base ? [known(base), 'Object'] : ['Object'],
          fa: { tr: { c, ...inst.pub }, ...(some(inst.priv) ? { pr: inst.priv } : {}) },
          ...(some(stat.pub) ? { tr: stat.pub } : {}),
          ...(some(stat.priv) ? { pr: stat.priv } : {}),
        },
      };
    });
    return classes;
  } finally {
    api.close();
  }
}
/** esbuild plugin: `import { classInfo } from 'all-classes'` imports every registered class and gives their records as text. */
export const allClasses = {
  name: 'all-classes',
  setup(build) {
    build.onResolve({ filter: /^all-classes$/ }, () => ({
      path: 'all-classes',
      namespace: 'all-classes',
      sideEffects: true,
    }));
    build.onLoad({ filter: /.*/, namespace: 'all-classes' }, () => {
      const classes = readClasses();
      const files = [...new Set(classes.map((c) => c.file))];
      const info = Object.fromEntries(classes.map((c) => [c.record.n, JSON.stringify(c.record)]));
      return {
        contents: `${files.map((f) => `import ${JSON.stringify(f)};`).join('\n')}\nexport const classInfo = ${JSON.stringify(info)};`,
        resolveDir: process.cwd(),
        watchFiles: files,
      };
    });
  },
};
