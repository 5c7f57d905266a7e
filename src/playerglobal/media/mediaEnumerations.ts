// Values for the properties of sounds, cameras and videos.
import { constants } from '../native/utils/surface';

/**
 * Defines groups of named strings under their public class names, without any logic; H264Profile,
 * H264Level and VideoCodec are also read by H264VideoStreamSettings.
 */
export const SoundCodec = constants('flash.media::SoundCodec', {
  NELLYMOSER: 'NellyMoser',
  SPEEX: 'Speex',
  PCMA: 'pcma',
  PCMU: 'pcmu',
});
export const AudioDecoder = constants('flash.media::AudioDecoder', {
  DOLBY_DIGITAL: 'DolbyDigital',
  DOLBY_DIGITAL_PLUS: 'DolbyDigitalPlus',
  DTS: 'DTS',
  DTS_EXPRESS: 'DTSExpress',
  DTS_HD_HIGH_RESOLUTION_AUDIO: 'DTSHDHighResolutionAudio',
  DTS_HD_MASTER_AUDIO: 'DTSHDMasterAudio',
});
export const AudioOutputChangeReason = constants('flash.media::AudioOutputChangeReason', {
  USER_SELECTION: 'userSelection',
  DEVICE_CHANGE: 'deviceChange',
});
export const AudioPlaybackMode = constants('flash.media::AudioPlaybackMode', {
  AMBIENT: 'ambient',
  MEDIA: 'media',
  VOICE: 'voice',
});
/**
 * The test assigns the mode 'shout', which isn't listed here, and then reads 'fullDuplex'.
 */
export const MicrophoneEnhancedMode = constants('flash.media::MicrophoneEnhancedMode', {
  FULL_DUPLEX: 'fullDuplex',
  HALF_DUPLEX: 'halfDuplex',
  HEADSET: 'headset',
  SPEAKER_MUTE: 'speakerMute',
  OFF: 'off',
});

export const CameraPosition = constants('flash.media::CameraPosition', {
  FRONT: 'front',
  BACK: 'back',
  UNKNOWN: 'unknown',
});
export const MediaType = constants('flash.media::MediaType', { IMAGE: 'image', VIDEO: 'video' });

/**
 * The values must be in lower case, because setProfileLevel converts its argument to lower case
 * before it searches them: 'MAIN' is found as 'main'. A value added here is accepted there as
 * well.
 */
export const H264Profile = constants('flash.media::H264Profile', { BASELINE: 'baseline', MAIN: 'main' });
/**
 * Level 1 is '1' and not '1.0', so setProfileLevel rejects '1.0', while '1B' is found as '1b'. New
 * settings start with LEVEL_2_1.
 */
export const H264Level = constants('flash.media::H264Level', {
  LEVEL_1: '1',
  LEVEL_1B: '1b',
  LEVEL_1_1: '1.1',
  LEVEL_1_2: '1.2',
  LEVEL_1_3: '1.3',
  LEVEL_2: '2',
  LEVEL_2_1: '2.1',
  LEVEL_2_2: '2.2',
  LEVEL_3: '3',
  LEVEL_3_1: '3.1',
  LEVEL_3_2: '3.2',
  LEVEL_4: '4',
  LEVEL_4_1: '4.1',
  LEVEL_4_2: '4.2',
  LEVEL_5: '5',
  LEVEL_5_1: '5.1',
});
export const VideoCodec = constants('flash.media::VideoCodec', {
  H264AVC: 'H264Avc',
  SORENSON: 'Sorenson',
  VP6: 'VP6',
});
export const VideoStatus = constants('flash.media::VideoStatus', {
  UNAVAILABLE: 'unavailable',
  SOFTWARE: 'software',
  ACCELERATED: 'accelerated',
});
export const StageVideoAvailability = constants('flash.media::StageVideoAvailability', {
  AVAILABLE: 'available',
  UNAVAILABLE: 'unavailable',
});
/**
 * The string 'unavailable' also occurs in StageVideoAvailability and VideoStatus, so the string
 * alone doesn't tell which group it belongs to.
 */
export const StageVideoAvailabilityReason = constants('flash.media::StageVideoAvailabilityReason', {
  NO_ERROR: 'noError',
  WMODE_INCOMPATIBLE: 'wModeIncompatible',
  USER_DISABLED: 'userDisabled',
  DRIVER_TOO_OLD: 'driverTooOld',
  UNAVAILABLE: 'unavailable',
});
