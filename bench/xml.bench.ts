/*
 * Compares the XML class with the browser's own XML document, using a level made up of 600 columns
 * of numbers. `readAll` goes over the level and gets the function that reads an attribute as an
 * argument, so both sides read the same values in the same order. The last benchmark changes a
 * large document, which therefore grows with each round; the others leave their level as it is.
 */
import { XML } from '../src/playerglobal/xml/XML';
import { bench } from '../tools/testing/bench';

const COLUMNS = 100;
const LAYERS = 6;
/**
 * The upper 16 of 23 rows are 0, and the rest are digits from 0 to 8. The first column of layer 0
 * ends in 7,8,0,1,2,3,4.
 */
const column = (layer: number, x: number): string =>
  Array.from({ length: 23 }, (_, y) => (y > 15 ? (x + y + layer) % 9 : 0)).join(',');
let text = `<level_data><level_size data="${COLUMNS},23"/>`;
text += '<ground_info groundtype="2" ground1y="363.1" ground2y="288.1"/>';
for (let layer = 0; layer < LAYERS; layer++)
  for (let x = 0; x < COLUMNS; x++) text += `<layer_${layer}_${x} data="${column(layer, x)}"/>`;
text += '</level_data>';

/**
 * Adds the lengths of all columns to a number from the level, so that every value read counts
 * towards the result. The size "100,23" gives 100 columns.
 */
function readAll(attribute: (element: string, name: string) => string): number {
  const columns = Number(attribute('level_size', 'data').split(',')[0]);
  let length = Number(attribute('ground_info', 'ground1y'));
  for (let layer = 0; layer < LAYERS; layer++)
    for (let x = 0; x < columns; x++) length += attribute(`layer_${layer}_${x}`, 'data').length;
  return length;
}
const queryXML = (level: XML) => readAll((element, name) => String(level[element][`@${name}`]));
const queryDocument = (level: Document) =>
  readAll((element, name) => level.querySelectorAll(element)[0]?.getAttribute(name) ?? '');
const parseDocument = () => new DOMParser().parseFromString(text, 'text/xml');

const level = new XML(text);
/**
 * In this file, this name hides the page's own `document`.
 */
const document = parseDocument();
// reads a new copy with each call, because an object that has been read before answers from its caches
bench(
  'read a level of 100 columns',
  { ours: () => queryXML(level.copy()), querySelectorAll: () => queryDocument(document) },
  1,
);
bench(
  'read a level that has been read before',
  { ours: () => queryXML(level), querySelectorAll: () => queryDocument(document) },
  1,
);
bench('parse a level', { ours: () => new XML(text), DOMParser: parseDocument });
bench(
  'parse and read a level',
  { ours: () => queryXML(new XML(text)), 'DOMParser and querySelectorAll': () => queryDocument(parseDocument()) },
  1,
);
bench('print a level', {
  ours: () => level.toXMLString(),
  XMLSerializer: () => new XMLSerializer().serializeToString(document),
});

const MANY = 20_000;
const items = `<level_data>${'<item id="1"/>'.repeat(MANY)}</level_data>`;
const large = new XML(items);
const largeDocument = new DOMParser().parseFromString(items, 'text/xml');
/**
 * Both sides count with the same variable. New items are added at the end, so an index below
 * 20,000 always finds one.
 */
let at = 0;
bench('append to 20,000 children and write to one of them', {
  ours: () => {
    large.appendChild(new XML('<item/>'));
    // The index is evaluated before the right side, so item 0 gets the id 1.
    large.item[at++ % MANY]['@id'] = at;
  },
  DOM: () => {
    largeDocument.documentElement.appendChild(largeDocument.createElement('item'));
    largeDocument.getElementsByTagName('item')[at++ % MANY]?.setAttribute('id', String(at));
  },
});
