// People are rescued by a unit that comes near, and gems are picked up in the same way.
import type { MovieClip } from '../../../playerglobal/flash';
import { SoundController } from '../../sound/SoundController';
import { BuildingDestructorMain as Battle } from '../BuildingDestructorMain';
import type { FragileBlock } from '../FragileBlock';
import { FragileBlockConfig as Kind } from '../FragileBlockConfig';
import { GameState } from '../GameState';
import { isInView } from '../view';
import type { ObjectClip } from './clips';

// frames of what they say: four lines each
const [SILENT, IN_DANGER, NOT_SAFE, SAVED] = [1, 2, 6, 10];
/** In pixels: so near, words cover each other. */
const CROWDED = { across: 130, down: 30 } as const;
/** Where thanks hang: above the names of soldiers. Several stand one above the other. */
const THANKS = { y: -66, height: 24 } as const;
/** In pixels, along each axis. */
const REACH = 75;
const DANGER = { across: 160, down: 80 } as const;
/** Frames of a gem's life: from here on it blinks and hops, so that somebody hurries, and then fades. */
const BLINKS = 90;
const FADES = 30;
/** In pixels, and in frames for each radian. */
const HOP = { height: 10, pace: 4 } as const;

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
/** Both are seen, and so near that their words would cover each other. Those of the rescued hang higher than a captive's. */
const isBeside = (person: FragileBlock, { clip, collected, x, y }: FragileBlock): boolean =>
  Boolean(clip?.parent) &&
  clip !== person.clip &&
  collected === person.collected &&
  Math.abs(x - person.x) < CROWDED.across &&
  Math.abs(y - person.y) < CROWDED.down;
const wordsIn = (speech: MovieClip | null | undefined): MovieClip | null =>
  speech?.numChildren ? (speech.getChildAt(0) as MovieClip) : null;
/** The name of the selected unit would lie over his words, which reach to the right. */
function isBelowName({ x, y }: FragileBlock): boolean {
  const unit = Battle.selectedUnit;
  if (!unit) return false;
  return Math.abs(unit.x - x - CROWDED.across / 2) < CROWDED.across && Math.abs(unit.y - y) < CROWDED.down;
}
/** He begins when nobody beside him speaks. */
function takeTurns(person: FragileBlock, speech: MovieClip): void {
  const words = wordsIn(speech);
  if (words?.currentFrame !== 1 || isBelowName(person)) return;
  for (const other of Battle.civilianObjects)
    if (isBeside(person, other) && wordsIn(other.clip?.speech)?.currentLabel === 'speaks') return;
  words.__gotoAndPlay(2);
}
function thank(person: FragileBlock, speech: MovieClip): void {
  speech.gotoAndStop(SAVED + person.savedSpeech);
  speech.y = THANKS.y;
  for (const other of Battle.civilianObjects)
    if (isBeside(person, other)) speech.y = Math.min(speech.y, (other.clip?.speech?.y ?? 0) - THANKS.height);
}
/** The dead frighten, too, as long as they are seen. */
export function checkForNearbyBaddies(person: FragileBlock): void {
  person.inDanger = Battle.levelBadUnits.some(
    ({ x, y }) => Math.abs(x - person.x) <= DANGER.across && Math.abs(y - person.y) <= DANGER.down,
  );
}

type Unit = (typeof Battle.levelUnits)[number];
function isReachedBy({ clip }: FragileBlock, unit: Unit): boolean {
  const area = clip?.unitstate.collectHitArea;
  if (!area || !clip || !unit.clip?.parent || unit.inTransport || unit.armyUnitStat.currentHealth <= 0) return false;
  const isNear = Math.abs(unit.clip.x - clip.x) < REACH && Math.abs(unit.clip.y - clip.y) < REACH;
  return isNear && area.hitTestObject(unit.clip.unitSelectArea);
}
export function collect(object: FragileBlock): void {
  const { clip } = object;
  if (!clip || clip.parent !== object.container) return;
  if (!Battle.levelUnits.some((unit) => isReachedBy(object, unit))) return;
  object.collected = true;
  clip.parent?.addChild(clip);
  if (object.isCollectible()) takeGem(clip);
  else rescue(object, clip);
}
function takeGem(clip: ObjectClip): void {
  SoundController.playSound('coin');
  clip.alpha = 1;
  clip.visible = true;
  clip.unitstate.gotoAndPlay('collected');
  Battle.starCollected();
  Battle.scorePoints(GameState.STARSCORE);
}
function rescue(person: FragileBlock, clip: ObjectClip): void {
  SoundController.playSound('yay');
  clip.unitstate.gotoAndStop('collected');
  if (clip.speech) thank(person, clip.speech);
  Battle.createGems(person.blockDefArray[Kind.GEMVALUE], person.x, person.y);
  for (const shape of person.solidShapes) shape.m_isSensor = true;
  person.hilight(5);
  if (person.blockDefArray[Kind.CLASS] !== Kind.CIVILIAN) return;
  Battle.civsEvacuated += person.civMult;
  Battle.timeToUpdateHud = true;
  const record = Battle.selectedUnit?.armyUnitStat;
  if (record) record.CIVsSaved += person.civMult;
}

/** The frame of a gem: nobody harms it, but it doesn't stay for long. */
export function updateGem(gem: FragileBlock): void {
  const { clip, container } = gem;
  if (!clip) return;
  gem.__follow();
  if (!isInView(gem.x, gem.y, 50)) clip.parent?.removeChild(clip);
  else if (!clip.parent) container?.addChild(clip);
  if (clip.parent) collect(gem);
  if (gem.collected) return;
  gem.gemLife--;
  if (gem.gemLife < BLINKS) {
    clip.visible = gem.gemLife % 3 !== 0;
    clip.y -= HOP.height * Math.abs(Math.sin(gem.gemLife / HOP.pace));
  }
  if (gem.gemLife < FADES) clip.alpha = gem.gemLife / FADES;
  if (gem.gemLife <= 0) gem.destroy();
}
