// Writes MP3 files with the command-line program `lame`.
import { spawnSync } from 'node:child_process';
import { RATE } from './synth.mjs';

export const FRAME = 1152;
/** Samples of silence that the encoder and decoder together add before the sound. */
const CODEC_DELAY = 1105;
/**
 * Samples of silence to add before a sound. The player fades in the first 30 ms of every sound, which would weaken its
 * start.
 */
const LEAD = Math.round(0.031 * RATE) - CODEC_DELAY;

function encode(data, kbps) {
  const samples = Int16Array.from(data, (x) => Math.round(Math.max(-1, Math.min(1, x)) * 32767));
  const input = ['-r', '-s', String(RATE / 1000), '--bitwidth', '16', '--signed', '--little-endian', '-m', 'm'];
  // no information frame (-t), which some players play as silence, and no bits shared between frames (--nores)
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

/** Encodes a loop as whole frames without silence at its ends. The volume dips for 20 ms on both sides of the joint. */
export function encodeRing(sound, kbps) {
  if (sound.length % FRAME) throw new Error('A ring must fill whole frames');
  const dip = 0.02 * RATE;
  const ring = sound.map(
    (x, i) => x * Math.sin((Math.PI / 2) * Math.min(1, i / dip, (sound.length - 1 - i) / dip)) ** 2,
  );
  const before = 4;
  const lead = before * FRAME - CODEC_DELAY;
  const input = Float64Array.from(
    { length: lead + ring.length + 4 * FRAME },
    (_, i) => ring[(i - lead + ring.length) % ring.length],
  );
  return Buffer.concat(splitFrames(encode(input, kbps), kbps).slice(before, before + ring.length / FRAME));
}
