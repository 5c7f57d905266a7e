// Creates the gems that jump out of broken blocks, dead enemies and rescued people.
import type { int } from '../../../kernel/asc';
import { BuildingDestructorMain as Battle } from '../BuildingDestructorMain';
import { battleChance } from '../battleChance';
import { FragileBlock } from '../FragileBlock';
import { FragileBlockConfig } from '../FragileBlockConfig';

const GEM = FragileBlockConfig.ALLFRAGILEBLOCKS.indexOf(FragileBlockConfig.STAR);

function createGems(count: int, x: number, y: number): void {
  for (let i = 0; i < count; i++) {
    const speedX = 6 * battleChance.random() - 3;
    const speedY = -3 * battleChance.random() - 7;
    const gem = new FragileBlock();
    gem.container = Battle.frontChunksContainer;
    gem.initBlock(GEM, x + 5 * speedX, y + 5 * speedY);
    gem.box2dBody?.m_linearVelocity.Set(speedX, speedY);
    Battle.dynamicObjects.push(gem);
  }
}
Battle.__provide({ createGems });
