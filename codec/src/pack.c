/* Compresses and decompresses data: zlib, raw deflate and LZMA. */
#include "heap.h"
#include <lzma.h>
#include <zlib.h>
#include <string.h>

enum { ERR_MEMORY = 1, ERR_DATA = 2 };

/* In bytes. Decompression enlarges its output block as needed, but fails once the block has reached this size.
 * Otherwise a few bytes of damaged data could fill the memory. */
enum { GROWTH_LIMIT = 1 << 28 };

/* Returns the size with which the output block begins: `expected` or, if that is 0, four times the input. Never more
 * than the input can contain: deflate compresses at most 1032 : 1. */
static size_t initial_room(size_t expected, size_t size) {
  size_t most = size < GROWTH_LIMIT / 1032 ? size * 1032 + 64 : GROWTH_LIMIT;
  size_t room = expected ? expected : size < GROWTH_LIMIT / 4 ? size * 4 + 64 : GROWTH_LIMIT;
  return room < most ? room : most;
}

/* Stores the operation's results, which are described by `Packed` in ModuleCPP.ts. Frees the block after an error. */
static void set_result(int error, uint8_t *block, size_t offset, size_t size) {
  if (error) {
    block_free(block);
    block = NULL;
    offset = size = 0;
  }
  result[0] = error;
  result[1] = (int32_t)(intptr_t)block;
  result[2] = offset;
  result[3] = size;
}

/* `window`: as for deflateInit2. Negative for raw deflate data, without the header of zlib. */
static void zlib_compress(uint8_t *in, uint32_t size, int window) {
  z_stream z = { .next_in = in, .avail_in = size };
  if (deflateInit2(&z, Z_DEFAULT_COMPRESSION, Z_DEFLATED, window, 8, Z_DEFAULT_STRATEGY) != Z_OK) {
    set_result(ERR_MEMORY, NULL, 0, 0);
    return;
  }
  uLong bound = deflateBound(&z, size);
  uint8_t *out = z.next_out = block_alloc(bound, OWNER_ARCH);
  z.avail_out = bound;
  int status = out ? deflate(&z, Z_FINISH) : Z_MEM_ERROR;
  deflateEnd(&z);
  set_result(status == Z_STREAM_END ? 0 : ERR_MEMORY, out, 0, z.total_out);
}

static void zlib_decompress(uint8_t *in, uint32_t size, uint32_t expected, int window) {
  z_stream z = { .next_in = in, .avail_in = size };
  size_t room = initial_room(expected, size);
  uint8_t *out = block_alloc(room, OWNER_ARCH);
  int status = out ? inflateInit2(&z, window) : Z_MEM_ERROR;
  if (status != Z_OK) {
    set_result(ERR_MEMORY, out, 0, 0);
    return;
  }
  for (;;) {
    z.next_out = out + z.total_out;
    z.avail_out = room - z.total_out;
    status = inflate(&z, Z_NO_FLUSH);
    if ((status != Z_OK && status != Z_BUF_ERROR) || z.avail_out) break; /* complete, damaged, or the input has ended */
    uint8_t *larger = room < GROWTH_LIMIT ? block_resize(out, room *= 2) : NULL;
    if (!larger) {
      status = Z_MEM_ERROR;
      break;
    }
    out = larger;
  }
  size_t total = z.total_out;
  inflateEnd(&z);
  set_result(status == Z_STREAM_END ? 0 : status == Z_MEM_ERROR ? ERR_MEMORY : ERR_DATA, out, 0, total);
}

EXPORT(compressZLIB) void compressZLIB(uint8_t *in, uint32_t size) { zlib_compress(in, size, MAX_WBITS); }
EXPORT(compressDeflate) void compressDeflate(uint8_t *in, uint32_t size) { zlib_compress(in, size, -MAX_WBITS); }
EXPORT(decompressZLIB) void decompressZLIB(uint8_t *in, uint32_t size, uint32_t expected) {
  zlib_decompress(in, size, expected, MAX_WBITS);
}
/* `in` has two unused bytes before the deflate stream and four after it. `size` includes them. */
EXPORT(decompressInflate) void decompressInflate(uint8_t *in, uint32_t size, uint32_t expected) {
  if (size < 6) set_result(ERR_DATA, NULL, 0, 0);
  else zlib_decompress(in + 2, size - 6, expected, -MAX_WBITS);
}

/* In bytes. The header of an .lzma file has one byte for lc, lp and pb, then the dictionary size (32 bits) and the size
 * of the uncompressed data (64 bits). */
enum { LZMA_HEADER = 13 };
enum { MAX_DECODER_MEMORY = 68 << 20 /* in bytes; enough for a dictionary of 64 MB, which `xz -9` uses */ };

EXPORT(compressLZMA) void compressLZMA(uint8_t *in, uint32_t size) {
  lzma_options_lzma opt;
  lzma_lzma_preset(&opt, 6);
  while (opt.dict_size > 4096 && opt.dict_size / 2 >= size) opt.dict_size /= 2;
  opt.ext_flags = 0; /* no end marker, because the header contains the size */
  opt.ext_size_low = size;
  opt.ext_size_high = 0;
  lzma_filter chain[] = { { LZMA_FILTER_LZMA1EXT, &opt }, { LZMA_VLI_UNKNOWN, NULL } };
  size_t room = LZMA_HEADER + (size_t)size + size / 8 + 1024;
  uint8_t *out = block_alloc(room, OWNER_ARCH);
  lzma_stream s = LZMA_STREAM_INIT;
  if (!out || lzma_raw_encoder(&s, chain) != LZMA_OK) {
    set_result(ERR_MEMORY, out, 0, 0);
    return;
  }
  out[0] = (opt.pb * 5 + opt.lp) * 9 + opt.lc;
  memcpy(out + 1, &opt.dict_size, 4);
  memcpy(out + 5, &size, 4);
  memset(out + 9, 0, 4);
  s.next_in = in;
  s.avail_in = size;
  s.next_out = out + LZMA_HEADER;
  s.avail_out = room - LZMA_HEADER;
  lzma_ret status = lzma_code(&s, LZMA_FINISH);
  size_t total = LZMA_HEADER + s.total_out;
  lzma_end(&s);
  set_result(status == LZMA_STREAM_END ? 0 : ERR_MEMORY, out, 0, total);
}

EXPORT(decompressLZMA) void decompressLZMA(uint8_t *in, uint32_t size, uint32_t expected) {
  lzma_stream s = LZMA_STREAM_INIT;
  if (size < LZMA_HEADER || lzma_alone_decoder(&s, MAX_DECODER_MEMORY) != LZMA_OK) {
    set_result(ERR_DATA, NULL, 0, 0);
    return;
  }
  uint32_t low, high; /* the two halves of the uncompressed size; all bits are set if the size is unknown */
  memcpy(&low, in + 5, 4);
  memcpy(&high, in + 9, 4);
  int known = !high && low <= GROWTH_LIMIT;
  size_t room = initial_room(known ? low : expected, size);

  /* The decoder allocates a dictionary of the size in the header, which may be gigabytes. It never needs more than the
   * size of the output, so it gets a header with that. */
  uint8_t header[LZMA_HEADER];
  uint32_t dictionary;
  memcpy(header, in, LZMA_HEADER);
  memcpy(&dictionary, in + 1, 4);
  if (known && dictionary > low) {
    dictionary = low < 4096 ? 4096 : low;
    memcpy(header + 1, &dictionary, 4);
  }

  uint8_t *out = block_alloc(room, OWNER_ARCH);
  lzma_ret status = out ? LZMA_OK : LZMA_MEM_ERROR;
  s.next_in = header;
  s.avail_in = LZMA_HEADER;
  s.next_out = out;
  s.avail_out = room;
  if (status == LZMA_OK) status = lzma_code(&s, LZMA_RUN);
  s.next_in = in + LZMA_HEADER;
  s.avail_in = size - LZMA_HEADER;
  while (status == LZMA_OK) {
    status = lzma_code(&s, LZMA_FINISH);
    if (status != LZMA_OK || s.avail_out) break;
    size_t larger_room = room * 2 + 64;
    uint8_t *larger = room < GROWTH_LIMIT ? block_resize(out, larger_room) : NULL;
    if (!larger) {
      status = LZMA_MEM_ERROR;
      break;
    }
    out = larger;
    s.next_out = out + s.total_out;
    s.avail_out = larger_room - s.total_out;
    room = larger_room;
  }
  size_t total = s.total_out;
  /* Accepts data whose last bytes are missing if the output is complete nevertheless. */
  if (status == LZMA_BUF_ERROR && !high && total == low) status = LZMA_STREAM_END;
  lzma_end(&s);
  set_result(status == LZMA_STREAM_END ? 0 : status == LZMA_MEM_ERROR ? ERR_MEMORY : ERR_DATA, out, 0, total);
}
