import { define } from '../../kernel/asc';
import { Battle } from '../battlefield/battleState';
import { drawBolt, makeBolt } from '../battlefield/lightning';
import { tiles } from '../box2dTiles/tileLists';
import type { Lightning } from '../fx/Lightning';
import { perBattle } from '../general/perBattle';
import { SoundController } from '../sound/SoundController';
import type { FragileBlock } from './FragileBlock';

/** The lightning hits objects within this distance of the point of impact, in pixels. */
const REACH = 150;
/** Number of frames for which a bolt is visible and paralyses its target. */
const LIFE = 5;

const visible = perBattle(() => ({ bolts: [] as Lightning[] }));

/** The lightning that some shots release when they hit. It paralyses all living objects near the point of impact. */
export class Zapper {
  static doZapp(x: number, y: number): void {
    let strikes = false;
    for (const tile of tiles.dynamicObjects) {
      if (tile.kind !== 'object' || !tile.isAlive || tile.isCollectible()) continue;
      if (Math.hypot(tile.x - x, tile.y - y) > REACH) continue;
      strikes = true;
      Zapper.strike(tile, x, y);
    }
    if (strikes) SoundController.playSound('teslaFire');
  }
  private static strike(object: FragileBlock, x: number, y: number): void {
    object.paralyse(LIFE);
    const bolt = makeBolt(3, 3, false);
    bolt.zapLife = LIFE;
    Battle.layers.objects.addChild(bolt);
    drawBolt(bolt, x, y, object.x, object.y);
    visible.bolts.push(bolt);
  }
  /** Redraws all bolts, and removes those whose time is up. Called once a frame. */
  static update(): void {
    const { bolts } = visible;
    for (let i = bolts.length - 1; i >= 0; i--) {
      const bolt = bolts[i]!;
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
