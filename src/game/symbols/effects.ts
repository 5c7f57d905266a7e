// Frame scripts of effects, which play once and then remove themselves.
import { removeSelf, stopOnAny } from './scripts';
import { addScripts } from './symbols';

const anyShape = stopOnAny(24);

addScripts('', {
  AntiGravParticle: { end: removeSelf },
  ExplosionAnim: {
    1({ exp1, exp2 }) {
      anyShape(exp1);
      anyShape(exp2);
    },
    end: removeSelf,
  },
  PointsFloater: { end: removeSelf },
});
