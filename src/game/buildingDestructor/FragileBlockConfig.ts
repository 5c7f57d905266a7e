// biome-ignore-all format: each row of the tables is one line
import { define, type int } from '../../kernel/asc';
import { type AmmoType, UnitConfig } from './UnitConfig';

/**
 * A flat list with x at even and y at odd positions, so its length is even. The y axis points
 * down. The outlines below are convex and run clockwise on the screen; new ones have to do the
 * same, because Box2D takes only convex polygons with a consistent winding.
 */
type Outline = readonly number[];
/** The flags of a class of objects, such as enemies. Compare classes by identity, because several have equal flags. */
export type ObjectClass = readonly [
  isShootable: boolean, isStatic: boolean, mustBeKilled: boolean, mustBeSaved: boolean, joins: boolean, isVolatile: boolean,
];
/** A type of level object: a row of the tables below. Columns of type null are unused. */
export type ObjectRow = readonly [
  shape: Outline, kind: ObjectClass, strength: number, isArmed: boolean, weapon: AmmoType | int, _: null, _: null,
  direction: int, offsetX: number, offsetY: number, reloadTime: int, range: number, movement: int, gems: int,
  strictAngle: number, activateDistance: number, isStatic: boolean, shotPower: number, gunScale: number, attackStyle: int,
  speed: number, collides: boolean, isWeakBehind: boolean, wobble: number, extraShapes: readonly Outline[] | null, isBoss: boolean,
];

/**
 * Short names that keep each row of the tables on one line: `o` is false, `X` true, `_` an unused
 * column and `oo` infinity.
 */
const [o, X, _, oo] = [false, true, null, Number.POSITIVE_INFINITY];

/** The types of level objects that aren't blocks: enemies, people, barrels, props and the gem. */
export class FragileBlockConfig {
  // indices of the columns of `ObjectRow`
  static readonly SHAPE = 0;
  /**
   * Column with one of the `ObjectClass` arrays below, which holds further flags.
   */
  static readonly CLASS = 1;
  static readonly STRENGTH = 2; // column with the health at the start
  /**
   * Column that is true in the rows of class `BADDIE` and false in the others.
   */
  static readonly ARMED = 3;
  /**
   * The rows with a plain number here are those whose attack style is `SPAWNER`. Ids start at 1:
   * the 11 of `BUGNEST1` is entry 10 of `ALLFRAGILEBLOCKS`, which is `SCUTTLEBADDIE1R`.
   */
  static readonly WEAPON = 4; // column with the ammunition or, for a spawner, the id of the enemy that it spawns
  /**
   * An object that turns the other way is shown mirrored, so a wrong sign here makes it look
   * backwards all the time.
   */
  static readonly DIRECTION = 7; // column that is 1 if the object's picture faces right, -1 if it faces left
  static readonly GXOFFSET = 8;
  /**
   * Column with the vertical offset in pixels. It is 20 except for the barrel, which has 27.
   */
  static readonly GYOFFSET = 9;
  static readonly RELOADTIME = 10; // column with the time to reload, in frames
  static readonly RANGE = 11; // column with the largest distance at which the enemy attacks, in pixels
  /**
   * Column with one of the movement values below. `FIXED` doesn't imply a static body: the egg
   * nests are `FIXED` without being static, and `BOSSWORM` is static with `NOMOVEMENT`.
   */
  static readonly MOVEMENT = 12;
  /**
   * Column with the number of gems that jump out when the object is killed or rescued.
   */
  static readonly GEMVALUE = 13;
  /**
   * It is 20 for the flying bugs and 0 in the rows of all other types.
   */
  static readonly STRICTANGLE = 14; // column with the fixed angle of a flyer's gun, in degrees
  /**
   * Infinity is for objects that are awake from the start, and a finite distance for enemies that
   * sleep until a unit comes near or a shot hits them.
   */
  static readonly ACTIVATEDISTANCE = 15; // column with the distance at which a unit wakes the enemy, in pixels
  /**
   * Column that fixes a single type in place. It is separate from the flag `STATIC` of the class,
   * which is false for `BADDIE` even though several enemies are static.
   */
  static readonly MAKESTATIC = 16;
  /**
   * `BIGCIVILIANS` has 2 here, so one such object counts as two people.
   */
  static readonly SHOTPOWERMULT = 17; // column with a factor for the speed of shots; for people, the number of persons
  static readonly NORMALGUNSCALE = 18;
  /**
   * Column with one of the attack styles below. It doesn't tell whether an object attacks: the gem
   * and the barrel have `SHOOTER` too, but aren't armed.
   */
  static readonly ATTACKSTYLE = 19;
  static readonly SPEEDMULT = 20;
  static readonly COLLIDEWITHOTHERBADDIES = 21;
  /**
   * Column that is true for objects that take ten times the damage unless they are hit from the
   * front, such as the bug nests.
   */
  static readonly VULNERABLEFROMBACK = 22;
  static readonly WOBBLEMULT = 23; // column with a factor for how much a spawner trembles before an enemy leaves it
  /**
   * Only `BOSSWORM` has such outlines. The others have null.
   */
  static readonly ADDEXTRASHAPES = 24; // column with the outlines that are added to the body when the enemy wakes
  /**
   * Column that is true for the two bosses, `BOSSWORM` and `BOSSTESLA`.
   */
  static readonly BOSSATTACK = 25;

  // values of the column MOVEMENT
  static readonly NOMOVEMENT = 0;
  /**
   * This is a way to move, whereas `JUMPER` is a way to attack. The bugs with the style `JUMPER`
   * move with `DRIVE`.
   */
  static readonly JUMPS = 1;
  static readonly DRIVE = 2;
  /**
   * No movement has the value 3.
   */
  static readonly FLY = 4;
  static readonly FIXED = 5;

  // values of the column ATTACKSTYLE
  static readonly NOATTACK = 0;
  static readonly SHOOTER = 1;
  static readonly JUMPER = 2;
  static readonly MELEE = 3;
  static readonly SELFDESTRUCTOR = 4;
  /**
   * Changes the meaning of the column WEAPON from ammunition to an object id.
   */
  static readonly SPAWNER = 5;

  // indices of the flags in an `ObjectClass`
  static readonly SHOOTABLE = 0;
  /**
   * Index of the flag for classes whose objects are all static. Only `DUMMY` sets it.
   */
  static readonly STATIC = 1;
  static readonly MUSTKILL = 2;
  /**
   * Index of the flag that `HOSTAGE` and `IMPORTANTBUILDING` have. `CIVILIAN` doesn't have it.
   */
  static readonly MUSTSAVE = 3;
  /**
   * Index of the flag that only the two classes of buildings have.
   */
  static readonly JOIN = 4;
  static readonly VOLATILE = 5; // index of the flag that makes an object explode when it dies

  /**
   * Static fields are initialised from top to bottom. The classes and outlines must therefore stay
   * above the rows that use them, and the rows above `ALLFRAGILEBLOCKS`; otherwise a row would
   * contain undefined.
   */
  static readonly BADDIE:               ObjectClass = [X, o, X, o, o, o];
  static readonly HOSTAGE:              ObjectClass = [o, o, o, X, o, o];
  /**
   * Has the same six false flags as `COLLECTIBLE` and `FURNITURE`. Each needs an array of its own,
   * because a shared one would make them the same class.
   */
  static readonly CIVILIAN:             ObjectClass = [o, o, o, o, o, o];
  static readonly CIVILIANBUILDING:     ObjectClass = [o, o, o, o, X, o];
  static readonly IMPORTANTBUILDING:    ObjectClass = [o, o, o, X, X, o];
  static readonly EXPLOSIVE:            ObjectClass = [X, o, o, o, o, X];
  static readonly COLLECTIBLE:          ObjectClass = [o, o, o, o, o, o];
  static readonly FURNITURE:            ObjectClass = [o, o, o, o, o, o];
  /**
   * Differs from `EXPLOSIVE` only in that it can't be shot.
   */
  static readonly EXPLOSIVEUNSHOOTABLE: ObjectClass = [o, o, o, o, o, X];
  static readonly DUMMY:                ObjectClass = [o, X, o, o, o, o];

  // outlines of objects, as corners in pixels from the centre: x0, y0, x1, y1 …
  static readonly BASIC4040SQUARE: Outline = [-19, -20, 19, -20, 19, 20, -19, 20];
  /**
   * Only 30 pixels high, but with its lower edge at 20 like the square above. Most outlines of
   * standing objects share this edge, so that objects of different height stand on the same ground
   * and grow upwards.
   */
  static readonly BASIC4030SQUARE: Outline = [-20, -10, 20, -10, 20, 20, -20, 20];
  /**
   * Goes from 60 above the centre to 20 below it, which makes 80 pixels.
   */
  static readonly BASIC4080SQUARE: Outline = [-19, -60, 19, -60, 19, 20, -19, 20];
  static readonly BADUNITSQUARE: Outline = [-9, -30, 9, -30, 9, 20, -9, 20];
  static readonly BADDIE3050SQUARE: Outline = [-15, -30, 15, -30, 15, 20, -15, 20];
  static readonly BARRELSQUARE: Outline = [-15, -20, 15, -20, 15, 20, -15, 20];
  static readonly GEMSHAPE: Outline = [-10, -10, 10, -10, 10, 10, -10, 10];
  static readonly EGGSHAPE: Outline = [-60, -85, 100, -140, 85, 20, -50, 20];
  static readonly BIGPLANTSHAPE: Outline = [-38, -120, 62, -120, 62, 20, -38, 20];
  static readonly TESLABOSSSHAPE: Outline = [-20, -150, 20, -150, 20, 20, -20, 20];
  /**
   * The upright part of the worm, 40 pixels wide and 160 high.
   */
  static readonly BIGWORMSHAPE1: Outline = [-20, -140, 20, -140, 20, 20, -20, 20];
  /**
   * The part that hangs over to the left. It overlaps the top of the upright part, and is separate
   * because the two together wouldn't be convex.
   */
  static readonly BIGWORMSHAPE2: Outline = [-132, -144, -91, -178, 20, -140, 20, -90, -144, -60];
  static readonly BASIC100100SQUARE: Outline = [-50, -50, 50, -50, 50, 50, -50, 50];
  static readonly BASIC5050SQUARE: Outline = [-25, -25, 25, -25, 25, 25, -25, 25];
  static readonly BASIC3030SQUARE: Outline = [-15, -15, 15, -15, 15, 15, -15, 15];
  /**
   * A flat box of 24 by 10 pixels that lies entirely below the centre.
   */
  static readonly MINESQUARE: Outline = [-12, 5, 12, 5, 12, 15, -12, 15];

  /**
   * Types come in pairs whose names end in L and R. In the pairs of bugs and aliens, the rows
   * differ only in the direction, so a change to one belongs in the other as well.
   */
  static readonly FLYINGBUG1L:     ObjectRow = [this.BASIC4040SQUARE , this.BADDIE     ,  15, X, UnitConfig.BADBULLET     , _, _, -1, 20, 20, 20, 250, this.FLY       ,  3, 20,  oo, o,    1, 1.64, this.SHOOTER       ,   1, X, o,    1, _, o];
  static readonly FLYINGBUG1R:     ObjectRow = [this.BASIC4040SQUARE , this.BADDIE     ,  15, X, UnitConfig.BADBULLET     , _, _,  1, 20, 20, 20, 250, this.FLY       ,  3, 20,  oo, o,    1, 1.64, this.SHOOTER       ,   1, X, o,    1, _, o];
  static readonly FLYINGBUG2L:     ObjectRow = [this.BASIC4040SQUARE , this.BADDIE     ,  15, X, UnitConfig.BADBOMB       , _, _, -1, 20, 20, 20, 300, this.FLY       ,  3, 20,  oo, o,    1, 1.64, this.SHOOTER       ,   1, X, o,    1, _, o];
  static readonly FLYINGBUG2R:     ObjectRow = [this.BASIC4040SQUARE , this.BADDIE     ,  15, X, UnitConfig.BADBOMB       , _, _,  1, 20, 20, 20, 300, this.FLY       ,  3, 20,  oo, o,    1, 1.64, this.SHOOTER       ,   1, X, o,    1, _, o];
  /**
   * Reaches farther than the other flying bugs, 350 pixels against 250 and 300, but takes 35
   * frames to reload instead of 20.
   */
  static readonly FLYINGBUG3L:     ObjectRow = [this.BASIC4040SQUARE , this.BADDIE     ,  15, X, UnitConfig.TESLA         , _, _, -1, 20, 20, 35, 350, this.FLY       ,  3, 20,  oo, o,    1, 1.64, this.SHOOTER       ,   1, X, o,    1, _, o];
  static readonly FLYINGBUG3R:     ObjectRow = [this.BASIC4040SQUARE , this.BADDIE     ,  15, X, UnitConfig.TESLA         , _, _,  1, 20, 20, 35, 350, this.FLY       ,  3, 20,  oo, o,    1, 1.64, this.SHOOTER       ,   1, X, o,    1, _, o];
  /**
   * Sleeps until a unit is within 150 pixels, and then attacks up to a distance of 500.
   */
  static readonly POPUPBADDIER:    ObjectRow = [this.BASIC4040SQUARE , this.BADDIE     ,  15, X, UnitConfig.BADBULLET     , _, _,  1, 20, 20, 25, 500, this.FIXED     ,  3,  0, 150, X, 0.75, 1.26, this.SHOOTER       ,   1, o, o,    1, _, o];
  static readonly POPUPBADDIEL:    ObjectRow = [this.BASIC4040SQUARE , this.BADDIE     ,  15, X, UnitConfig.BADBULLET     , _, _, -1, 20, 20, 25, 500, this.FIXED     ,  3,  0, 150, X, 0.75, 1.26, this.SHOOTER       ,   1, o, o,    1, _, o];
  static readonly POPUPBADDIE2R:   ObjectRow = [this.BASIC4040SQUARE , this.BADDIE     ,  15, X, UnitConfig.BADBOMB       , _, _,  1, 20, 20, 30, 500, this.FIXED     ,  3,  0, 150, X, 0.75, 1.26, this.SHOOTER       ,   1, o, o,    1, _, o];
  static readonly POPUPBADDIE2L:   ObjectRow = [this.BASIC4040SQUARE , this.BADDIE     ,  15, X, UnitConfig.BADBOMB       , _, _, -1, 20, 20, 30, 500, this.FIXED     ,  3,  0, 150, X, 0.75, 1.26, this.SHOOTER       ,   1, o, o,    1, _, o];
  /**
   * Attacks with its jump at up to 120 pixels and is ready again after 3 frames.
   */
  static readonly SCUTTLEBADDIE1R: ObjectRow = [this.BASIC4030SQUARE , this.BADDIE     ,  10, X, UnitConfig.JUMPATTACK    , _, _,  1, 20, 20,  3, 120, this.DRIVE     ,  2,  0,  oo, o,  0.1,    1, this.JUMPER        , 1.5, o, o,    1, _, o];
  static readonly SCUTTLEBADDIE1L: ObjectRow = [this.BASIC4030SQUARE , this.BADDIE     ,  10, X, UnitConfig.JUMPATTACK    , _, _, -1, 20, 20,  3, 120, this.DRIVE     ,  2,  0,  oo, o,  0.1,    1, this.JUMPER        , 1.5, o, o,    1, _, o];
  /**
   * Has just 2 health and carries its bomb itself, so the factor for the speed of shots is 0.
   */
  static readonly SCUTTLEBADDIE2R: ObjectRow = [this.BASIC4030SQUARE , this.BADDIE     ,   2, X, UnitConfig.BUGBOMB       , _, _,  1, 20, 20, 30, 150, this.DRIVE     ,  3,  0,  oo, o,    0,    1, this.SELFDESTRUCTOR, 1.5, o, o,    1, _, o];
  static readonly SCUTTLEBADDIE2L: ObjectRow = [this.BASIC4030SQUARE , this.BADDIE     ,   2, X, UnitConfig.BUGBOMB       , _, _, -1, 20, 20, 30, 150, this.DRIVE     ,  3,  0,  oo, o,    0,    1, this.SELFDESTRUCTOR, 1.5, o, o,    1, _, o];
  /**
   * With 75 health and a weak back, a hit of 2 from behind takes 20. Three of them leave 15 and
   * the fourth destroys the nest, while from the front it takes 38 such hits.
   */
  static readonly BUGNEST1:        ObjectRow = [this.BASIC4040SQUARE , this.BADDIE     ,  75, X, 11                       , _, _, -1, 20, 20,  0, 300, this.FIXED     ,  5,  0, 500, X,    0,    1, this.SPAWNER       ,   1, o, X,    1, _, o];
  static readonly BUGNEST2:        ObjectRow = [this.BASIC4040SQUARE , this.BADDIE     ,  75, X, 13                       , _, _, -1, 20, 20,  0, 300, this.FIXED     ,  5,  0, 500, X,    0,    1, this.SPAWNER       ,   1, o, X,    1, _, o];
  static readonly STANDARDALIENR:  ObjectRow = [this.BADUNITSQUARE   , this.BADDIE     ,   5, X, UnitConfig.BADBULLET     , _, _,  1, 20, 20, 25, 400, this.NOMOVEMENT,  2,  0,  oo, o,    1,    1, this.SHOOTER       ,   1, X, o,    1, _, o];
  static readonly STANDARDALIENL:  ObjectRow = [this.BADUNITSQUARE   , this.BADDIE     ,   5, X, UnitConfig.BADBULLET     , _, _, -1, 20, 20, 25, 400, this.NOMOVEMENT,  2,  0,  oo, o,    1,    1, this.SHOOTER       ,   1, X, o,    1, _, o];
  static readonly STANDARDALIEN2R: ObjectRow = [this.BADUNITSQUARE   , this.BADDIE     ,   5, X, UnitConfig.BADBOMB       , _, _,  1, 20, 20, 25, 400, this.NOMOVEMENT,  2,  0,  oo, o,    1,    1, this.SHOOTER       ,   1, X, o,    1, _, o];
  static readonly STANDARDALIEN2L: ObjectRow = [this.BADUNITSQUARE   , this.BADDIE     ,   5, X, UnitConfig.BADBOMB       , _, _, -1, 20, 20, 25, 400, this.NOMOVEMENT,  2,  0,  oo, o,    1,    1, this.SHOOTER       ,   1, X, o,    1, _, o];
  static readonly STANDARDALIEN3R: ObjectRow = [this.BADUNITSQUARE   , this.BADDIE     ,   5, X, UnitConfig.TESLA         , _, _,  1, 20, 20, 35, 400, this.NOMOVEMENT,  2,  0,  oo, o,    1,    1, this.SHOOTER       ,   1, X, o,    1, _, o];
  static readonly STANDARDALIEN3L: ObjectRow = [this.BADUNITSQUARE   , this.BADDIE     ,   5, X, UnitConfig.TESLA         , _, _, -1, 20, 20, 35, 400, this.NOMOVEMENT,  2,  0,  oo, o,    1,    1, this.SHOOTER       ,   1, X, o,    1, _, o];
  static readonly PLANTALIEN1R:    ObjectRow = [this.BADDIE3050SQUARE, this.BADDIE     ,  20, X, UnitConfig.BADBULLET     , _, _,  1, 20, 20, 20, 400, this.NOMOVEMENT,  4,  0,  oo, o, 0.75,    1, this.SHOOTER       ,   1, X, o,    1, _, o];
  static readonly PLANTALIEN1L:    ObjectRow = [this.BADDIE3050SQUARE, this.BADDIE     ,  20, X, UnitConfig.BADBULLET     , _, _, -1, 20, 20, 20, 400, this.NOMOVEMENT,  4,  0,  oo, o, 0.75,    1, this.SHOOTER       ,   1, X, o,    1, _, o];
  /**
   * The three egg nests release the flying bugs with the ids 1, 3 and 5: `FLYINGBUG1L`,
   * `FLYINGBUG2L` and `FLYINGBUG3L`. They tremble only a quarter as much as the bug nests.
   */
  static readonly EGGNEST1:        ObjectRow = [this.EGGSHAPE        , this.BADDIE     , 200, X, 1                        , _, _, -1, 20, 20, 10, 450, this.FIXED     ,  5,  0, 550, o,    0,    1, this.SPAWNER       ,   1, o, o, 0.25, _, o];
  static readonly EGGNEST2:        ObjectRow = [this.EGGSHAPE        , this.BADDIE     , 200, X, 3                        , _, _, -1, 20, 20, 10, 450, this.FIXED     ,  5,  0, 550, o,    0,    1, this.SPAWNER       ,   1, o, o, 0.25, _, o];
  static readonly EGGNEST3:        ObjectRow = [this.EGGSHAPE        , this.BADDIE     , 200, X, 5                        , _, _, -1, 20, 20, 10, 450, this.FIXED     ,  5,  0, 550, o,    0,    1, this.SPAWNER       ,   1, o, o, 0.25, _, o];
  /**
   * The gem. `createGems` finds it by its place in `ALLFRAGILEBLOCKS`, so it has to stay in that
   * list.
   */
  static readonly STAR:            ObjectRow = [this.GEMSHAPE        , this.COLLECTIBLE,   1, o, UnitConfig.NONE          , _, _,  1, 20, 20,  0,   0, this.NOMOVEMENT,  0,  0,  oo, o,    1,    0, this.SHOOTER       ,   1, o, o,    0, _, o];
  /**
   * Attacks up to 600 pixels away, but has to be woken first by a unit within 150.
   */
  static readonly BIGPLANT:        ObjectRow = [this.BIGPLANTSHAPE   , this.BADDIE     , 300, X, UnitConfig.BADSCATTERBOMB, _, _, -1, 20, 20, 50, 600, this.NOMOVEMENT,  5,  0, 150, o, 0.75,    1, this.SHOOTER       ,   1, o, o,    1, _, o];
  /**
   * Sleeps as a square of about 40 pixels, and gets its tall outlines only when it wakes.
   */
  static readonly BOSSWORM:        ObjectRow = [this.BASIC4040SQUARE , this.BADDIE     , 500, X, UnitConfig.BADSCATTERBOMB, _, _, -1, 20, 20,  4, 500, this.NOMOVEMENT, 10,  0, 150, X, 0.75,    1, this.SHOOTER       ,   1, o, o,    1, [this.BIGWORMSHAPE1, this.BIGWORMSHAPE2], X];
  static readonly BOSSTESLA:       ObjectRow = [this.TESLABOSSSHAPE  , this.BADDIE     , 350, X, UnitConfig.TESLA         , _, _, -1, 20, 20,  1, 640, this.FIXED     , 10,  0, 350, X, 0.75,    1, this.SHOOTER       ,   1, o, o,    1, _, X];
  /**
   * Has 0.2 health and faces right. A hit of 0.1 from the right leaves 0.1, but from the left or
   * an unknown side it counts as 1 and destroys the barrel.
   */
  static readonly OILBARREL:       ObjectRow = [this.BARRELSQUARE    , this.EXPLOSIVE  , 0.2, o, UnitConfig.NONE          , _, _,  1, 20, 27,  0,   0, this.NOMOVEMENT,  0,  0,  oo, o,    1,    0, this.SHOOTER       ,   1, X, X,    0, _, o];
  /**
   * Fills eight places in `ALLFRAGILEBLOCKS`, so the ids 33 to 40 all lead to this row.
   */
  static readonly CIVILIANS:       ObjectRow = [this.BASIC4040SQUARE , this.CIVILIAN   ,   1, o, UnitConfig.NONE          , _, _,  1, 20, 20,  0,   0, this.NOMOVEMENT,  1,  0,  oo, X,    1,    1, this.NOATTACK      ,   1, X, o,    0, _, o];
  static readonly BIGCIVILIANS:    ObjectRow = [this.BASIC4080SQUARE , this.CIVILIAN   ,   1, o, UnitConfig.NONE          , _, _,  1, 20, 20,  0,   0, this.NOMOVEMENT,  2,  0,  oo, X,    2,    1, this.NOATTACK      ,   1, X, o,    0, _, o];
  /**
   * Also the type that a `FragileBlock` has before `initBlock` gives it the real one.
   */
  static readonly DUMMYBADDIE:     ObjectRow = [this.BASIC4040SQUARE , this.DUMMY      ,   1, o, UnitConfig.NONE          , _, _,  1, 20, 20, 20, 250, this.NOMOVEMENT,  0,  0,  oo, X,    1,    1, this.NOATTACK      ,   1, o, o,    1, _, o];
  /**
   * Unlike the other pairs, the nests that face right also release something else: this one has id
   * 12, `SCUTTLEBADDIE1L`, where `BUGNEST1` has 11. The two rows are at the end of
   * `ALLFRAGILEBLOCKS`, with ids 50 and 51. An entry inserted before them would shift the ids that
   * levels and spawners use, and the frames of the clip.
   */
  static readonly BUGNEST1R:       ObjectRow = [this.BASIC4040SQUARE , this.BADDIE     ,  75, X, 12                       , _, _,  1, 20, 20,  0, 300, this.FIXED     ,  5,  0, 500, X,    0,    1, this.SPAWNER       ,   1, o, X,    1, _, o];
  static readonly BUGNEST2R:       ObjectRow = [this.BASIC4040SQUARE , this.BADDIE     ,  75, X, 14                       , _, _,  1, 20, 20,  0, 300, this.FIXED     ,  5,  0, 500, X,    0,    1, this.SPAWNER       ,   1, o, X,    1, _, o];

  /** The type of each level object, indexed by object id - 1. */
  static readonly ALLFRAGILEBLOCKS: readonly ObjectRow[] = [
    this.FLYINGBUG1L, this.FLYINGBUG1R, this.FLYINGBUG2L, this.FLYINGBUG2R, this.FLYINGBUG3L, this.FLYINGBUG3R,
    this.POPUPBADDIER, this.POPUPBADDIEL, this.POPUPBADDIE2R, this.POPUPBADDIE2L, this.SCUTTLEBADDIE1R, this.SCUTTLEBADDIE1L,
    this.SCUTTLEBADDIE2R, this.SCUTTLEBADDIE2L, this.BUGNEST1, this.BUGNEST2, this.STANDARDALIENR, this.STANDARDALIENL,
    this.STANDARDALIEN2R, this.STANDARDALIEN2L, this.STANDARDALIEN3R, this.STANDARDALIEN3L, this.PLANTALIEN1R,
    this.PLANTALIEN1L, this.EGGNEST1, this.EGGNEST2, this.EGGNEST3, this.STAR, this.BIGPLANT, this.BOSSWORM, this.BOSSTESLA,
    this.OILBARREL, ...Array<ObjectRow>(8).fill(this.CIVILIANS), ...Array<ObjectRow>(4).fill(this.BIGCIVILIANS),
    ...Array<ObjectRow>(5).fill(this.DUMMYBADDIE), this.BUGNEST1R, this.BUGNEST2R,
  ];
  /**
   * Runs after the fields above, so the tables are complete when the class is registered.
   */
  static {
    define(this, 'com.brindlewick.buildingDestructor::FragileBlockConfig', { plain: true });
  }
}
