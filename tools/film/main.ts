// Makes the films of the app and writes them into the folder that the call names, with their fonts and their data as drawn.
// `films.json` tells of them, `fonts.json` of the fonts for texts without one, `faults.json` what the game would miss in its film.
import fs from 'node:fs';
import path from 'node:path';
import SparkMD5 from 'spark-md5';
import { loadButtons, MAIN } from '../../assets/film/buttons';
import { load } from '../../assets/film/catalogue';
import { faults } from '../../assets/film/check';
import { loadControls } from '../../assets/film/controls';
import { DEVICE_FONTS, FONTS, type FontFile } from '../../assets/film/fonts';
import { undrawn } from '../../assets/film/required';
import { startCodec } from '../../src/playerglobal/native/codec/startCodec';
import { SWF } from '../../src/playerglobal/native/format/swf/SWF';
import { ByteArray } from '../../src/playerglobal/utils/ByteArray';
import { subset } from './subset';
import { type Assets, writeFilm } from './writeFilm';

const SOUNDS = 'assets/sounds/mp3';
const sounds = Object.fromEntries(
  fs.readdirSync(SOUNDS).map((file) => [path.parse(file).name, fs.readFileSync(path.join(SOUNDS, file))]),
);

/** By the component that brings them and their path in it. The game's film comes first. */
const films: Record<string, () => Promise<Assets>> = {
  '{Torvane4Skarnhold}/assets/Skarnhold_final.swf': async () => ({
    film: await load(),
    main: 'MainTimeline',
    width: 640,
    height: 480,
    frameRate: 24,
    fonts: FONTS,
    sounds,
    undrawn,
  }),
  '{controls}/component/library.swf': async () => ({
    film: await loadControls(),
    main: 'library',
    width: 1024,
    height: 538,
    frameRate: 24,
    fonts: FONTS,
    sounds: {},
    undrawn: [],
  }),
  '{Buttons}/component/library.swf': async () => ({
    film: await loadButtons(),
    main: MAIN,
    width: 1024,
    height: 768,
    frameRate: 24,
    fonts: FONTS,
    sounds: {},
    undrawn: [],
  }),
};

const [folder = '.'] = process.argv.slice(2);
const write = (file: string, content: Uint8Array | string): string => {
  fs.writeFileSync(path.join(folder, file), content);
  return file;
};
/** Two names for one font share a file. */
const writeFont = async ({ file }: FontFile): Promise<string> => {
  const font = await subset(file);
  return write(`${SparkMD5.ArrayBuffer.hash(font.slice().buffer)}.ttf`, font);
};
await startCodec();
const made = [];
for (const [filmPath, prepare] of Object.entries(films)) {
  const key = `__${SparkMD5.hash(filmPath)}`; // class names and fonts hang on it: it must outlive the content
  const [component] = filmPath.split('/');
  const assets = await prepare();
  const { bytes, fonts, symbols } = writeFilm(assets);
  const fontFiles: Record<string, string> = {};
  for (const [id, font] of fonts)
    fontFiles[`${component}/embedded|regular::${key}|${id}|${font.name}`] = await writeFont(font);
  made.push({
    path: filmPath,
    key,
    contentKey: SWF.generateHash(new ByteArray().__fromArrayBuffer(bytes.slice()), null),
    file: write(`${key}.swf`, bytes),
    drawn: write(`${key}.json`, JSON.stringify(assets.film)),
    fonts: fontFiles,
    symbols,
  });
}
write('films.json', JSON.stringify(made));
const deviceFonts: Record<string, string> = {};
for (const font of DEVICE_FONTS)
  deviceFonts[`{playerglobal}/device|${font.style}::${font.name}`] = await writeFont(font);
write('fonts.json', JSON.stringify(deviceFonts));
write('faults.json', JSON.stringify(faults()));
