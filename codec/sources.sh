#!/bin/bash
# Creates third-party.tar.xz from Debian's source packages, with Debian's patches. Includes only the files from which
# the codec module is built. Needs apt, dpkg-dev and emscripten.
# usage: sources.sh [WORK FOLDER]
set -euo pipefail
cd "$(dirname "$0")"; here=$PWD
work=$(realpath -m "${1:-$(mktemp -d)}"); mkdir -p "$work/apt/lists/partial" "$work/pkg"
export NODE_PATH=/usr/share/nodejs   # Debian's emcc needs node-acorn, which a Node.js from elsewhere does not find
# Uses this machine's list of Debian servers, but for source packages. Leaves out security updates, which have none of
# these libraries.
awk -v RS= -v ORS='\n\n' '!/security/ { sub(/Types: deb\n/, "Types: deb-src\n"); print }' \
  /etc/apt/sources.list.d/debian.sources > "$work/apt/debian.sources"
apt=(apt-get -qq -o Dir::Etc::SourceList="$work/apt/debian.sources" -o Dir::Etc::SourceParts=/dev/null
  -o Dir::State::Lists="$work/apt/lists" -o APT::Sandbox::User=root)
"${apt[@]}" update
cd "$work/pkg"
"${apt[@]}" source --download-only zlib xz-utils ffmpeg libstb
"${apt[@]}" source --download-only --tar-only jxrlib   # Debian's part of it contains only packaging
for d in *.dsc; do dpkg-source --no-check -x "$d" > /dev/null; done
mkdir -p jxrlib-orig && tar xf jxrlib_*.orig.tar.xz -C jxrlib-orig --strip-components=1

out=$work/third-party; rm -rf "$out"; mkdir -p "$out"
# take LIBRARY FOLDER FLAGS FILE...: copies the C files, all headers that they include, and the licences
take() {
  local name=$1 from=$2 flags=$3; shift 3
  (cd "$from"
    printf '%s\n' "$@" | xargs -P "$(nproc)" -I{} emcc -MM -w $flags {} | tr ' \\' '\n\n' | grep -v ':$' | grep . |
      xargs realpath --relative-to=. | LC_ALL=C sort -u > "$work/$name.list"
    mkdir -p "$out/$name"
    grep -v '^\.\./' "$work/$name.list" | xargs cp --parents -t "$out/$name"
    for l in LICENSE* COPYING* README debian/copyright; do
      [ -f "$l" ] && cp --parents "$l" "$out/$name"
    done
    true)
}
source "$here/files.sh"
take zlib zlib-1.*/ "$ZLIB_FLAGS" $ZLIB_FILES
take xz xz-utils-5.*/ "$XZ_FLAGS" $XZ_FILES
take jxrlib jxrlib-orig "$JXR_FLAGS" $JXR_FILES
take stb libstb-0*/ "-DSTB_IMAGE_IMPLEMENTATION -xc" stb_image.h stb_image_write.h stb_truetype.h
# FFmpeg's configure script writes a few files that select the VP6 decoders. They are committed in ffmpeg/, because the
# script takes 2 minutes. Set CONFIGURE=1 to create them again.
if [ ! -f "$here/ffmpeg/config.h" ] || [ -n "${CONFIGURE:-}" ]; then
  mkdir -p "$work/ffmpeg-build"; (cd "$work/ffmpeg-build"
    emconfigure ../pkg/ffmpeg-5.*/configure --cc=emcc --cxx=em++ --ar=emar --ranlib=emranlib --nm=emnm \
      --target-os=none --arch=x86_32 --enable-cross-compile --disable-all --enable-avcodec \
      --enable-decoder=vp6,vp6a,vp6f --disable-asm --disable-inline-asm --disable-x86asm --disable-runtime-cpudetect \
      --disable-pthreads --disable-w32threads --disable-os2threads --disable-autodetect --disable-network \
      --disable-doc --disable-programs --disable-debug --disable-stripping --enable-small > configure.log 2>&1
    sed -i 's/^#define FFMPEG_CONFIGURATION .*/#define FFMPEG_CONFIGURATION ""/' config.h
    mkdir -p "$here/ffmpeg"
    cp --parents config.h config_components.h libavcodec/{codec,bsf}_list.c libavutil/avconfig.h "$here/ffmpeg")
fi
take ffmpeg ffmpeg-5.*/ "-I$here/ffmpeg $FFMPEG_FLAGS" $FFMPEG_FILES
(cd ffmpeg-5.*/; cp --parents libavcodec/version.h "$out/ffmpeg")   # src/video.c needs it, but FFmpeg itself doesn't

{ echo "# Debian source packages behind third-party.tar.xz (written by sources.sh)"
  for d in *.dsc; do
    echo
    grep -E '^(Source|Version):' "$d"
    sed -n '/^Checksums-Sha256:/,/^[^ ]/p' "$d" | grep '^ ' | grep -v '\.asc$'
  done
  echo; echo "Source: jxrlib (original part only)"
  sha256sum jxrlib_*.orig.tar.xz
} > "$here/SOURCES.txt"
tar -C "$work" --sort=name --mtime=@0 --owner=0 --group=0 --numeric-owner --mode=a+rX,u+w,go-w -cf - third-party |
  xz -9e > "$here/third-party.tar.xz"
ls -l "$here/third-party.tar.xz"
