// Measures and sets the loudness of a sound as heard through the speaker of a phone.
import { filter, RATE } from './synth.mjs';

/** The largest value of a sample that `limit` returns. 1 is the largest value that a file can store. */
const PEAK = 0.75;
/** Converts decibels to a factor. */
const factor = (decibels) => 10 ** (decibels / 20);

/**
 * Returns the loudness in dB, as heard through a speaker that plays only frequencies above `lowest` Hz. It is the mean
 * power of the loudest `window` seconds, weighted like the human ear.
 */
export function loudness(data, window = 0.2, lowest = 350) {
  const speaker = filter('high');
  const ear = filter('high');
  const length = Math.round(window * RATE);
  const power = data.map((x) => {
    const heard = speaker(x, lowest);
    return (heard + 0.58 * ear(heard, 1500)) ** 2;
  });
  let sum = 0;
  let most = 1e-12;
  for (let i = 0; i < power.length; i++) {
    sum += power[i] - (i >= length ? power[i - length] : 0);
    most = Math.max(most, sum);
  }
  return 10 * Math.log10(most / length);
}

/** Compresses loud samples, so that none exceeds `PEAK`. Those below three quarters of `PEAK` stay unchanged. */
function limit(data) {
  const knee = 0.75 * PEAK;
  return data.map((x) => {
    const over = Math.abs(x) - knee;
    return over <= 0 ? x : Math.sign(x) * (knee + (PEAK - knee) * Math.tanh(over / (PEAK - knee)));
  });
}

/** Removes the silent end and very low tones, adds a short fade-out, and sets the loudness to `target` dB. */
export function finish(data, target) {
  const rumble = filter('high');
  const clean = data.map((x) => rumble(x, 38));
  const top = clean.reduce((most, x) => Math.max(most, Math.abs(x)), 0);
  let end = clean.length;
  while (end > 1 && Math.abs(clean[end - 1]) < top * factor(-44)) end--;
  const fade = Math.round(Math.min(0.05, end / RATE / 4) * RATE);
  const cut = clean.slice(0, end).map((x, i) => x * Math.sin((Math.PI / 2) * Math.min(1, (end - i) / fade)) ** 2);
  return level(cut, target);
}

/** A difference in dB that can't be heard. */
const CLOSE = 0.1;
const MOST_ROUNDS = 12;
/**
 * Sets the loudness to `target` dB, measured over the loudest `window` seconds. This takes several rounds, because
 * compressing loud samples lowers it again.
 */
export function level(data, target, window) {
  let result = data;
  let gain = 1;
  for (let round = 0; round < MOST_ROUNDS; round++) {
    const missing = target - loudness(result, window);
    if (Math.abs(missing) < CLOSE) break;
    gain *= factor(missing);
    result = limit(data.map((x) => x * gain));
  }
  return result;
}
