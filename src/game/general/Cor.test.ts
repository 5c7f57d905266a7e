/*
 * Gives `Gamepad.viewport` four sizes in turn and has `Cor.onResize` derive the scale and margins
 * that the conversions then use.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Gamepad } from '../../controls/Gamepad';
import { Rectangle } from '../../playerglobal/flash';
import { Cor } from './Cor';

test('positions are converted between the stage and the game', (t) => {
  // `margin` is in stage pixels, but `Cor.sideMargin` in pixels of the game. In the first case,
  // (2340 - 640 * 2.25) / 2 = 450, which is a `sideMargin` of 200.
  const cases: [width: number, height: number, scale: number, margin: number][] = [
    [2340, 1080, 2.25, 450],
    [1280, 720, 1.5, 160],
    [800, 600, 1.25, 0],
    [600, 800, 0.9375, 0],
  ];
  for (const [width, height, scale, margin] of cases) {
    t.mock.getter(Gamepad, 'viewport', () => new Rectangle(10, 20, width, height));
    Cor.onResize();
    assert.deepEqual([Cor.gamepadScale, Math.round(Cor.sideMargin * scale)], [scale, margin]);
    assert.deepEqual(
      [Cor.toStageX(0), Cor.toStageX(640), Cor.toStageY(0)],
      [10 + margin, 10 + margin + 640 * scale, 20],
    );
    assert.deepEqual([Cor.toGameX(Cor.corX(64)), Cor.toGameY(Cor.corY(48))], [64, 48]);
    assert.deepEqual([Cor.corX_(Cor.toStageX(64)), Cor.corY_(Cor.toStageY(48))], [64, 48]);
  }
});
