// Effects that play once, and go.
import type { MovieClip } from '../../playerglobal/flash';
import { goAway, stopOnAny } from './scripts';
import { addScripts } from './symbols';

const anyShape = stopOnAny(24);
type Explosion = MovieClip & { readonly exp1: MovieClip; readonly exp2: MovieClip };

addScripts('', {
  AntiGravParticle: { 11: goAway },
  ExplosionAnim: {
    1({ exp1, exp2 }: Explosion) {
      anyShape(exp1);
      anyShape(exp2);
    },
    15: goAway,
  },
  PointsFloater: { 31: goAway },
});
