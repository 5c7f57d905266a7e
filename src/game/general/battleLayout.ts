// Positions of the battle's buttons that both the drawings in assets/film/ and the game's code need, so that they always
// agree. Phones show these buttons larger and in other places than desktops.

/** Scale on phones of the buttons that give orders to units, so that thumbs can hit them. */
export const ORDER_SIZE = 1.34;
/**
 * The positions of these buttons on phones. They are too low, over the battle: `ORDERS` in assets/film/kit/hud.ts draws
 * the pictures further up, so that they appear at the top of the screen.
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
