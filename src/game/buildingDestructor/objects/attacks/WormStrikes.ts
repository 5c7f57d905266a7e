import { battleChance } from '../../../battlefield/battleChance';
import { Battle } from '../../../battlefield/battleState';
import { WORM_ATTACK } from '../../../general/labels';
import { Trig } from '../../../general/Trig';
import { SoundController } from '../../../sound/SoundController';
import type { CannonBall } from '../../CannonBall';
import type { ObjectClip } from '../clips';
import { Attack } from './Attack';
import { fireVolley } from './shots';

/** The angles at which the worm shoots, in degrees. Each volley uses a random one and deviates from it by up to 30. */
const ANGLES = [0, -5, -10, -15, -20] as const;

/** Returns a random direction for a volley, in radians. */
const randomDirection = (): number => (ANGLES[battleChance.below(5)]! + 30 - battleChance.below(60)) / Trig.RADCONVERT;

/** Makes a shot of a volley home in on the selected unit. Later shots of the volley may start to do so later. */
function makeHoming(shot: CannonBall, index: number): void {
  shot.homer = true;
  shot.homeInTime = index === 0 || (index === 1 && battleChance.random() < 0.8) ? 0 : index === 1 ? 50 : 50 + index;
}

/** Lets the worm strike again and again, whether units are near or not. It shoots during the last part of each strike. */
export class WormStrikes extends Attack {
  override update(clip: ObjectClip): void {
    const { object } = this.enemy;
    const frame = 1 + ((Battle.frame - object.stateStart) % WORM_ATTACK.end);
    if (frame === 1) clip.unitstate.bossAttack?.gotoAndPlay(1); // it has played on while the battle was paused
    if (this.isLoaded && frame >= WORM_ATTACK.shoots && frame < WORM_ATTACK.end) {
      fireVolley(object, clip, randomDirection(), makeHoming);
      SoundController.playSound('genshootsound');
    }
    this.reload();
  }
}
