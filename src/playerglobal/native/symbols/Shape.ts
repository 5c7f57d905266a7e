/*
 * Connects a display object to the tag that describes its drawing. `presetTag` stores a tag before
 * construction, and `constructFromTag` gets the tag from `bindDisplayTag` and links the graphics
 * of this object to the `Graphics` kept on the tag, which the first instance creates.
 */
import type { IDefinitionTag, SWF } from '../../../contracts/film';
import { as, define, type int } from '../../../kernel/asc';
import { Graphics } from '../../display/Graphics';
import { Shape as PublicShape } from '../../display/Shape';
import { TagDefineShape } from '../format/swf/tags/TagDefineShape';
import { bindDisplayTag } from './bindTag';

/** A drawing of a film. All of its instances show one list of commands, read at the first need. */
export class Shape extends PublicShape {
  declare __tag: TagDefineShape | null;
  declare __constructed: boolean;
  constructor() {
    super();
    this.constructFromTag();
  }
  override presetTag(tag: IDefinitionTag | SWF): void {
    this.__tag = as(tag, TagDefineShape);
  }
  override constructFromTag(...tags: unknown[]): void {
    const tag = bindDisplayTag(this, tags, TagDefineShape);
    if (!tag) return;
    tag.graphics ??= new Graphics().__fromTag(tag, 0);
    Graphics.__clone__lazy(tag.graphics, this.__internal.__getGraphics());
  }
  __renew(): void {
    this.__constructed = false;
  }
  override __stopAllMovieClips(unload: boolean, swfUID: int): void {
    // With a `swfUID` of -1 the tag stays, even if the id of this object is also -1.
    if (swfUID > -1 && swfUID === this.__internal.__swfUID) this.__tag = null;
    super.__stopAllMovieClips(unload, swfUID);
  }
  static {
    define(this, 'flash.__native.format.swf.instance::Shape', { defaults: { __tag: null, __constructed: false } });
  }
}
