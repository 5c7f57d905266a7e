// The stage for page tests. It fills the page.

import { Shape } from '../../src/playerglobal/display/Shape';
import { Sprite } from '../../src/playerglobal/display/Sprite';
import { Stage } from '../../src/playerglobal/display/Stage';
import { current } from '../../src/playerglobal/native/now';
import type { StageOptions } from '../../src/playerglobal/native/stage/settings';
import { cdp } from './driver';

export function startStage(options: StageOptions = {}, documentClass: new () => Sprite = Sprite): Stage {
  Object.assign(document.body.style, { margin: '0', height: '100vh' });
  const showApplication = (stage: Stage) => void stage.addChild(new documentClass());
  return new Stage(documentClass, 0, 0, null, { parent: document.body, autoSize: 20, showApplication, ...options });
}
/** Starts a stage and waits until it can be clicked. Its canvas is hidden until the first frame has been drawn. */
export async function showStage(...options: Parameters<typeof startStage>): Promise<Stage> {
  const stage = startStage(...options);
  while (stage.__page.__canvas.style.visibility) await pageFrames(1);
  return stage;
}
/** Waits for a number of frames of the page. */
export async function pageFrames(count: number): Promise<void> {
  for (let i = 0; i < count; i++) await new Promise(requestAnimationFrame);
}
/** Waits for a number of frames of the stage, which has fewer than the page. Earlier changes have then been drawn. */
export async function stageFrames(count: number): Promise<void> {
  for (const end = current.frame + count; current.frame < end; ) await pageFrames(1);
}
/** Changes the page's screen. If there is a stage, waits until it shows the new size. */
export async function setScreen(width: number, height: number, deviceScaleFactor = 1): Promise<void> {
  const isFlat = width > height;
  const screenOrientation = { type: isFlat ? 'landscapePrimary' : 'portraitPrimary', angle: isFlat ? 90 : 0 };
  const screen = { width, height, deviceScaleFactor, mobile: false, screenOrientation };
  await cdp('Emulation.setDeviceMetricsOverride', screen);
  while (innerWidth !== width || innerHeight !== height || devicePixelRatio !== deviceScaleFactor) await pageFrames(1);
  await pageFrames(1); // the browser sends the page's resize event with the next frame
  const { stage } = current;
  if (!stage) return;
  await stageFrames(1); // the stage measures the page in its next frame
  const { __page } = stage;
  while (__page.__viewportWidth !== __page.__pageWidth || __page.__viewportHeight !== __page.__pageHeight)
    await pageFrames(1);
  await stageFrames(1);
}
export function box(name: string, x: number, y: number, size = 100): Sprite {
  const sprite = new Sprite();
  const shape = new Shape();
  shape.graphics.beginFill(0xff0000);
  shape.graphics.drawRect(0, 0, size, size);
  sprite.addChild(shape);
  sprite.name = name;
  sprite.x = x;
  sprite.y = y;
  return sprite;
}
