import { define, type uint } from '../../../../../kernel/asc';
import { ButtonFlag, SWFButtonRecord } from '../data/SWFButtonRecord';
import type { SWFData } from '../SWFData';
import { IDefinitionTag } from './ITag';
import { Tag } from './Tag';

const STATES = { up: ButtonFlag.UP, over: ButtonFlag.OVER, down: ButtonFlag.DOWN, hit: ButtonFlag.HIT };
type State = keyof typeof STATES;

/** The base class of buttons: a list of characters, each with the states in which it is shown. */
export abstract class TagWithButtonRecords extends Tag implements IDefinitionTag {
  characterId: uint = 0;
  characters: SWFButtonRecord[] = [];
  /** Cached results of `getRecordsByState`, shared by all buttons created from this tag. */
  private readonly frames = new Map<State, readonly SWFButtonRecord[]>();

  abstract clone(): TagWithButtonRecords;
  /** Returns the characters of a state by ascending depth. */
  getRecordsByState(state: State): readonly SWFButtonRecord[] {
    let records = this.frames.get(state);
    if (!records) {
      records = this.characters
        .filter((record) => record.flags & STATES[state])
        .sort((a, b) => a.placeDepth - b.placeDepth);
      this.frames.set(state, records);
    }
    return records;
  }
  __parseRecords(data: SWFData): void {
    while (data.readUI8()) {
      data.position--;
      this.characters.push(new SWFButtonRecord(data, this.level));
    }
  }
  __publishRecords(data: SWFData): void {
    for (const record of this.characters) record.publish(data, this.level);
    data.writeUI8(0);
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagWithButtonRecords', { plain: true, implements: [IDefinitionTag] });
  }
}
