// A drawing context that draws nothing. It logs its calls, and the current matrix for each call that would draw.

import type { ColorTransform } from '../../../src/playerglobal/geom/ColorTransform';
import { Matrix } from '../../../src/playerglobal/geom/Matrix';
import { Rectangle } from '../../../src/playerglobal/geom/Rectangle';
import type { BitmapStore } from '../../../src/playerglobal/native/bitmap/BitmapStore';
import type { Context2D } from '../../../src/playerglobal/native/renderer/Context2D';
import { DrawnBranch, Where } from '../../../src/playerglobal/native/renderer/DrawnBranches';
import type { BitmapDrawRegion } from '../../../src/playerglobal/native/renderer/WebGLContext2D';
import type { WContext3D } from '../../../src/playerglobal/native/renderer3D/WContext3D';
import type { WTexture } from '../../../src/playerglobal/native/renderer3D/WTexture';
import { FakeBitmap } from './bitmap';
import { NullDevice } from './device';

export class RecordingContext2D implements Context2D {
  readonly log: string[] = [];
  readonly contextScope = new Rectangle(0, 0, 640, 480);
  contextScopeEnabled = true;
  private readonly matrix = new Matrix();
  private readonly states: Matrix[] = [];
  private readonly scopes: boolean[] = [];
  private target: BitmapStore | null = null;
  private readonly white = { _bitmapData: new FakeBitmap(16, 16), _region: new Rectangle(8, 8, 1, 1) };
  constructor(readonly device: WContext3D = new NullDevice().asDevice) {}

  private note(name: string, ...args: (number | boolean)[]): this {
    this.log.push(args.length ? `${name}(${args.join(' ')})` : name);
    return this;
  }
  private drawn(name: string, ...args: (number | boolean)[]): void {
    const { a, b, c, d, tx, ty } = this.matrix;
    this.note(name, ...args);
    this.log.push(`  at ${[a, b, c, d, tx, ty].join(' ')}`);
  }
  save(): this {
    this.states.push(this.matrix.clone());
    return this.note('save');
  }
  restore(): this {
    this.matrix.__copyFrom(this.states.pop() ?? new Matrix());
    return this.note('restore');
  }
  saveAndReset(): this {
    this.save().setRenderToBitmapData(null);
    return this.resetTransform();
  }
  reset(): this {
    this.states.length = 0;
    this.scopes.length = 0;
    this.contextScopeEnabled = true;
    return this.setRenderToBitmapData(null).resetTransform();
  }
  saveTransform(): this {
    return this.save();
  }
  restoreTransform(): this {
    return this.restore();
  }
  disableScope(): this {
    this.scopes.push(this.contextScopeEnabled);
    this.contextScopeEnabled = false;
    return this;
  }
  restoreScope(): this {
    this.contextScopeEnabled = this.scopes.pop() ?? true;
    return this;
  }
  getTransform(): Matrix {
    return this.matrix;
  }
  setTransform(a: number, b: number, c: number, d: number, tx: number, ty: number): this {
    this.matrix.__setTo(a, b, c, d, tx, ty);
    return this;
  }
  setTransformFromMatrix(m: Matrix): this {
    this.matrix.__copyFrom(m);
    return this;
  }
  resetTransform(): this {
    this.matrix.__identity();
    return this;
  }
  translate(dx: number, dy: number): this {
    this.matrix.__translate(dx, dy);
    return this;
  }
  rotate(angle: number): this {
    this.matrix.__rotate(angle);
    return this;
  }
  scale(sx: number, sy: number): this {
    this.matrix.__scale(sx, sy);
    return this;
  }
  transform(m: Matrix): this {
    this.matrix.__concat(m);
    return this;
  }
  modelTransform(m: Matrix): this {
    return this.setTransformFromMatrix(new Matrix().__copyFrom(m).__concat(this.matrix));
  }
  colorTransform(c: ColorTransform): this {
    return this.note('colorTransform', c.alphaMultiplier);
  }
  setColorTransform(c: ColorTransform): this {
    return this.note('setColorTransform', c.alphaMultiplier);
  }
  blendMode(mode: number): this {
    return this.note('blendMode', mode);
  }
  clipRect(r: Rectangle): this {
    return this.clipRectSeparate(r.x, r.y, r.width, r.height);
  }
  clipRectSeparate(x: number, y: number, width: number, height: number): this {
    return this.note('clip', x, y, width, height);
  }
  setRenderToBitmapData(bitmap: BitmapStore | null): this {
    if (bitmap === this.target) return this;
    this.target = bitmap;
    return this.note('target', bitmap?._uid ?? -1);
  }
  clear(): this {
    return this.note('clear');
  }
  fill(argb: number): this {
    return this.note('fill', argb);
  }
  clearRect(r: Rectangle): this {
    return this.clearRectSeparate(r.x, r.y, r.width, r.height);
  }
  clearRectSeparate(x: number, y: number, width: number, height: number): this {
    return this.note('clearRect', x, y, width, height);
  }
  fillRect(r: Rectangle, argb: number): this {
    return this.fillRectSeparate(r.x, r.y, r.width, r.height, argb);
  }
  fillRectSeparate(x: number, y: number, width: number, height: number, argb: number): this {
    return this.note('fillRect', x, y, width, height, argb);
  }
  drawImage(...[bitmap, , smoothing]: Parameters<Context2D['drawImage']>): void {
    this.drawn('drawImage', bitmap._uid, smoothing);
  }
  drawRepeat(...[bitmap]: Parameters<Context2D['drawRepeat']>): BitmapStore {
    this.drawn('drawRepeat', bitmap._uid);
    return bitmap;
  }
  drawClamp(bitmap: BitmapStore): BitmapStore {
    this.drawn('drawClamp', bitmap._uid);
    return bitmap;
  }
  drawRect(x: number, y: number, width: number, height: number, color = 0): void {
    this.drawn('drawRect', x, y, width, height, color);
  }
  drawFrame(x: number, y: number, width: number, height: number, color = 0): void {
    this.drawn('drawFrame', x, y, width, height, color);
  }
  drawLine(x1: number, y1: number, x2: number, y2: number, thickness: number): void {
    this.drawn('drawLine', x1, y1, x2, y2, thickness);
  }
  drawLines(points: readonly number[], width: number): void {
    this.drawn('drawLines', ...points, width);
  }
  drawCircle(x: number, y: number, radius: number, color = 0): void {
    this.drawn('drawCircle', x, y, radius, color);
  }
  repeatBranches(first: DrawnBranch | null, last: DrawnBranch | null): boolean {
    if (first && last) this.note('repeat');
    return first !== null && last !== null;
  }
  movePictures(): Where {
    return Where.GONE;
  }
  shiftBranches(): Where {
    return Where.GONE;
  }
  canMovePictures(): boolean {
    return true;
  }
  standAlone(): void {}
  startBranch(): void {}
  endBranch(): DrawnBranch | null {
    return Object.assign(new DrawnBranch(), { end: 1 }); // a branch that consists of one quad
  }
  simpleWhiteBitmapDrawRegion(): BitmapDrawRegion {
    return this.white;
  }
  simpleCircleBitmapDrawRegion(): BitmapDrawRegion {
    return this.white;
  }
  addImageToAtlas(): boolean {
    return false;
  }
  drawInAtlas(): boolean {
    return false;
  }
  drawFromAtlas(): void {}
  prepareImage(bitmap: BitmapStore): void {
    bitmap.__getTexture();
  }
  updateImageInAtlas(): void {}
  ownBitmaps() {
    return { backBuffer: null, atlas: null };
  }
  largestInAtlas(): number {
    return 0;
  }
  setProgram(): void {}
  setSampler1BitmapData(): void {}
  setSampler2BitmapData(): void {}
  setProgramConstantsFromVector(): void {}
  setProgramConstantsFromMatrix(): void {}
  batchStart(): void {
    this.note('batchStart');
  }
  batchStop(): void {
    this.note('batchStop');
  }
  batchLevel(): void {}
  enter(needBackBuffer: boolean): void {
    this.note('enter', needBackBuffer);
  }
  present(): void {
    this.note('present');
  }
  dirty(): boolean {
    return false;
  }
  configureBackBuffer(width: number, height: number): void {
    this.contextScope.__setTo(0, 0, width, height);
  }
  frameNumber(): void {}
  frameRate(): void {}
  flush(): void {}
  finish(): void {}
  context(): WContext3D {
    return this.device;
  }
  maxTextureWidth(): number {
    return this.device.maxTextureWidth;
  }
  maxTextureHeight(): number {
    return this.device.maxTextureHeight;
  }
  createTexture(...a: Parameters<WContext3D['createTexture']>): WTexture {
    return this.device.createTexture(...a);
  }
  popTextureFromCache(...a: Parameters<WContext3D['popTextureFromCache']>): WTexture | null {
    return this.device.popTextureFromCache(...a);
  }
  pushTextureToCache(texture: WTexture): boolean {
    return this.device.pushTextureToCache(texture);
  }
  updatePixelsAtBitmapData(): void {}
  fetchPixels(): null {
    return null;
  }
}
