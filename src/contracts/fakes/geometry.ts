// The real classes, for fakes and tests that were written before them.
export { ColorTransform } from '../../playerglobal/geom/ColorTransform';
export { Matrix } from '../../playerglobal/geom/Matrix';
export { Point } from '../../playerglobal/geom/Point';
export { Rectangle } from '../../playerglobal/geom/Rectangle';
