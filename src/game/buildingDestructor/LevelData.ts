import { define, type int } from '../../kernel/asc';
import { XML } from '../../playerglobal/flash';

/** The documents of the levels, and what briefings tell of them. By the level's number - 1. */
export class LevelData {
  static ALLLEVELS: string[] = [];
  static LEVELNAMES: string[] = [];
  static LEVELDESCRIPTIONS: string[] = [];

  static getLevelData(level: int): string | null {
    return LevelData.ALLLEVELS[Math.trunc(level) - 1] ?? null;
  }
  static initDescriptions(): void {
    LevelData.LEVELNAMES = [];
    LevelData.LEVELDESCRIPTIONS = [];
    for (const text of LevelData.ALLLEVELS) {
      const info = infoOf(text);
      LevelData.LEVELNAMES.push(String(info['@mapname']));
      LevelData.LEVELDESCRIPTIONS.push(String(info['@mapdescription']).replace(/\|/g, '\n'));
    }
  }
  static {
    define(this, 'com.brindlewick.buildingDestructor::LevelData');
  }
}
/** The one element that is asked for: all of them would take the start a fifth of a second. */
function infoOf(text: string): XML {
  const [element = '<map_info />'] = /<map_info\b[^>]*>/.exec(text) ?? [];
  return new XML(element);
}
