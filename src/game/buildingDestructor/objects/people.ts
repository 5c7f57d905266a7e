// Lets units rescue people by touching them, and shows what people say.
import type { MovieClip } from '../../../playerglobal/flash';
import { SoundController } from '../../sound/SoundController';
import { Battle, results } from '../battleState';
import type { FragileBlock } from '../FragileBlock';
import type { ObjectClip } from './clips';

// frames of the speech clip: silence, and the first of four lines for each situation
const [SILENT, IN_DANGER, NOT_SAFE, SAVED] = [1, 2, 6, 10];
/** The words of two people would overlap if the people are closer than this, in pixels. */
const CROWDED = { across: 130, down: 30 } as const;
/**
 * `y` is the position of a rescued person's thanks, above the names of soldiers. `height` is the distance between the
 * lines if several people say thanks. In pixels.
 */
const THANKS = { y: -66, height: 24 } as const;
/** Only units closer than this can rescue people or pick up gems, in pixels along each axis. */
const REACH = 75;
/** Enemies within this distance put people in danger, in pixels. */
const DANGER = { across: 160, down: 80 } as const;
/** Chooses what a captive says: cries for help if enemies are near, otherwise a request to be rescued. */
export function speak(person: FragileBlock, { speech, unitstate }: ObjectClip): void {
  if (!speech) return;
  if (!person.__isAlive) speech.__gotoAndStop(SILENT);
  else if (unitstate.currentLabel === 'shock') return;
  else {
    speech.__gotoAndStop(person.inDanger ? IN_DANGER + person.inDangerSpeech : NOT_SAFE + person.notSafeSpeech);
    person.__show(person.inDanger ? 'cower' : 'normal');
    takeTurns(person, speech);
  }
}
/**
 * Returns true if both people are visible and their words would overlap. Words of rescued people are shown higher up,
 * so they never overlap those of captives.
 */
const isBeside = (person: FragileBlock, { clip, collected, x, y }: FragileBlock): boolean =>
  Boolean(clip?.parent) &&
  clip !== person.clip &&
  collected === person.collected &&
  Math.abs(x - person.x) < CROWDED.across &&
  Math.abs(y - person.y) < CROWDED.down;
const wordsIn = (speech: MovieClip | null | undefined): MovieClip | null =>
  speech?.numChildren ? (speech.getChildAt(0) as MovieClip) : null;
/** Returns true if the name of the selected unit would cover the person's words, which extend to the right. */
function isBelowName({ x, y }: FragileBlock): boolean {
  const unit = Battle.selectedUnit;
  if (!unit) return false;
  return Math.abs(unit.x - x - CROWDED.across / 2) < CROWDED.across && Math.abs(unit.y - y) < CROWDED.down;
}
/** Starts the person's words unless somebody nearby is speaking. */
function takeTurns(person: FragileBlock, speech: MovieClip): void {
  const words = wordsIn(speech);
  if (words?.currentFrame !== 1 || isBelowName(person)) return;
  for (const other of Battle.civilianObjects)
    if (isBeside(person, other) && wordsIn(other.clip?.speech)?.currentLabel === 'speaks') return;
  words.__gotoAndPlay(2);
}
/** Shows the thanks of a rescued person above those of other people nearby. */
function thank(person: FragileBlock, speech: MovieClip): void {
  speech.gotoAndStop(SAVED + person.savedSpeech);
  speech.y = THANKS.y;
  for (const other of Battle.civilianObjects)
    if (isBeside(person, other)) speech.y = Math.min(speech.y, (other.clip?.speech?.y ?? 0) - THANKS.height);
}
/** Updates `inDanger`. Dead enemies also count until they have faded out. */
export function checkForNearbyBaddies(person: FragileBlock): void {
  person.inDanger = Battle.levelBadUnits.some(
    ({ x, y }) => Math.abs(x - person.x) <= DANGER.across && Math.abs(y - person.y) <= DANGER.down,
  );
}

type Unit = (typeof Battle.levelUnits)[number];
function isReachedBy({ clip }: FragileBlock, unit: Unit): boolean {
  const area = clip?.unitstate.collectHitArea;
  if (!area || !clip || !unit.clip?.parent || !unit.__isAlive) return false;
  const isNear = Math.abs(unit.clip.x - clip.x) < REACH && Math.abs(unit.clip.y - clip.y) < REACH;
  return isNear && area.hitTestObject(unit.clip.unitSelectArea);
}
/** Returns true if a unit touches a person or a gem. */
export function isReached(object: FragileBlock): boolean {
  if (object.clip?.parent !== object.container) return false;
  return Battle.levelUnits.some((unit) => isReachedBy(object, unit));
}
/** Rescues a person if a unit touches them. */
export function collect(person: FragileBlock): void {
  const { clip } = person;
  if (!clip || !isReached(person)) return;
  person.collected = true;
  clip.parent?.addChild(clip);
  rescue(person, clip);
}
function rescue(person: FragileBlock, clip: ObjectClip): void {
  SoundController.playSound('yay');
  clip.unitstate.gotoAndStop('collected');
  if (clip.speech) thank(person, clip.speech);
  person.__releaseGems();
  for (const shape of person.solidShapes) shape.m_isSensor = true;
  person.hilight(5);
  if (person.type.class === 'hostage') return;
  results.civsEvacuated += person.type.people;
  results.timeToUpdateHud = true;
  const record = Battle.selectedUnit?.armyUnitStat;
  if (record) record.CIVsSaved += person.type.people;
}
