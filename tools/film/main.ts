// Makes the films of the app and writes them, with their fonts, into the folder that the call names. `films.json` tells of them;
// beside each film lies its data as it was drawn.
import fs from 'node:fs';
import path from 'node:path';
import { md5 } from '@noble/hashes/legacy.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import { load } from '../../assets/film/catalogue';
import { FONTS } from '../../assets/film/fonts';
import { undrawn } from '../../assets/film/required';
import { startCodec } from '../../src/playerglobal/native/codec/startCodec';
import { SWF } from '../../src/playerglobal/native/format/swf/SWF';
import { ByteArray } from '../../src/playerglobal/utils/ByteArray';
import { type Assets, writeFilm } from './writeFilm';

const PROJECT = 'Torvane4Skarnhold';
const SOUNDS = 'assets/sounds/mp3';

const sounds = Object.fromEntries(
  fs.readdirSync(SOUNDS).map((file) => [path.parse(file).name, fs.readFileSync(path.join(SOUNDS, file))]),
);
/** By path within the project. */
const films: Record<string, () => Promise<Assets>> = {
  'assets/Skarnhold_final.swf': async () => ({
    film: await load(),
    main: 'MainTimeline',
    width: 640,
    height: 480,
    frameRate: 24,
    fonts: FONTS,
    sounds,
    undrawn,
  }),
};

const [folder = '.'] = process.argv.slice(2);
await startCodec();
const made = [];
for (const [file, assets] of Object.entries(films)) {
  const filmPath = `{${PROJECT}}/${file}`;
  const key = `__${bytesToHex(md5(utf8ToBytes(filmPath)))}`; // class names and fonts hang on it: it must outlive the content
  const given = await assets();
  const { bytes, fonts, rests } = writeFilm(given);
  const { base, name: title } = path.parse(file);
  fs.writeFileSync(path.join(folder, base), bytes);
  fs.writeFileSync(path.join(folder, `${title}.json`), JSON.stringify(given.film));
  const fontFiles = Object.values(FONTS).map(({ name, file: font }) => {
    fs.writeFileSync(path.join(folder, `${name}.ttf`), font);
    return [`{${PROJECT}}/embedded|regular::${key}|${fonts[name]}|${name}`, `${name}.ttf`];
  });
  made.push({
    path: filmPath,
    key,
    contentKey: SWF.generateHash(new ByteArray().__fromArrayBuffer(bytes.slice()), null),
    file: base,
    fonts: Object.fromEntries(fontFiles),
    rests,
  });
}
fs.writeFileSync(path.join(folder, 'films.json'), JSON.stringify(made));
