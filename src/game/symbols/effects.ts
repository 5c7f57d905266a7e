// Frame scripts of effects, which play once and then remove themselves.
import { removeSelf, type Scripts, stopOnAny } from './scripts';

const anyShape = stopOnAny(24);

export const effectScripts: Scripts = {
  AntiGravParticle: { end: removeSelf },
  ExplosionAnim: {
    1({ exp1, exp2 }) {
      anyShape(exp1);
      anyShape(exp2);
    },
    end: removeSelf,
  },
  PointsFloater: { end: removeSelf },
};
