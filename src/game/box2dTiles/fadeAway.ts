import type { Behaviour, basicTile } from './basicTile';

class FadeOut implements Behaviour {
  private alpha = 1;
  constructor(
    private readonly tile: basicTile,
    private readonly step: number,
  ) {}
  update(): void {
    this.alpha = Math.max(0, this.alpha - this.step);
    if (this.tile.clip) this.tile.clip.alpha = this.alpha;
    if (!this.alpha) this.tile.destroy();
  }
}

/** Fades a tile out, and then removes it. The clip's alpha falls by `step` in each frame. */
export function fadeAway(tile: basicTile, step = 0.1): void {
  const isFading = tile.behaviours?.some((behaviour) => behaviour instanceof FadeOut);
  if (!isFading) tile.addBehaviour(new FadeOut(tile, step));
}
