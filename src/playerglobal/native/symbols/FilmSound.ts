import { as, define } from '../../../kernel/asc';
import { Sound } from '../../media/Sound';
import type { SoundLoaderContext } from '../../media/SoundLoaderContext';
import type { URLRequest } from '../../net/URLRequest';
import { TagDefineSound } from '../format/swf/tags/TagDefineSound';
import { soundOf } from '../sound/filmSounds';
import { includeAll } from './includeAll';
import { findTag } from './linkage';

/**
 * The base class of classes that films link to their sounds. If a sound is played before it is decoded, it starts as
 * soon as decoding has ended.
 */
export class FilmSound extends Sound {
  constructor(stream: URLRequest | null = null, context: SoundLoaderContext | null = null) {
    super(stream, context);
    const tag = as(findTag(new.target), TagDefineSound);
    const source = tag && soundOf(tag);
    if (source) this.__share(source);
  }
  static {
    define(this, 'flash.__native.format.swf.instance::Sound');
    includeAll(this);
  }
}
