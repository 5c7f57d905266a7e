// Plays the campaign without a screen and prints the results. campaign.mjs explains the arguments.
import fs from 'node:fs';
import { GameState } from '../../src/game/campaign/GameState';
import { unlockLevel } from '../../src/game/campaign/savedRecord';
import { Controller } from '../../src/game/game/Controller';
import { Config } from '../../src/game/general/Config';
import { chance } from '../../src/game/general/chance';
import { aimAfter, luck } from './aim';
import { startHeadless } from './headless';
import { FULL_ARMY, Player } from './Player';

/** The player gives up after this number of attempts at a level. */
const MOST_ATTEMPTS = 9;
/** The number of levels by which the player goes back after defeats, to earn money. */
const EASIER = 3;
const MEDALS = ['', 'bronze', 'silver', 'gold'];
const [who, ...numbers] = process.argv.slice(2);
const [from = 1, to = Config.NUMBEROFLEVELS, seed = 1] = numbers.map(Number);
/** The file with the player's money and army before a level, for later runs. */
const savedBefore = (level: number): string => `.cache/campaign/${who}-before-${level}.json`;

const say = console.log.bind(console);
const errors = new Map<string, number>();
console.log = (...values: unknown[]): void => {
  const text = values.join(' ');
  if (/error/i.test(text)) errors.set(text, (errors.get(text) ?? 0) + 1);
};
console.error = console.warn = console.info = console.log;

luck.seed(seed);
chance.seed(seed); // with the same arguments, the campaign is always the same
const player = new Player(await startHeadless());
player.isCareless = who === 'clumsy';
await player.begin();
if (from > 1) {
  GameState.regenerateGameState(JSON.parse(fs.readFileSync(savedBefore(from), 'utf8')));
  for (let level = 1; level <= from; level++) unlockLevel(level);
  await player.goTo(from);
}
let level = from;
let hasLost = false;
/** After two defeats in a level, the player earns money in an earlier one, which is this number of levels back. */
let back = EASIER;
/** The player only returns to the level after a victory, and with a full army. */
const needsMoney = (): boolean => hasLost || GameState.campaign.currentArmy.length < FULL_ARMY;
for (let attempts = 1; level <= to && attempts <= MOST_ATTEMPTS; attempts++) {
  if (attempts === 1) fs.writeFileSync(savedBefore(level), JSON.stringify(GameState.generateSaveData()));
  const next = attempts > 2 && needsMoney() ? Math.max(level - back, 1) : level;
  if (Controller.main.level !== next) await player.goTo(next);
  await player.shop();
  if (who !== 'expert') player.aim = aimAfter(level - 1);
  const { level: played, end, seconds, cash, medal, fallen, army, map } = await player.playLevel(attempts % 2 === 0);
  const result = `${String(played).padStart(2)} ${end.padEnd(5)} ${String(seconds).padStart(4)} s`;
  const money = `$${cash[1]} (+${cash[1] - cash[0]})`;
  say(`${result}  ${money}  ${fallen} fallen  ${MEDALS[medal]}  army ${army}${map && `\n${map}`}`);
  hasLost = end !== 'won';
  if (played !== level) back = hasLost ? back + EASIER : EASIER;
  if (hasLost || played !== level) continue;
  attempts = 0;
  level++;
}
for (const [text, count] of errors) say(`${count} x ${text}`);
process.exit(level > to && !errors.size ? 0 : 1);
