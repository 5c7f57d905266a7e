// Frame scripts of effects, which play once and then remove themselves.
import { removeSelf, stopOnAny } from './scripts';
import { addScripts } from './symbols';

const anyShape = stopOnAny(24);

addScripts('', {
  AntiGravParticle: { 11: removeSelf },
  ExplosionAnim: {
    1({ exp1, exp2 }) {
      anyShape(exp1);
      anyShape(exp2);
    },
    15: removeSelf,
  },
  PointsFloater: { 31: removeSelf },
});
