import documents from 'made-levels';
import { define } from '../../kernel/asc';
import { MovieClip } from '../../playerglobal/flash';
import { LevelData } from '../tables/LevelData';

const nameOf = (index: number): string => `LEVEL${index + 1}DATA`;

/**
 * Passes the levels, an XML document for each, to `LevelData`. The film's timeline shows this clip before any screen
 * that needs them.
 */
export class levelsClip_36 extends MovieClip {
  /** The XML documents of all levels, in order. Each one is also a member of its own: LEVEL1DATA, LEVEL2DATA … */
  declare ALLLEVELS: string[] | null;
  frame2(): void {
    this.stop();
    for (const [index, document] of documents.entries()) Reflect.set(this, nameOf(index), document);
    this.ALLLEVELS = [...documents];
    LevelData.ALLLEVELS = this.ALLLEVELS;
  }
  static {
    define(this, 'Skarnhold_comp_fla::levelsClip_36', {
      frames: { 2: 'frame2' },
      defaults: { ALLLEVELS: null, ...Object.fromEntries(documents.map((_, index) => [nameOf(index), null])) },
      dynamic: true,
    });
  }
}
