import assert from 'node:assert/strict';
import { test } from 'node:test';
import { canvas } from '../../../tools/testing/canvas';
import { Matrix } from '../geom/Matrix';
import { CanvasRenderer } from '../native/renderer/canvas/CanvasRenderer';
import menu from './fixtures/menu.svg';
import { Graphics } from './Graphics';

const number = (e: Element, name: string, otherwise = 0) => Number(e.getAttribute(name) ?? otherwise);
const colorOf = (text: string) => {
  const digits = text.slice(1);
  return Number.parseInt(digits.length === 3 ? digits.replace(/./g, '$&$&') : digits, 16);
};
const matrixOf = (e: Element) =>
  new Matrix(
    ...(/matrix\((.*)\)/
      .exec(e.getAttribute('transform') ?? '')?.[1]
      ?.split(' ')
      .map(Number) ?? []),
  );

/**
 * Draws an SVG element with its children. Supports only what `menu.svg` contains: groups, references, gradients, and
 * paths of lines and quadratic curves.
 */
function draw(g: Graphics, e: Element, outer: Matrix, alpha: number): void {
  if (e.tagName === 'defs') return;
  const matrix = matrixOf(e);
  matrix.concat(outer);
  const opacity = alpha * number(e, 'opacity', 1);
  const target = e.ownerDocument.querySelector(e.getAttribute('href') ?? 'none');
  for (const child of target ? [target] : e.children) draw(g, child, matrix, opacity);
  if (e.tagName === 'path') drawPath(g, e, matrix, opacity);
}
function drawPath(g: Graphics, e: Element, matrix: Matrix, alpha: number): void {
  const fill = e.getAttribute('fill') ?? 'none';
  const stroke = e.getAttribute('stroke');
  if (fill.startsWith('url')) beginGradient(g, e.ownerDocument.querySelector(fill.slice(4, -1)), matrix, alpha);
  else if (fill !== 'none') g.beginFill(colorOf(fill), alpha);
  if (stroke) {
    const width = number(e, 'stroke-width', 1) * matrix.__getAbsoluteScaleX();
    const [caps, joints] = [e.getAttribute('stroke-linecap'), e.getAttribute('stroke-linejoin')];
    g.lineStyle(width, colorOf(stroke), alpha, false, 'normal', caps ?? 'none', joints ?? 'miter', 4);
  }
  const point = (x: number, y: number) =>
    [matrix.a * x + matrix.c * y + matrix.tx, matrix.b * x + matrix.d * y + matrix.ty] as const;
  let start = point(0, 0);
  for (const [, command, text] of (e.getAttribute('d') ?? '').matchAll(/([MLQZ])([^MLQZ]*)/g)) {
    const [x = 0, y = 0, x2 = 0, y2 = 0] = (text?.match(/-?[\d.]+/g) ?? []).map(Number);
    if (command === 'M') start = point(x, y);
    if (command === 'M') g.moveTo(...start);
    if (command === 'Z') g.lineTo(...start);
    if (command === 'L') g.lineTo(...point(x, y));
    if (command === 'Q') g.curveTo(...point(x, y), ...point(x2, y2));
  }
  g.endFill();
  g.lineStyle();
}
function beginGradient(g: Graphics, e: Element | null, matrix: Matrix, alpha: number): void {
  assert.ok(e);
  const stops = [...e.children];
  const box = new Matrix();
  const isLinear = e.tagName === 'linearGradient';
  if (isLinear) {
    const [x1, y1, x2, y2] = ['x1', 'y1', 'x2', 'y2'].map((name) => number(e, name)) as [
      number,
      number,
      number,
      number,
    ];
    const [dx, dy] = [(x2 - x1) / 1638.4, (y2 - y1) / 1638.4];
    box.setTo(dx, dy, -dy, dx, (x1 + x2) / 2, (y1 + y2) / 2);
  } else {
    const r = number(e, 'r');
    box.createGradientBox(2 * r, 2 * r, 0, number(e, 'cx') - r, number(e, 'cy') - r);
  }
  box.concat(matrix);
  g.beginGradientFill(
    isLinear ? 'linear' : 'radial',
    stops.map((s) => colorOf(s.getAttribute('stop-color') ?? '')),
    stops.map((s) => alpha * number(s, 'stop-opacity', 1)),
    stops.map((s) => 255 * number(s, 'offset')),
    box,
  );
}

test("an SVG picture of the game's menu, drawn by Graphics, looks as the browser draws it", async () => {
  const expected = canvas(640, 480);
  const image = new Image();
  image.src = URL.createObjectURL(new Blob([menu], { type: 'image/svg+xml' }));
  await image.decode();
  expected.drawImage(image, 0, 0);

  const g = new Graphics();
  draw(g, new DOMParser().parseFromString(menu, 'image/svg+xml').documentElement, new Matrix(), 1);
  const drawn = canvas(640, 480);
  CanvasRenderer.renderGraphics(drawn, g.__drawing, new Matrix(), false, true);

  const [p, q] = [drawn, expected].map((ctx) => ctx.getImageData(0, 0, 640, 480).data) as [
    Uint8ClampedArray,
    Uint8ClampedArray,
  ];
  let different = 0;
  for (let i = 0; i < p.length; i++) if (Math.abs(p[i]! - q[i]!) > 32) different++;
  assert.ok(different < 200, `${different} of ${p.length} values differ`);
});
