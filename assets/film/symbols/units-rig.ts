// The jointed soldier: each piece is drawn once and moved by matrices, so a walk or a fall needs no further pictures.

import { art, bump, clip, ease, fall, type LayerSpec, loop, progress, sprite, wave } from '../format';
import { fuse, type Items, inked, isPart, leaf, type Picture, painted, path, poly, put, solid } from '../kit/draw';
import { drawGun, GUNS } from '../kit/guns';
import { head } from '../kit/helmet';
import { LANTERN, SPRIG } from '../kit/palette';
import { arm, farArm, farHip, hip, SOLDIERS, type SoldierKind, torso, trousers } from '../kit/soldier';
import { type Matrix, ONE, place, times } from '../matrix';
import { lowest } from './units-common';

/** Returns a matrix that scales and turns (by `turn` degrees) about the point x, y, then shifts by dx, dy. */
export const about = (x: number, y: number, turn = 0, sx = 1, sy = sx, dx = 0, dy = 0): Matrix =>
  times(place(x + dx, y + dy, turn, sx, sy), place(-x, -y));

/** The matrix of each joint; `all` moves the whole figure. */
type Joints = Readonly<Record<string, Matrix>>;
type Pose = (t: number, frame: number) => Joints;
/** The content of a joint: a drawing, shapes that share an outline with their neighbours, or a clip. */
type Piece = Items | LayerSpec | false | undefined;

/**
 * Returns the layers of a moving figure. `pieces` are its parts by joint, bottom first. The figure moves in a loop;
 * with `rest`, it moves once and stops.
 */
export function puppet(
  pieces: Readonly<Record<string, Piece>>,
  pose: Pose,
  { on, rest = false }: { on?: string; rest?: boolean } = {},
): LayerSpec[] {
  const when = rest ? fall : loop;
  const poses = new Map<string, Joints>();
  const at = (joint: string) =>
    when((t, frame) => {
      const id = `${frame} ${t}`;
      const joints = poses.get(id) ?? pose(t, frame);
      poses.set(id, joints);
      return times(joints.all ?? ONE, joints[joint] ?? ONE);
    });
  const out: LayerSpec[] = [];
  let inks: LayerSpec[] = [];
  let paints: LayerSpec[] = [];
  const endGroup = () => {
    out.push(...inks, ...paints); // the outlines lie below all fills, so they never cross a neighbouring piece
    inks = [];
    paints = [];
  };
  for (const [joint, piece] of Object.entries(pieces)) {
    if (!piece) continue;
    const options = { at: at(joint), on };
    if (Array.isArray(piece) && piece.some(isPart)) {
      inks.push(art(inked(piece), options));
      paints.push(art(painted(piece), options));
      continue;
    }
    endGroup();
    out.push(Array.isArray(piece) ? art(piece, options) : { ...(piece as LayerSpec), ...options });
  }
  endGroup();
  return out;
}

// ---------- soldiers ----------
const SPREAD = 1.2;
/** The y of a fallen soldier's lower edge: the ground, plus the width of his outline. */
const FLOOR = 33.6;
/**
 * The pose of a standing soldier. `breath` goes from -1 (out) to 1 (in). `lean`, `gun` and `nod` are angles in degrees;
 * `dip` (of the body), `spread` (of the legs) and `low` (of the gun) are distances in pixels.
 */
export interface Stance {
  breath?: number;
  lean?: number;
  gun?: number;
  dip?: number;
  spread?: number;
  nod?: number;
  low?: number;
}
/** Returns the joints of a standing soldier. */
export function stand(stance: Stance = {}) {
  const { breath = 0, lean = 0, gun = 13, dip = 0, spread = SPREAD, nod = 0, low = 0 } = stance;
  const up = breath * 0.5;
  const trunk = about(0, 23, lean, 1 - breath * 0.012, 1 + breath * 0.03, 0, dip);
  const on = (x: number, y: number, turn?: number) => times(trunk, place(x, y, turn));
  return {
    far: on(3, 12, 20 + gun),
    farLeg: place(4.6 + spread, 21 + dip),
    leg: place(-5 - spread, 21 + dip),
    trunk,
    head: on(-0.85, 9 - up, nod),
    gun: on(-4.5, 11 - up + low, gun),
    arm: on(-6.3, 13 - up, gun / 2),
  };
}
/**
 * How a soldier runs. In degrees: the angles of the body (`lean`) and of the gun, and how far the legs swing (`size`).
 * In pixels: how high the body hops, and how much lower than usual the gun is (`low`).
 */
export interface Stride {
  lean?: number;
  size?: number;
  hop?: number;
  gun?: number;
  low?: number;
}
/**
 * Returns the joints of a running soldier. t goes from 0 to 1 during a stride. The body leans forward, and is lowest
 * when a foot lands.
 */
export function run(t: number, { lean = 7, size = 36, hop = 2.2, gun = 16, low = 0 }: Stride = {}) {
  const phase = 2 * Math.PI * t;
  const leg = (x: number, delay: number) => {
    const swing = phase + delay;
    const lift = Math.max(0, -Math.sin(swing)) * 3.6 + Math.abs(Math.sin(phase)) * hop * 0.4;
    return place(x, 20.4 - lift, -Math.cos(swing) * size + 4);
  };
  const y = 0.8 - Math.abs(Math.sin(phase)) * hop;
  const late = 0.8 - Math.abs(Math.sin(phase - 0.5)) * hop - y; // head, gun and arms follow the body with a delay
  const trunk = about(0, 23, lean, 1, 1, 0, y);
  const on = (x: number, y: number, turn: number) => times(trunk, place(x, y, turn));
  return {
    far: on(3, 12, 40 + Math.sin(phase) * 14),
    farLeg: leg(4, 0),
    leg: leg(-3.4, Math.PI),
    trunk,
    head: on(-0.85, 9 + late * 0.7, -lean * 0.6 + Math.sin(2 * phase) * 2),
    gun: on(-4.5, 11.4 + late + low, gun - lean + Math.sin(2 * phase + 0.6) * 3),
    arm: on(-6.3, 13 + late, 9),
  };
}
/**
 * Returns the joints of a soldier who is knocked over: 2 frames of shock, a hop, the fall onto his backpack, one small
 * bounce. He lies still after 14 frames. He turns about his middle and so lies where he stood; otherwise he could hang
 * in the air beside a ledge. `lift` is added to his y during the fall, so that he lies on the ground.
 */
function tumble(frame: number, lift = 0) {
  const fallen = progress(frame, 2, 10, ease.out);
  const hop = bump(frame, 2, 10) * 13 + bump(frame, 10, 14) * 2.6;
  const [wide, high] = frame < 3 ? [1.14, 0.86] : frame === 10 || frame === 11 ? [0.86, 1.1] : [1, 1];
  const flop = bump(frame, 10, 15) * 16;
  const [a, b, c, d, x, y] = about(0, 20, -88 * fallen, wide, high);
  const fallenY = +(y - hop - 5 * fallen + (frame < 3 ? 3 : 0)).toFixed(3);
  return {
    all: [a, b, c, d, +(x + 12 * fallen).toFixed(3), +(fallenY + lift * progress(frame, 3, 10, ease.line)).toFixed(3)],
    far: place(3, 12, 60 - 90 * fallen - flop),
    farLeg: place(4.6 + 2 * fallen, 21, -52 * fallen - flop),
    leg: place(-5 - 2 * fallen, 21, -14 * fallen - flop * 0.6),
    trunk: ONE,
    head: place(-0.85 - fallen, 9, -14 * fallen - flop * 0.8),
    arm: place(-5, 12, 70 * fallen + flop),
  } satisfies Joints;
}

export interface PieceOptions {
  withHead?: boolean;
  withGun?: boolean;
  /** Darkens the visor. */
  off?: boolean;
  /** Adds the far arm. */
  far?: boolean;
  /** Draws the hands on the gun. */
  held?: boolean;
  /** Leaves out the backpack. */
  bare?: boolean;
}
/** Returns the pieces of a kind of soldier. The head and the gun can be left out where the battle turns them itself. */
export function pieces(kind: SoldierKind, options: PieceOptions = {}) {
  const { withHead = true, withGun = true, off = false, far = false, held = true, bare = false } = options;
  const look = SOLDIERS[kind];
  const gun = GUNS[look.gun];
  const face = withHead && head(look, { off });
  const weapon = withGun && drawGun(gun, look.accent, held);
  return {
    far: far && farArm(),
    farLeg: farHip(look),
    leg: hip(trousers(look)),
    trunk: torso(look, { bare }),
    ...(gun.under ? { gun: weapon, head: face } : { head: face, gun: weapon }),
    arm: withGun && arm(look.accent),
  };
}
/** A standing soldier who breathes in a loop. */
export const breathing = (kind: SoldierKind, options: PieceOptions = {}, stance: Stance = {}): string =>
  sprite({
    frames: 36,
    layers: puppet(pieces(kind, options), (t) =>
      stand({ breath: wave(t), gun: 13 + wave(t + 0.2) * 1.4, nod: wave(t + 0.1) * 1.6, ...stance }),
    ),
  });
export const running = (
  kind: SoldierKind,
  options: PieceOptions = {},
  { frames = 14, ...stride }: Stride & { frames?: number } = {},
): string => sprite({ frames, layers: puppet(pieces(kind, options), (t) => run(t, stride)) });

/**
 * The layers of a dying soldier. His gun flies off, and so does `loose`, a clip on his back. At the end, a leaf of the
 * sprig on his helmet sails down.
 */
export function falling(kind: SoldierKind, { loose }: { loose?: string } = {}): LayerSpec[] {
  const look = SOLDIERS[kind];
  const gun = drawGun(GUNS[look.gun], look.accent, false);
  const { head: face, ...live } = pieces(kind, { withGun: false, far: true, bare: !!loose });
  const darkFace = head(look, { off: true });
  const sprigLeaf = fuse([solid(leaf(-5, 0, 10, 5, 0, 0, 0.5), SPRIG)], 1.2);
  const end = tumble(99);
  const lift =
    FLOOR -
    Math.max(
      lowest(fuse(live.trunk), times(end.all, end.trunk)),
      lowest(darkFace, times(end.all, end.head)),
      lowest(fuse(live.leg), times(end.all, end.leg)),
    );
  const gunLift = FLOOR - lowest(gun, place(0, 0, 8));
  const pose: Pose = (_t, frame) => tumble(frame, lift);
  const gunFalls = (frame: number) => {
    const t = progress(frame, 3, 12, ease.line);
    const y = 11 + (gunLift - 11) * t * t - Math.sin(t * Math.PI) * 16 - bump(frame, 12, 16) * 2;
    return place(8 - 10 * t, y, -352 * ease.out(t));
  };
  const packTakesOff = (frame: number) => {
    const t = Math.max(0, frame - 3) / 23;
    return place(-12.5 - Math.sin(t * 8) * 10 * t, 12 - 150 * t * t, Math.sin(t * 11) * 26 * Math.min(1, t * 3));
  };
  const leafSails = (frame: number) => {
    const t = Math.min(1, (frame - 9) / 34);
    return place(-11 + Math.sin(t * 14) * 7 * (1 - t), -14 + 38 * t, 20 + Math.sin(t * 14 + 1.6) * 34 * (1 - t));
  };
  return [
    ...(loose ? [clip(loose, { on: '1-26', at: packTakesOff, alpha: (frame) => Math.min(1, (27 - frame) / 5) })] : []),
    ...puppet(live, pose),
    ...puppet({ head: face }, pose, { on: '1-7' }),
    ...puppet({ head: darkFace }, pose, { on: '8-' }),
    ...puppet({ arm: arm(look.accent) }, pose),
    art(gun, { at: gunFalls }),
    art(sprigLeaf, { on: '9-', at: leafSails }),
  ];
}

/** A muzzle flash that points to the right from 0, 0. */
export const flash = (size: number): Picture =>
  put(
    [
      path(poly('0 -3, 9 -7, 8 -2.6, 20 0, 8 2.6, 9 7, 0 3'), LANTERN[1], { line: LANTERN[0], w: 1.4 }),
      path(leaf(0, 0, 13, 4, 0), '#ffffff'),
    ],
    0,
    0,
    0,
    size,
  );
