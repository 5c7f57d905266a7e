// 500 labels, as a battle has them over its units: what a frame costs in which 50 of them change, and beside pixi.js with the same font.

import lilita from '@expo-google-fonts/lilita-one/400Regular/LilitaOne_400Regular.ttf';
import { BitmapFont, BitmapText, Container, WebGLRenderer } from 'pixi.js';
import type { Sprite } from '../src/playerglobal/display/Sprite';
import { startCodec } from '../src/playerglobal/native/codec/startCodec';
import { current } from '../src/playerglobal/native/now';
import { WebGLContext2D } from '../src/playerglobal/native/renderer/WebGLContext2D';
import { addFont } from '../src/playerglobal/native/text/loadFonts';
import { TextField } from '../src/playerglobal/text/TextField';
import { bench } from '../tools/testing/bench';
import { FakeStage } from '../tools/testing/fakes/stage';

const LABELS = 500;
const SIZE = 18;
const WIDTH = 640;
const HEIGHT = 480;
const placeOf = (i: number) => [(i * 37) % (WIDTH - 60), (i * 91) % (HEIGHT - 30)] as const;
/** Numbers of one to four digits. */
const textOf = (i: number, frame: number): string =>
  String((i * 7919 + frame * 104729) % 10 ** (1 + ((i + frame) % 4)));

interface Label {
  text: string;
  x: number;
}
type Change = (label: Label, i: number, frame: number) => void;
const write: Change = (label, i, frame) => {
  label.text = textOf(i, frame);
};
const move: Change = (label, i, frame) => {
  label.x = placeOf(i)[0] + (frame % 20);
};

/** Each call is a frame in which every `step`-th label changes. */
function frames(labels: readonly Label[], change: Change, step: number, draw: () => void): () => void {
  let count = 0;
  const frame = () => {
    count++;
    for (let i = count % step; i < labels.length; i += step) change(labels[i] as Label, i, count);
    draw();
  };
  for (let i = 0; i < 100; i++) frame(); // the first ones make everything
  return frame;
}
/** Made by the first call, which isn't timed. */
function late(make: () => Promise<() => void>): () => void | Promise<void> {
  let frame: (() => void) | null = null;
  return () => {
    if (frame) return frame();
    return make().then((made) => {
      frame = made;
    });
  };
}
const gls: (WebGLRenderingContext | WebGL2RenderingContext)[] = [];

let ctx: WebGLContext2D | null = null;
async function startOurs(): Promise<WebGLContext2D> {
  await startCodec();
  addFont('device|regular::Lilita One', lilita);
  const made = new WebGLContext2D(document.createElement('canvas'));
  made.configureBackBuffer(WIDTH, HEIGHT);
  gls.push(made.context().__gl);
  return made;
}
async function ours(change: Change, step: number): Promise<() => void> {
  ctx ??= await startOurs();
  const context = ctx;
  const stage = FakeStage.start();
  current.ctx = context;
  const labels = Array.from({ length: LABELS }, (_, i) => {
    const label = new TextField();
    label.defaultTextFormat = Object.assign(label.defaultTextFormat, {
      font: 'Lilita One',
      size: SIZE,
      color: 0xffffff,
    });
    [label.x, label.y] = placeOf(i);
    label.text = textOf(i, 0);
    (stage as unknown as Sprite).addChild(label);
    return label;
  });
  return frames(labels, change, step, () => {
    stage.drawFrame(context);
    context.present();
  });
}

async function startPixi(): Promise<void> {
  document.fonts.add(await new FontFace('Lilita One', lilita.slice().buffer).load());
  const style = { fontFamily: 'Lilita One', fontSize: SIZE, fill: 0xffffff };
  BitmapFont.install({ name: 'lilita', style, chars: '0123456789' });
}
let isPixiStarted = false;
async function pixi(change: Change, step: number): Promise<() => void> {
  if (!isPixiStarted) await startPixi();
  isPixiStarted = true;
  const renderer = new WebGLRenderer();
  await renderer.init({ width: WIDTH, height: HEIGHT, antialias: true });
  gls.push(renderer.gl);
  const stage = new Container();
  const labels = Array.from({ length: LABELS }, (_, i) => {
    const label = new BitmapText({ text: textOf(i, 0), style: { fontFamily: 'lilita', fontSize: SIZE } });
    label.position.set(...placeOf(i));
    return stage.addChild(label);
  });
  return frames(labels, change, step, () => renderer.render(stage));
}

const pixel = new Uint8Array(4);
const settle = () => {
  for (const gl of gls) gl.readPixels(0, 0, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, pixel);
};
for (const [name, change, step] of [
  ['500 labels, 50 change', write, 10],
  ['where 50 move', move, 10],
  ['where all change', write, 1],
] as const)
  bench(name, { ours: late(() => ours(change, step)), 'pixi.js': late(() => pixi(change, step)) }, 0.8, settle);
