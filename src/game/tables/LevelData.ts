import { define, type int } from '../../kernel/asc';
import { XML } from '../../playerglobal/flash';

/** Names and briefings of the levels, in order. Null until `readDescriptions` has read them from the documents. */
let descriptions: { names: string[]; texts: string[] } | null = null;

/** The documents, names and briefings of the levels, indexed by level number - 1. */
export class LevelData {
  static ALLLEVELS: string[] = [];
  static get LEVELNAMES(): string[] {
    return readDescriptions().names;
  }
  static get LEVELDESCRIPTIONS(): string[] {
    return readDescriptions().texts;
  }

  static getLevelData(level: int): string | null {
    return LevelData.ALLLEVELS[Math.trunc(level) - 1] ?? null;
  }
  /** Clears the cached names and briefings. Call this after changing `ALLLEVELS`. */
  static initDescriptions(): void {
    descriptions = null;
  }
  static {
    define(this, 'com.brindlewick.buildingDestructor::LevelData');
  }
}
export function readDescriptions(): { names: string[]; texts: string[] } {
  if (descriptions) return descriptions;
  const all = LevelData.ALLLEVELS.map(infoOf);
  descriptions = {
    names: all.map((info) => String(info['@mapname'])),
    texts: all.map((info) => String(info['@mapdescription']).replace(/\|/g, '\n')),
  };
  return descriptions;
}
/**
 * Parses only the `map_info` element of a level's document. Parsing complete documents would delay the start by a fifth
 * of a second.
 */
function infoOf(text: string): XML {
  const [element = '<map_info />'] = /<map_info\b[^>]*>/.exec(text) ?? [];
  return new XML(element);
}
