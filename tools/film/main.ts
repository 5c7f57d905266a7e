// Makes the app's films and writes them into the folder that is given as argument, with their fonts and the data of the
// drawings. `films.json` describes the films, `fonts.json` lists the fonts for all other texts, and `faults.json` lists
// what the game needs but its film lacks, which builds report as warnings. `clips.d.ts` has the types of the clips.
import fs from 'node:fs';
import path from 'node:path';
import SparkMD5 from 'spark-md5';
import { loadButtons, MAIN } from '../../assets/film/buttons';
import { load } from '../../assets/film/catalogue';
import { faults } from '../../assets/film/check';
import { loadControls } from '../../assets/film/controls';
import { DEVICE_FONTS, type FontFile } from '../../assets/film/fonts';
import { film } from '../../assets/film/format';
import { undrawn } from '../../assets/film/required';
import { startCodec } from '../../src/playerglobal/native/codec/startCodec';
import { swf } from '../../src/playerglobal/native/format/swf/registry';
import { ByteArray } from '../../src/playerglobal/utils/ByteArray';
import { BUTTONS_FILM, CONTROLS_FILM, GAME_FILM } from '../../src/start/filmPaths';
import { clipTypes } from './clipTypes';
import { subset } from './subset';
import { type Assets, writeFilm } from './writeFilm';

const SOUNDS = 'assets/sounds/mp3';
const sounds = Object.fromEntries(
  fs.readdirSync(SOUNDS).map((file) => [path.parse(file).name, fs.readFileSync(path.join(SOUNDS, file))]),
);

/** The films by the path under which the app finds them. The game's film must be the first. */
const films: Record<string, () => Promise<Assets>> = {
  [GAME_FILM]: async () => ({ film: await load(), main: 'MainTimeline', width: 640, height: 480, sounds, undrawn }),
  [CONTROLS_FILM]: async () => ({ film: await loadControls(), main: 'library', width: 1024, height: 538 }),
  [BUTTONS_FILM]: async () => ({ film: await loadButtons(), main: MAIN, width: 1024, height: 768 }),
};

const [folder = '.'] = process.argv.slice(2);
const write = (file: string, content: Uint8Array | string): string => {
  fs.writeFileSync(path.join(folder, file), content);
  return file;
};
/** Writes a font and returns the file's name. Equal fonts share a file. */
const writeFont = async ({ file }: FontFile): Promise<string> => {
  const font = await subset(file);
  return write(`${SparkMD5.ArrayBuffer.hash(font.slice().buffer)}.ttf`, font);
};
await startCodec();
const made = [];
for (const [filmPath, prepare] of Object.entries(films)) {
  // The names of the film's classes and fonts contain this hash. It is made from the path, not from the content, so that
  // they stay the same when a drawing changes.
  const hash = `__${SparkMD5.hash(filmPath)}`;
  const [project] = filmPath.split('/');
  const assets = await prepare();
  const { bytes, fonts, sounds, symbols } = writeFilm(assets);
  const fontFiles: Record<string, string> = {};
  for (const [id, font] of fonts)
    fontFiles[`${project}/embedded|regular::${hash}|${id}|${font.name}`] = await writeFont(font);
  made.push({
    path: filmPath,
    hash,
    contentHash: swf.hash(new ByteArray().__fromArrayBuffer(bytes.slice())),
    file: write(`${hash}.swf`, bytes),
    drawn: write(`${hash}.json`, JSON.stringify(assets.film)),
    fonts: fontFiles,
    sounds: Object.fromEntries([...sounds].map(([id, file]) => [id, write(`${hash}-${id}.mp3`, file)])),
    symbols,
  });
}
write('films.json', JSON.stringify(made));
const deviceFonts: Record<string, string> = {};
for (const font of DEVICE_FONTS)
  deviceFonts[`{playerglobal}/device|${font.style}::${font.name}`] = await writeFont(font);
write('fonts.json', JSON.stringify(deviceFonts));
write('faults.json', JSON.stringify(faults()));
write('clips.d.ts', clipTypes(film));
