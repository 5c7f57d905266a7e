import fs from 'node:fs';
import path from 'node:path';

/** Writes a file in one step, because other commands may be reading it. */
export function replaceFile(file, text) {
  const unfinished = `${file}.${process.pid}`;
  fs.mkdirSync(path.dirname(file), { recursive: true });
  fs.writeFileSync(unfinished, text);
  fs.renameSync(unfinished, file);
}
