// Effects that play once, and go.
import type { MovieClip } from '../../playerglobal/flash';
import { stopOnAny } from './scripts';
import { addScripts, type Script } from './symbols';

const end: Script = (clip) => {
  clip.stop();
  clip.parent?.removeChild(clip);
};
const anyShape = stopOnAny(24);
type Explosion = MovieClip & { readonly exp1: MovieClip; readonly exp2: MovieClip };

addScripts('', {
  AntiGravParticle: { 11: end },
  ExplosionAnim: {
    1({ exp1, exp2 }: Explosion) {
      anyShape(exp1);
      anyShape(exp2);
    },
    15: end,
  },
  PointsFloater: { 31: end },
});
