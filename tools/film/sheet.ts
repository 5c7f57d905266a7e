// The page of `npm run sheet`. Shows symbols frame by frame: on the left as drawn, on the right as the runtime shows
// them. The end of the address selects them: a group (#units), or a frame of a symbol (#AllUnitsClip@3). Two more
// words may follow: "zones" makes transparent areas visible, "late" shows children after their animations have ended.
import drawnFilm, { others } from 'drawn-film';
import { FONTS } from '../../assets/film/fonts';
import { type FilmSymbol, film, frameNumber, isSprite } from '../../assets/film/format';
import { draw, interesting, type Moment } from '../../assets/film/preview';
import { required } from '../../assets/film/required';
import { difference } from './difference';
import { played } from './played';
import { framed, viewOf } from './view';

for (const { pictures, symbols } of [drawnFilm, ...others]) {
  Object.assign(film.pictures, pictures);
  Object.assign(film.symbols, symbols);
}

interface Shot {
  symbol: FilmSymbol;
  frames: number[];
}
/**
 * Returns what a word after the "#" of the page's address selects: a symbol, optionally with "@" and a frame, or all
 * symbols of a file or group.
 */
function shotsOf(word: string): Shot[] {
  const [name = '', frame] = word.split('@');
  const symbol = film.symbols[name];
  if (symbol) return [{ symbol, frames: frame ? [frameNumber(symbol, frame)] : interesting(symbol) }];
  return Object.values(film.symbols)
    .filter((s) => !isSprite(s.name) && (s.file === word || required[s.name]?.group === word))
    .map((s) => ({ symbol: s, frames: interesting(s) }));
}

const element = (tag: string, className: string, ...children: (Node | string)[]): HTMLElement => {
  const node = document.createElement(tag);
  node.className = className;
  node.append(...children);
  return node;
};

async function section({ symbol, frames }: Shot, moment: Moment): Promise<HTMLElement> {
  const { name, labels, frames: count } = symbol;
  const view = viewOf(symbol, frames);
  const figures = frames.map(async (frame) => {
    const authored = element('span', '');
    authored.innerHTML = framed(draw(name, frame, moment), view);
    const canvas = played(symbol, frame, view);
    const pixels = await difference(symbol, frame, canvas, view);
    if (pixels) console.log(`${name}@${frame}: ${pixels} pixels differ`);
    const caption = [frame, ...Object.keys(labels).filter((key) => labels[key] === frame)].join(' ');
    return element('figure', '', authored, canvas, element('figcaption', pixels ? 'different' : '', caption));
  });
  const title = element('h2', '', `${name}${count > 1 ? `, ${count} frames` : ''}`);
  return element('section', '', title, ...(await Promise.all(figures)));
}

const style = document.createElement('style');
style.textContent = `
  body { margin: 0; padding: 8px; background: #143a48; color: #0e3040; font: 11px body; }
  section { display: inline-block; vertical-align: top; margin: 3px; padding: 4px; }
  section { border-radius: 4px; background: #6bb0a4; }
  h2 { margin: 0 0 3px; font: inherit; }
  figure { display: inline-block; vertical-align: top; margin: 2px; }
  svg, canvas { vertical-align: top; }
  .different { color: #b5302e; }`;
document.head.append(style);

async function show(): Promise<void> {
  const words = decodeURIComponent(location.hash.slice(1)).split(' ').filter(Boolean);
  const late = words.includes('late');
  const moment: Moment = { zones: words.includes('zones'), ...(late ? { age: 960 } : {}) };
  const shots = words.flatMap(shotsOf);
  const groups = Object.values(film.symbols).flatMap(({ name, file }) => [file, required[name]?.group]);
  const help = `Nothing has this name. Try one of: ${[...new Set(groups)].filter(Boolean).join(', ')}`;
  const sections = await Promise.all(shots.map((shot) => section(shot, moment)));
  document.body.replaceChildren(...(shots.length ? sections : [help]));
}

for (const [role, { file }] of Object.entries(FONTS))
  document.fonts.add(await new FontFace(role, file.slice().buffer).load());
window.addEventListener('hashchange', show);
await show();
document.body.dataset.ready = 'true';
