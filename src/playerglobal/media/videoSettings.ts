// Settings for encoding a camera's video. They have no effect.
import { ArgumentError, as, define, int, toNumber } from '../../kernel/asc';
import { ASError } from '../../kernel/errors';
import { surfaceClass } from '../native/utils/surface';
import { H264Level, H264Profile, VideoCodec } from './mediaEnumerations';

/**
 * Holds settings of which only the H.264 profile and level can change. VideoStreamSettings has
 * fixed values, and methods that only convert their arguments. H264VideoStreamSettings adds two
 * strings, which setProfileLevel checks against the lists below before it stores them.
 */
const INVALID = 2008;
const PROFILES: readonly unknown[] = Object.values(H264Profile);
const LEVELS: readonly unknown[] = Object.values(H264Level);

export const VideoStreamSettings = surfaceClass('flash.media::VideoStreamSettings', {
  fixed: { bandwidth: 0, codec: null, fps: 0, height: 0, keyFrameInterval: 0, quality: 0, width: 0 },
  idle: { setKeyFrameInterval: [int], setMode: [int, int, toNumber], setQuality: [int, int] },
});

export class H264VideoStreamSettings extends VideoStreamSettings {
  _profile: string = H264Profile.BASELINE;
  _level: string = H264Level.LEVEL_2_1;
  /**
   * Replaces the null that the base class has for codec.
   */
  get codec(): string {
    return VideoCodec.H264AVC;
  }
  get profile(): string {
    return this._profile;
  }
  get level(): string {
    return this._level;
  }
  /** Upper and lower case are equivalent, but the values are stored as given. */
  setProfileLevel(profile: string, level: string): void {
    // A null result is replaced, because toLowerCase can't be called on null.
    const newProfile = as(profile, String) ?? '';
    const newLevel = as(level, String) ?? '';
    if (!PROFILES.includes(newProfile.toLowerCase())) ASError.throwError(ArgumentError, INVALID, 'profile');
    // Both checks must come before the first assignment, or a valid profile would be stored
    // together with the old level when the new level is rejected.
    if (!LEVELS.includes(newLevel.toLowerCase())) ASError.throwError(ArgumentError, INVALID, 'level');
    this._profile = newProfile;
    this._level = newLevel;
  }
  static {
    define(this, 'flash.media::H264VideoStreamSettings', { final: true });
  }
}
