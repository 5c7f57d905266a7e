// Imports all parts of the battle. Each registers its operations with `BuildingDestructorMain.__provide`. New parts
// must be imported here.

// the rules of the game
import './lifecycle';
import './battleFrame';
import './pointQueries';
import './explosions';
import './scoring';
import './objects/gems';
import './dropShip';
import './strikes';

// the player's input
import './command';
import './steering';
import './pointer';
import './camera';

// effects, counters, maps and hints
import './effects';
import './hud';
import './miniMap';
import './edgePointers';
import './wayBack';
import './hints';
import { BuildingDestructorMain } from './BuildingDestructorMain';

BuildingDestructorMain.__requireAll();
