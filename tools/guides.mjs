// Checks the guides (all Markdown files): the links, files, folders and names that they mention must still exist. So
// whoever renames something learns which guides to change. A name may also be a part of longer ones, such as `m_`.
import fs from 'node:fs';
import path from 'node:path';
import { listFolder } from './files.mjs';

const FOLDERS = ['app', 'assets', 'bench', 'codec', 'phone', 'physics', 'src', 'tools'];
const files = FOLDERS.flatMap(listFolder)
  .concat(fs.readdirSync('.'))
  .filter((file) => !/\/node_modules\/|^phone\/(www|platforms|plugins)\//.test(file)); // installed or generated
const isCode = (name) => /\.(ts|mjs|json|c|cpp|h|html|xml|sh)$/.test(name);
const sources = files.filter(isCode).map((file) => ({ path: `/${file}`, text: fs.readFileSync(file, 'utf8') }));
const generated = fs.readFileSync('.gitignore', 'utf8');

/** Yields what is wrong in a line of a guide. */
function* faultsOf(line, guide) {
  for (const [, target] of line.matchAll(/\]\((?!\w+:)([^)#]+)/g))
    if (!fs.existsSync(path.join(path.dirname(guide), target))) yield `there is no "${target}" to link to`;
  for (const [, name] of line.matchAll(/`([\w./]+)`/g))
    if (isCode(name)) {
      if (!sources.some(({ path }) => path.endsWith(`/${name.replace('./', '')}`))) yield `there is no file "${name}"`;
    } else if (name.endsWith('/')) {
      if (!generated.includes(name) && !files.some((file) => `/${file}/`.endsWith(`/${name}`)))
        yield `there is no folder "${name}"`;
    } else if (!name.includes('/'))
      for (const word of name.split('.'))
        if (!sources.some(({ text }) => text.includes(word))) yield `no source contains "${word}"`;
  for (const [, name, file] of line.matchAll(/`(\w+)` in `([\w./]+)`/g))
    if (isCode(file) && !sources.some(({ path, text }) => path.endsWith(`/${file}`) && text.includes(name)))
      yield `"${file}" doesn't contain "${name}"`;
}
for (const guide of files.filter((file) => file.endsWith('.md')))
  for (const [i, line] of fs.readFileSync(guide, 'utf8').split('\n').entries())
    for (const fault of faultsOf(line, guide)) {
      console.error(`${guide}:${i + 1}: ${fault}`);
      process.exitCode = 1;
    }
