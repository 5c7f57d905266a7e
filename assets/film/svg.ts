// Writes pictures as SVG, for previews and for files outside of the game.
import type { Gradient, Path } from './kit/draw';

/** The ids of all gradients by their data. Equal gradients share an id, even if a page contains them several times. */
const ids = new Map<string, string>();
function gradientTag({ stops, ...position }: Gradient, id: string): string {
  const tag = 'r' in position ? 'radialGradient' : 'linearGradient';
  const attributes = Object.entries(position).map(([key, value]) => `${key}="${value}"`);
  const lines = stops.map(
    ([offset, colour, a = 1]) =>
      `<stop offset="${offset}" stop-color="${colour}"${a < 1 ? ` stop-opacity="${a}"` : ''}/>`,
  );
  return `<${tag} id="${id}" ${attributes.join(' ')} gradientUnits="userSpaceOnUse">${lines.join('')}</${tag}>`;
}

/** Returns the SVG elements that show a picture. */
export function svg(picture: readonly Path[]): string {
  const gradients = new Map<string, string>();
  const paint = (fill: Path['fill']): string => {
    if (!fill || typeof fill === 'string') return fill ?? 'none';
    const key = JSON.stringify(fill);
    const id = ids.get(key) ?? `g${ids.size}`;
    ids.set(key, id);
    gradients.set(id, gradientTag(fill, id));
    return `url(#${id})`;
  };
  const paths = picture.map(({ d, fill, a, line, w, matrix }) => {
    const outline = d.map(([start, ...edges]) => {
      const rest = edges.map((edge) => (edge.length === 4 ? 'Q' : 'L') + edge.join(' '));
      return `M${start?.join(' ')}${rest.join('')}`;
    });
    const transform = matrix.map((value) => +value.toFixed(4)).join(' ');
    return (
      `<path d="${outline.join('')}" fill="${paint(fill)}"` +
      (transform === '1 0 0 1 0 0' ? '' : ` transform="matrix(${transform})"`) +
      (a < 1 ? ` fill-opacity="${a}" stroke-opacity="${a}"` : '') +
      (line ? ` stroke="${line}" stroke-width="${w}" stroke-linecap="round" stroke-linejoin="round"` : '') +
      ' fill-rule="evenodd"/>'
    );
  });
  return (gradients.size ? `<defs>${[...gradients.values()].join('')}</defs>` : '') + paths.join('');
}
