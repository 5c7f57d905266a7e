// The options with which the application was compiled, such as its locale. They never change at run time.
import { toNumber } from './coercions';

type Settings = Readonly<Record<string, string>>;
let assigned: Settings | null = null;

export const compiler = {
  /** Constants of conditional compilation, by name. */
  CONFIG: Object.create(null) as Record<string, unknown>,
  version: {} as Record<string, string>,
  /** The compiler's options by name. Only the first assignment has an effect. */
  get arguments(): Settings {
    return assigned ?? {};
  },
  set arguments(value: Settings) {
    if (assigned) return;
    assigned = Object.freeze(typeof value === 'object' && value !== null ? { ...value } : {});
    const { title, define } = assigned;
    if (typeof title === 'string' && typeof document !== 'undefined' && document.head)
      addPageTag('apple-mobile-web-app-title', title);
    if (typeof define === 'string') for (const item of define.split(' ')) readDefine(item.trim());
  },
};

export function addPageTag(name: string, content: string): void {
  const tag = document.createElement('meta');
  tag.name = name;
  tag.content = content;
  document.head.appendChild(tag);
}

const PREFIX = 'CONFIG::';
/** Stores the constant of an item such as "CONFIG::name,value". */
function readDefine(item: string): void {
  if (!item.startsWith(PREFIX) || item.endsWith(',')) return;
  const text = item.slice(PREFIX.length);
  const comma = text.indexOf(',');
  compiler.CONFIG[text.slice(0, Math.max(comma, 0)).trim()] = readValue(text.slice(comma + 1).trim());
}
function readValue(text: string): unknown {
  if (!text) return undefined;
  if (text.startsWith('!')) return !readValue(text.slice(1));
  if (text.startsWith(PREFIX)) return compiler.CONFIG[text.slice(PREFIX.length)];
  if (/^[\d.]/.test(text) || text === 'NaN' || text === 'Infinity') return toNumber(text);
  if (/^['"].*['"]$/.test(text)) return text.slice(1, -1);
  return text === 'true';
}
