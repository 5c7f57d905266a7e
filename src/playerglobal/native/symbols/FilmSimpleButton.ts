/*
 * Builds a film's button from its tag and plays the sound that belongs to a change of state.
 * Construction binds the tag, then fills one sprite per state from the tag's records, turning
 * usable records into placed children. Later, `__setCurrentState` compares the old state with the
 * new one, and the pair selects one of four sound slots. The bound tag has to stay in `__tag`,
 * because the sounds are looked up through it at each change.
 */
import { define } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import { SimpleButton } from '../../display/SimpleButton';
import { Sprite } from '../../display/Sprite';
import { Placement } from '../display/Placement';
import { SimpleButtonInternal } from '../display/SimpleButtonInternal';
import { setHolder } from '../display/tree';
import type { SWFButtonRecord } from '../format/swf/data/SWFButtonRecord';
import type { SWF } from '../format/swf/SWF';
import type { IDefinitionTag } from '../format/swf/tags/ITag';
import { TagDefineButton2 } from '../format/swf/tags/TagDefineButton2';
import { TagDefineSound } from '../format/swf/tags/TagDefineSound';
import { playFilmSound, stopFilmSounds } from '../sound/SWFSoundEngine';
import { bindTag } from './bindTag';
import { includeAll } from './includeAll';
import { getDisplayObjectConstructor, showByDefault } from './linkage';
import { addWithoutEvents, isInside, makeSymbol } from './makeSymbol';
import { placeButtonRecord } from './placeObject';

class FilmButtonInternal extends SimpleButtonInternal {
  override __halt(unload: boolean): void {
    // A halt without unloading leaves the button's sounds alone here.
    if (unload) stopFilmSounds(this.__external);
  }
  static {
    define(this, 'flash.__native.symbols::FilmButtonInternal', { plain: true });
  }
}

/** A button of a film: a container for each state, and sounds that play when the state changes. */
export class FilmSimpleButton extends SimpleButton {
  declare __tag: TagDefineButton2 | null;
  constructor(
    upState: DisplayObject | null = null,
    overState: DisplayObject | null = null,
    downState: DisplayObject | null = null,
    hitTestState: DisplayObject | null = null,
  ) {
    super(upState, overState, downState, hitTestState);
    this.constructFromTag();
  }
  override __createInternal(): FilmButtonInternal {
    return new FilmButtonInternal(this);
  }
  override constructFromTag(...tags: unknown[]): void {
    const tag = bindTag(this, tags, TagDefineButton2);
    // Without a tag, the button keeps the states that were passed to the constructor.
    if (!tag) return;
    this.upState = makeState(this, tag, 'up');
    this.overState = makeState(this, tag, 'over');
    this.downState = makeState(this, tag, 'down');
    this.hitTestState = makeState(this, tag, 'hit');
  }
  override __setCurrentState(state: DisplayObject | null): DisplayObject | null {
    // Has to be read first: after the super call the field may already hold the new state, and no
    // change would be noticed.
    const before = this.__internal.__currentState;
    super.__setCurrentState(state);
    // The first state, a switch to null and setting the same state again make no sound.
    if (state && before && state !== before) this.__playSound(state, before);
    return state;
  }
  __playSound(state: DisplayObject, before: DisplayObject): void {
    if (!this.__tag) return;
    const { root, characterId } = this.__tag;
    const sounds = root.getButtonSound(characterId);
    const slot = this.__getSoundSlot(state, before);
    if (!sounds || slot === null) return;
    const tag = root.getDefinitionTag(sounds[`buttonSoundChar${slot}`]);
    const info = sounds[`buttonSoundInfo${slot}`];
    // A slot stays silent if it has no info or its id doesn't lead to a sound.
    if (info && tag instanceof TagDefineSound) playFilmSound(this, tag, info);
  }
  /**
   * Returns the number that completes `buttonSoundChar` and `buttonSoundInfo`. Going from up to
   * over gives 1, over to down gives 2, down back to over gives 3, and a change to up gives 0
   * wherever it came from. Other states give null.
   */
  __getSoundSlot(state: DisplayObject, before: DisplayObject): 0 | 1 | 2 | 3 | null {
    if (state === this.__upState) return 0;
    if (state === this.__overState) return before === this.__downState ? 3 : 1;
    return state === this.__downState ? 2 : null;
  }
  static {
    define(this, 'flash.__native.format.swf.instance::SimpleButton');
    includeAll(this);
    showByDefault(this, TagDefineButton2);
  }
}

function makeState(button: FilmSimpleButton, tag: TagDefineButton2, name: 'up' | 'over' | 'down' | 'hit'): Sprite {
  const state = new Sprite();
  setHolder(state.__internal, button.__internal); // lets `isInside` detect a button that contains itself
  for (const record of tag.getRecordsByState(name)) addRecord(state, tag.root, record);
  // The holder serves only while the records are added, and is cleared before the button receives
  // the state.
  setHolder(state.__internal, null);
  return state;
}
function addRecord(state: Sprite, film: SWF, record: SWFButtonRecord): void {
  const character = film.getDefinitionTag(record.characterId);
  const type = character && getDisplayObjectConstructor(film, record.characterId);
  // Skips characters that are missing or have no display class, and those that already enclose
  // this state, which would otherwise nest without end.
  if (!type || isInside(state, character as IDefinitionTag)) return;
  const object = makeSymbol(type, character);
  object.__internal.__placement = new Placement(null);
  placeButtonRecord(object, record, character);
  // Appends, so a later record lies in front of an earlier one.
  addWithoutEvents(object, state, state.numChildren);
}
