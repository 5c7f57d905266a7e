import type { int } from '../../../kernel/asc';
import type { MovieClip } from '../../../playerglobal/flash';
import { tiles } from '../../box2dTiles/tileLists';
import { chance } from '../../general/chance';
import { START } from '../../general/labels';
import { isNear } from '../../general/place';
import { SoundController } from '../../sound/SoundController';
import type { FragileBlock } from '../FragileBlock';
import { countRescue } from '../scoring';
import { selection } from '../selection';
import type { ObjectClip } from './clips';
import { collect } from './collect';

// frames of the speech clip: silence, and the first of four lines for each situation
const [SILENT, IN_DANGER, NOT_SAFE, SAVED] = [1, 2, 6, 10];
/** The words of two people would overlap if the people are closer than this, in pixels. */
const CROWDED = { across: 130, down: 30 } as const;
/**
 * `y` is the position of a rescued person's thanks, above the names of soldiers. `height` is the distance between the
 * lines if several people say thanks. In pixels.
 */
const THANKS = { y: -66, height: 24 } as const;
/** Enemies within this distance put people in danger, in pixels. */
const DANGER = { across: 160, down: 80 } as const;

const wordsIn = (speech: MovieClip | null | undefined): MovieClip | null =>
  speech?.numChildren ? (speech.getChildAt(0) as MovieClip) : null;

/** Called each frame, so `gotoAndStop`, whose call creates a closure, is left out if nothing changes. */
const showLine = (speech: MovieClip, frame: int): void => {
  if (speech.currentFrame !== frame) speech.gotoAndStop(frame);
};

/** Lets a person speak, and units rescue them. */
export class Person {
  /** True while enemies are near. */
  private isInDanger = true;
  // which of the four lines the person uses in each situation, counted from 0
  private readonly cry: int = chance.below(4);
  private readonly request: int = chance.below(4);
  private readonly thanks: int = chance.below(4);
  constructor(private readonly object: FragileBlock) {}

  /** Chooses what a captive says: cries for help if enemies are near, otherwise a request to be rescued. */
  speak({ speech }: ObjectClip): void {
    const { object, isInDanger } = this;
    if (!speech) return;
    if (!object.isAlive) showLine(speech, SILENT);
    else if (object.state !== 'shock') {
      showLine(speech, isInDanger ? IN_DANGER + this.cry : NOT_SAFE + this.request);
      object.show(isInDanger ? 'cower' : 'normal');
      this.takeTurns(speech);
    }
  }
  /** Called each frame until the person is rescued or dies. */
  update(clip: ObjectClip): void {
    const { object } = this;
    if (collect(object)) this.rescue(clip);
    // enemies also count while they fade out after their death
    this.isInDanger = tiles.levelBadUnits.some((enemy) => isNear(enemy, object, DANGER.across, DANGER.down));
  }
  private rescue(clip: ObjectClip): void {
    const { object } = this;
    const { type } = object;
    SoundController.playSound('yay');
    if (clip.speech) this.thank(clip.speech);
    object.releaseGems();
    for (const shape of object.solidShapes) shape.m_isSensor = true;
    object.hilight(5);
    if (type.class !== 'hostage') countRescue(type.people);
  }

  /** Starts the person's words unless somebody nearby is speaking. */
  private takeTurns(speech: MovieClip): void {
    const words = wordsIn(speech);
    if (words?.currentFrame !== 1 || this.isBelowName()) return;
    for (const other of tiles.civilianObjects)
      if (this.isBeside(other) && wordsIn(other.clip?.speech)?.currentLabel === 'speaks') return;
    words.gotoAndPlay(START);
  }
  /** Shows the thanks of a rescued person above those of other people nearby. */
  private thank(speech: MovieClip): void {
    speech.gotoAndStop(SAVED + this.thanks);
    speech.y = THANKS.y;
    for (const other of tiles.civilianObjects)
      if (this.isBeside(other)) speech.y = Math.min(speech.y, (other.clip?.speech?.y ?? 0) - THANKS.height);
  }
  /**
   * Returns true if both people are visible and their words would overlap. Words of rescued people are shown higher up,
   * so they never overlap those of captives.
   */
  private isBeside(other: FragileBlock): boolean {
    const { object } = this;
    return (
      other !== object &&
      other.onScreen &&
      other.collected === object.collected &&
      isNear(other, object, CROWDED.across, CROWDED.down)
    );
  }
  /** Returns true if the name of the selected unit would cover the person's words, which extend to the right. */
  private isBelowName(): boolean {
    const unit = selection.unit;
    if (!unit) return false;
    const { x, y } = this.object;
    return Math.abs(unit.x - x - CROWDED.across / 2) < CROWDED.across && Math.abs(unit.y - y) < CROWDED.down;
  }
}
