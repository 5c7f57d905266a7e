// What the scripts use of the package "typescript", apart from its command `tsc`. This API isn't stable yet, so an update
// of the package may need changes here.
import fs from 'node:fs';
import { API } from 'typescript/sync';

export * from 'typescript/ast';

/** Parses files. Returns the syntax tree of each. */
export function parse(files) {
  if (!files.length) return new Map(); // starting the parser would take time
  const parser = new API();
  try {
    return new Map(files.map((file) => [file, parser.createSourceFileFromFile(file).sourceFile]));
  } finally {
    parser.close();
  }
}

/** Returns TypeScript's own types of the DOM. */
export const readDomTypes = () =>
  fs.readFileSync(`node_modules/@typescript/typescript-${process.platform}-${process.arch}/lib/lib.dom.d.ts`, 'utf8');
