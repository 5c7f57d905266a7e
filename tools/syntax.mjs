import fs from 'node:fs';
import { parse } from '@babel/parser';

/**
 * Returns the statements of a TypeScript file as syntax trees. The package @babel/types describes them. Both packages
 * have version 7, because later ones don't run in Node 20.
 */
export function parseFile(file) {
  try {
    return parse(fs.readFileSync(file, 'utf8'), { sourceType: 'module', plugins: ['typescript'] }).program.body;
  } catch (e) {
    throw new Error(`${file}: ${e.message}`);
  }
}
