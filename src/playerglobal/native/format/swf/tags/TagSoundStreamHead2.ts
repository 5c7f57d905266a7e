/*
 * Registers type 45 with the parent's content layout unchanged; only the text differs, as it
 * leaves out the latency even for MP3.
 */
import { define, type uint } from '../../../../../kernel/asc';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import { TagSoundStreamHead } from './TagSoundStreamHead';

export class TagSoundStreamHead2 extends TagSoundStreamHead {
  static override readonly TYPE: uint = 45;
  override __text(): string {
    return this.__sound();
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagSoundStreamHead2', { plain: true });
    SWFTagFactory.register(this, 'SoundStreamHead2', 3, 2);
  }
}
