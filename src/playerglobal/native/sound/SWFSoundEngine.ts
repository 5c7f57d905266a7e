import { define, type int, scheduler, type uint } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import type { Sound } from '../../media/Sound';
import { SoundMixer } from '../../media/SoundMixer';
import type { SWFSoundInfo } from '../format/swf/data/SWFSoundInfo';
import type { TagDefineSound } from '../format/swf/tags/TagDefineSound';
import { soundOf } from './filmSounds';
import { SoundChannelInternal } from './SoundChannelInternal';

/** Plays the sounds that the frames and buttons of films start. */
export class SWFSoundEngine {
  private readonly _channels = new Map<Sound, SoundChannelInternal[]>();
  private stops: int = 0;

  /**
   * Starts a sound, or stops it if `soundInfo.syncStop` is set. If the sound is still being decoded, this happens
   * afterwards, unless all sounds are stopped in the meantime.
   */
  process(soundTag: TagDefineSound, soundInfo: SWFSoundInfo): void {
    const sound = soundOf(soundTag);
    if (!sound) return;
    const stops = this.countStops();
    // deferred while the page is hidden
    const start = scheduler.handler(() => {
      if (sound._buffer && stops === this.countStops()) this.start(sound, soundTag.soundSampleCount, soundInfo);
    });
    sound.__whenReady(start);
  }
  /** Returns a number that changes whenever all sounds are stopped. */
  private countStops(): int {
    return this.stops + SoundMixer.__stops;
  }
  stopAll(): void {
    this.stops++;
    for (const playing of this._channels.values()) for (const channel of playing) channel.stop();
    this._channels.clear();
  }
  private start(sound: Sound, sampleCount: uint, info: SWFSoundInfo): void {
    const playing = (this._channels.get(sound) ?? []).filter((channel) => channel.isPlaying);
    this._channels.set(sound, playing);
    if (info.syncStop) for (const channel of playing) channel.stop();
    if (info.syncStop || (info.syncNoMultiple && playing.length)) return;
    const timeOf = (samples: uint) => Math.floor((samples * sound.length) / Math.max(sampleCount, 1));
    const start = info.hasInPoint && info.inPoint <= sampleCount ? timeOf(info.inPoint) : 0;
    const duration = info.hasOutPoint && info.outPoint < sampleCount ? Math.max(timeOf(info.outPoint) - start, 0) : -1;
    const passes = info.hasLoops ? Math.max(info.loopCount, 1) : 1;
    playing.push(new SoundChannelInternal(sound, start, duration, passes, info.envelopeRecords));
  }
  static {
    define(this, 'flash.__native.format.swf.media::SWFSoundEngine', { plain: true });
  }
}

/** The sound engines of root objects, and of clips and buttons that have played sounds without a root. */
const engines = new WeakMap<DisplayObject, SWFSoundEngine>();
/**
 * Starts a sound of a film, or stops it if `info.syncStop` is set. `object`: the clip or button that starts it. All
 * objects with the same root share a sound engine.
 */
export function playFilmSound(object: DisplayObject, tag: TagDefineSound, info: SWFSoundInfo): void {
  const owner = object.__getRoot() ?? object;
  const engine = engines.get(owner) ?? new SWFSoundEngine();
  engines.set(owner, engine);
  engine.process(tag, info);
}
/** Stops the sounds of a root object, or of an object that has played them without a root. */
export function stopFilmSounds(object: DisplayObject): void {
  engines.get(object)?.stopAll();
}
