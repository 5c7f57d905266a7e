import type { Stage } from '../../display/Stage';
import { Matrix } from '../../geom/Matrix';
import { Dirty } from '../display/changes';
import { DisplayObjectContainerInternal } from '../display/DisplayObjectContainerInternal';
import type { DisplayObjectInternal } from '../display/DisplayObjectInternal';
import { invalidateMasks } from '../display/masks';
import type { StagePage } from './StagePage';

/** Scales the stage and places it on the canvas. Called when the canvas, `scaleMode` or `align` has changed. */
export function fitStage(stage: Stage, page: StagePage): void {
  const matrix = placeStage(
    new Matrix(),
    stage.__scaleMode,
    stage.__align,
    { width: page.__stageWidth, height: page.__stageHeight },
    { width: page.__viewportWidth, height: page.__viewportHeight },
    page.__viewportPixelAspectRatio,
  );
  stage.__internal.transform.__place(matrix);
  matrix.invert();
  stage.__transform__invert.__place(matrix);
  stage.__setDirty(Dirty.MATRIX | Dirty.COLOR | Dirty.CONTENT);
  invalidateAllMasks(stage.__internal);
}
/**
 * Invalidates the masks of an object and its descendants. Masks that aren't on the display list don't notice a change
 * of the stage's scale themselves.
 */
function invalidateAllMasks(object: DisplayObjectInternal): void {
  invalidateMasks(object);
  if (object instanceof DisplayObjectContainerInternal) object._children.forEach(invalidateAllMasks);
}

/**
 * Sets the matrix that scales the stage and places it on the canvas. `align` contains "T" for top, "B" for bottom, "L"
 * for left or "R" for right. Without these letters, the stage is centred.
 */
export function placeStage(
  matrix: Matrix,
  mode: string,
  align: string,
  stage: { width: number; height: number },
  canvas: { width: number; height: number },
  pixelRatio: number,
): Matrix {
  const scaleX = canvas.width / stage.width;
  const scaleY = canvas.height / stage.height;
  matrix.__identity();
  if (mode === 'exactFit') return matrix.__scale(scaleX, scaleY);
  let scale = 1;
  if (mode === 'noBorder') scale = Math.max(scaleX, scaleY);
  else if (mode === 'showAll') scale = Math.min(scaleX, scaleY);
  else if (mode === 'autoScale') scale = pixelRatio;
  const share = (start: string, end: string) => (align.includes(start) ? 0 : align.includes(end) ? 1 : 0.5);
  return matrix
    .__scale(scale, scale)
    .__translate(
      share('L', 'R') * (canvas.width - stage.width * scale),
      share('T', 'B') * (canvas.height - stage.height * scale),
    );
}
