// Draws a level as a picture. Objects are letters, ways to the captives are yellow (orange if something must be shot
// away), and lines of fire are red. The bars below the map show how many enemies can fire at a soldier in each column.
import { check, type Report } from './check';
import { type Level, load } from './level';
import { SOLID_CHARS } from './tables';
import { cellOf } from './walk';

/** The width and height of a cell in the picture, in pixels. */
const SIDE = 13;
/** The colours of blocks and walls, by their characters in the map. */
const COLOURS: Readonly<Record<string, string>> = {
  ...{ '#': '#6b5138', B: '#a8a8a0', W: '#c08a3e', '=': '#d9a650', T: '#55657a', $: '#35d0c8', '~': '#ff5a1e' },
  ...{ _: '#5d7a2a', '|': '#8899cc', '+': '#4d5a68', x: '#8a7f95' },
};
/** The distance from the top of the cell to the left and right end of a slope, where 1 is the height of the cell. */
const SLOPES: Readonly<Record<string, readonly [number, number]>> = {
  '/': [1, 0],
  '\\': [0, 1],
  '{': [1, 0.5],
  '[': [0.5, 0],
  ']': [0, 0.5],
  '}': [0.5, 1],
};

const box = (x: number, y: number, width: number, height: number, colour: string): string =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" fill="${colour}"/>`;

function block(c: string, x: number, y: number): string {
  const slope = SLOPES[c];
  const colour = COLOURS[c] ?? COLOURS['#'];
  if (slope) return `<path d="M${x} ${y + slope[0]}L${x + 1} ${y + slope[1]}V${y + 1}H${x}Z" fill="#7a8f3a"/>`;
  if (SOLID_CHARS[c]?.isRoof) return `<path d="M${x} ${y}h1L${c === '<' ? x : x + 1} ${y + 1}Z" fill="${colour}"/>`;
  if (c === '|') return box(x + 0.4, y, 0.2, 1, colour!);
  const edge = 'BWT$'.includes(c) ? 0.08 : 0;
  return box(x, y, 1 - edge, c === '=' ? 0.4 : 1 - edge, colour!);
}

function drawMap(level: Level, { things, captives, foes, shooters }: Report): string {
  const { columns, rows } = level;
  const parts = [box(0, 0, columns, rows, '#9fc4dc')];
  for (let y = 0; y < rows; y++)
    for (let x = 0; x < columns; x++) {
      const back = COLOURS[level.back[y]?.[x] ?? ''];
      const c = level.main[y]?.[x] ?? '';
      if (back) parts.push(box(x, y, 1, 1, back));
      if (SOLID_CHARS[c]) parts.push(block(c, x, y));
      const front = level.front[y]?.[x];
      if (front !== '.') parts.push(box(x, y + 0.8, 1, 0.2, front === 'w' ? '#d08060' : '#3f8f4f'));
    }
  const line = (places: (readonly [number, number])[], look: string): void => {
    parts.push(`<polyline points="${places.map(([x, y]) => `${x + 0.5},${y + 0.5}`).join(' ')}" fill="none" ${look}/>`);
  };
  for (const { way, digs } of captives)
    line(way.map(cellOf), `stroke="${digs ? '#ffa53a' : '#fff04a'}" stroke-width=".1"`);
  for (const { x, y, from } of foes)
    if (from) line([from, [x, y]], 'stroke="#e03030" stroke-width=".07" stroke-dasharray=".2 .2"');
  for (const { c, x, y, kind } of things) {
    const colour = kind.foe ? '#9a1f2f' : kind.people ? '#1040c0' : '#20242a';
    parts.push(box(x, y, 1, 1, colour), `<text x="${x + 0.5}" y="${y + 0.8}" fill="#fff">${c}</text>`);
  }
  shooters.forEach((enemies, x) => {
    if (enemies) parts.push(box(x, rows + 1 - enemies / 8, 1, enemies / 8, enemies > 5 ? '#d02020' : '#f0a020'));
  });
  const size = `width="${columns * SIDE}" height="${(rows + 1) * SIDE}" viewBox="0 0 ${columns} ${rows + 1}"`;
  const text = 'font-family="monospace" font-size=".9" text-anchor="middle"';
  return `<svg xmlns="http://www.w3.org/2000/svg" ${size} ${text}>${parts.join('')}</svg>`;
}

/** Returns HTML with the maps and faults of the levels with these numbers, or of all levels if the list is empty. */
export const pictures = (numbers: number[]): string =>
  load()
    .filter(({ number }) => !numbers.length || numbers.includes(number))
    .map((level) => {
      const report = check(level);
      const errors = report.errors.map((error) => `<li>${error.replace(/</g, '&lt;')}</li>`).join('');
      return `<h3>${level.number} ${level.name}</h3><ul>${errors}</ul>${drawMap(level, report)}`;
    })
    .join('');
