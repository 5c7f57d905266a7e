// Plays scores: converts their text to MIDI, plays it with `fluidsynth` and a free sound font, and turns tunes into
// loops.
import { execFile } from 'node:child_process';
import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { loudness } from './loudness.mjs';
import { filter, RATE, randomFrom } from './synth.mjs';

const SOUND_FONT = process.env.SOUND_FONT ?? '/usr/share/sounds/sf2/FluidR3_GM.sf2';
const TICKS = 960; // per beat
const BAR = 4 * TICKS;
/**
 * A loop starts this many seconds before its first beat. So the joint between its end and its beginning is in a quiet
 * moment between two beats.
 */
const UPBEAT = 0.045;

/** MIDI program numbers, and how many seconds before the beat slow instruments must start to be heard on it. */
const INSTRUMENTS = {
  marimba: [12, 0],
  xylophone: [13, 0],
  guitar: [24, 0],
  bass: [32, 0],
  pickedBass: [34, 0.035],
  tremolo: [44, 0],
  pizzicato: [45, 0.025],
  strings: [48, 0.045],
  trumpet: [56, 0],
  trombone: [57, 0.035],
  tuba: [58, 0.03],
  horn: [60, 0.045],
  brass: [61, 0.045],
  bassoon: [70, 0.015],
  clarinet: [71, 0],
  flute: [73, 0.025],
  kalimba: [108, 0],
};
/** The MIDI note of each drum. */
const DRUMS = {
  kick: 36,
  stick: 37,
  snare: 38,
  lowTom: 41,
  hat: 42,
  highTom: 48,
  crash: 49,
  bongo: 60,
  lowBongo: 61,
  conga: 63,
  lowConga: 64,
  agogo: 68,
  cabasa: 69,
  woodblock: 76,
  lowWoodblock: 77,
  shaker: 82,
};

/** Semitones from C to each note. */
const SCALE = { C: 0, D: 2, E: 4, F: 5, G: 7, A: 9, B: 11 };
/** Semitones from the root to each note of a chord, by the text after the root's letter. */
const CHORDS = {
  '': [0, 4, 7],
  m: [0, 3, 7],
  6: [0, 4, 7, 9],
  m6: [0, 3, 7, 9],
  7: [0, 4, 7, 10],
  m7: [0, 3, 7, 10],
  maj7: [0, 4, 7, 11],
  sus4: [0, 5, 7],
  add9: [0, 4, 7, 2],
  dim7: [0, 3, 6, 9],
  m7b5: [0, 3, 6, 10],
};

/** Parses a note such as "F#5" and returns its MIDI pitch. */
function pitchOf(text) {
  const [, letter, sign, octave = '0'] = /^([A-G])([#b]?)(\d?)$/.exec(text) ?? fail(`No note: ${text}`);
  return SCALE[letter] + (sign === '#' ? 1 : sign === 'b' ? -1 : 0) + 12 * (Number(octave) + 1);
}

/** @returns {never} */
function fail(message) {
  throw new Error(message);
}

/** Parses a chord such as "Am7/G". Returns its notes and its bass without their octaves, from 0 (C) to 11 (B). */
function chordOf(name) {
  const [, root, kind, bass = root] = /^([A-G][#b]?)([^/]*)(?:\/(.+))?$/.exec(name) ?? fail(`No chord: ${name}`);
  const steps = CHORDS[kind] ?? fail(`No chord: ${name}`);
  return { tones: steps.map((step) => (pitchOf(root) + step) % 12), bass: pitchOf(bass) % 12 };
}

/** Returns the lowest pitch from `low` upwards that is `tone` in any octave. */
const upFrom = (low, tone) => low + ((((tone - low) % 12) + 12) % 12);

/** Parses the chords of a score. A bar has one chord, or several of equal length with commas between them. */
function readChords(text) {
  const bars = text
    .trim()
    .split(/\s*\|\s*|\s+/)
    .map((bar) => bar.split(',').map(chordOf));
  return {
    bars: bars.length,
    at: (tick) => {
      const bar = bars[Math.floor(tick / BAR) % bars.length];
      return bar[Math.floor(((tick % BAR) / BAR) * bar.length)];
    },
  };
}

/**
 * Parses a melody such as "D5:3 -:1": notes or rests (-) with their lengths in eighths. "|" separates bars, which must
 * be full. High notes are played slightly louder.
 */
function readMelody(text, firstBar) {
  const notes = [];
  text
    .trim()
    .split('|')
    .forEach((bar, number) => {
      let at = (firstBar - 1 + number) * BAR;
      for (const word of bar.trim().split(/\s+/)) {
        const [name, eighths] = word.split(':');
        const length = Number(eighths) * (TICKS / 2);
        if (name !== '-') notes.push({ at, length, pitch: pitchOf(name), force: 50 + pitchOf(name) / 2 });
        at += length;
      }
      if (at !== (firstBar + number) * BAR) fail(`Bar ${firstBar + number} isn't full: ${bar}`);
    });
  return notes;
}

/**
 * Parses steps such as "1-8 x.x. 9 xxxx": the numbers of bars, then the signs for each of these bars. All signs of a
 * bar have the same length.
 */
function readSteps(text) {
  const words = text.trim().split(/\s+/);
  return words.flatMap((signs, i) => {
    if (i % 2 === 0) return [];
    const [from, to = from] = words[i - 1].split('-').map(Number);
    const step = BAR / signs.length;
    return Array.from({ length: (to - from + 1) * signs.length }, (_, n) => ({
      at: (from - 1) * BAR + n * step,
      step,
      sign: signs[n % signs.length],
    }));
  });
}

/**
 * Parses steps that follow the chords. 1 to 9: notes of the triad, upwards from `low`; c: the whole chord; r: the bass;
 * f: the fifth above the bass; o: the bass an octave higher; n: a semitone below the bass of the next bar; -: the last
 * note continues, or is repeated if the chord changes; .: a rest.
 */
function readPattern(text, low, chords) {
  const notes = [];
  let chord;
  let struck = '.';
  for (const { at, step, sign } of readSteps(text)) {
    const continues = sign === '-' && chords.at(at) === chord;
    chord = chords.at(at);
    if (continues) {
      for (const note of notes) note.length += note.at + note.length === at ? step : 0;
      continue;
    }
    if (sign !== '-') struck = sign;
    const { tones, bass } = chord;
    const ladder = (wanted) =>
      Array.from({ length: 36 }, (_, i) => low + i).filter((pitch) => wanted.includes(pitch % 12));
    const root = upFrom(low, bass);
    const pitches = {
      '.': [],
      c: ladder(tones).slice(0, tones.length),
      r: [root],
      f: [upFrom(root, tones.includes((bass + 7) % 12) ? bass + 7 : tones[0])],
      o: [root + 12],
      n: [upFrom(low, chords.at(Math.floor(at / BAR + 1) * BAR).bass) - 1],
    }[struck] ?? [ladder(tones.slice(0, 3))[Number(struck) - 1]];
    notes.push(...pitches.map((pitch) => ({ at, length: step, pitch })));
  }
  return notes;
}

/** Parses a drum table. A line has the name of a drum, its level in dB and its steps: X is loud, x normal, o soft. */
function readDrums(text) {
  const force = { X: 106, x: 84, o: 58 };
  return text
    .trim()
    .split('\n')
    .map((line) => {
      const [, name, level, steps] = /^\s*(\w+)\s+(-?\d+)\s+(.+)$/.exec(line) ?? fail(`No drum line: ${line}`);
      const pitch = DRUMS[name] ?? fail(`No drum: ${name}`);
      const notes = readSteps(steps).filter(({ sign }) => sign in force);
      return {
        channel: 9,
        level: Number(level),
        window: 0.2,
        notes: notes.map(({ at, step, sign }) => ({ at, length: step, pitch, force: force[sign] })),
      };
    });
}

function readPart({ play, melody = {}, pattern, low, ...part }, chords) {
  const [program, early] = INSTRUMENTS[play] ?? fail(`No instrument: ${play}`);
  const notes = Object.entries(melody).flatMap(([bar, text]) => readMelody(text, Number(bar)));
  if (pattern) notes.push(...readPattern(pattern, low, chords));
  return { channel: 0, program, early, window: 2, notes, ...part };
}

/**
 * Returns one part as a MIDI file. Loops have two `rounds`, so that the second one includes the reverb of the first.
 * `echo` is the reverb (0 to 127), `touch` the share of its length during which a note sounds.
 */
function writeMidi({ channel, program = 0, early = 0, echo = 45, touch = 0.92, notes }, bars, beatSeconds, rounds) {
  const random = randomFrom(`${program}/${notes[0].pitch}/${notes.length}`);
  const before = Math.round((early * TICKS) / beatSeconds);
  const events = [
    { at: 0, bytes: [0xc0 | channel, program] },
    { at: 0, bytes: [0xb0 | channel, 7, 110] },
    { at: 0, bytes: [0xb0 | channel, 91, echo] },
  ];
  for (let round = 0; round < rounds; round++) {
    for (const { at, length, pitch, force = 88 } of notes) {
      const beat = at % BAR === 0 ? 8 : at % TICKS === 0 ? 4 : 0;
      const start = Math.max(0, round * bars * BAR + at - before + Math.round(at % BAR ? 14 * (random() - 0.5) : 0));
      events.push({ at: start, bytes: [0x90 | channel, pitch, Math.round(force + beat + 8 * (random() - 0.5))] });
      events.push({ at: start + Math.round(length * touch), bytes: [0x80 | channel, pitch, 0] });
    }
  }
  events.sort((a, b) => a.at - b.at || a.bytes[0] - b.bytes[0]);
  const tempo = Math.round(beatSeconds * 1e6);
  const body = [0, 0xff, 0x51, 3, tempo >> 16, (tempo >> 8) & 255, tempo & 255];
  let now = 0;
  for (const { at, bytes } of events) {
    for (let shift = 21; shift > 0; shift -= 7) if ((at - now) >> shift) body.push((((at - now) >> shift) & 127) | 128);
    body.push((at - now) & 127, ...bytes);
    now = at;
  }
  body.push(0, 0xff, 0x2f, 0);
  const head = Buffer.from('MThd\0\0\0\x06\0\0\0\x01\0\0MTrk\0\0\0\0', 'latin1');
  head.writeUInt16BE(TICKS, 12);
  head.writeUInt32BE(body.length, 18);
  return Buffer.concat([head, Buffer.from(body)]);
}

/** Plays a MIDI file with `fluidsynth` and returns the samples. */
async function perform(midi) {
  const folder = await mkdtemp(join(tmpdir(), 'score-'));
  try {
    const [notes, sound] = [join(folder, 'notes.mid'), join(folder, 'sound.raw')];
    await writeFile(notes, midi);
    const room = ['chorus.active=0', 'reverb.room-size=0.45', 'reverb.damp=0.4', 'reverb.level=0.5', 'reverb.width=0'];
    const options = [
      '-ni',
      '-q',
      '-g',
      '0.5',
      '-r',
      String(RATE),
      '-O',
      's16',
      '-T',
      'raw',
      ...room.flatMap((option) => ['-o', `synth.${option}`]),
    ];
    await promisify(execFile)('fluidsynth', [...options, '-F', sound, SOUND_FONT, notes]);
    const bytes = await readFile(sound);
    return Float32Array.from(
      { length: bytes.length / 4 },
      (_, i) => (bytes.readInt16LE(i * 4) + bytes.readInt16LE(i * 4 + 2)) / 65536,
    );
  } finally {
    await rm(folder, { recursive: true });
  }
}

/**
 * Plays every part alone, measures its loudness and mixes all parts at the levels that the score demands. So the
 * balance doesn't depend on the sound font. Drums are measured over their loudest 0.2 seconds, other parts over two
 * seconds.
 */
async function mix(score, chords, beatSeconds, rounds, start, length) {
  const parts = [...score.parts.map((part) => readPart(part, chords)), ...(score.drums ? readDrums(score.drums) : [])];
  const played = await Promise.all(
    parts.map(async (part) => {
      const sound = await perform(writeMidi(part, chords.bars, beatSeconds, rounds));
      const gain = 10 ** ((part.level - 20 - loudness(sound, part.window, 150)) / 20);
      return { gain, sound: sound.subarray(start) };
    }),
  );
  const size = length ?? Math.max(...played.map(({ sound }) => sound.length));
  return Float64Array.from({ length: size }, (_, i) =>
    played.reduce((sum, { gain, sound }) => sum + gain * (sound[i] ?? 0), 0),
  );
}

/** Brightens the mix, adds overtones to the bass for small speakers, and evens out loud and soft passages. */
function master(data) {
  const [rumble, bass, growl, body, air] = [
    filter('high'),
    filter('low'),
    filter('high'),
    filter('low'),
    filter('high'),
  ];
  let power = 0.01;
  return data.map((x) => {
    const clean = rumble(x, 100);
    const overtones = body(growl(Math.tanh(6 * bass(clean, 220)) / 6, 260), 1100);
    const mixed = clean + 0.9 * overtones + 0.9 * air(clean, 1900);
    power += (mixed * mixed - power) / (0.15 * RATE);
    return mixed * (0.01 / (power + 0.002)) ** 0.16;
  });
}

/**
 * Returns a tune as a loop whose length is a multiple of `frame` samples. For this, the tempo is changed by less than a
 * thousandth.
 */
export async function playLoop(score, frame) {
  const chords = readChords(score.chords);
  const beats = chords.bars * 4;
  const length = Math.round((beats * 60 * RATE) / score.tempo / frame) * frame;
  const loop = await mix(score, chords, length / RATE / beats, 2, length - Math.round(UPBEAT * RATE), length);
  const twice = new Float64Array(length * 2);
  twice.set(loop);
  twice.set(loop, length);
  return master(twice).slice(length);
}

export async function playOnce(score) {
  const chords = readChords(score.chords);
  return master(await mix(score, chords, 60 / score.tempo, 1, 0));
}
