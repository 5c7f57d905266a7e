/** The part of decoded data that is the sound, in seconds: MP3 has a delay ahead of it, and fills its last frame up. */
interface Part {
  readonly start: number;
  readonly length: number;
}
/** Of those that aren't all sound. */
const parts = new WeakMap<AudioBuffer, Part>();

export const setPart = (data: AudioBuffer, part: Part): void => void parts.set(data, part);
export const hasPart = (data: AudioBuffer): boolean => parts.has(data);
export const startOf = (data: AudioBuffer): number => parts.get(data)?.start ?? 0;
export const lengthOf = (data: AudioBuffer): number => parts.get(data)?.length ?? data.duration;
