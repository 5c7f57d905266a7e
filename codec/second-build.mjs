// Makes NAME.asm.js, the build for hosts without WebAssembly, out of NAME.wasm: a classic script that leaves one function.
// usage: second-build.mjs [folder name], this folder's dist/ and "codec" by default
import { readFileSync, writeFileSync } from 'node:fs';
import binaryen from 'binaryen';
import { transformSync } from 'esbuild';

const [folder = `${import.meta.dirname}/dist`, name = 'codec'] = process.argv.slice(2);
const text = binaryen.readBinary(readFileSync(`${folder}/${name}.wasm`)).emitAsmjs();
// binaryen writes an ES module that imports its environment; ours takes it as an argument.
const [start, end] = [text.indexOf('\nfunction '), text.indexOf('\nvar retasmFunc')];
if (start < 0 || end < 0) throw new Error('unexpected text from binaryen');
const script = `globalThis.${name}SecondBuild = function (imports) {${text.slice(start, end)}\nreturn asmFunc(imports);\n}`;
writeFileSync(`${folder}/${name}.asm.js`, transformSync(script, { minify: true, target: 'es2015' }).code);
