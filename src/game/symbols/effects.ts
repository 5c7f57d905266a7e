// Frame scripts of effects, which play once and then remove themselves.
import type { MovieClip } from '../../playerglobal/flash';
import { removeSelf, stopOnAny } from './scripts';
import { addScripts } from './symbols';

const anyShape = stopOnAny(24);
type Explosion = MovieClip & { readonly exp1: MovieClip; readonly exp2: MovieClip };

addScripts('', {
  AntiGravParticle: { 11: removeSelf },
  ExplosionAnim: {
    1({ exp1, exp2 }: Explosion) {
      anyShape(exp1);
      anyShape(exp2);
    },
    15: removeSelf,
  },
  PointsFloater: { 31: removeSelf },
});
