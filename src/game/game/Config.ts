import { count } from 'missions';
import { define, type int } from '../../kernel/asc';

/** What the whole game counts with. */
export class Config {
  static readonly GAMEID = 'skarnhold';
  /** Of the address that the game was loaded from. */
  static DOMAIN = '';
  /** Under it the saved games lie on the device. */
  static readonly SONAME = 'SkarnholdData';
  static readonly EXPORTEDSAVEFILENAME = 'skarnhold';
  static readonly STARTLIVES: int = 1;
  static readonly NUMBEROFLEVELS: int = count;
  static readonly RESETLIVESEVERYLEVEL: boolean = true;
  /** Pixels of a metre. */
  static readonly m_physScale = 35;
  /** Pixels of a level's cell. */
  static readonly GRIDSIZE: int = 40;
  static readonly ARMYUNITGRIDSIZE: int = 28;
  static {
    define(this, 'com.brindlewick.game::Config');
  }
}
