import type { int } from '../../../kernel/asc';
import { SoundController } from '../../sound/SoundController';
import type { FragileBlock } from '../FragileBlock';
import { starCollected } from '../scoring';
import type { ObjectClip } from './clips';
import { collect } from './collect';

/** Number of frames until a gem disappears. */
const LIFE = 240;
/** A gem blinks and hops when fewer frames than this are left of its life. */
const BLINKS = 90;
/** A gem fades out when fewer frames than this are left of its life. */
const FADES = 30;
/** `height` is the height of a gem's hops in pixels. A larger `pace` makes the hops slower. */
const HOP = { height: 10, pace: 4 } as const;

/** Lets units pick up a gem, and makes it disappear after a while. */
export class Gem {
  /** Number of frames until the gem disappears. */
  private life: int = LIFE;
  constructor(private readonly object: FragileBlock) {}

  /** Called when the gem catches fire. */
  burn(): void {
    this.life = Math.min(this.life, FADES);
  }
  /** Called each frame until the gem is picked up. */
  update(clip: ObjectClip): void {
    const { object } = this;
    if (collect(object)) {
      SoundController.playSound('coin');
      clip.alpha = 1;
      clip.visible = true;
      clip.unitstate.play();
      starCollected();
      return;
    }
    this.life--;
    if (this.life < BLINKS) {
      clip.visible = this.life % 3 !== 0;
      clip.y -= HOP.height * Math.abs(Math.sin(this.life / HOP.pace));
    }
    if (this.life < FADES) clip.alpha = this.life / FADES;
    if (this.life <= 0) object.destroy();
  }
}
