// Clips that cover screens wider than the game.
import { define, recordOfClass } from '../../kernel/asc';
import { type DisplayObject, Event, MovieClip } from '../../playerglobal/flash';
import { WIDE_X } from '../general/battleLayout';
import { Cor } from '../general/Cor';

/** The size of the screen in pixels of the game. */
interface Screen {
  readonly width: number;
  readonly height: number;
  /** Width of the strip on each side of the game, in pixels of the game. */
  readonly free: number;
  /** The scale of the game on the stage. 2: each pixel of the game covers 2 x 2 pixels of the stage. */
  readonly scale: number;
}

/** A clip that adapts the size of its parts to the screen, when it appears and whenever the screen changes its size. */
export class WideClip extends MovieClip {
  /** True if the clip doesn't adapt to later changes of the screen's size. */
  declare isFixed: boolean;
  // the clip's position in its parent when it appeared
  declare cor_game_x: number;
  declare cor_game_y: number;
  frame1(): void {
    this.cor_game_x = this.x;
    this.cor_game_y = this.y;
    if (!this.isFixed) this.stage?.addEventListener(Event.RESIZE, this.onResize);
    this.onResize();
  }
  onResize(): void {
    if (!this.stage) return;
    const scale = Cor.gamepadScale;
    const width = this.stage.stageWidth / scale;
    this.__fit({ width, height: this.stage.stageHeight / scale, free: Cor.sideMargin, scale });
  }
  __fit(_screen: Screen): void {}
  static {
    define(this, 'Skarnhold_final_fla::WideClip', { frames: { 1: 'frame1' }, defaults: { isFixed: false } });
  }
}

type Layout = (screen: Screen, clip: WideClip) => readonly [x: number, width: number, height?: number];
/**
 * Stretches the background of a page in the battle's panel over the whole width of the screen. On screens smaller than the
 * game, it begins further to the left than necessary.
 */
const slot: Layout = ({ width, free, scale }) => [WIDE_X.bg_slot - free / Math.min(scale, 1), width + 138.2 / scale];
const hills: Layout = ({ width, free }, { cor_game_x: x }) => [x - free, width];
const sky: Layout = ({ width, height, free }, { cor_game_x: x }) => [x - free, width, height];

const PARTS: Readonly<Record<string, Readonly<Record<string, Layout>>>> = {
  Symbol1582_37: { tr: ({ width, free }) => [-free, width] },
  Symbol38_3034: { tr2: ({ width, free }) => [WIDE_X.tr2 - free, width] },
  Symbol5535_2625: { bg_slot: slot },
  Symbol5553_2635: { bg_slot: slot },
  Symbol5575_2642: { bg_slot: slot },
  Symbol6234_2941: { bg1: hills, bg2: hills, bg3: sky },
  Symbol6378_2939: { ground: ({ width, free }) => [WIDE_X.ground - free, width + 20] },
  Symbol6760_3155: { arr1: ({ width, free }) => [WIDE_X.arr1 - free, width + 15] },
  Symbol6809_3178: { panel: ({ width, free }) => [-free, width] },
  Symbol6904_3211: { bg: ({ width, free, scale }) => [WIDE_X.bg - free, width + 140 / scale] },
};
const FIXED = new Set(['Symbol5553_2635', 'Symbol5575_2642']);
for (const [name, parts] of Object.entries(PARTS)) {
  class Wide extends WideClip {
    override __fit(screen: Screen): void {
      for (const [child, layout] of Object.entries(parts)) {
        const part = Reflect.get(this, child) as DisplayObject | null;
        if (!part) continue;
        const [x, width, height] = layout(screen, this);
        part.x = x;
        part.width = width;
        if (height !== undefined) part.height = height;
      }
    }
  }
  const qualifiedName = `Skarnhold_final_fla::${name}`;
  define(Wide, qualifiedName, {
    defaults: { isFixed: FIXED.has(name) },
    record: () => recordOfClass(qualifiedName, 'Skarnhold_final_fla::WideClip', []),
  });
}

/** A sky that covers the whole screen. */
export class sky_back_1_3122 extends WideClip {
  declare bgs: DisplayObject | null;
  override frame1(): void {
    this.mouseEnabled = false;
    this.mouseChildren = false;
    super.frame1();
  }
  override __fit({ width, height }: Screen): void {
    if (!this.bgs) return;
    this.bgs.width = width;
    this.bgs.height = height;
  }
  static {
    define(this, 'Skarnhold_comp_fla::sky_back_1_3122');
  }
}
