import type { WebGLContext2D } from '../src/contracts/context2d';
import { RecordingContext2D } from '../src/contracts/fakes/context2d';
import { FakeStage } from '../src/contracts/fakes/stage';
import { Shape } from '../src/playerglobal/display/Shape';
import { Sprite } from '../src/playerglobal/display/Sprite';
import { bench } from '../tools/testing/bench';

/** The walks alone: a context that draws nothing. */
class QuietContext extends RecordingContext2D {
  static {
    for (const name of ['save', 'restore', 'colorTransform', 'blendMode', 'drawGraphics'] as const)
      Object.assign(QuietContext.prototype, { [name]: () => null as unknown as WebGLContext2D });
  }
  override repeatBranches(branch: object | null): boolean {
    return branch !== null;
  }
}

/** Ten groups of ten groups of shapes. */
function tree(perGroup: number): { stage: FakeStage; shapes: Shape[] } {
  const stage = FakeStage.start();
  stage.context = new QuietContext();
  const shapes: Shape[] = [];
  for (let i = 0; i < 10; i++) {
    const outer = new Sprite();
    stage.addChild(outer);
    for (let j = 0; j < 10; j++) {
      const inner = new Sprite();
      outer.addChild(inner);
      for (let k = 0; k < perGroup; k++) {
        const shape = new Shape();
        shape.graphics.beginFill(1);
        shape.graphics.drawRect(0, 0, 10, 10);
        shape.x = 10 * k;
        inner.addChild(shape);
        shapes.push(shape);
      }
    }
  }
  return { stage, shapes };
}

/** Each call is a frame in which every `step`-th shape turns. */
function frames({ stage, shapes }: ReturnType<typeof tree>, step: number): () => void {
  let angle = 0;
  const frame = () => {
    angle = (angle + 1) % 180;
    for (let i = 0; i < shapes.length; i += step) (shapes[i] as Shape).__internal.rotation = angle;
    stage.validate();
  };
  for (let i = 0; i < 100; i++) frame(); // the first ones make everything
  return frame;
}

bench(
  'a frame in which 50 of 5,000 objects move',
  { ours: frames(tree(50), 100), '50 of 100': frames(tree(1), 2), '5,000 of 5,000': frames(tree(50), 1) },
  2,
);
bench('a frame in which none of 5,000 objects moves', { ours: frames(tree(50), Number.POSITIVE_INFINITY) });
