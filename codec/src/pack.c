/* zlib, raw deflate and LZMA. Results: errorCode, resultBuffer, resultBufferDataOffset, resultBufferDataSize. */
#include "heap.h"
#include <lzma.h>
#include <zlib.h>
#include <string.h>

enum { ERR_MEMORY = 1, ERR_DATA = 2 };
/* A few bytes can announce, or hold, gigabytes: no more than this is unpacked, and memory is taken as the data comes. */
enum { MOST_UNPACKED = 1 << 28 };
static size_t first_room(size_t expected, size_t size) {
  size_t most = size < MOST_UNPACKED / 1032 ? size * 1032 + 64 : MOST_UNPACKED;
  size_t room = expected ? expected : size < MOST_UNPACKED / 4 ? size * 4 + 64 : MOST_UNPACKED;
  return room < most ? room : most;
}

static void answer(int error, uint8_t *block, size_t offset, size_t size) {
  if (error) { block_free(block); block = NULL; offset = size = 0; }
  result[0] = error; result[1] = (int32_t)(intptr_t)block; result[2] = offset; result[3] = size;
}

static void zcompress(uint8_t *in, uint32_t size, int window) {
  z_stream z = { .next_in = in, .avail_in = size };
  if (deflateInit2(&z, Z_DEFAULT_COMPRESSION, Z_DEFLATED, window, 8, Z_DEFAULT_STRATEGY) != Z_OK) { answer(ERR_MEMORY, NULL, 0, 0); return; }
  uLong bound = deflateBound(&z, size);
  uint8_t *out = z.next_out = block_alloc(bound, OWNER_ARCH);
  z.avail_out = bound;
  int end = out ? deflate(&z, Z_FINISH) : Z_MEM_ERROR;
  deflateEnd(&z);
  answer(end == Z_STREAM_END ? 0 : ERR_MEMORY, out, 0, z.total_out);
}

static void zdecompress(uint8_t *in, uint32_t size, uint32_t expected, int window) {
  z_stream z = { .next_in = in, .avail_in = size };
  size_t room = first_room(expected, size);
  uint8_t *out = block_alloc(room, OWNER_ARCH);
  int end = out ? inflateInit2(&z, window) : Z_MEM_ERROR;
  if (end != Z_OK) { answer(ERR_MEMORY, out, 0, 0); return; }
  for (;;) {
    z.next_out = out + z.total_out;
    z.avail_out = room - z.total_out;
    end = inflate(&z, Z_NO_FLUSH);
    if ((end != Z_OK && end != Z_BUF_ERROR) || z.avail_out) break; /* done, damaged, or input ran out */
    uint8_t *more = room < MOST_UNPACKED ? block_resize(out, room *= 2) : NULL;
    if (!more) { end = Z_MEM_ERROR; break; }
    out = more;
  }
  size_t total = z.total_out;
  inflateEnd(&z);
  answer(end == Z_STREAM_END ? 0 : end == Z_MEM_ERROR ? ERR_MEMORY : ERR_DATA, out, 0, total);
}

EXPORT(compressZLIB) void compressZLIB(uint8_t *in, uint32_t size) { zcompress(in, size, MAX_WBITS); }
EXPORT(compressDeflate) void compressDeflate(uint8_t *in, uint32_t size) { zcompress(in, size, -MAX_WBITS); }
EXPORT(decompressZLIB) void decompressZLIB(uint8_t *in, uint32_t size, uint32_t expected) { zdecompress(in, size, expected, MAX_WBITS); }
/* The region has two bytes of room before the raw stream and four after it. */
EXPORT(decompressInflate) void decompressInflate(uint8_t *in, uint32_t size, uint32_t expected) {
  if (size < 6) answer(ERR_DATA, NULL, 0, 0); else zdecompress(in + 2, size - 6, expected, -MAX_WBITS);
}

/* LZMA-alone layout: 1 byte lc/lp/pb, dictionary size (32 bits), uncompressed size (64 bits), data. */
enum { LZMA_HEAD = 13, MOST_DECODER_MEMORY = 68 << 20 /* dictionaries up to 64 MB, as `xz -9` has them */ };

EXPORT(compressLZMA) void compressLZMA(uint8_t *in, uint32_t size) {
  lzma_options_lzma opt;
  lzma_lzma_preset(&opt, 6);
  while (opt.dict_size > 4096 && opt.dict_size / 2 >= size) opt.dict_size /= 2;
  opt.ext_flags = 0; /* the size is known: no end marker */
  opt.ext_size_low = size; opt.ext_size_high = 0;
  lzma_filter chain[] = { { LZMA_FILTER_LZMA1EXT, &opt }, { LZMA_VLI_UNKNOWN, NULL } };
  size_t room = LZMA_HEAD + (size_t)size + size / 8 + 1024;
  uint8_t *out = block_alloc(room, OWNER_ARCH);
  lzma_stream s = LZMA_STREAM_INIT;
  if (!out || lzma_raw_encoder(&s, chain) != LZMA_OK) { answer(ERR_MEMORY, out, 0, 0); return; }
  out[0] = (opt.pb * 5 + opt.lp) * 9 + opt.lc;
  memcpy(out + 1, &opt.dict_size, 4);
  memcpy(out + 5, &size, 4);
  memset(out + 9, 0, 4);
  s.next_in = in; s.avail_in = size;
  s.next_out = out + LZMA_HEAD; s.avail_out = room - LZMA_HEAD;
  lzma_ret end = lzma_code(&s, LZMA_FINISH);
  size_t total = LZMA_HEAD + s.total_out;
  lzma_end(&s);
  answer(end == LZMA_STREAM_END ? 0 : ERR_MEMORY, out, 0, total);
}

EXPORT(decompressLZMA) void decompressLZMA(uint8_t *in, uint32_t size, uint32_t expected) {
  lzma_stream s = LZMA_STREAM_INIT;
  if (size < LZMA_HEAD || lzma_alone_decoder(&s, MOST_DECODER_MEMORY) != LZMA_OK) { answer(ERR_DATA, NULL, 0, 0); return; }
  uint32_t low, high;
  memcpy(&low, in + 5, 4); memcpy(&high, in + 9, 4);
  int known = !high && low <= MOST_UNPACKED;
  size_t room = first_room(known ? low : expected, size);
  /* Never a larger dictionary than the output: the header may ask for gigabytes. */
  uint8_t head[LZMA_HEAD];
  uint32_t dict;
  memcpy(head, in, LZMA_HEAD); memcpy(&dict, in + 1, 4);
  if (known && dict > low) { dict = low < 4096 ? 4096 : low; memcpy(head + 1, &dict, 4); }
  uint8_t *out = block_alloc(room, OWNER_ARCH);
  lzma_ret end = out ? LZMA_OK : LZMA_MEM_ERROR;
  s.next_in = head; s.avail_in = LZMA_HEAD; s.next_out = out; s.avail_out = room;
  if (end == LZMA_OK) end = lzma_code(&s, LZMA_RUN);
  s.next_in = in + LZMA_HEAD; s.avail_in = size - LZMA_HEAD;
  while (end == LZMA_OK) {
    end = lzma_code(&s, LZMA_FINISH);
    if (end != LZMA_OK || s.avail_out) break;
    size_t grown = room * 2 + 64;
    uint8_t *more = room < MOST_UNPACKED ? block_resize(out, grown) : NULL;
    if (!more) { end = LZMA_MEM_ERROR; break; }
    out = more; s.next_out = out + s.total_out; s.avail_out = grown - s.total_out; room = grown;
  }
  size_t total = s.total_out;
  /* A stream cut short after all the announced bytes came out is whole. */
  if (end == LZMA_BUF_ERROR && !high && total == low) end = LZMA_STREAM_END;
  lzma_end(&s);
  answer(end == LZMA_STREAM_END ? 0 : end == LZMA_MEM_ERROR ? ERR_MEMORY : ERR_DATA, out, 0, total);
}
