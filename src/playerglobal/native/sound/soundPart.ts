/**
 * The part of decoded MP3 data that contains the actual sound, in seconds. Encoders add silence before and after it.
 */
interface Part {
  readonly start: number;
  readonly length: number;
}
/** For each decoded sound, the part without the silence. Sounds to which no silence was added have no entry. */
const parts = new WeakMap<AudioBuffer, Part>();

export const setPart = (data: AudioBuffer, part: Part): void => void parts.set(data, part);
export const hasPart = (data: AudioBuffer): boolean => parts.has(data);
export const startOf = (data: AudioBuffer): number => parts.get(data)?.start ?? 0;
export const lengthOf = (data: AudioBuffer): number => parts.get(data)?.length ?? data.duration;
