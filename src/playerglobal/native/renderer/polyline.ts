/** Draws the pieces of a line. */
export interface LinePen {
  /** Fills a quad. The corners are given in order around it. */
  quad(ax: number, ay: number, bx: number, by: number, cx: number, cy: number, dx: number, dy: number): void;
  /**
   * Fills half of a disc with the centre `x`, `y`: the half that lies in the direction of the unit vector `dx`, `dy`.
   */
  cap(x: number, y: number, dx: number, dy: number, radius: number): void;
}

/** Corners are rounded if the cosine of the angle by which the line turns is at most this. Others are pointed. */
const ROUND_CORNER = 0.8;
/**
 * Like `ROUND_CORNER`, for lines one pixel wide: only acute corners are rounded, because the arc may miss the outermost
 * pixel.
 */
const ROUND_THIN_CORNER = -0.01;
/** The largest angle that one quad of a round corner covers. */
const WEDGE = Math.PI / 6;

/**
 * Draws a line through `points` (x, y, x, y, …): a quad for each segment, and round ends unless the line is closed. The
 * quads of adjacent segments don't overlap, because a half-transparent line would be darker there. At sharp corners,
 * wedges fill the gap between them. If `mayOverlap` is true or a segment is very short, both segments get round ends at
 * their common corner instead.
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
  let first = 0; // the index of the last copy of the first point
  while (first + 2 < count && points[first] === points[first + 2] && points[first + 1] === points[first + 3])
    first += 2;
  let x = points[first] as number;
  let y = points[first + 1] as number;
  const isClosed = count - first > 6 && x === points[count - 2] && y === points[count - 1];
  if (isClosed) {
    // a closed line starts in the middle of its first segment, so that its first point is a corner like the others
    x = (x + (points[first + 2] as number)) / 2;
    y = (y + (points[first + 3] as number)) / 2;
  }
  const startX = x;
  const startY = y;
  // the previous segment, which ends at x, y: its direction and length, and the corners at the start of its quad
  let [ux, uy, length] = [0, 0, 0];
  let [leftX, leftY, rightX, rightY] = [0, 0, 0, 0];
  for (let i = first + 2; i < count + (isClosed ? 2 : 0); i += 2) {
    const nextX = points[i] ?? startX;
    const nextY = points[i + 1] ?? startY;
    const nextLength = Math.hypot(nextX - x, nextY - y);
    if (!nextLength) continue;
    const vx = (nextX - x) / nextLength;
    const vy = (nextY - y) / nextLength;
    const cosine = ux * vx + uy * vy;
    const turn = ux * vy - uy * vx; // above 0: to the right
    // How much shorter the inner edge of a quad is than its segment. Very large if the line turns back. `abs` is needed
    // because rounding may make the cosine less than -1.
    const inset = radius * Math.sqrt(Math.abs((1 - cosine) / (1 + cosine)));
    const isSharp = cosine <= roundCorner;
    const isJoined = length > 0 && inset < Math.min(length, nextLength) && !(isSharp && mayOverlap);
    // On each side, the two quads either share the corner where their edges meet, or both end at a right angle.
    const sharesLeft = isJoined && !(isSharp && turn > 0);
    const sharesRight = isJoined && !(isSharp && turn <= 0);
    // distances from x, y to the left corners; the right corners are on the opposite side
    const sharedX = ((uy + vy) * radius) / (1 + cosine);
    const sharedY = (-(ux + vx) * radius) / (1 + cosine);
    const endX = uy * radius;
    const endY = -ux * radius;
    if (length)
      pen.quad(
        leftX,
        leftY,
        x + (sharesLeft ? sharedX : endX),
        y + (sharesLeft ? sharedY : endY),
        x - (sharesRight ? sharedX : endX),
        y - (sharesRight ? sharedY : endY),
        rightX,
        rightY,
      );
    if (!isJoined) {
      if (length) pen.cap(x, y, ux, uy, radius);
      if (length || !isClosed) pen.cap(x, y, -vx, -vy, radius);
    } else if (isSharp) {
      const side = sharesLeft ? -1 : 1;
      drawWedges(x, y, side * endX, side * endY, side * Math.acos(cosine), x - side * sharedX, y - side * sharedY, pen);
    }
    leftX = x + (sharesLeft ? sharedX : vy * radius);
    leftY = y + (sharesLeft ? sharedY : -vx * radius);
    rightX = x - (sharesRight ? sharedX : vy * radius);
    rightY = y - (sharesRight ? sharedY : -vx * radius);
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
    ux = 1; // a single point is drawn as a disc, which consists of two caps
    pen.cap(x, y, -1, 0, radius);
  }
  if (!isClosed) pen.cap(x, y, ux, uy, radius);
}

/** Fills a round corner at x, y: the area between its inner corner and the arc that begins at (x + dx, y + dy). */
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
