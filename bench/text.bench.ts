// Compares text with pixi.js in the same font. 500 labels are shown, as over the units of a battle, and 50 of them
// change in each frame.
import lilita from '@expo-google-fonts/lilita-one/400Regular/LilitaOne_400Regular.ttf';
import { BitmapFont, BitmapText, Container } from 'pixi.js';
import { Sprite } from '../src/playerglobal/display/Sprite';
import { startCodec } from '../src/playerglobal/native/codec/startCodec';
import { addFont } from '../src/playerglobal/native/text/loadFonts';
import { TextField } from '../src/playerglobal/text/TextField';
import { TextFormat } from '../src/playerglobal/text/TextFormat';
import { bench } from '../tools/testing/bench';
import { HEIGHT, later, startPixi, startStage, WIDTH } from './scenes';

const LABELS = 500;
const SIZE = 18;
/**
 * Spreads the labels over the stage, but starts them at least 60 pixels from its right edge and 30
 * from its bottom. Label 20 gets x = 740 % 580 = 160 and y = 1820 % 450 = 20.
 */
const placeOf = (i: number) => [(i * 37) % (WIDTH - 60), (i * 91) % (HEIGHT - 30)] as const;
/** Numbers of one to four digits. */
const textOf = (i: number, frame: number): string =>
  String((i * 7919 + frame * 104729) % 10 ** (1 + ((i + frame) % 4)));

/**
 * What `TextField` and `BitmapText` have in common, so that the same changes can be made to both.
 */
interface Label {
  text: string;
  x: number;
}
type Change = (label: Label, i: number, frame: number) => void;
const write: Change = (label, i, frame) => {
  label.text = textOf(i, frame);
};
/**
 * Starts from the label's first place, so labels don't drift away. Label 3 changes in frames 3, 13
 * and 23 and is moved by 3, 13 and 3 pixels, so its position differs each time.
 */
const move: Change = (label, i, frame) => {
  label.x = placeOf(i)[0] + (frame % 20);
};

/** Returns a function that changes every tenth label and draws a frame. */
function frames(labels: readonly Label[], change: Change, draw: () => void): () => void {
  let count = 0;
  const frame = () => {
    count++;
    // Frame 13 changes the labels 3, 13, 23 and so on up to 493, which are 50 of 500. After ten
    // frames, all have changed once.
    for (let i = count % 10; i < labels.length; i += 10) change(labels[i]!, i, count);
    draw();
  };
  for (let i = 0; i < 100; i++) frame(); // fills all caches before the measurement
  return frame;
}
/**
 * The codec and the font come first, because the labels below already get their format and text
 * here.
 */
async function ours(change: Change): Promise<() => void> {
  await startCodec();
  addFont('device|regular::Lilita One', lilita);
  const { stage, draw } = startStage();
  const layer = new Sprite();
  stage.addChild(layer);
  const labels = Array.from({ length: LABELS }, (_, i) => {
    const label = new TextField();
    label.defaultTextFormat = new TextFormat('Lilita One', SIZE);
    [label.x, label.y] = placeOf(i);
    label.text = textOf(i, 0);
    return layer.addChild(label) as TextField;
  });
  return frames(labels, change, draw);
}
/**
 * The browser must have loaded the font before pixi.js draws its digits into a bitmap font. Digits
 * are enough, since `textOf` returns nothing else.
 */
async function installFont(): Promise<void> {
  document.fonts.add(await new FontFace('Lilita One', lilita.slice().buffer).load());
  BitmapFont.install({ name: 'lilita', style: { fontFamily: 'Lilita One', fontSize: SIZE }, chars: '0123456789' });
}
/**
 * Keeps the promise, not a flag, so that a second benchmark waits for the same installation and
 * doesn't start another.
 */
let installed: Promise<void> | null = null;
async function pixi(change: Change): Promise<() => void> {
  installed ??= installFont();
  await installed;
  const { stage, draw } = await startPixi();
  const layer = stage.addChild(new Container());
  const labels = Array.from({ length: LABELS }, (_, i) => {
    const label = new BitmapText({ text: textOf(i, 0), style: { fontFamily: 'lilita', fontSize: SIZE } });
    label.position.set(...placeOf(i));
    return layer.addChild(label);
  });
  return frames(labels, change, draw);
}

bench('500 labels, of which 50 change', { ours: later(() => ours(write)), 'pixi.js': later(() => pixi(write)) }, 0.8);
bench('500 labels, of which 50 move', { ours: later(() => ours(move)), 'pixi.js': later(() => pixi(move)) }, 0.8);
