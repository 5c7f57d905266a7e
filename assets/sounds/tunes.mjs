// The scores. All use one motif in different moods: notes of three, three and two eighths, which go one step up and
// then a fifth down. `loudness` is that of the whole tune, and `level` that of a part, both in dB. In drum tables, the
// level follows the name. The keys of `melody` are the numbers of the bars in which its parts start. `low` is the
// lowest MIDI pitch of a `pattern`. score.mjs explains the notation.

/** For menus: warm and expectant, in D major. */
export const tune1 = {
  loudness: -24,
  tempo: 96,
  chords: `
    Dadd9 G/D Dadd9 Cadd9 | Bm7 G6 Em7 Asus4,A
    Bm/G A/G F#m7 Bm7 | Em7 Gm6 D/A Asus4,A7
    Dadd9 G/D Dadd9 Cadd9 | Bm7 G6 Em7 Asus4`,
  parts: [
    {
      play: 'flute',
      level: -3,
      melody: {
        1: `
          D5:3 E5:3 A4:2 | B4:6 A4:1 B4:1 | D5:3 E5:3 F#5:2 | E5:6 D5:1 E5:1 |
          F#5:3 E5:3 D5:2 | B4:2 D5:2 E5:3 -:1 | G5:4 F#5:2 E5:2 | D5:4 C#5:3 -:1`,
        17: `
          D5:3 E5:3 A4:2 | B4:6 A4:1 B4:1 | D5:3 E5:3 F#5:2 | E5:6 D5:1 E5:1 |
          F#5:3 A5:3 F#5:2 | E5:4 D5:2 B4:2 | E5:3 G5:3 F#5:2 | E5:5 -:1 A4:1 B4:0.7 -:0.3`,
      },
    },
    {
      play: 'flute',
      level: -6,
      melody: {
        9: `
          F#5:8 | E5:6 -:2 | E5:4 C#5:4 | D5:6 -:2 |
          G5:8 | E5:4 D5:4 | F#5:6 -:2 | E5:4 G5:3 -:1`,
      },
    },
    {
      play: 'horn',
      level: -3,
      melody: {
        9: `
          B4:5 A4:1 B4:1 D5:1 | C#5:4 E5:3 -:1 | C#5:3 B4:3 A4:2 | F#4:6 -:1 F#4:1 |
          G4:3 A4:3 B4:2 | D5:4 Bb4:2 A4:1 Bb4:1 | A4:3 F#4:3 A4:2 | D5:4 C#5:3 -:1`,
      },
    },
    {
      play: 'horn',
      level: -5,
      melody: {
        17: `
          F#4:3 A4:3 F#4:2 | G4:6 F#4:1 G4:1 | A4:6 D5:2 | C5:6 B4:1 C5:1 |
          D5:6 D5:2 | B4:6 G4:2 | G4:3 B4:3 A4:2 | A4:5 -:3`,
      },
    },
    { play: 'marimba', level: -5, low: 62, pattern: '1-16 12312312  17-23 1.2.3.1.2.3.1.23  24 12312.2.' },
    { play: 'kalimba', level: -9, low: 74, pattern: '5-8 ..3..2..  17-24 ..3..2.1' },
    { play: 'guitar', level: -7, low: 55, pattern: '5-8 1.3.2.3.  9-16 1.324.32  17-23 1.32.432  24 1.32....' },
    { play: 'strings', level: -9, low: 57, touch: 0.97, echo: 60, pattern: '5-23 c-------  24 c-----..' },
    {
      play: 'bass',
      level: -5,
      low: 38,
      pattern: '1-4 r-----..  5-8 r--r--f-  9-16 r------n  17-23 r--r--f-  24 r--r--..',
    },
  ],
  drums: `
    shaker       -12  1-24 x.o.x.o.x.o.x.oo
    conga         -6  5-24 ......x.....o.x.
    lowConga      -5  5-24 x..o......x.....
    lowWoodblock -11  17-24 x..x..x.
    kick          -5  9-24 x..o..x.`,
};

/** For battles: driving, in D minor, brightened by G major chords. */
export const tune2 = {
  loudness: -28,
  tempo: 136,
  chords: `
    Dm Dm F G | Dm Dm Bb C
    Dm Am F G | Gm Bb C Asus4,A
    Bb C Am Dm | Gm C F A7
    Dm Eb Dm C | Bb Bb Gm A`,
  parts: [
    {
      play: 'trombone',
      level: -3,
      melody: {
        1: `
          D4:3 E4:1 F4:2 A4:2 | G4:1 F4:1 E4:2 D4:4 | F4:3 G4:1 A4:2 C5:2 | B4:4 A4:1 G4:2 -:1 |
          D5:3 C5:1 A4:2 F4:2 | E4:1 F4:1 G4:2 A4:4 | D5:3 C5:1 Bb4:2 F4:2 | G4:4 E4:2 -:2`,
        9: `
          D4:3 E4:1 F4:2 D4:2 | C4:4 A3:2 C4:2 | A3:3 Bb3:1 C4:2 F4:2 | D4:6 -:2 |
          Bb3:3 C4:1 D4:2 G4:2 | F4:4 D4:2 Bb3:2 | E4:3 D4:1 C4:2 G3:2 | A3:4 C#4:2 E4:2`,
      },
    },
    {
      play: 'brass',
      level: -4,
      melody: {
        9: `
          D5:3 E5:1 F5:2 D5:2 | C5:4 A4:2 C5:2 | A4:3 Bb4:1 C5:2 F5:2 | D5:6 -:2 |
          Bb4:3 C5:1 D5:2 G5:2 | F5:4 D5:2 Bb4:2 | E5:3 D5:1 C5:2 G4:2 | A4:4 C#5:2 E5:2`,
      },
    },
    { play: 'trumpet', level: -6, low: 57, touch: 0.7, pattern: '25-28 c..c..c.  29-32 c..c....' },
    {
      play: 'trumpet',
      level: -3,
      melody: {
        17: `
          F5:4 D5:4 | E5:4 G5:4 | E5:6 C5:2 | A5:6 -:2 |
          G5:4 Bb5:4 | A5:2 G5:2 E5:4 | F5:4 C5:2 F5:2 | E5:4 C#5:4`,
      },
    },
    { play: 'strings', level: -9, low: 57, touch: 0.97, pattern: '9-24 c---c---  29-31 c-------' },
    { play: 'marimba', level: -5, low: 62, pattern: '1-16 1.31.21.31.2131.  17-24 1.2.3.2.1.2.3.2.' },
    {
      play: 'marimba',
      level: -3,
      melody: {
        25: `
          D4:1 F4:1 G4:1 A4:1 C5:1 A4:1 G4:1 F4:1 | Eb4:1 G4:1 Bb4:1 G4:1 Eb5:2 Bb4:2 | D4:1 F4:1 G4:1 A4:1 C5:1 A4:1 G4:1 F4:1 | E4:1 G4:1 C5:1 G4:1 E5:2 C5:2 |
          D5:1 Bb4:1 F4:1 Bb4:1 D5:1 Bb4:1 F4:1 Bb4:1 | F5:1 D5:1 Bb4:1 D5:1 F5:1 D5:1 Bb4:1 D5:1 | G5:1 D5:1 Bb4:1 D5:1 G5:1 F5:1 E5:1 D5:1 | C#5:3 E5:3 C#5:1 -:1`,
      },
    },
    { play: 'pizzicato', level: -8, low: 57, pattern: '1-16 1..1..1.1..1..2.  25-31 1..1..1.1..1..2.' },
    {
      play: 'pickedBass',
      level: -5,
      low: 38,
      touch: 0.8,
      pattern: '1-16 r..r..r.r..r..f.  17-24 r.r.r.r.r.r.r.n.  25-31 r..r..r.r..r..o.  32 r..r..r.',
    },
  ],
  drums: `
    kick          -3  1-16 x..x..x.x..x....  17-24 x.......x.x.....  25-31 x..x..x.x..x..x.  32 X..X..X.
    snare         -1  1-16 ....x..o....x..o  17-24 ........x.......  29-30 ....x.......x.xx  31 x.x.x.x.xxxxxxxx  32 ..........xxx.x.
    hat          -12  1-16 x.o.x.o.x.o.x.o.  17-24 x...x...
    shaker       -13  1-32 xoxoxoxoxoxoxoxo
    lowTom        -4  8 ............x.x.  16 ........x.x.x.x.  25-28 x..x..x......x..
    highTom       -4  8 ........xx......  16 ....x.x.........  25-28 ..........x.x..x  32 ........xx......
    agogo         -9  9-16 x..x..x..x..x.x.  25-31 x..x..x..x..x.x.
    crash         -3  1 x...............  17 x...............  25 x...............`,
};

/** For battles: tense, in A minor, with a playful turn to C major. */
export const tune3 = {
  loudness: -27,
  tempo: 120,
  chords: `
    Am E/G# Am7/G D/F# | F E7 Am E7
    C6 C#dim7 Dm7 G7 | C6 A7 D7 G7,E7
    Am F Dm E7 | Am F Bm7b5 E7
    Am E/G# Am7/G D/F# | F E7 Am E7`,
  parts: [
    {
      play: 'bassoon',
      level: -3,
      touch: 0.7,
      melody: {
        1: `
          A3:1 -:1 C4:1 -:1 E4:2 D#4:1 E4:1 | -:2 C4:1 B3:1 G#3:2 -:2 | A3:1 -:1 C4:1 -:1 E4:2 F4:1 E4:1 | D4:2 F#4:2 A4:2 -:2 |
          A4:1 -:1 G4:1 -:1 F4:1 -:1 C4:1 -:1 | E4:2 D4:1 B3:1 G#3:2 -:2 | A3:1 -:1 C4:1 E4:1 D4:1 C4:1 B3:1 A3:1 | B3:2 G#3:2 E3:2 -:2`,
        25: `
          A3:1 -:1 C4:1 -:1 E4:2 D#4:1 E4:1 | -:8 | A3:1 -:1 C4:1 -:1 E4:2 F4:1 E4:1 | -:8 |
          A4:1 -:1 G4:1 -:1 F4:1 -:1 C4:1 -:1 | E4:2 D4:1 B3:1 G#3:2 -:2 | A3:1 -:1 C4:1 E4:1 D4:1 C4:1 B3:1 A3:1 | G#3:1 -:2 E3:1 -:2 E3:1 G#3:0.7 -:0.3`,
      },
    },
    {
      play: 'clarinet',
      level: -3,
      touch: 0.72,
      melody: {
        9: `
          E5:1 G5:1 -:1 E5:1 C5:1 D5:1 E5:2 | E5:1 G5:1 -:1 E5:1 Bb4:2 -:2 | F5:1 A5:1 -:1 F5:1 D5:1 E5:1 F5:2 | D5:1 B4:1 -:1 D5:1 G4:2 -:2 |
          E5:1 G5:1 -:1 A5:1 G5:1 E5:1 C5:2 | C#5:1 E5:1 -:1 G5:1 E5:2 -:2 | F#5:1 A5:1 -:1 F#5:1 E5:1 D5:1 C5:2 | B4:2 D5:2 E5:1 D5:1 B4:1 G#4:1`,
      },
    },
    {
      play: 'xylophone',
      level: -5,
      melody: {
        10: '-:5 E5:1 G5:1 Bb5:1 | -:8 | -:5 D5:1 F5:1 B5:1',
        13: 'E5:1 G5:1 -:1 A5:1 G5:1 E5:1 C5:2 | C#5:1 E5:1 -:1 G5:1 E5:2 -:2 | F#5:1 A5:1 -:1 F#5:1 E5:1 D5:1 C5:2 | B4:2 D5:2 E5:1 D5:1 B4:1 G#4:1',
        26: '-:2 E5:1 G#5:1 -:1 E5:1 C5:1 B4:1',
        28: '-:2 F#5:1 A5:1 -:1 F#5:1 D5:1 C5:1',
        32: 'G#4:1 -:2 E5:1 -:4',
      },
    },
    {
      play: 'horn',
      level: -3,
      melody: {
        17: `
          A4:3 B4:3 E4:2 | F4:6 E4:1 F4:1 | A4:3 B4:3 D5:2 | B4:6 A4:1 B4:1 |
          C5:3 B4:3 A4:2 | F4:3 A4:3 C5:2 | D5:3 A4:3 B4:2 | G#4:6 -:2`,
      },
    },
    {
      play: 'pizzicato',
      level: -4,
      low: 57,
      touch: 0.6,
      pattern: '1-8 1.2.1.3.  9-16 ..c...c.  17-24 1.212.31  25-31 1.2.1.3.  32 c..c....',
    },
    {
      play: 'tremolo',
      level: -8,
      low: 57,
      touch: 0.97,
      echo: 60,
      pattern: '5-8 c-------  17-24 c-------  29-30 c-------',
    },
    { play: 'tuba', level: -7, low: 38, touch: 0.5, pattern: '9-16 r...f...' },
    {
      play: 'pickedBass',
      level: -6,
      low: 38,
      touch: 0.8,
      pattern: '1-8 r...r...  17-24 r.rr..f.  25-31 r...r...  32 r..r....',
    },
  ],
  drums: `
    woodblock    -11  1-8 x.......o.......  9-16 x.x...x.  25-32 x.......o.......
    lowWoodblock -11  1-8 ....x.......x...  9-16 ...x....  25-32 ....x.......x..x
    cabasa       -13  5-32 x.o.x.o.x.o.x.oo
    bongo         -5  9-16 ....x.xx....x.o.  17-31 ..x...x...x..xx.  32 ..........x.xx..
    lowBongo      -5  9-16 x.......x.x.....  17-31 x..x....x..x....
    kick          -3  9-16 x...x...  17-24 x..x..x.  25-31 x.......  32 x..x....
    stick         -8  9-16 ..x...x.  17-24 ....x.......x...
    lowTom        -2  17-23 x.....x....x....  24 x.....x.xx.xx.x.`,
};

/** For a completed mission: the motif as a fanfare. */
export const levelcomplete = {
  loudness: -17,
  tempo: 168,
  chords: 'D C,G D',
  parts: [
    {
      play: 'brass',
      level: -3,
      melody: {
        1: 'D5:3 E5:3 A5:2 | G5:3 E5:1 D5:2 E5:2 | F#5:4 -:4',
      },
    },
    {
      play: 'horn',
      level: -3,
      melody: {
        1: 'F#4:3 A4:3 D5:2 | C5:3 G4:1 B4:2 B4:2 | A4:4 -:4',
      },
    },
    { play: 'marimba', level: -4, low: 62, pattern: '1-2 1.2.3.1.2.3.4.56  3 c.......' },
    { play: 'strings', level: -8, low: 57, pattern: '1-2 c---c---  3 c---....' },
    { play: 'bass', level: -8, low: 38, pattern: '1-2 r--rr-f-  3 r---....' },
  ],
  drums: `
    kick           0  1-2 x..x..x.  3 x.......
    snare         -2  2 ....x...x.x.xxxx
    crash         -5  3 x.......
    shaker       -10  1-2 xoxoxoxoxoxoxoxo`,
};

/** For a lost mission: in minor, and the motif goes down from the start. */
export const gameover = {
  loudness: -19,
  tempo: 138,
  chords: 'Dm Gm6,A7 Dm',
  parts: [
    {
      play: 'clarinet',
      level: -3,
      melody: {
        1: 'A4:3 G4:3 D4:2 | E4:3 D4:1 C#4:2 E4:2 | D4:4 -:4',
      },
    },
    { play: 'marimba', level: -4, low: 57, pattern: '1-2 1..2..3.  3 c.......' },
    { play: 'strings', level: -7, low: 53, pattern: '1-2 c---c---  3 c---....' },
    { play: 'bass', level: -8, low: 38, pattern: '1-2 r---r---  3 r---....' },
  ],
};
