// The types of the page's objects as the oldest web views have them. What only later ones know may be undefined: code has to ask for it first.
import fs from 'node:fs';

const OLDEST = { chrome: 80, safari_ios: 13 };
const { api } = JSON.parse(fs.readFileSync('node_modules/@mdn/browser-compat-data/data.json', 'utf8'));

const version = (text) => Number.parseFloat(String(text).replace('≤', ''));
/** The path is that of its page on MDN. What has none counts as old. */
function isNew(path) {
  const support = path.split('/').reduce((node, name) => node?.[name], api)?.__compat?.support;
  return Object.entries(OLDEST).some(([browser, oldest]) => {
    const times = [support?.[browser] ?? []].flat();
    const isKnown = ({ version_added: from, version_removed: until, ...but }) =>
      version(from) <= oldest && !(version(until) <= oldest) && !but.prefix && !but.alternative_name && !but.flags;
    return times.length > 0 && !times.some(isKnown);
  });
}
const isNewGlobal = (name) => isNew(name) || isNew(`Window/${name}`);

/** For `tsconfig.app.json`, from TypeScript's own file, whose comments name the page of each member. */
export function writeOldDom() {
  const source = `node_modules/@typescript/typescript-${process.platform}-${process.arch}/lib/lib.dom.d.ts`;
  let [owner, member] = ['', ''];
  const types = fs
    .readFileSync(source, 'utf8')
    .replace(/^declare function (\w+).*\n/gm, (all, name) => (isNewGlobal(name) ? '' : all))
    .replace(/^declare var (\w+): (\{[\s\S]*?\n\}|.+);$/gm, (all, name, type) =>
      isNewGlobal(name) ? `declare var ${name}: (${type}) | undefined;` : all,
    )
    .split('\n')
    .map((line) => {
      [, owner, member] = line.match(/Web\/API\/(\w+)\/(\w+)\)/) ?? ['', owner, member];
      const [start, name] = line.match(/^ {4}(?:readonly )?(\w+)(?=[(<:])/) ?? [];
      // who has an object of a new class has asked for that
      if (name !== member || isNew(owner) || !isNew(`${owner}/${member}`)) return line;
      return `${start}?${line.slice(start.length)}`;
    });
  const made = `.cache/${process.pid}.d.ts`; // other runs may read the old file
  fs.mkdirSync('.cache', { recursive: true });
  fs.writeFileSync(made, types.join('\n'));
  fs.renameSync(made, '.cache/oldDom.d.ts');
}
