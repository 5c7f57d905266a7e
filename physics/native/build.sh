#!/bin/bash
# Builds box2d.wasm and box2d.asm.js from third-party.tar.xz and the files in this folder. Needs emscripten (Debian's
# 3.1.6~dfsg-5 gives the same bytes) and `npm ci` in ../codec. Don't start it through npm: emcc would then use the
# wasm-opt of node_modules.
# usage: build.sh [OUTPUT FOLDER], dist/ by default
set -euo pipefail
cd "$(dirname "$0")/.."; here=$PWD; out=$(realpath -m "${1:-dist}"); mkdir -p "$out"
work=$(mktemp -d); trap 'rm -rf "$work"' EXIT
export NODE_PATH=/usr/share/nodejs   # Debian's emcc needs node-acorn, which a Node.js from elsewhere does not find
tar -C "$work" -xf third-party.tar.xz; cd "$work/third-party/box2d"
patch -s -p1 < "$here/native/box2d.patch"
# Replaces 32-bit floats by 64-bit floats, because the game calculates with these.
find . -name '*.h' -o -name '*.cpp' | xargs sed -i -E \
  '/#include/!s/\bfloat\b/double/g; s/\b([0-9]+\.[0-9]*|\.[0-9]+)f\b/\1/g; s/\b(sqrt|sin|cos|atan2|floor)f\b/\1/g'

cp "$here"/native/{glue.cpp,b2_user_settings.h} .
mkdir "$work/o"
FLAGS="-O3 -std=c++17 -DNDEBUG -DB2_USER_SETTINGS -fno-exceptions -fno-rtti -fno-access-control -ffp-contract=off -flto
  -ffile-prefix-map=$work=. -I. -Iinclude -Isrc"
printf '%s\n' src/{collision,dynamics}/*.cpp src/common/b2_{block_allocator,math,stack_allocator,timer}.cpp glue.cpp |
  xargs -P "$(nproc)" -I{} sh -c 'emcc "$@" -c {} -o "'"$work"'/o/$(basename {} .cpp).o"' _ $FLAGS
cd "$work/o"
emcc -O3 -flto $(ls | LC_ALL=C sort) -o "$out/box2d.wasm" --no-entry --js-library "$here/native/imports.js" \
  -sSTANDALONE_WASM -sALLOW_MEMORY_GROWTH -sMALLOC=emmalloc -sINITIAL_MEMORY=2097152 -sTOTAL_STACK=65536 -sFILESYSTEM=0
chmod 644 "$out/box2d.wasm"
node "$here/../codec/second-build.mjs" "$out" box2d

# Records from what the committed files were built. A test fails if a source has changed without a new build.
cd "$here"
{ (cd "$out/.." && sha256sum "$(basename "$out")"/box2d.*)
  sha256sum third-party.tar.xz native/{build.sh,box2d.patch,glue.cpp,b2_user_settings.h,imports.js}
} > "$out/BUILT-FROM.txt"
ls -l "$out"
