/** Draws the parts of a line. */
export interface LinePen {
  /** Corners in their order around it. */
  quad(ax: number, ay: number, bx: number, by: number, cx: number, cy: number, dx: number, dy: number): void;
  /** Half a disc around a point, towards a direction of length 1. */
  cap(x: number, y: number, dx: number, dy: number, radius: number): void;
}

/** By the cosine of its turn: a corner that is less sharp isn't round. */
const ROUND_CORNER = 0.8;
/** Of lines a pixel wide only those sharper than a right angle are: what is round may pass by the outermost pixel. */
const ROUND_THIN_CORNER = -0.01;
/** So far one piece of a round corner goes round. */
const WEDGE = Math.PI / 6;

/**
 * Draws a line from point to point, with round ends unless it is closed. Half-transparent pieces meet without overlap, because they
 * would be darker there. Others may lie on each other's round ends at sharp corners; so do all that are short for their width.
 */
export function drawPolyline(
  points: readonly number[],
  width: number,
  isThin: boolean,
  mayOverlap: boolean,
  pen: LinePen,
): void {
  const radius = width / 2;
  const roundCorner = isThin ? ROUND_THIN_CORNER : ROUND_CORNER;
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
    const turn = ux * vy - uy * vx;
    const inset = radius * Math.sqrt(Math.abs((1 - cosine) / (1 + cosine))); // endless on the way back, however that is rounded
    const isSharp = cosine <= roundCorner;
    const isJoined = length > 0 && inset < Math.min(length, nextLength) && !(isSharp && mayOverlap);
    // On a side where both pieces have one corner, it lies there, seen from the middle to the left. Else each has its own.
    const meetX = ((uy + vy) * radius) / (1 + cosine);
    const meetY = (-(ux + vx) * radius) / (1 + cosine);
    const partsLeft = !isJoined || (isSharp && turn > 0);
    const partsRight = !isJoined || (isSharp && turn <= 0);
    const endX = uy * radius;
    const endY = -ux * radius;
    if (length) {
      const toX = partsLeft ? endX : meetX;
      const toY = partsLeft ? endY : meetY;
      const backX = partsRight ? endX : meetX;
      const backY = partsRight ? endY : meetY;
      pen.quad(leftX, leftY, x + toX, y + toY, x - backX, y - backY, rightX, rightY);
    }
    if (!isJoined) {
      if (length) pen.cap(x, y, ux, uy, radius);
      if (length || !isClosed) pen.cap(x, y, -vx, -vy, radius);
    } else if (isSharp) {
      const side = partsLeft ? 1 : -1;
      drawWedges(x, y, side * endX, side * endY, side * Math.acos(cosine), x - side * meetX, y - side * meetY, pen);
    }
    leftX = x + (partsLeft ? vy * radius : meetX);
    leftY = y + (partsLeft ? -vx * radius : meetY);
    rightX = x - (partsRight ? vy * radius : meetX);
    rightY = y - (partsRight ? -vx * radius : meetY);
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

/** Fills a round corner at x, y: from the point where its inner edges meet to the arc that begins at x + dx, y + dy. */
function drawWedges(
  x: number,
  y: number,
  dx: number,
  dy: number,
  angle: number,
  innerX: number,
  innerY: number,
  pen: LinePen,
): void {
  const count = Math.ceil(Math.abs(angle) / WEDGE);
  const cos = Math.cos(angle / count / 2);
  const sin = Math.sin(angle / count / 2);
  for (let i = 0; i < count; i++) {
    const middleX = dx * cos - dy * sin;
    const middleY = dx * sin + dy * cos;
    const endX = middleX * cos - middleY * sin;
    const endY = middleX * sin + middleY * cos;
    pen.quad(innerX, innerY, x + dx, y + dy, x + middleX, y + middleY, x + endX, y + endY);
    dx = endX;
    dy = endY;
  }
}
