/*
 * Small drawing helpers: an outline style, a limit to 0..1, a smoke ramp, and a star whose 2n
 * corners alternate between radius a and b.
 */
import { INK, poly, type Ramp } from '../../kit/draw';

export const ink = (w = 1.4) => ({ line: INK, w });
export const clamp = (v: number) => Math.max(0, Math.min(1, v));
export const star = (n: number, a: number, b: number, turn = 0) =>
  poly(
    Array.from({ length: n * 2 }, (_, i) => {
      const r = i % 2 ? b : a;
      const t = turn + (i * Math.PI) / n;
      return [Math.cos(t) * r, Math.sin(t) * r];
    }),
  );
export const SMOKE: Ramp = ['#3a2450', '#6f4d7c', '#b394ae'];
