import fs from 'node:fs';
import path from 'node:path';

/** Returns the paths of everything in a folder and its subfolders. They have slashes on Windows, too. */
export const listFolder = (folder) =>
  fs
    .readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .map((file) => `${folder}/${file.replaceAll(path.sep, '/')}`);

/** Returns the paths of all TypeScript files in src/, without tests and declarations. */
export const sources = () => listFolder('src').filter((file) => /(?<!\.(test|d))\.ts$/.test(file));

/** Writes a file in one step, because other commands may be reading it. */
export function replaceFile(file, text) {
  const unfinished = `${file}.${process.pid}`;
  fs.mkdirSync(path.dirname(file), { recursive: true });
  fs.writeFileSync(unfinished, text);
  fs.renameSync(unfinished, file);
}
