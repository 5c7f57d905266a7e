import { define, type int } from '../../kernel/asc';
import type { MovieClip } from '../../playerglobal/flash';
import { make } from '../symbols/make';
import { BlockConfig } from './BlockConfig';

const SYMBOLS: Readonly<Record<int, string>> = {
  [BlockConfig.SWAMPANIM]: 'SwampAnim',
  [BlockConfig.LAVAANIM]: 'LavaAnim',
  [BlockConfig.TORCHANIM]: 'TorchAnim',
  [BlockConfig.WATERANIM]: 'WaterAnim',
  [BlockConfig.SWAMPANIM2]: 'SwampAnim2',
  [BlockConfig.SWAMPANIM3]: 'SwampAnim3',
  [BlockConfig.SWAMPANIM4]: 'SwampAnim4',
};

/** An animation over a block, such as moving lava. It is in use only while the block is in view. */
export class BlockAnim {
  /** The kind of animation, one of the `…ANIM` values of `BlockConfig`. */
  animType: int = 0;
  animClip: MovieClip | null = null;

  onScreen(): boolean {
    return Boolean(this.animClip?.parent);
  }
  cleanUp(): void {
    this.animClip?.parent?.removeChild(this.animClip);
    this.animClip = null;
  }
  /**
   * Returns a clip that shows this type of animation: an unused one from the pool, or a new one. Returns null if there
   * is no such animation.
   */
  static __take(pool: BlockAnim[], type: int): MovieClip | null {
    const idle = pool.find((anim) => anim.animType === type && !anim.onScreen());
    const symbol = SYMBOLS[type];
    if (idle || !symbol) return idle?.animClip ?? null;
    const anim = new BlockAnim();
    anim.animType = type;
    anim.animClip = make(symbol);
    pool.push(anim);
    return anim.animClip;
  }
  static {
    define(this, 'com.brindlewick.buildingDestructor::BlockAnim');
  }
}
