import { Graphics } from '../../../src/playerglobal/display/Graphics';

/** Without a page drawings have no pixels: pointers and shots hit them anywhere in their bounds. */
export function hitInBounds(): void {
  const { __hitTest } = Graphics.prototype;
  Graphics.prototype.__hitTest = function (object, x, y, _shapeFlag, matrix) {
    return __hitTest.call(this, object, x, y, false, matrix);
  };
}
