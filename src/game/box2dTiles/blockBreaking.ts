// Cracks blocks, and replaces broken ones by pieces.
import { type b2Body, b2Vec2 } from '../../../physics/box2d';
import type { int } from '../../kernel/asc';
import { MovieClip } from '../../playerglobal/flash';
import { battleChance } from '../buildingDestructor/battleChance';
import { addRubbleParticles, addSmokeUp } from '../buildingDestructor/effects';
import { createGems } from '../buildingDestructor/FragileBlock';
import { isInView } from '../buildingDestructor/view';
import { chance } from '../chance';
import { Config } from '../game/Config';
import { ScreenShaker } from '../general/ScreenShaker';
import { Trig } from '../general/Trig';
import { SoundController } from '../sound/SoundController';
import { tileOf } from './basicTile';
import { cutPieces, drawCrack, makeCracks, showPiece } from './blockPictures';
import type { CrackableBlock } from './CrackableBlock';
import { CrackableBlockChunk } from './CrackableBlockChunk';
import { KEEP } from './JointToKeep';
import { SOLID } from './layers';

const push = new b2Vec2();
/** Returns a random coordinate up to 15 pixels from `at`, for the position of an effect. */
const near = (at: number): number => at + 30 * chance.random() - 15;

/**
 * Passes a crack on to the blocks that are held by a `KEEP` joint. Each gets between a sixth and a
 * third of `amount`, for example 0.5 to 1 for 3, so cracks weaken as they run on.
 */
export function spreadCracks(block: CrackableBlock, amount: number): void {
  for (let edge = block.box2dBody?.m_jointList; edge; edge = edge.next) {
    // If the block has at most one crack, the chance for each joint is 25%, or 77.5% if `amount`
    // is above 1: 1 - 0.75 * 0.3.
    const runsOn = block.cracks > 1 || battleChance.random() > 0.75 || (amount > 1 && battleChance.random() > 0.3);
    const other = runsOn && edge.joint.m_userData === KEEP ? tileOf(edge.other) : null;
    if (other?.kind !== 'block') continue;
    other.addCrack(0.5 * (amount / 3 + (battleChance.random() * amount) / 3), amount > 3);
    other.crackedThisFrame = false;
  }
}
export function crack(block: CrackableBlock): void {
  block.weardown = Math.trunc(block.weardown - block.actualBlockStrength);
  block.cracks++;
  const { clip } = block;
  if (!clip) return;
  addRubbleParticles(near(clip.x), near(clip.y));
  if (chance.random() > 0.5) addSmokeUp(near(clip.x), near(clip.y));
}
/** Draws the newest crack into the bitmap of the earlier ones. */
export function drawLastCrack(block: CrackableBlock): void {
  const { clip, __picture: picture, pointList, cracks } = block;
  // `cracks` must already count the new crack: with 2, this takes `crackEdges[1]`. With no crack
  // yet, or with more cracks than edges, there is no such point and nothing is drawn.
  const edge = pointList?.[block.crackEdges[cracks - 1] ?? -1];
  if (!clip || !picture || !edge) return;
  if (!block.cracksBitmap) {
    block.cracksBitmap = makeCracks(picture.scale, block.crackRotation);
    clip.addChild(block.cracksBitmap);
  }
  // The points of the outline are in metres, but `crackMiddle` is in pixels already.
  const end = { x: edge.x * Config.m_physScale, y: edge.y * Config.m_physScale };
  const data = block.cracksBitmap.bitmapData;
  if (data) drawCrack(data, picture.scale, block.crackMiddle, end, !block.type.hasShortCracks);
}

/** Replaces a block by three pieces, which are cut along its cracks. */
export function breakApart(block: CrackableBlock): void {
  const { clip, box2dBody: body, pointList, __picture: picture } = block;
  // A broken block isn't `destroyed` while its pieces fade, so both flags are needed to keep it
  // from breaking twice.
  if (block.destroyed || block.broken || !body || !pointList) return;
  SoundController.playSound('blockbreaksound');
  ScreenShaker.shakeScreen(1, 3);
  block.fireClip?.parent?.removeChild(block.fireClip);
  // Corners are copied for each piece, but `middle` is one vector in all three outlines, so
  // changing it through one piece would change the others.
  const at = (index: int | undefined): b2Vec2 => (pointList[index ?? 0] as b2Vec2).Copy();
  const middle = block.crackMiddle.Copy();
  middle.Multiply(1 / Config.m_physScale);
  const [top, right, left] = block.crackEdges;
  // points 0, 4, 8 and 12 are the block's corners, clockwise from the top left
  const outlines = [
    [at(left), at(0), at(top), middle],
    [at(top), at(4), at(right), middle],
    [at(right), at(8), at(12), at(left), middle],
  ];
  // Must come before the bitmap of the cracks is disposed of below, because its pixels are blended
  // into the pieces.
  if (picture)
    block.__pieces = cutPieces(outlines, {
      picture,
      cracks: block.cracksBitmap?.bitmapData ?? null,
      rotation: block.crackRotation,
      brightness: block.colourRatio,
    });
  const angle = (block.__rotation + block.crackRotation) / Trig.RADCONVERT;
  // The pieces take their position and speed from the block's body, so they must be made before
  // `destroy`.
  block.brokenBlocks = outlines.map((outline, index) => {
    const chunk = makePiece(block, outline, angle);
    if (block.__pieces && picture) chunk.clip?.addChild(showPiece(block.__pieces, index, picture.scale));
    const chunkBody = chunk.box2dBody as b2Body;
    chunkBody.SetLinearVelocity(body.m_linearVelocity);
    chunkBody.SetAngularVelocity(body.m_angularVelocity);
    push.Set(0, -5);
    if (battleChance.random() > 0.5) chunkBody.ApplyImpulse(push, chunkBody.GetPosition());
    return chunk;
  });
  // `destroyed` is cleared again because the block lives on as the owner of its pieces.
  // `updatePieces` moves and fades them, and destroys the block for good when the countdown ends,
  // which it does only while the flag is false.
  block.destroy();
  block.broken = true;
  block.destroyed = false;
  if (block.type.gems) createGems(block.type.gems, block.x, block.y + block.yOff);
  if (clip) block.cracksBitmap?.bitmapData?.dispose();
  block.cracksBitmap = null;
}
function makePiece(block: CrackableBlock, outline: b2Vec2[], angle = 0): CrackableBlockChunk {
  const chunk = new CrackableBlockChunk();
  chunk.yOff = block.yOff;
  chunk.pointList = outline;
  // Box2D treats a body without mass as immovable, so pieces of a block with density 0 get 10.
  // Other pieces are lighter than their block: 5 becomes 4.
  chunk.density = block.density > 0 ? 0.8 * block.density : 10;
  chunk.restitution = block.restitution;
  chunk.friction = 0.2;
  // In the solid layer about one piece in four is loose. In other layers all are, and no random
  // number is drawn.
  const isLoose = block.blockLayer !== SOLID || battleChance.random() > 0.75;
  chunk.__setCollisions(isLoose);
  chunk.container = isLoose ? block.frontChunksContainer : block.container;
  chunk.create();
  const body = chunk.box2dBody as b2Body;
  body.m_angularDamping = 2;
  body.SetXForm((block.box2dBody as b2Body).GetPosition(), angle);
  const clip = new MovieClip();
  clip.x = block.x;
  clip.y = block.y + block.yOff;
  clip.rotation = angle * Trig.RADCONVERT;
  chunk.__enter(clip);
  return chunk;
}
export function updatePieces(block: CrackableBlock): void {
  if (block.brokenCountdown > 0) block.brokenCountdown--;
  for (const chunk of block.brokenBlocks) {
    if (chunk.destroyed) continue;
    chunk.update();
    if (!chunk.clip) continue;
    chunk.clip.visible = isInView(chunk.x, chunk.y, Config.GRIDSIZE);
    // Fades the piece over the last ten frames: a countdown of 10 gives 1, 5 gives 0.5 and 0 gives
    // 0.
    if (block.brokenCountdown <= 10) chunk.clip.alpha = block.brokenCountdown / 10;
  }
  if (!block.brokenCountdown && !block.destroyed) block.destroy();
}
