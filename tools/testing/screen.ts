// A stage with its own canvas. It draws frames like the real one, and tests can read the pixels.
import { BitmapStore } from '../../src/playerglobal/native/bitmap/BitmapStore';
import { current } from '../../src/playerglobal/native/now';
import { WebGLContext2D } from '../../src/playerglobal/native/renderer/WebGLContext2D';
import { FakeStage } from './fakes/stage';

export class Screen {
  readonly stage = FakeStage.start();
  readonly ctx = new WebGLContext2D(document.createElement('canvas'));
  constructor(readonly size: number) {
    this.ctx.configureBackBuffer(size, size);
    this.ctx.atlas.level = 1;
    current.ctx = this.ctx;
  }
  draw(): void {
    this.stage.drawFrame(this.ctx);
  }
  read(): Uint8Array {
    const copy = new BitmapStore(this.size, this.size);
    this.ctx.readPixels(copy);
    const pixels = copy.__allocPixels().slice();
    copy.dispose();
    return pixels;
  }
}
