// Writes MP3 files with the command-line program `lame`.
import { spawnSync } from 'node:child_process';
import { RATE } from './synth.mjs';

/** The number of samples in a frame of an MP3 file. */
export const FRAME = 1152;
/** Samples of silence that the encoder and decoder together add before the sound. */
const CODEC_DELAY = 1105;
/**
 * Samples of silence to add before a sound. When the game plays one of these files, it fades in the first 30 ms, which
 * would weaken the start of the sound.
 */
const LEAD = Math.round(0.031 * RATE) - CODEC_DELAY;

function encode(data, kbps) {
  const samples = Int16Array.from(data, (x) => Math.round(Math.max(-1, Math.min(1, x)) * 32767));
  const input = ['-r', '-s', String(RATE / 1000), '--bitwidth', '16', '--signed', '--little-endian', '-m', 'm'];
  // -t: no frame with information at the start, which some decoders play as silence; --nores: each frame can be decoded
  // without the previous ones
  const output = ['--cbr', '-b', String(kbps), '-q', '0', '-t', '--nores'];
  const { stdout, stderr, status, error } = spawnSync('lame', ['--quiet', ...input, ...output, '-', '-'], {
    input: new Uint8Array(samples.buffer),
    maxBuffer: 2 ** 26,
  });
  if (error || status !== 0) throw new Error(`lame failed: ${error ?? stderr}`);
  return stdout;
}

function splitFrames(bytes, kbps) {
  const frames = [];
  for (let at = 0; at + 4 <= bytes.length; ) {
    if (bytes[at] !== 0xff || bytes[at + 1] !== 0xfb) throw new Error(`No MP3 frame at byte ${at}`);
    const padding = (bytes[at + 2] >> 1) & 1;
    const size = Math.floor((144000 * kbps) / RATE) + padding;
    frames.push(bytes.subarray(at, at + size));
    at += size;
  }
  return frames;
}

export function encodeOnce(data, kbps = 96) {
  const padded = new Float64Array(LEAD + data.length);
  padded.set(data, LEAD);
  return encode(padded, kbps);
}

/**
 * Encodes a loop as whole frames without silence at its ends. For 20 ms at both ends, the volume goes down to 0, so
 * that the joint can't be heard.
 */
export function encodeLoop(sound, kbps) {
  if (sound.length % FRAME) throw new Error('A loop must fill whole frames');
  const dip = 0.02 * RATE;
  const loop = sound.map(
    (x, i) => x * Math.sin((Math.PI / 2) * Math.min(1, i / dip, (sound.length - 1 - i) / dip)) ** 2,
  );
  // The frames of an MP3 file overlap with their neighbours. So the encoder gets a copy of the loop's end before the
  // loop, and a copy of its start after it. The frames of these copies are then cut off.
  const before = 4;
  const lead = before * FRAME - CODEC_DELAY;
  const input = Float64Array.from(
    { length: lead + loop.length + 4 * FRAME },
    (_, i) => loop[(i - lead + loop.length) % loop.length],
  );
  return Buffer.concat(splitFrames(encode(input, kbps), kbps).slice(before, before + loop.length / FRAME));
}
