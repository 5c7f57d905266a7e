// Gems: how they are picked up, blink and disappear.

import { GameState } from '../../campaign/GameState';
import { SoundController } from '../../sound/SoundController';
import type { FragileBlock } from '../FragileBlock';
import { scorePoints, starCollected } from '../scoring';
import { isInView } from '../view';
import type { ObjectClip } from './clips';
import { isReached } from './people';

/** A gem blinks and hops when fewer frames than this are left of its life. */
const BLINKS = 90;
/** A gem fades out when fewer frames than this are left of its life. */
const FADES = 30;
/** `height` is the height of a gem's hops in pixels. A larger `pace` makes the hops slower. */
const HOP = { height: 10, pace: 4 } as const;

/** Lets units pick up a gem, and makes it disappear after a while. Called each frame. */
export function updateGem(gem: FragileBlock): void {
  const { clip, container } = gem;
  if (!clip) return;
  gem.__follow();
  if (!isInView(gem.x, gem.y, 50)) clip.parent?.removeChild(clip);
  else if (!clip.parent) container?.addChild(clip);
  if (clip.parent && isReached(gem)) {
    take(gem, clip);
    return;
  }
  gem.gemLife--;
  if (gem.gemLife < BLINKS) {
    clip.visible = gem.gemLife % 3 !== 0;
    clip.y -= HOP.height * Math.abs(Math.sin(gem.gemLife / HOP.pace));
  }
  if (gem.gemLife < FADES) clip.alpha = gem.gemLife / FADES;
  if (gem.gemLife <= 0) gem.destroy();
}
function take(gem: FragileBlock, clip: ObjectClip): void {
  gem.collected = true;
  clip.parent?.addChild(clip);
  SoundController.playSound('coin');
  clip.alpha = 1;
  clip.visible = true;
  clip.unitstate.gotoAndPlay('collected');
  starCollected();
  scorePoints(GameState.STARSCORE);
}
