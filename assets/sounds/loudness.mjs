// Measures and sets the loudness of a sound as heard through the speaker of a phone.
import { filter, RATE } from './synth.mjs';

const PEAK = 0.75;
const decibel = (level) => 10 ** (level / 20);

/**
 * Returns the loudness in dB through a speaker that plays frequencies from `lowest` Hz upwards: the mean power of the
 * loudest `window` seconds.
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

/** Compresses only values above three quarters of the peak level. */
function limit(data) {
  const knee = 0.75 * PEAK;
  return data.map((x) => {
    const over = Math.abs(x) - knee;
    return over <= 0 ? x : Math.sign(x) * (knee + (PEAK - knee) * Math.tanh(over / (PEAK - knee)));
  });
}

/** Removes the silent end, adds a short fade-out and sets the loudness. */
export function finish(data, target) {
  const rumble = filter('high');
  const clean = data.map((x) => rumble(x, 38));
  const top = clean.reduce((most, x) => Math.max(most, Math.abs(x)), 0);
  let end = clean.length;
  while (end > 1 && Math.abs(clean[end - 1]) < top * decibel(-44)) end--;
  const fade = Math.round(Math.min(0.05, end / RATE / 4) * RATE);
  const cut = clean.slice(0, end).map((x, i) => x * Math.sin((Math.PI / 2) * Math.min(1, (end - i) / fade)) ** 2);
  return level(cut, target);
}

/** A difference in dB that can't be heard. */
const CLOSE = 0.1;
const MOST_ROUNDS = 12;
/**
 * Sets the loudness, measured over `window` seconds. This takes several rounds, because the limiter lowers it again.
 */
export function level(data, target, window) {
  let result = data;
  let gain = 1;
  for (let round = 0; round < MOST_ROUNDS; round++) {
    const missing = target - loudness(result, window);
    if (Math.abs(missing) < CLOSE) break;
    gain *= decibel(missing);
    result = limit(data.map((x) => x * gain));
  }
  return result;
}
