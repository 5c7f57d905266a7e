// Runs the app for taps.mjs, which taps at random. Tells it the current screen, what can be touched, and the number of
// GPU resources.
import './gpuCounts'; // before the app, whose textures it counts

import { selection } from '../../src/game/buildingDestructor/selection';
import { campaignIn } from '../../src/game/campaign/campaigns';
import { GameState } from '../../src/game/campaign/GameState';
import { currentRecord, unlockLevel } from '../../src/game/campaign/savedRecord';
import { newCampaign } from '../../src/game/campaign/slotRecord';
import { Controller } from '../../src/game/game/Controller';
import { Config } from '../../src/game/general/Config';
import { chance } from '../../src/game/general/chance';
import { setVisible } from '../testing/driver';
import { gpuCounts } from './gpuCounts';
import { Player } from './Player';
import { handsOf } from './page';
import { hasBegun, middleOf, type Place, root } from './places';
import { nameOf, screenOf, touchables } from './sight';

type Target = Place & { name: string };
/**
 * The battles that the scripted player can play, by their outcome: won, lost, or the ending of the campaign.
 * `countsAs`: the level that the game believes it to be, so that an easy battle can end the campaign.
 */
const ENDS = {
  won: { level: 1, cash: 30_000, countsAs: 1 },
  lost: { level: 9, cash: 0, countsAs: 9 },
  ending: { level: 1, cash: 30_000, countsAs: Config.NUMBEROFLEVELS },
} as const;

function screenName(): string {
  if (hasBegun()) return screenOf(root());
  return document.querySelector('h1, h2') ? 'error page' : 'start';
}
/** Returns the elements that the page shows over the stage. */
function elements(): Target[] {
  const found: Target[] = [];
  for (const element of document.querySelectorAll('body *')) {
    if (element instanceof HTMLCanvasElement && element.width > innerWidth / 2) continue;
    const { x, y, width, height } = element.getBoundingClientRect();
    const place = { x: x + width / 2, y: y + height / 2 };
    if (width && document.elementFromPoint(place.x, place.y) === element)
      found.push({ name: `<${element.localName}>`, ...place });
  }
  return found;
}
const isOnPage = ({ x, y }: Place): boolean => x >= 0 && y >= 0 && x < innerWidth && y < innerHeight;

Object.assign(globalThis, {
  __gpuCounts: gpuCounts,
  __seed: (seed: number) => chance.seed(seed),
  __setVisible: setVisible,
  __look(): { screen: string; targets: Target[] } {
    const clips = hasBegun() ? touchables(root()) : [];
    const targets = clips.map((clip) => ({ name: nameOf(clip), ...middleOf(clip) }));
    return { screen: screenName(), targets: [...targets, ...elements()].filter(isOnPage) };
  },
  /** Returns the saved data of the three campaigns. */
  __slots: () => currentRecord && [0, 1, 2].map((slot) => campaignIn(slot)),
  /** Plays from the loading screen to the end of one of the battles in `ENDS`. */
  async __bring(end: keyof typeof ENDS): Promise<object> {
    while (!hasBegun()) await new Promise(requestAnimationFrame);
    const { level, cash, countsAs } = ENDS[end];
    const hands = handsOf();
    const player = new Player(hands);
    const { frames } = hands;
    hands.frames = (count) => {
      if (selection.unit && Controller.main) Controller.main.level = countsAs;
      return frames(count);
    };
    await player.begin();
    GameState.regenerateGameState({ ...newCampaign(), cash });
    for (let open = 1; open <= Config.NUMBEROFLEVELS; open++) unlockLevel(open);
    await player.goTo(level);
    await player.shop();
    return player.playLevel();
  },
});
