// Converts NAME.wasm to NAME.asm.js, the build for hosts without WebAssembly. This is a classic script that defines one
// function, `NAMESecondBuild`, which returns the module's functions.
// usage: second-build.mjs [FOLDER [NAME]], by default "dist" next to this file, and "codec"
import { readFileSync, writeFileSync } from 'node:fs';
import binaryen from 'binaryen';
import { transformSync } from 'esbuild';

const [folder = `${import.meta.dirname}/dist`, name = 'codec'] = process.argv.slice(2);
const text = binaryen.readBinary(readFileSync(`${folder}/${name}.wasm`)).emitAsmjs();
// binaryen writes an ES module that imports the host's functions. The script gets them as an argument instead.
const [start, end] = [text.indexOf('\nfunction '), text.indexOf('\nvar retasmFunc')];
if (start < 0 || end < 0) throw new Error('binaryen has written an unknown form of module');
const module = text.slice(start, end);
const script = `globalThis.${name}SecondBuild = function (imports) {${module}\nreturn asmFunc(imports);\n}`;
writeFileSync(`${folder}/${name}.asm.js`, transformSync(script, { minify: true, target: 'es2015' }).code);
