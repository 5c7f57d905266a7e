import { count } from 'missions';
import { define, type int } from '../../kernel/asc';

/** Names and sizes that many parts of the game share. All are constant, except for `DOMAIN`, which is set at start. */
export class Config {
  static readonly GAMEID = 'skarnhold';
  /** The host from which the game was loaded. */
  static DOMAIN = '';
  /** The name under which saved games are stored on the device. */
  static readonly SONAME = 'SkarnholdData';
  static readonly EXPORTEDSAVEFILENAME = 'skarnhold';
  static readonly NUMBEROFLEVELS: int = count;
  static readonly STARTLIVES: int = 1;
  /** True if each new level begins with `STARTLIVES`. Otherwise the player keeps the lives of the previous level. */
  static readonly RESETLIVESEVERYLEVEL: boolean = true;
  /** Pixels of the game per metre of the physics world. */
  static readonly m_physScale = 35;
  /** In metres per second squared. */
  static readonly GRAVITY = 15;
  /** The simulated time per frame, in seconds. */
  static readonly TIME_STEP = 1 / 18;
  /** Size of a level's cells, in pixels. */
  static readonly GRIDSIZE: int = 40;
  /** Units left of this x are never attacked, because they are near the drop ship. In pixels of the map. */
  static readonly SAFE_X: int = 500;
  static readonly ARMYUNITGRIDSIZE: int = 28;
  static {
    define(this, 'com.brindlewick.game::Config');
  }
}
