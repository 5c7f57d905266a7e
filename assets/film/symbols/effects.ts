// Effects and moving things of the battle, and the curtain between screens.
import './effects/explosion';
import './effects/particles';
import './effects/dropShip';
import './effects/airlift';
import './effects/marks';
import './effects/curtain';
import './effects/rare';
