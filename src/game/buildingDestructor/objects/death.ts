// What happens when level objects die: explosions and sounds. `scoring.ts` counts the deaths.
import { CollisionFilterDefs as Filter } from '../../box2dTiles/CollisionFilterDefs';
import { SoundController, type SoundId } from '../../sound/SoundController';
import { explode } from '../explosions';
import type { FragileBlock } from '../FragileBlock';
import { countDeath, personDied } from '../scoring';
import type { ObjectClip } from './clips';

/**
 * Initial value of `fade` for dead enemies and exploded objects. It falls by 0.1 a frame, so they disappear after 30
 * frames. Other dead objects start with a higher value and stay visible longer.
 */
const SHORT_FADE = 3;

/**
 * Called each frame for dead objects. Objects that explode wait in a queue first; the others die at once. Then all of
 * them fade out.
 */
export function die(object: FragileBlock, clip: ObjectClip): void {
  const { type } = object;
  object.blockHealth = 0;
  if (object.__state === 'dead') {
    object.__fadeOut();
    return;
  }
  if (clip.healthbar) clip.healthbar.visible = false;
  const explodes = type.explodes === 'whenDead';
  if (explodes && !object.explodeNow) {
    object.__queueToExplode();
    return;
  }
  SoundController.playSound(soundOf(object));
  object.__show('dead');
  object.lightning.hide();
  object.__damp(0);
  for (let shape = object.box2dBody?.m_shapeList; shape; shape = shape.m_next)
    shape.m_filter.maskBits &= Filter.GOODBULLETSMASK & Filter.BADBULLETSMASK;
  if (explodes || object.isBaddie()) object.fade = Math.min(object.fade, SHORT_FADE);
  if (explodes) explode(object, type.blastPower);
  if (object.isBaddie()) countDeath(object, object.selfDestructCountDown === 0 ? 'blewItselfUp' : 'killed');
  else if (object.isPerson()) personDied(type);
}
/** Returns the sound of the object's death, or an empty string for barrels and props. */
function soundOf(object: FragileBlock): SoundId | '' {
  if (object.isPerson()) return 'hurtsound';
  if (!object.isBaddie()) return '';
  return object.type.attack === 'spawns' ? 'blockbreaksound' : 'aliendeathsound';
}
