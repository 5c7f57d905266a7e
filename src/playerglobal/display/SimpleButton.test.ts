import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { FakeStage } from '../../../tools/testing/fakes/stage';
import { MouseEvent } from '../events/inputEvents';
import { Matrix } from '../geom/Matrix';
import { Dirty, Search } from '../native/display/flags';
import { Bitmap } from './Bitmap';
import { BitmapData } from './BitmapData';
import type { DisplayObject } from './DisplayObject';
import { MorphShape } from './MorphShape';
import { MovieClip } from './MovieClip';
import { Shape } from './Shape';
import { SimpleButton } from './SimpleButton';
import { Sprite } from './Sprite';

let stage: FakeStage;
beforeEach(() => {
  stage = FakeStage.start();
});
class Clip extends MovieClip {
  declare starts: number;
  override gotoAndPlay(): void {
    this.starts = (this.starts ?? 0) + 1;
  }
}
const square = (name: string, size = 20): Sprite => {
  const sprite = new Sprite();
  sprite.name = name;
  sprite.graphics.beginFill(1);
  sprite.graphics.drawRect(0, 0, size, size);
  return sprite;
};
const shown = (button: SimpleButton): string | null | undefined => button.__internal.__currentState?.name;
const targetAt = (x: number, y: number): string | null | undefined => {
  const list: DisplayObject[] = [];
  stage.__internal.__hitTest(x, y, true, list, Search.MOUSE, stage.__internal);
  return list.at(-1)?.name;
};

test('the states of a button', () => {
  const button = new SimpleButton(square('up'), square('over'), square('down'));
  stage.addChild(button);
  const seen: (string | null | undefined)[] = [];
  for (const type of ['mouseOver', 'mouseDown', 'mouseOut', 'mouseUp', 'click'])
    button.addEventListener(type, () => seen.push(shown(button)));
  const after = (type: string, buttonDown = false) => {
    const event = new MouseEvent(type);
    event._buttonDown = buttonDown;
    button.__dispatchMouse(event);
    return shown(button);
  };
  assert.deepEqual(
    [after('mouseOver'), after('mouseDown'), after('mouseOut'), after('mouseOver', true), after('mouseUp')],
    ['over', 'down', 'up', 'up', 'over'],
  );
  assert.deepEqual(seen, ['over', 'down', 'up', 'up', 'over'], 'listeners see the new state');
  assert.equal(after('mouseOut'), 'up');
  button.overState = null;
  assert.deepEqual([after('mouseOver'), after('mouseDown'), after('mouseUp')], ['up', 'down', 'up']);
});

test('what a button shows', () => {
  const holder = new Sprite();
  const [clip, over] = [new Clip(), square('over')];
  holder.addChild(clip);
  const group = new Sprite();
  group.addChild(holder);
  const button = new SimpleButton();
  stage.addChild(button);
  button.overState = over;
  assert.equal(shown(button), 'over', 'the first that it gets');
  button.upState = holder;
  assert.equal(shown(button), 'over');
  button.__dispatchMouse(new MouseEvent('mouseOut'));
  assert.deepEqual([clip.starts, group.numChildren, holder.parent, holder.stage], [1, 0, null, null]);
  button.upState = clip;
  assert.deepEqual([button.__internal.__currentState, holder.numChildren, clip.starts], [clip, 0, 2]);
  button.__dispatchMouse(new MouseEvent('mouseDown'));
  assert.equal(button.__internal.__currentState, null);
  stage.validate();
  assert.deepEqual([button.__internal.__currentState, clip.starts], [clip, 3], 'a press without down state');
});

test('a clip that begins anew after a press may take its own button away', () => {
  const [clip, box] = [new Clip(), new Sprite()];
  const button = new SimpleButton(clip);
  for (const o of [new Sprite(), button]) box.addChild(o);
  stage.addChild(box);
  stage.validate();
  clip.gotoAndPlay = () => box.removeChildren();
  button.__dispatchMouse(new MouseEvent('mouseDown'));
  stage.validate();
  box.addChild(square('next'));
  assert.match(stage.validate()?.join() ?? '', /drawImage/);
});

test('game code may show a state elsewhere for a while, and the button shows nothing meanwhile', () => {
  const up = new Bitmap(new BitmapData(20, 20));
  const [button, other, box] = [new SimpleButton(up, square('over')), new SimpleButton(), new Sprite()];
  Object.assign(button, { x: 100, name: 'button' });
  other.x = 200;
  for (const o of [box, button, other]) stage.addChild(o);
  /** Where it is drawn, and whether the button can be hit. */
  const look = () => {
    stage.__internal.__setDirty(Dirty.WORLD);
    const log = stage.validate() ?? [];
    const drawn = log.flatMap((line, i) =>
      line.startsWith('drawImage') ? (log[i + 1] as string).split(' ').at(-2) : [],
    );
    return [drawn.join(), up.stage, targetAt(110, 10)];
  };
  const send = (type: string) => button.__dispatchMouse(new MouseEvent(type));
  assert.deepEqual(look(), ['100', null, 'button']);
  box.addChild(up);
  assert.deepEqual(look(), ['0', stage, undefined]);
  send('mouseDown');
  assert.deepEqual(look(), ['0', stage, undefined], 'a press without a down state');
  box.removeChild(up);
  assert.deepEqual(look(), ['100', null, 'button']);
  other.upState = up;
  assert.deepEqual(look(), ['200', null, undefined]);
  stage.removeChild(button);
  assert.equal(up.__internal._stage, stage);
  stage.addChild(button);
  other.upState = null;
  assert.deepEqual(look(), ['100', null, 'button']);
  box.addChild(up);
  send('mouseOver');
  stage.validate();
  assert.equal(up.parent, box, 'it stays there while the button shows another');
});

test('what a button is hit by keeps its own stage where it stands in a container', () => {
  const [group, button, area] = [new Sprite(), new SimpleButton(), square('area')];
  let told = 0;
  area.addEventListener('addedToStage', () => told++);
  group.addChild(area);
  group.addChild(button);
  button.hitTestState = area;
  stage.addChild(group);
  assert.deepEqual([told, area.stage], [1, stage]);
  group.removeChild(button);
  assert.equal(area.stage, stage);
});

test('where a button is hit', () => {
  const button = new SimpleButton(square('up'));
  button.name = 'button';
  const parent = new Sprite();
  parent.name = 'parent';
  parent.addChild(button);
  stage.addChild(parent);
  button.x = 100;
  stage.validate();
  assert.deepEqual([targetAt(110, 10), targetAt(130, 10)], ['button', undefined]);
  button.hitTestState = square('hit', 50);
  assert.deepEqual([targetAt(130, 10), targetAt(151, 10), button.width], ['button', undefined, 20]);
  button.x = 0;
  assert.deepEqual([targetAt(30, 10), targetAt(130, 10)], ['button', undefined]);
  assert.equal(button.hitTestState.__internal.__renderParent, null);
  button.__dispatchMouse(new MouseEvent('mouseDown'));
  assert.equal(targetAt(30, 10), 'button', 'also right after a press without down state');
  button.mouseEnabled = false;
  assert.equal(targetAt(30, 10), 'parent');
  button.mouseEnabled = true;
  button.scaleX = 0;
  assert.equal(targetAt(0, 10), undefined);
});

test('a morph shows the shape of its ratio', () => {
  const morph = new MorphShape();
  stage.addChild(morph);
  morph.x = 50;
  const state = (size: number): Shape => {
    const shape = new Shape();
    shape.graphics.beginFill(1);
    shape.graphics.drawRect(0, 0, size, 10);
    return shape;
  };
  morph.__internal.__shapeStates = new Map([
    [0, state(10)],
    [0.5, state(20)],
  ]);
  const at = (ratio: number) => {
    morph.__setRatio(ratio);
    const drawn = stage.validate()?.filter((line) => line.startsWith('  at'));
    return [morph.width, morph.hitTestPoint(65, 5, true), drawn?.join()];
  };
  const place = (size: number) =>
    `  at ${new Matrix(size, 0, 0, 10, 50)
      .toString()
      .match(/[\d.]+/g)
      ?.join(' ')}`;
  assert.deepEqual(
    [at(0), at(0.5)],
    [
      [10, false, place(10)],
      [20, true, place(20)],
    ],
  );
  assert.equal(at(0.7)[0], 20, 'nobody made that one');
});
