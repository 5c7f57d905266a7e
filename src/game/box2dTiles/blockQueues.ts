// Blocks that wait to be freed or to break. Only a few do so in each frame, so that a large collapse doesn't stop the
// game.
import type { int } from '../../kernel/asc';
import { perBattle } from '../general/perBattle';
import type { CrackableBlock } from './CrackableBlock';

class BlockQueue {
  readonly blocks: CrackableBlock[] = [];
  constructor(private readonly perFrame: int) {}
  add(block: CrackableBlock): void {
    if (!this.blocks.includes(block)) this.blocks.push(block);
  }
  /**
   * Called once a frame. `run` is called with the next blocks. A block leaves the queue only after its turn, so that it
   * can't be added again meanwhile.
   */
  update(run: (block: CrackableBlock) => void): void {
    const { blocks } = this;
    for (let i = Math.min(this.perFrame, blocks.length) - 1; i >= 0; i--) {
      run(blocks[i]!);
      blocks.splice(i, 1);
    }
  }
}

export const blockQueues = perBattle(() => ({
  toFree: new BlockQueue(4),
  toBreak: new BlockQueue(8),
}));
