// Each ramp holds a shade, a body and a light colour. Shades tend towards violet and lights towards yellow, which gives
// the game a consistent look.
import type { Ramp } from './draw';

export const ENAMEL: Ramp = ['#b39bb0', '#f3e6cd', '#fffbf0']; // soldiers' helmets and armour
export const SIGNAL: Ramp = ['#b5302e', '#f8692c', '#ffb650']; // soldiers' first accent, main buttons
export const GEAR: Ramp = ['#33305a', '#565d8e', '#97a6c8']; // boots, guns, tracks
export const VISOR: Ramp = ['#10344a', '#14586c', '#8df5e6'];
export const SPRIG: Ramp = ['#1f7350', '#58b848', '#c6ec5e']; // the green leaf that every soldier and vehicle wears
export const VENOM: Ramp = ['#551a75', '#9c33b0', '#f07cc8']; // aliens
export const SAP: Ramp = ['#79b51c', '#c6f53e', '#f8ffc0']; // alien eyes and shots
export const LANTERN: Ramp = ['#ef9a2c', '#ffd24a', '#fff6bd']; // heads of freed captives, rewards
export const PAPER: Ramp = ['#a9827c', '#dcb994', '#f6dfb8']; // heads of unfreed captives: unlit paper lanterns
export const LAGOON: Ramp = ['#17608a', '#25a0b8', '#86e6d8']; // soldiers' second accent, buttons of secondary actions
export const SMOKE: Ramp = ['#3a2450', '#6f4d7c', '#b394ae']; // smoke of explosions and fires
export const EVENING: Ramp = ['#2c3360', '#3f4a78', '#5f6d99']; // pages about the fallen soldiers
export const GEMS: readonly [Ramp, Ramp, Ramp, Ramp, Ramp] = [
  ['#128aa8', '#2fd9e0', '#c9fff2'],
  ['#c02a6a', '#ff5f8f', '#ffd0d0'],
  ['#c98312', '#ffc928', '#fff4b0'],
  ['#3d9a36', '#7fe04f', '#e6ffb8'],
  ['#6a4ad0', '#a98cff', '#ebe0ff'],
];
/** Panels, and the plates behind texts over a battle. */
export const DARK_GLASS = '#0e3040';
/** The colour of headings and names on dark glass. Other texts there have the body colour of ENAMEL. */
export const LIGHT = ENAMEL[2];
/** The colour of texts and signs about money, scores and rewards. */
export const GOLD = LANTERN[1];
/** The colour of other numbers and notes that must stand out from plain text. */
export const MINT = VISOR[2];

// The materials of blocks. Walls in the background have the same colours, mixed with haze.
export const STONE: Ramp = ['#8d6672', '#c79a78', '#eccb98'];
export const WOOD: Ramp = ['#5c2a36', '#9a4f3a', '#cf8350'];
export const METAL: Ramp = ['#3d4676', '#6f88ab', '#b6d6da'];
export const GLASS: Ramp = ['#4fb3c4', '#9be8ea', '#f0fffb'];
export const EARTH: Ramp = ['#2d1836', '#52303f', '#7d4b45'];
export const MOSS: Ramp = ['#1d6650', '#43a04c', '#a9dc58'];

/** The colours of the sky and of scenery, from far to near. */
export const AIR = {
  glow: '#fff0b8',
  dawn: '#ffd08a',
  haze: '#b9dcb0',
  far: '#7dbfa6',
  mid: '#3f8f88',
  near: '#1c5a66',
  dark: '#10364c',
  night: '#0d1f3a',
};
/** The colours of electric weapons. */
export const ARC: Ramp = ['#1f7fc4', '#4fd0ff', '#e4fbff'];
