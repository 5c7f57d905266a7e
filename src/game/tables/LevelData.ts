import { define, type int } from '../../kernel/asc';
import { XML } from '../../playerglobal/flash';

/** Names and briefings of `levels`, in order. */
let descriptions = { levels: [] as string[], names: [] as string[], texts: [] as string[] };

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
  static {
    define(this, 'com.brindlewick.buildingDestructor::LevelData');
  }
}
/** Returns the names and briefings of the levels. Reads them if the levels have changed. */
export function readDescriptions(): typeof descriptions {
  const levels = LevelData.ALLLEVELS;
  if (descriptions.levels === levels) return descriptions;
  const all = levels.map(infoOf);
  descriptions = {
    levels,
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
