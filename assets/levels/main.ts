// The functions that the build and `npm run sheet` call through tools/levels.mjs.
import { check } from './check';
import { draw } from './draw';
import { documentOf, load } from './level';

/** Returns the XML documents that the game loads, one for each level, in order. */
export const documents = (): string[] => load().map(documentOf);
/** Returns HTML with the maps and faults of the levels with these numbers, or of all levels if the list is empty. */
export const pictures = (numbers: number[]): string =>
  load()
    .filter(({ number }) => !numbers.length || numbers.includes(number))
    .map((level) => {
      const report = check(level);
      const errors = report.errors.map((error) => `<li>${error.replace(/</g, '&lt;')}</li>`).join('');
      return `<h3>${level.number} ${level.name}</h3><ul>${errors}</ul>${draw(level, report)}`;
    })
    .join('');
