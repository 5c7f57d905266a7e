/*
 * Builds two pictures as nested lists of filled shapes: a collectable gem and the transport ship.
 * Parts are listed in painting order, so facets, stripes and windows have to come after the body
 * they lie on. No state is kept between calls; the arguments and the palette alone decide the
 * result.
 */
import { around, fuse, INK, leaf, line, mix, path, poly, rect, solid, stroke } from './draw';
import { ENAMEL, GEAR, GEMS, LANTERN, SIGNAL, SPRIG, VISOR } from './palette';

/**
 * A cut gem, which players can collect: 20 x 20 without its outline. `look` selects its colours. `glint` (0 to 1) moves
 * a sparkle across it.
 */
export function gem(look = 0, glint = 0.3) {
  const g = around(GEMS, look);
  const x = -6 + glint * 12;
  // Half a sine wave lets the sparkle grow from nothing and shrink away again, so it is invisible
  // at both ends of its path. A `glint` of 0.5 gives the full reach of 4.6 at x 0; the default 0.3
  // gives x -2.4 and a reach of about 3.7.
  const k = Math.sin(glint * Math.PI) * 4.6;
  return fuse(
    [
      {
        d: poly('-6 -9, 6 -9, 10.5 -2.5, 0 10.5, -10.5 -2.5'),
        fill: g[1],
      },
      path(poly('-6 -9, 6 -9, 4 -2.5, -4 -2.5'), g[2]),
      path(poly('-10.5 -2.5, -4 -2.5, 0 10.5'), mix(g[0], g[1], 0.35)),
      path(poly('10.5 -2.5, 4 -2.5, 0 10.5'), g[0]),
      path(poly('6 -9, 10.5 -2.5, 4 -2.5'), mix(g[0], g[1], 0.5)),
      path(
        poly([
          [x, -5 - k],
          [x + k * 0.24, -5 - k * 0.24],
          [x + k, -5],
          [x + k * 0.24, -5 + k * 0.24],
          [x, -5 + k],
          [x - k * 0.24, -5 + k * 0.24],
          [x - k, -5],
          [x - k * 0.24, -5 - k * 0.24],
        ]),
        '#ffffff',
      ),
    ],
    1.8,
  );
}

/**
 * The transport ship, with an open belly and a ramp on the right. The ground is at y 0, and the deck covers x 0 to 80.
 */
export function dropship({ legs = true, jets = true } = {}) {
  const flame = (x: number) =>
    jets
      ? [
          path(leaf(x, -34, 34, 12, 90, 0, 0.3), SIGNAL[1], { a: 0.9 }),
          path(leaf(x, -34, 22, 7, 90, 0, 0.3), LANTERN[2]),
        ]
      : [];
  // The flames come first and stay outside `fuse`, so the hull covers them and they get no share
  // in its outline. Their x values are the middles of the two engines, which span -44 to -16 and
  // 98 to 126, so an engine and its flame must move together.
  return [
    flame(-30),
    flame(112),
    fuse(
      [
        stroke(line('-8 -96, -16 -112 -10 -124'), INK, 2.4),
        solid(leaf(-10, -121, 15, 7, -150), SPRIG),
        solid(leaf(-10, -121, 16, 8, -100), SPRIG),
        legs && solid(poly('-4 -30, 6 -30, 0 0, -8 0'), GEAR),
        legs && solid(poly('76 -30, 86 -30, 90 0, 82 0'), GEAR),
        solid(poly('-44 -66 5, -16 -66 5, -18 -34 4, -40 -34 4'), GEAR, 0.2, 0.7),
        solid(poly('98 -66 5, 126 -66 5, 122 -34 4, 102 -34 4'), GEAR, 0.2, 0.7),
        solid(
          poly('-22 -84 16, 4 -100 14, 66 -100 18, 112 -74 12, 108 -46 8, 88 -32 8, -8 -32 10, -26 -50 8'),
          ENAMEL,
          0.3,
          0.68,
        ),
        path(poly('8 -100, 26 -100, 12 -32, -6 -32'), SIGNAL[1]),
        path(poly('31 -100, 36 -100, 22 -32, 17 -32'), SIGNAL[1]),
        {
          d: poly('66 -92 6, 88 -82 8, 104 -70 6, 100 -62 5, 66 -66 5'),
          fill: VISOR[1],
        },
        path(poly('74 -87, 82 -83, 78 -67, 70 -67'), VISOR[2]),
        solid(poly('-46 -62 3, -14 -62 3, -14 -54 3, -46 -54 3'), SIGNAL),
        solid(poly('96 -62 3, 128 -62 3, 128 -54 3, 96 -54 3'), SIGNAL),
        solid(rect(6, -44, 76, 8, 3), GEAR),
        path(rect(12, -41.4, 64, 2.4, 1), LANTERN[1]),
      ],
      2.2,
    ),
  ];
}
