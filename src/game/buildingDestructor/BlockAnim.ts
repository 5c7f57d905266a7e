import { define } from '../../kernel/asc';
import type { MovieClip } from '../../playerglobal/flash';
import { make } from '../symbols/make';

/** An animation over a block, such as moving lava. It is in use only while the block is in view. */
export class BlockAnim {
  /** The name of the symbol that `animClip` shows. */
  symbol = '';
  animClip: MovieClip | null = null;

  onScreen(): boolean {
    return Boolean(this.animClip?.parent);
  }
  cleanUp(): void {
    this.animClip?.parent?.removeChild(this.animClip);
    this.animClip = null;
  }
  /** Returns a clip that shows the symbol: an unused one from the pool, or a new one. */
  static __take(pool: BlockAnim[], symbol: string): MovieClip {
    const idle = pool.find((anim) => anim.symbol === symbol && !anim.onScreen());
    if (idle?.animClip) return idle.animClip;
    const anim = new BlockAnim();
    const clip = make<MovieClip>(symbol);
    anim.symbol = symbol;
    anim.animClip = clip;
    pool.push(anim);
    return clip;
  }
  static {
    define(this, 'com.brindlewick.buildingDestructor::BlockAnim');
  }
}
