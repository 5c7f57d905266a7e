/*
 * Declares the microphone classes of `flash.media` for a runtime without sound input. `Microphone`
 * and `AudioDeviceManager` are tables for `surfaceClass`. `MicrophoneEnhancedOptions` really
 * stores its settings: each setter converts the value first, and `mode` and `echoPath` keep their
 * old value if the new one isn't allowed.
 */
import { as, define, defineFunctions, int, toNumber } from '../../kernel/asc';
import { EventDispatcher } from '../events/EventDispatcher';
import { surfaceClass } from '../native/utils/surface';
import { flag, integer, number, text, value, variable } from '../native/utils/values';
import { MicrophoneEnhancedMode } from './mediaEnumerations';

/**
 * A converter that returns each value unchanged, for properties that hold an object.
 */
const any = value('Object', (v) => v);

/** The runtime never accesses a microphone, so `getMicrophone` returns `null`. */
export const Microphone = surfaceClass('flash.media::Microphone', {
  base: EventDispatcher,
  parameters: [
    { codec: variable(text(null)) },
    { enableVAD: variable(flag()) },
    { encodeQuality: variable(integer(0)) },
    { enhancedOptions: variable(any(null)) },
    { framesPerPacket: variable(integer(0)) },
    { gain: variable(number(Number.NaN)) },
    { noiseSuppressionLevel: variable(integer(0)) },
    { rate: variable(integer(0)) },
    { soundTransform: variable(any(null)) },
  ],
  fixed: {
    activityLevel: 0,
    index: 0,
    muted: false,
    name: null,
    silenceLevel: 0,
    silenceTimeout: 0,
    useEchoSuppression: false,
  },
  idle: { setLoopBack: [Boolean], setSilenceLevel: [toNumber, int], setUseEchoSuppression: [Boolean] },
  statics: {
    fixed: { isSupported: false, names: null },
    idle: { getMicrophone: [[int], null], getEnhancedMicrophone: [[int], null] },
  },
  final: true,
});

/**
 * Typed as unknown values, so that any string can be looked up.
 */
const MODES: readonly unknown[] = Object.values(MicrophoneEnhancedMode);
const ECHO_PATHS = [128, 256];

/** Settings for a microphone. Invalid values are ignored. */
export class MicrophoneEnhancedOptions {
  _mode: string = MicrophoneEnhancedMode.FULL_DUPLEX;
  _echoPath: int = 128;
  _nonLinearProcessing = true;
  _isVoiceDetected: int = -1;
  get mode(): string {
    return this._mode;
  }
  set mode(value: string) {
    // `mode` is null if the value isn't accepted as a string. The previous mode is then kept, as
    // it is for an unknown string.
    const mode = as(value, String);
    if (mode !== null && MODES.includes(mode)) this._mode = mode;
  }
  get echoPath(): int {
    return this._echoPath;
  }
  set echoPath(value: int) {
    // The fraction is cut off before the check: 128.9 becomes 128 and is accepted, while 200 is
    // ignored. NaN becomes 0, which isn't in the list either.
    const path = toNumber(value) | 0;
    if (ECHO_PATHS.includes(path)) this._echoPath = path;
  }
  get nonLinearProcessing(): boolean {
    return this._nonLinearProcessing;
  }
  set nonLinearProcessing(value: boolean) {
    this._nonLinearProcessing = Boolean(value);
  }
  get isVoiceDetected(): int {
    return this._isVoiceDetected;
  }
  set isVoiceDetected(value: int) {
    // Any integer is stored, without a check of its range. NaN becomes 0.
    this._isVoiceDetected = toNumber(value) | 0;
  }
  get autoGain(): boolean {
    return false;
  }
  /**
   * The empty setter lets applications assign a value without effect. With a getter alone, the
   * assignment would throw an error in strict mode.
   */
  set autoGain(_value: boolean) {}
  static {
    define(this, 'flash.media::MicrophoneEnhancedOptions', { final: true });
  }
}

export const AudioDeviceManager = surfaceClass('flash.media::AudioDeviceManager', {
  base: EventDispatcher,
  absent: ['deviceNames', 'selectedDeviceIndex'],
  statics: { absent: ['isSupported'], failing: ['getInstance', 'audioDeviceManager'] },
  final: true,
});

/** Does nothing, since microphones and cameras aren't supported. */
function scanHardware(): void {}
// This function belongs to the package and not to a class, so it is registered by its name.
defineFunctions('flash.media', { scanHardware });
