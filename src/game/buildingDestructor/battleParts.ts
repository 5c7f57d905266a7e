// The files that make a battle: each gives operations to `BuildingDestructorMain`. One that is new belongs here.

// its course, and what happens in it
import './lifecycle';
import './battleFrame';
import './pointQueries';
import './explosions';
import './scoring';
import './objects/gems';
import './dropShip';
import './strikes';

// the player's hand
import './command';
import './steering';
import './pointer';
import './camera';

// what is only shown
import './effects';
import './hud';
import './miniMap';
import './edgePointers';
import './wayBack';
import './hints';
import { BuildingDestructorMain } from './BuildingDestructorMain';

BuildingDestructorMain.__requireAll();
