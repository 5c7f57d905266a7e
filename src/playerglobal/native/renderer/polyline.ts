/** Draws the parts of a line. */
export interface LinePen {
  /** Corners in their order around it. */
  quad(ax: number, ay: number, bx: number, by: number, cx: number, cy: number, dx: number, dy: number): void;
  /** Half a disc around a point, towards a direction of length 1. */
  cap(x: number, y: number, dx: number, dy: number, radius: number): void;
}

/**
 * Draws a line from point to point, with round ends unless it is closed. Its pieces meet without overlap, because half-transparent ones would be darker there; only
 * at sharper corners, by the cosine of their turn, and where pieces are short for their width, they lie on each other's round ends.
 */
export function drawPolyline(points: readonly number[], width: number, sharpest: number, pen: LinePen): void {
  const radius = width / 2;
  const count = points.length;
  const isClosed = count > 6 && points[0] === points[count - 2] && points[1] === points[count - 1];
  // a closed line begins on its way, where both ends are one
  const startX = isClosed ? ((points[0] as number) + (points[2] as number)) / 2 : (points[0] as number);
  const startY = isClosed ? ((points[1] as number) + (points[3] as number)) / 2 : (points[1] as number);
  let x = startX;
  let y = startY;
  // of the piece that ends at x, y: its direction and length, and both corners of its start
  let [ux, uy, length] = [0, 0, 0];
  let [leftX, leftY, rightX, rightY] = [0, 0, 0, 0];
  for (let i = 2; i < count + (isClosed ? 2 : 0); i += 2) {
    const nextX = points[i] ?? startX;
    const nextY = points[i + 1] ?? startY;
    const nextLength = Math.hypot(nextX - x, nextY - y);
    if (!nextLength) continue;
    const vx = (nextX - x) / nextLength;
    const vy = (nextY - y) / nextLength;
    const cosine = ux * vx + uy * vy;
    const inset = (radius * Math.abs(ux * vy - uy * vx)) / (1 + cosine);
    const isSmooth = length > 0 && cosine > sharpest && inset < Math.min(length, nextLength);
    // from the middle to the left corner
    const sideX = isSmooth ? ((uy + vy) * radius) / (1 + cosine) : vy * radius;
    const sideY = isSmooth ? (-(ux + vx) * radius) / (1 + cosine) : -vx * radius;
    if (isSmooth) pen.quad(leftX, leftY, x + sideX, y + sideY, x - sideX, y - sideY, rightX, rightY);
    else {
      if (length) {
        const [endX, endY] = [uy * radius, -ux * radius];
        pen.quad(leftX, leftY, x + endX, y + endY, x - endX, y - endY, rightX, rightY);
        pen.cap(x, y, ux, uy, radius);
      }
      if (length || !isClosed) pen.cap(x, y, -vx, -vy, radius);
    }
    leftX = x + sideX;
    leftY = y + sideY;
    rightX = x - sideX;
    rightY = y - sideY;
    x = nextX;
    y = nextY;
    ux = vx;
    uy = vy;
    length = nextLength;
  }
  if (length) {
    const [endX, endY] = [uy * radius, -ux * radius];
    pen.quad(leftX, leftY, x + endX, y + endY, x - endX, y - endY, rightX, rightY);
  } else {
    ux = 1; // a dot
    pen.cap(x, y, -1, 0, radius);
  }
  if (!isClosed) pen.cap(x, y, ux, uy, radius);
}
