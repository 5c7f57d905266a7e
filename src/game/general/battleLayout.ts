// Positions that both the drawings in assets/film/ and the game's code need, so that they always agree.

/** Scale on phones of the buttons that give orders to units, so that thumbs can hit them. */
export const ORDER_SIZE = 1.34;
/**
 * The positions of these buttons' origins on phones. They are fixed, wherever the pictures are: `ORDERS` in
 * assets/film/kit/hud.ts sets how far each picture is from its button's origin.
 */
export const ORDERS_ON_PHONES = {
  ungroup: [261, 58.45],
  group: [298, 58.35],
  fire: [335, 58.35],
  teleport: [373, 58.35],
  message: [400.25, 42.95],
} as const;
/** The distance between the left edges of two buttons for air strikes and medics, on all devices. */
export const STRIKE_STEP = 47;
/**
 * The x of parts that cover the whole width of the screen, by name, on screens as wide as the game. On wider screens,
 * screenWide.ts moves them to the left.
 */
export const WIDE_X = { tr2: 32, ground: 30.75, arr1: -323, bg_slot: -389.1, bg: -389.1 } as const;
