// Compares AMF with JSON for a saved game.
import '../src/playerglobal/native/format/amf/AMF';
import { ByteArray } from '../src/playerglobal/utils/ByteArray';
import { bench } from '../tools/testing/bench';

/**
 * With odd `i`, the scores have a fraction (1250.5 for 1), with even `i` none (2501 for 2), so
 * both formats meet both sorts of numbers.
 */
const slot = (n: number) => ({
  name: `Slot ${n}`,
  gold: 123456,
  difficulty: 1.25,
  isHard: n === 1,
  army: Array.from({ length: 12 }, (_, i) => ({
    type: i % 5,
    level: i,
    weapon: `weapon${i % 4}`,
    armour: null,
    xp: i * 317,
  })),
  upgrades: Array.from({ length: 60 }, (_, i) => i % 4),
  levels: Array.from({ length: 40 }, (_, i) => ({ stars: i % 4, score: i * 1250.5, isOpen: i < 30 })),
});
const save = {
  gameData: {
    soundOn: true,
    musicOn: false,
    levelsUnlocked: 17,
    awards: Array.from({ length: 50 }, (_, i) => i % 3 === 0),
    bestScore: 987654,
    gameState0: slot(0),
    gameState1: slot(1),
    gameState2: slot(2),
  },
};
const bytes = new ByteArray();
const write = (): ByteArray => {
  // Without this, each run would append another save instead of overwriting the last one.
  bytes.position = 0;
  bytes.writeObject(save);
  return bytes;
};
const stored = new ByteArray();
stored.writeObject(save);
const read = (): unknown => {
  // Reading moves the position to the end, so a second run would find no data without this.
  stored.position = 0;
  return stored.readObject();
};
/**
 * Made once, so that the reading benchmark times only the parsing.
 */
const json = JSON.stringify(save);

bench(`write a save of ${stored.length} bytes (JSON: ${json.length})`, {
  AMF: write,
  JSON: () => JSON.stringify(save),
});
bench('read the save', { AMF: read, JSON: () => JSON.parse(json) });
