// Makes dist/codec.asm.js, the build for hosts without WebAssembly, out of dist/codec.wasm: a classic script that leaves one function.
import { readFileSync, writeFileSync } from 'node:fs';
import binaryen from 'binaryen';
import { transformSync } from 'esbuild';

const dist = new URL('./dist/', import.meta.url);
const text = binaryen.readBinary(readFileSync(new URL('codec.wasm', dist))).emitAsmjs();
// binaryen writes an ES module that imports its environment; ours takes it as an argument.
const [start, end] = [text.indexOf('\nfunction '), text.indexOf('\nvar retasmFunc')];
if (start < 0 || end < 0) throw new Error('unexpected text from binaryen');
const script = `globalThis.codecSecondBuild = function (imports) {${text.slice(start, end)}\nreturn asmFunc(imports);\n}`;
writeFileSync(new URL('codec.asm.js', dist), transformSync(script, { minify: true, target: 'es2015' }).code);
