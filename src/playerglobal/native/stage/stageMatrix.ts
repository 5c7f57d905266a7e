import type { Matrix } from '../../geom/Matrix';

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
