/*
 * Checks in a real page that wide clips fit their parts to the stage when they appear and again
 * after a resize, except for the fixed one. Films and classes must be registered before clips are
 * made.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import films from 'made-films';
import { stageFrames, startStage } from '../../../tools/testing/stage';
import 'all-classes';
import { type DisplayObject, Event } from '../../playerglobal/flash';
import { startCodec } from '../../playerglobal/native/codec/startCodec';
import { SWF } from '../../playerglobal/native/format/swf/SWF';
import { ByteArray } from '../../playerglobal/utils/ByteArray';
import { Cor } from '../general/Cor';
import { make } from '../general/make';
import { defineSymbols } from './symbols';

test('wide clips cover screens of any size', async () => {
  await startCodec();
  for (const { bytes, hash } of films) SWF.createInstance(new ByteArray().__fromArrayBuffer(bytes), hash).register();
  defineSymbols();
  const stage = startStage();
  stage.scaleMode = 'noScale';
  const resize = async (width: number, height: number): Promise<void> => {
    // Listens before the size changes, so that the event can't be missed.
    const isDone = new Promise((ok) => stage.addEventListener(Event.RESIZE, ok));
    Object.assign(document.body.style, { width: `${width}px`, height: `${height}px` });
    await isDone;
    await stageFrames(1);
  };
  await resize(1024, 768);
  Cor.initialize(stage);
  const parts = [
    ['1582_37', 'tr'],
    ['38_3034', 'tr2'],
    ['5535_2625', 'bg_slot'],
    ['5575_2642', 'bg_slot'], // keeps its first size
    ['6234_2941', 'bg3'],
    ['6904_3211', 'bg'],
  ] as const;
  const clips = parts.map(([symbol]) => make(`Skarnhold_final_fla::Symbol${symbol}`));
  // The sky's layout starts from the clip's own x, so this offset shows up in its results: 100,
  // later -113.
  for (const clip of clips) stage.addChild(clip).x = 100;
  await stageFrames(1);
  const read = (): string[] =>
    clips.map((clip, i) => {
      const { x, width, height } = Reflect.get(clip, parts[i]?.[1] ?? '') as DisplayObject;
      // Only the sky, at index 4, has a layout that sets a height.
      return `${x.toFixed()} ${width.toFixed()}${i === 4 ? ` ${height.toFixed()}` : ''}`;
    });
  assert.deepEqual(read(), ['0 640', '32 640', '-389 726', '-389 726', '100 640 480', '-389 728']);
  await resize(2400, 1080);
  // The scale is now 1080 / 480 = 2.25, so the width is 2400 / 2.25 = 1067 and each side strip
  // (1067 - 640) / 2 = 213.
  assert.deepEqual(read(), ['-213 1067', '-181 1067', '-602 1128', '-389 726', '-113 1067 480', '-602 1129']);
});
