// Lets the selected unit board a transport that the player clicks. Arrows at the transport's door invite to do so.
import type { Clips } from 'film-clips';
import type { int } from '../../kernel/asc';
import type { MovieClip } from '../../playerglobal/flash';
import { Battle } from '../battlefield/battleState';
import { START } from '../general/labels';
import { make } from '../general/make';
import { perBattle } from '../general/perBattle';
import { isNear } from '../general/place';
import { screen } from '../general/screen';
import type { ArmyUnitInPlay } from './ArmyUnitInPlay';
import { selection } from './selection';
import { DOOR } from './units/Cabin';

/** The largest distance from which a unit can board a transport, in pixels along each axis. */
const BOARDING_DISTANCE = 150;
const LAST_BOARDING_FRAME: int = 10;

const boarding = perBattle(() => ({
  /** The transport that the selected unit boards if the player clicks it now. Arrows show its door. */
  invited: null as ArmyUnitInPlay | null,
  /** The arrows at the door of `invited`. Null until they are first shown. */
  arrows: null as MovieClip | null,
  /** The animation of a unit that boards a transport. Null if no unit is boarding. */
  clip: null as Clips['LoadUpAnim'] | null,
  transport: null as ArmyUnitInPlay | null,
}));
/** Returns the x of a transport's door. */
const doorOf = ({ x, direction }: ArmyUnitInPlay): number => x - DOOR.behind * direction;
const remove = (clip: MovieClip | null): void => {
  clip?.parent?.removeChild(clip);
};

/**
 * Shows arrows at the door of the unit under the pointer while the selected unit can board it. If the selected unit is
 * only too far away, a message says so.
 */
export function inviteToBoard(transport: ArmyUnitInPlay | null): void {
  const unit = selection.unit;
  const fits = transport?.cabin && !transport.cabin.isTaken && unit && !unit.type.flies;
  const invited = fits && isNear(unit, transport, BOARDING_DISTANCE) ? transport : null;
  const message = screen.battleScreen.getCloserMessage;
  if (fits && !invited && message.currentFrame === 1) message.gotoAndPlay(START);
  boarding.invited = invited;
  if (!invited) {
    remove(boarding.arrows);
    return;
  }
  boarding.arrows ??= make('EnterArrows');
  boarding.arrows.x = doorOf(invited);
  boarding.arrows.y = invited.y;
  Battle.layers.explosions.addChild(boarding.arrows);
}

/** Called when the player clicks a unit. The selected unit boards it if the arrows invite it there. */
export function boardIfInvited(transport: ArmyUnitInPlay): void {
  const passenger = selection.unit;
  if (transport !== boarding.invited || !passenger) return;
  transport.cabin?.load(passenger);
  const clip = boarding.clip ?? make('LoadUpAnim');
  clip.unit.gotoAndStop(passenger.armyUnitStat.unitType);
  clip.x = passenger.x;
  clip.y = passenger.y;
  Battle.layers.explosions.addChild(clip);
  boarding.clip = clip;
  boarding.transport = transport;
}
/** Moves the animation of a boarding unit towards the door of the transport. Called once a frame. */
export function moveBoarding(): void {
  const { clip, transport } = boarding;
  if (!clip || !transport) return;
  if (clip.currentFrame < LAST_BOARDING_FRAME) {
    clip.x += (doorOf(transport) - clip.x) / 2;
    clip.y += (transport.y - clip.y) / 2;
  } else {
    remove(clip);
    boarding.clip = null;
  }
}
