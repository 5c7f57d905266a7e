import { define, type int } from '../../kernel/asc';
import { XML } from '../../playerglobal/flash';

/** Read beforehand, or when a screen tells of a level: the loading screen doesn't wait for it. */
let descriptions: { names: string[]; texts: string[] } | null = null;

/** The documents of the levels, and what briefings tell of them. By the level's number - 1. */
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
  /** To be called when `ALLLEVELS` has changed: names and briefings are read anew. */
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
/** The one element that is asked for: all of them would take the start a fifth of a second. */
function infoOf(text: string): XML {
  const [element = '<map_info />'] = /<map_info\b[^>]*>/.exec(text) ?? [];
  return new XML(element);
}
