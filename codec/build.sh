#!/bin/bash
# Builds dist/ from third-party.tar.xz and src/. Needs emscripten (Debian's 3.1.6~dfsg-5 gives the same bytes) and
# `npm ci` in this folder.
set -euo pipefail
cd "$(dirname "$0")"; here=$PWD; mkdir -p dist
work=$(mktemp -d); trap 'rm -rf "$work"' EXIT
export NODE_PATH=/usr/share/nodejs   # Debian's emcc needs node-acorn, which a Node.js from elsewhere does not find
tar -C "$work" -xf third-party.tar.xz
source files.sh
# Corrects a fault of stb_image: it swaps two neighbours in the last column of JPEG pictures with 4:2:2 chroma.
stb=$work/third-party/stb/stb_image.h
sed -i 's/input\[w-2\]\*3 + input\[w-1\]/input[w-1]*3 + input[w-2]/' "$stb"
grep -qF 'input[w-1]*3 + input[w-2]' "$stb"

OPT="${OPT:--O2} -ffile-prefix-map=$work=. -ffile-prefix-map=$here=."
# compile LIBRARY FOLDER FLAGS FILE...: compiles the C files in a folder to $work/o/
compile() {
  local name=$1 from=$2 flags=$3; shift 3
  mkdir -p "$work/o"
  (cd "$from"; printf '%s\n' "$@" | xargs -P "$(nproc)" -I{} sh -c \
    'emcc "$@" -c {} -o "'"$work/o/$name"'-$(echo {} | tr / _).o"' _ $OPT -w $flags)
}
t=$work/third-party; x=$t/xz/src/liblzma
compile zlib $t/zlib "$ZLIB_FLAGS" $ZLIB_FILES
compile xz $t/xz "$XZ_FLAGS" $XZ_FILES
compile jxr $t/jxrlib "$JXR_FLAGS" $JXR_FILES
compile ffmpeg $t/ffmpeg "-I$here/ffmpeg $FFMPEG_FLAGS" $FFMPEG_FILES
compile codec src "-std=gnu11 -D__ANSI__ -DDISABLE_PERF_MEASUREMENT -I$t/stb -I$t/zlib -I$x/api
  -I$t/jxrlib -I$t/jxrlib/jxrgluelib -I$t/jxrlib/common/include -I$t/jxrlib/image/sys
  -I$t/ffmpeg -I$here/ffmpeg" heap.c pack.c font.c image.c video.c stubs.c

cd "$work/o"
emcc ${OPT%% *} $(ls | LC_ALL=C sort) -o "$here/dist/codec.wasm" --no-entry --js-library "$here/imports.js" \
  -sSTANDALONE_WASM -sALLOW_MEMORY_GROWTH -sINITIAL_MEMORY=4259840 -sMAXIMUM_MEMORY=2147483648 \
  -sTOTAL_STACK=1048576 -sGLOBAL_BASE=1048576 -Wl,--stack-first -sFILESYSTEM=0 ${LINK:-}
cd "$here"
chmod 644 dist/codec.wasm
node second-build.mjs

# The app contains the licences of all libraries in the module.
{ cat licences.txt
  for l in zlib/LICENSE xz/COPYING stb/LICENSE jxrlib/LICENSE ffmpeg/LICENSE.md ffmpeg/COPYING.LGPLv2.1; do
    printf '\n\n==== %s ====\n\n' "$l"
    cat "$t/$l"
  done
  printf '\n\n==== musl, the C library ====\n\n'
  cat /usr/share/emscripten/system/lib/libc/musl/COPYRIGHT
} > dist/codec-licences.txt

# Records from what the committed files were built. A test fails if a source has changed without a new build.
sha256sum dist/codec* build.sh files.sh imports.js second-build.mjs licences.txt third-party.tar.xz src/* \
  $(find ffmpeg -type f | LC_ALL=C sort) > dist/BUILT-FROM.txt
ls -l dist
