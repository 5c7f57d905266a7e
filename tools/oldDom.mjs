// Writes the DOM types of the oldest web views that the app supports. In these types, newer features may be undefined,
// so TypeScript only accepts code that checks for them first.
import fs from 'node:fs';
import { replaceFile } from './files.mjs';

const OLDEST = { chrome: 80, safari_ios: 13 };
const { api } = JSON.parse(fs.readFileSync('node_modules/@mdn/browser-compat-data/data.json', 'utf8'));

const version = (text) => Number.parseFloat(String(text).replace('≤', ''));
/**
 * Returns true if one of the oldest web views lacks a feature. `path` is the path of the feature's page on MDN, such as
 * "Element/replaceChildren". Features without data count as old.
 */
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

/**
 * Writes `.cache/oldDom.d.ts`, which `tsconfig.app.json` uses instead of TypeScript's own DOM types. It is a copy of
 * the same types from a package, in which newer features may be undefined. The comment above each member links to its
 * page on MDN, whose address names the interface and the member.
 */
export function writeOldDom() {
  let [owner, member] = ['', ''];
  const types = fs
    .readFileSync('node_modules/@types/web/index.d.ts', 'utf8')
    .replace(/^\/\/\/ <reference path=.*\n/gm, '') // the package's other files, which the app doesn't use
    .replace(/^declare function (\w+).*\n/gm, (all, name) => (isNewGlobal(name) ? '' : all))
    .replace(/^declare var (\w+): (\{[\s\S]*?\n\}|.+);$/gm, (all, name, type) =>
      isNewGlobal(name) ? `declare var ${name}: (${type}) | undefined;` : all,
    )
    .split('\n')
    .map((line) => {
      [, owner, member] = line.match(/Web\/API\/(\w+)\/(\w+)\)/) ?? ['', owner, member];
      const [start, name] = line.match(/^ {4}(?:readonly )?(\w+)(?=[(<:])/) ?? ['', ''];
      // if the whole class may be undefined, its members stay as they are: code that has an object has checked for it
      if (name !== member || isNew(owner) || !isNew(`${owner}/${member}`)) return line;
      return `${start}?${line.slice(start.length)}`;
    });
  replaceFile('.cache/oldDom.d.ts', types.join('\n'));
}
