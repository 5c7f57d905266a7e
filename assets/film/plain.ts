// Converts pictures so that the shapes of a film can show them. Such shapes are filled by the even-odd rule and don't
// support the opacity of groups. So a path whose parts overlap is split into several paths, each with its own holes,
// and the opacity of a group is applied to each of its paths. Browsers fill SVG by the non-zero rule, but draw the
// result in the same way.
import { edgesOf, n2, type Outline, type Svg } from './kit/draw';

type Spot = readonly [x: number, y: number];
/** A line or, if it has a control point, a quadratic curve. */
interface Segment {
  from: Spot;
  control?: Spot;
  to: Spot;
}
type Polygon = readonly Spot[];

const pt = ([x, y]: Spot): string => `${n2(x)} ${n2(y)}`;

/** Parses one contour. If it is open, a line is added that closes it. */
function segmentsOf(contour: Outline): Segment[] {
  const segments: Segment[] = [];
  let start: Spot = [0, 0];
  let from = start;
  for (const { kind, values } of edgesOf(contour)) {
    if (kind === 'Z') continue;
    const [x = 0, y = 0, toX = x, toY = y] = values;
    const to: Spot = [toX, toY];
    if (kind === 'M') start = to;
    else segments.push({ from, ...(kind === 'Q' && { control: [x, y] }), to });
    from = to;
  }
  if (from[0] !== start[0] || from[1] !== start[1]) segments.push({ from, to: start });
  return segments;
}

/** Returns the point of a segment at `t`, from 0 (start) to 1 (end). */
function at({ from, control, to }: Segment, t: number): Spot {
  const along = (k: 0 | 1) =>
    control ? (1 - t) ** 2 * from[k] + 2 * t * (1 - t) * control[k] + t * t * to[k] : from[k] + (to[k] - from[k]) * t;
  return [along(0), along(1)];
}
/** The number of straight lines that replace a curve when areas are measured. */
const STEPS = 6;
const flat = (segments: readonly Segment[]): Polygon =>
  segments.flatMap((s) => (s.control ? Array.from({ length: STEPS }, (_, i) => at(s, i / STEPS)) : [s.from]));
/** Returns the sides of a polygon, each with its start and end point. */
const sides = (polygon: Polygon): (readonly [Spot, Spot])[] =>
  polygon.map((a, i) => [a, polygon[(i + 1) % polygon.length] as Spot]);

/** Returns the size of the area that the even-odd and the non-zero rule fill differently, in square pixels. */
function ruleDifference(polygons: readonly Polygon[]): number {
  const edges: { top: Spot; bottom: Spot; winding: number }[] = [];
  let low = Number.POSITIVE_INFINITY;
  let high = Number.NEGATIVE_INFINITY;
  for (const polygon of polygons)
    for (const [a, b] of sides(polygon)) {
      low = Math.min(low, a[1]);
      high = Math.max(high, a[1]);
      if (a[1] < b[1]) edges.push({ top: a, bottom: b, winding: 1 });
      else if (a[1] > b[1]) edges.push({ top: b, bottom: a, winding: -1 });
    }
  const step = Math.max(0.25, (high - low) / 200);
  let wrong = 0;
  for (let y = low + step * 0.4873; y < high; y += step) {
    const crossings = edges
      .filter(({ top, bottom }) => top[1] <= y && bottom[1] > y)
      .map(({ top: a, bottom: b, winding }) => ({
        x: a[0] + ((y - a[1]) * (b[0] - a[0])) / (b[1] - a[1]),
        winding,
      }))
      .sort((a, b) => a.x - b.x);
    let sum = 0;
    crossings.forEach(({ x, winding }, i) => {
      const next = crossings[i + 1];
      sum += winding;
      if (next && (sum !== 0) !== (i % 2 === 0)) wrong += (next.x - x) * step;
    });
  }
  return wrong;
}
/** Returns the area of a polygon. It is negative if the points run counterclockwise. */
const area = (polygon: Polygon): number =>
  sides(polygon).reduce((sum, [a, b]) => sum + a[0] * b[1] - b[0] * a[1], 0) / 2;
const isInside = ([x, y]: Spot, polygon: Polygon): boolean =>
  sides(polygon).filter(([a, b]) => a[1] > y !== b[1] > y && x < a[0] + ((y - a[1]) * (b[0] - a[0])) / (b[1] - a[1]))
    .length %
    2 ===
  1;
const boxesOverlap = (a: Polygon, b: Polygon): boolean =>
  ([0, 1] as const).every((k) => {
    const inA = a.map((p) => p[k]);
    const inB = b.map((p) => p[k]);
    return Math.min(...inA) < Math.max(...inB) && Math.min(...inB) < Math.max(...inA);
  });

/** The number of straight lines that replace a curve when its crossings are searched. */
const CHORDS = 8;
/**
 * Returns the part of a segment between the positions `t0` and `t1`, from 0 (start) to 1 (end). `from` and `to` are the
 * points at these positions.
 */
function part(segment: Segment, t0: number, t1: number, from: Spot, to: Spot): Segment {
  const { from: a, control: b, to: c } = segment;
  if (!b) return { from, to };
  const along = (k: 0 | 1) => (1 - t0) * (1 - t1) * a[k] + (t0 + t1 - 2 * t0 * t1) * b[k] + t0 * t1 * c[k];
  return { from, control: [along(0), along(1)], to };
}

/** Cuts a contour at the points where it crosses itself. The resulting loops don't cross themselves. */
function cutAtCrossings(segments: readonly Segment[]): Outline[] {
  const chords = segments.flatMap((segment, index) => {
    const n = segment.control ? CHORDS : 1;
    return Array.from({ length: n }, (_, j) => ({
      a: at(segment, j / n),
      b: at(segment, (j + 1) / n),
      index,
      t: j / n,
      length: 1 / n,
    }));
  });
  const cuts = segments.map((): { t: number; crossing: number; spot: Spot }[] => []);
  let crossing = 0;
  chords.forEach((one, i) => {
    for (const other of chords.slice(i + 2)) {
      if (i === 0 && other === chords[chords.length - 1]) continue;
      const r = [one.b[0] - one.a[0], one.b[1] - one.a[1]] as const;
      const q = [other.b[0] - other.a[0], other.b[1] - other.a[1]] as const;
      const gap = [other.a[0] - one.a[0], other.a[1] - one.a[1]] as const;
      const determinant = r[0] * q[1] - r[1] * q[0];
      if (!determinant) continue;
      const k = (gap[0] * q[1] - gap[1] * q[0]) / determinant;
      const l = (gap[0] * r[1] - gap[1] * r[0]) / determinant;
      if (k < 0 || k >= 1 || l < 0 || l >= 1) continue;
      crossing++;
      const spot: Spot = [one.a[0] + r[0] * k, one.a[1] + r[1] * k];
      cuts[one.index]?.push({ t: one.t + one.length * k, crossing, spot });
      cuts[other.index]?.push({ t: other.t + other.length * l, crossing, spot });
    }
  });

  const closed: Segment[][] = [];
  // pieces that don't belong to a loop yet, each with the number of the crossing at its end (0: it ends elsewhere)
  const open: { crossing: number; piece: Segment }[] = [];
  segments.forEach((segment, i) => {
    let t0 = 0;
    let from = segment.from;
    const ends = [...(cuts[i] ?? []).sort((a, b) => a.t - b.t), { t: 1, crossing: 0, spot: segment.to }];
    for (const { t, crossing, spot } of ends) {
      open.push({ crossing, piece: part(segment, t0, t, from, spot) });
      t0 = t;
      from = spot;
      const first = crossing ? open.slice(0, -1).findIndex((end) => end.crossing === crossing) : -1;
      if (first >= 0) closed.push(open.splice(first + 1).map(({ piece }) => piece));
    }
  });
  closed.push(open.map(({ piece }) => piece));
  return closed.flatMap((pieces) => {
    const [first, second] = pieces;
    if (!first || !second) return [];
    const edges = pieces.map(({ control, to }) => (control ? `Q${pt(control)} ${pt(to)}` : `L${pt(to)}`));
    return `M${pt(first.from)}${edges.join('')}Z`;
  });
}

interface Contour {
  text: Outline;
  segments: Segment[];
  /** The contour with straight lines in place of curves. */
  polygon: Polygon;
  /** The area of `polygon`. Contours with opposite signs run in opposite directions. */
  area: number;
  holes: Contour[];
}
function contour(text: Outline): Contour {
  const segments = segmentsOf(text);
  const polygon = flat(segments);
  return { text, segments, polygon, area: area(polygon), holes: [] };
}
/** If the two fill rules differ by at most this area, in square pixels, nobody can see the difference. */
const INVISIBLE_AREA = 0.4;

/**
 * Splits an outline that overlaps itself into several, which can be filled one after the other. Returns null if the
 * outline doesn't overlap itself.
 */
function splitOverlaps(d: Outline): Outline[] | null {
  const whole = (d.match(/M[^M]+/g) ?? []).map(contour).filter(({ segments }) => segments.length);
  const isSimple = whole.length === 1 && (whole[0] as Contour).segments.length < 5;
  if (isSimple || ruleDifference(whole.map(({ polygon }) => polygon)) <= INVISIBLE_AREA) return null;
  const contours = whole.flatMap((c) =>
    c.segments.length > 4 && ruleDifference([c.polygon]) > INVISIBLE_AREA
      ? cutAtCrossings(c.segments).map(contour)
      : [c],
  );
  // A contour is a hole if a larger one around it runs in the opposite direction. If there are several larger ones, the
  // hole is cut out of the smallest that has no other hole at this place. So where two contours overlap, two holes on
  // top of each other cut through both.
  const holes = new Set<Contour>();
  for (const hole of contours) {
    const [outer] = contours
      .filter(
        (c) =>
          c !== hole &&
          c.area * hole.area < 0 &&
          Math.abs(c.area) > Math.abs(hole.area) &&
          hole.polygon.filter((p) => isInside(p, c.polygon)).length > 0.7 * hole.polygon.length &&
          !c.holes.some((other) => boxesOverlap(other.polygon, hole.polygon)),
      )
      .sort((a, b) => Math.abs(a.area) - Math.abs(b.area));
    if (!outer) continue;
    outer.holes.push(hole);
    holes.add(hole);
  }
  const pieces = contours.filter((c) => !holes.has(c)).map((c) => [c, ...c.holes].map(({ text }) => text).join(''));
  return pieces.length < 2 ? null : pieces;
}

/** The results of `splitOverlaps` by outline. */
const known = new Map<Outline, Outline[] | null>();
function pieces(d: Outline): Outline[] | null {
  let found = known.get(d);
  if (found === undefined) {
    found = splitOverlaps(d);
    known.set(d, found);
  }
  return found;
}

const TAGS = /<\/g>|<g([^>]*)>|<path d="([^"]*)" fill="([^"]*)"([^>]*)\/>/g;

export function plain(content: Svg): Svg {
  const opacities = [1];
  return content.replace(TAGS, (tag: string, group?: string, d = '', fill = '', rest = '') => {
    if (tag === '</g>') {
      opacities.pop();
      return tag;
    }
    const [attribute = '', own = '1'] = / opacity="([^"]*)"/.exec(group ?? rest) ?? [];
    const opacity = (opacities[opacities.length - 1] ?? 1) * +own;
    if (group !== undefined) {
      opacities.push(opacity);
      return tag.replace(attribute, '');
    }
    const line = rest.replace(attribute, '');
    const fade = opacity < 1 ? ` opacity="${+opacity.toFixed(3)}"` : '';
    const isOneColour = line.includes(`stroke="${fill}"`) && opacity === 1;
    const parts = fill === 'none' || !opacity ? null : pieces(d);
    if (!parts && !(line && fill !== 'none' && opacity < 1)) return `<path d="${d}" fill="${fill}"${fade}${line}/>`;
    const fills = (parts ?? [d]).map((p) => `<path d="${p}" fill="${fill}"${fade}${isOneColour ? line : ''}/>`);
    return fills.join('') + (line && !isOneColour ? `<path d="${d}" fill="none"${fade}${line}/>` : '');
  });
}
