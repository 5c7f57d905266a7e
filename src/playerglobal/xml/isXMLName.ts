import { COMBINING_CHAR, DIGIT, EXTENDER, LETTER } from 'xmlchars/xml/1.0/ed4.js';
import { defineFunctions } from '../../kernel/asc';

const NAME = new RegExp(`^[_${LETTER}][-._${LETTER}${DIGIT}${COMBINING_CHAR}${EXTENDER}]*$`);

/** Returns true if the value is a valid name in XML and contains no colon. */
export function isXMLName(value?: unknown): boolean {
  return value !== undefined && value !== null && NAME.test(String(value));
}

defineFunctions('', { isXMLName });
