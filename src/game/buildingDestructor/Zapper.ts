import { define } from '../../kernel/asc';
import { GlowFilter } from '../../playerglobal/flash';
import { Lightning } from '../fx/Lightning';
import { perBattle } from '../perBattle';
import { SoundController } from '../sound/SoundController';
import { Battle } from './battleState';
import type { FragileBlock } from './FragileBlock';

/** The lightning hits objects within this distance of the point of impact, in pixels. */
const REACH = 150;
/** Number of frames for which a bolt is visible and paralyses its target. */
const LIFE = 5;

const visible = perBattle(() => ({ bolts: [] as Lightning[] }));

/** The lightning that some shots release when they hit. It paralyses all living objects near the point of impact. */
export class Zapper {
  /** Creates a bolt with branches. The caller adds it to the display list and removes it again. */
  static __makeBolt(thickness: number, branches: number, branchesEndInAir: boolean): Lightning {
    const bolt = new Lightning(0xffffff, thickness);
    bolt.childrenMaxCount = branches;
    bolt.smoothPercentage = 0;
    bolt.childrenDetachedEnd = branchesEndInAir;
    bolt.childrenProbability = 0.5;
    bolt.childrenProbabilityDecay = 0.2;
    bolt.filters = [
      new GlowFilter(0x3366cc, 1, 3, 3, 3, 1, true),
      new GlowFilter(0x702178, 1, 10, 10, 0.5),
      new GlowFilter(0x3366cc, 1, 5, 5, 1),
    ];
    return bolt;
  }
  static doZapp(x: number, y: number): void {
    let strikes = false;
    for (const tile of Battle.dynamicObjects) {
      if (tile.kind !== 'object' || tile.blockHealth <= 0 || tile.isCollectible()) continue;
      if (Math.hypot(tile.x - x, tile.y - y) > REACH) continue;
      strikes = true;
      Zapper.__strike(tile, x, y);
    }
    if (strikes) SoundController.playSound('teslaFire');
  }
  static __strike(object: FragileBlock, x: number, y: number): void {
    object.beingZapped = true;
    object.zapCountDown = LIFE;
    const bolt = Zapper.__makeBolt(3, 3, false);
    bolt.zapLife = LIFE;
    bolt.startX = x;
    bolt.startY = y;
    bolt.endX = object.x;
    bolt.endY = object.y;
    Battle.fragileBlocksContainer?.addChild(bolt);
    bolt.update();
    visible.bolts.push(bolt);
  }
  /** Redraws all bolts, and removes those whose time is up. Called once a frame. */
  static update(): void {
    const { bolts } = visible;
    for (let i = bolts.length - 1; i >= 0; i--) {
      const bolt = bolts[i] as Lightning;
      bolt.update();
      if (--bolt.zapLife >= 0) continue;
      bolt.kill();
      bolts.splice(i, 1);
    }
  }
  static {
    define(this, 'com.brindlewick.buildingDestructor::Zapper', { plain: true });
  }
}
