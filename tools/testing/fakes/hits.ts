import { Graphics } from '../../../src/playerglobal/display/Graphics';

/**
 * Makes drawings react to pointers and shots anywhere in their bounds, because without a page they have no pixels to
 * test.
 */
export function hitInBounds(): void {
  const { __hitTest } = Graphics.prototype;
  Graphics.prototype.__hitTest = function (object, x, y, _shapeFlag, matrix) {
    return __hitTest.call(this, object, x, y, false, matrix);
  };
}
