// Settings that the build fixes for the whole run.
import { toNumber } from './coercions';

type Settings = Readonly<Record<string, string>>;
let settled: Settings | null = null;

export const compiler = {
  /** Constants of conditional compilation, by name. */
  CONFIG: Object.create(null) as Record<string, unknown>,
  version: {} as Record<string, string>,
  /** Can be set once. */
  get arguments(): Settings {
    return settled ?? {};
  },
  set arguments(value: Settings) {
    if (settled) return;
    settled = Object.freeze(typeof value === 'object' && value !== null ? { ...value } : {});
    const { title, define } = settled;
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
/** "CONFIG::name,value" */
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
