import fs from 'node:fs';
import path from 'node:path';

/** Returns the paths of all files in src/, without tests and declarations. */
export const sources = () =>
  fs
    .readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.ts') && !/\.(test|d)\.ts$/.test(file))
    .map((file) => `src/${file}`);

/** Writes a file in one step, because other commands may be reading it. */
export function replaceFile(file, text) {
  const unfinished = `${file}.${process.pid}`;
  fs.mkdirSync(path.dirname(file), { recursive: true });
  fs.writeFileSync(unfinished, text);
  fs.renameSync(unfinished, file);
}
