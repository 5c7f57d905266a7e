/* Decodes and encodes pictures: PNG and JPEG with stb_image and stb_image_write, JPEG XR with jxrlib. Also decodes GIF.
 * Pixels are RGBA, with 8 bits for each channel. */
#include "heap.h"
#include <stdlib.h>
#include <string.h>
#include <zlib.h>

static void *image_alloc(size_t size) { return block_alloc(size, OWNER_IMAGE); }
static void *image_realloc(void *p, size_t size) { return p ? block_resize(p, size) : image_alloc(size); }

#define STBI_NO_STDIO
#define STBI_ONLY_PNG
#define STBI_ONLY_JPEG
#define STBI_ONLY_GIF
#define STBI_MALLOC image_alloc
#define STBI_REALLOC image_realloc
#define STBI_FREE block_free
#define STB_IMAGE_STATIC
#define STB_IMAGE_IMPLEMENTATION
#include "stb_image.h"

/* Compresses PNG data. Replaces stb_image_write's own compression, which is weaker than that of zlib. */
static unsigned char *png_compress(unsigned char *data, int size, int *out_size, int quality) {
  uLongf n = compressBound(size);
  uint8_t *out = image_alloc(n);
  if (out && compress2(out, &n, data, size, Z_DEFAULT_COMPRESSION) != Z_OK) {
    block_free(out);
    out = NULL;
  }
  *out_size = (int)n;
  return out;
}
#define STBI_WRITE_NO_STDIO
#define STBIW_MALLOC image_alloc
#define STBIW_REALLOC image_realloc
#define STBIW_FREE block_free
#define STBIW_ZLIB_COMPRESS png_compress
#define STB_IMAGE_WRITE_STATIC
#define STB_IMAGE_WRITE_IMPLEMENTATION
#include "stb_image_write.h"

#include <JXRGlue.h>

/* Returns whether a file of `size` bytes can contain a picture of this width and height. Checked before the pixels are
 * allocated, because a damaged header may state any width and height. */
static int is_plausible(int64_t w, int64_t h, uint32_t size) {
  enum { MAX_PIXELS = 1 << 26 };
  enum { MAX_PIXELS_PER_BYTE = 8 * 1032 }; /* with one bit per pixel; deflate compresses at most 1032 : 1 */
  return w > 0 && h > 0 && w <= MAX_PIXELS && h <= MAX_PIXELS && w * h <= MAX_PIXELS
    && w * h / MAX_PIXELS_PER_BYTE <= size;
}

/* Converts premultiplied pixels to pixels that aren't premultiplied. Rounds up, so that the original values come back
 * when the pixels are premultiplied again and rounded down. */
static void unmultiply(uint8_t *p, size_t pixels) {
  for (; pixels--; p += 4) {
    uint32_t a = p[3];
    if (a == 255) continue;
    for (int i = 0; i < 3; i++) {
      uint32_t c = a ? (p[i] * 255u + a - 1) / a : 0;
      p[i] = c < 255 ? c : 255;
    }
  }
}
EXPORT(imageAlphaDivide) void imageAlphaDivide(uint8_t *pixels, uint32_t size) { unmultiply(pixels, size / 4); }

/* A stream in memory, for jxrlib. `data` is enlarged when jxrlib writes past its end. */
typedef struct {
  struct WMPStream ws;
  uint8_t *data;
  size_t size, at, room; /* in bytes: the content's length, the current position, the allocated size of `data` */
  int failed;            /* 1 if a write has failed because there was no memory left */
} Memory;

static ERR mem_close(struct WMPStream **s) { (void)s; return WMP_errSuccess; }
static Bool mem_eos(struct WMPStream *s) { Memory *m = (Memory *)s; return m->at >= m->size; }
static ERR mem_read(struct WMPStream *s, void *to, size_t n) {
  Memory *m = (Memory *)s;
  size_t left = m->at < m->size ? m->size - m->at : 0;
  if (n > left) { /* jxrlib always reads whole packets, even if the data ends before */
    memset((uint8_t *)to + left, 0, n - left);
    n = left;
  }
  memcpy(to, m->data + m->at, n);
  m->at += n;
  return WMP_errSuccess;
}
static ERR mem_write(struct WMPStream *s, const void *from, size_t n) {
  Memory *m = (Memory *)s;
  if (m->at + n > m->room) {
    size_t room = (m->at + n) * 2;
    uint8_t *larger = image_realloc(m->data, room);
    if (!larger) {
      m->failed = 1;
      return WMP_errOutOfMemory;
    }
    memset(larger + m->room, 0, room - m->room);
    m->data = larger;
    m->room = room;
  }
  memcpy(m->data + m->at, from, n);
  m->at += n;
  if (m->at > m->size) m->size = m->at;
  return WMP_errSuccess;
}
static ERR mem_set(struct WMPStream *s, size_t at) { ((Memory *)s)->at = at; return WMP_errSuccess; }
static ERR mem_get(struct WMPStream *s, size_t *at) { *at = ((Memory *)s)->at; return WMP_errSuccess; }
#define MEMORY(d, n) { \
  .ws = { .fMem = 1, .Close = mem_close, .EOS = mem_eos, .Read = mem_read, .Write = mem_write, .SetPos = mem_set, \
    .GetPos = mem_get }, \
  .data = (d), .size = (n), .room = (n) }

static int is_jxr(const uint8_t *d, uint32_t n) { return n > 4 && d[0] == 'I' && d[1] == 'I' && d[2] == 0xBC; }

/* Returns the number of bytes per pixel, or 0 if the format isn't supported. Supported formats are grey, RGB and BGR
 * with or without alpha, with 8 bits for each channel. */
static int jxr_layout(const PKPixelFormatGUID *g, int *bgr, int *alpha, int *premultiplied) {
  *bgr = *alpha = 0;
  *premultiplied = IsEqualGUID(g, &GUID_PKPixelFormat32bppPRGBA) || IsEqualGUID(g, &GUID_PKPixelFormat32bppPBGRA);
  if (IsEqualGUID(g, &GUID_PKPixelFormat8bppGray)) return 1;
  if (IsEqualGUID(g, &GUID_PKPixelFormat24bppRGB)) return 3;
  if (IsEqualGUID(g, &GUID_PKPixelFormat24bppBGR)) { *bgr = 1; return 3; }
  if (IsEqualGUID(g, &GUID_PKPixelFormat32bppBGR)) { *bgr = 1; return 4; }
  *alpha = 1;
  if (IsEqualGUID(g, &GUID_PKPixelFormat32bppRGBA) || IsEqualGUID(g, &GUID_PKPixelFormat32bppPRGBA)) return 4;
  *bgr = 1;
  return IsEqualGUID(g, &GUID_PKPixelFormat32bppBGRA) || IsEqualGUID(g, &GUID_PKPixelFormat32bppPBGRA) ? 4 : 0;
}

/* Returns false if the end of the file is missing. jxrlib would decode missing data as zeros. The alpha data's offset
 * and size aren't added, because jxrlib's encoder writes the end of that data in place of its size. */
static int is_whole_jxr(const WmpDEMisc *m, uint32_t size) {
  return m->uImageOffset <= size && m->uImageByteCount <= size - m->uImageOffset
    && m->uAlphaOffset <= size && m->uAlphaByteCount <= size;
}

/* Returns a new block with the pixels, or NULL after a failure. If `head_only`, only sets the width and height, and
 * returns `data` for success. */
static uint8_t *jxr_decode(uint8_t *data, uint32_t size, int *w, int *h, int head_only) {
  Memory in = MEMORY(data, size);
  PKImageDecode *d = NULL;
  uint8_t *out = NULL;
  if (PKImageDecode_Create_WMP(&d) != WMP_errSuccess) return NULL;
  if (d->Initialize(d, &in.ws) == WMP_errSuccess && is_plausible(d->uWidth, d->uHeight, size)) {
    *w = d->uWidth;
    *h = d->uHeight;
    if (head_only) out = data;
    else if (is_whole_jxr(&d->WMP.wmiDEMisc, size)) {
      int bgr, alpha, premultiplied, n = jxr_layout(&d->guidPixFormat, &bgr, &alpha, &premultiplied);
      PKPixelInfo pi = { .pGUIDPixFmt = &d->guidPixFormat };
      PixelFormatLookup(&pi, LOOKUP_FORWARD);
      PKRect rect = { 0, 0, *w, *h };
      size_t pixels = (size_t)*w * *h;
      d->WMP.wmiSCP.uAlphaMode = alpha ? 2 : 0;
      d->WMP.wmiI.cfColorFormat = pi.cfColorFormat;
      d->WMP.wmiI.bdBitDepth = pi.bdBitDepth;
      d->WMP.wmiI.cBitsPerUnit = pi.cbitUnit;
      d->WMP.wmiI.cThumbnailWidth = d->WMP.wmiI.cROIWidth = d->WMP.wmiI.cWidth;
      d->WMP.wmiI.cThumbnailHeight = d->WMP.wmiI.cROIHeight = d->WMP.wmiI.cHeight;
      /* 16 more rows, because jxrlib always writes whole rows of macroblocks */
      if (n && (out = image_alloc((pixels + 16 * (size_t)*w) * 4))) {
        if (d->Copy(d, &rect, out, *w * n) != WMP_errSuccess) {
          block_free(out);
          out = NULL;
        } else for (size_t i = pixels; i-- > 0;) {
          /* Converts the pixels to RGBA in place. Begins with the last one, because pixels can become larger. */
          const uint8_t *p = out + i * n;
          uint8_t r = p[n < 3 ? 0 : bgr ? 2 : 0], g = p[n < 3 ? 0 : 1], b = p[n < 3 ? 0 : bgr ? 0 : 2];
          uint8_t a = alpha ? p[3] : 255;
          uint8_t *q = out + i * 4;
          q[0] = r;
          q[1] = g;
          q[2] = b;
          q[3] = a;
        }
        if (out && premultiplied) unmultiply(out, pixels);
      }
    }
  }
  d->Release(&d);
  return out;
}

/* Removes superfluous pairs of markers (end and start of an image) from JPEG data. SWF files have them in front of a
 * picture, or between its tables and its image data. */
static void remove_extra_markers(uint8_t *d, uint32_t *size) {
  for (uint32_t at = 0; at + 4 <= *size && d[at] == 0xFF;) {
    if (!memcmp(d + at, "\xFF\xD9\xFF\xD8", 4)) memmove(d + at, d + at + 4, (*size -= 4) - at);
    else if (d[at + 1] == 0xD8) at += 2;
    else if (d[at + 1] == 0xDA || d[at + 1] == 0xD9) return;
    else at += 2 + (d[at + 2] << 8 | d[at + 3]);
  }
}

static uint32_t word(const uint8_t *d) { return (uint32_t)d[0] << 24 | d[1] << 16 | d[2] << 8 | d[3]; }
static int is_png(const uint8_t *d, uint32_t n) { return n > 8 && word(d) == 0x89504E47; }
static int is_gif(const uint8_t *d, uint32_t n) { return n > 4 && word(d) == 0x47494638; }

/* Returns whether a PNG file is complete and the checksums of its critical chunks are correct. stb_image doesn't check
 * them, and would decode damaged data. */
static int is_intact_png(const uint8_t *d, uint32_t n) {
  for (uint32_t at = 8; n - at >= 12;) {
    uint32_t size = word(d + at);
    const uint8_t *type = d + at + 4;
    if (size > n - at - 12) return 0;
    if (!(type[0] & 32) && stbiw__crc32((unsigned char *)type, size + 4) != word(type + 4 + size)) return 0;
    if (!memcmp(type, "IEND", 4)) return 1;
    at += size + 12;
  }
  return 0;
}

static int stb_decode_head(const uint8_t *data, uint32_t size, int *w, int *h) {
  int n;
  return stbi_info_from_memory(data, size, w, h, &n) && is_plausible(*w, *h, size);
}

static uint8_t *stb_decode(uint8_t *data, uint32_t size, int *w, int *h) {
  int n;
  if (!stb_decode_head(data, size, w, h) || (is_png(data, size) && !is_intact_png(data, size))) return NULL;
  stbi__context s;
  stbi__start_mem(&s, data, size);
  uint8_t *out = stbi__load_and_postprocess_8bit(&s, w, h, &n, 4);
  /* stb_image also decodes a GIF file whose end is missing. In a complete file, data follows the first picture. */
  if (out && is_gif(data, size) && stbi__at_eof(&s)) {
    block_free(out);
    return NULL;
  }
  return out;
}

/* Stores the results of a successful operation: the address and size of a new block, and the picture's width and
 * height. Returns 1, so that the operation can return that. After a failure, operations return 0. */
static int set_result(uint8_t *data, size_t size, int w, int h) {
  int32_t words[] = { (int32_t)(intptr_t)data, size, w, h };
  memcpy(result, words, sizeof words);
  return 1;
}

EXPORT(decode) int decode(uint8_t *data, uint32_t size) {
  int w = 0, h = 0;
  remove_extra_markers(data, &size);
  uint8_t *out = is_jxr(data, size) ? jxr_decode(data, size, &w, &h, 0) : stb_decode(data, size, &w, &h);
  return out && set_result(out, (size_t)w * h * 4, w, h);
}

EXPORT(decodeHead) int decodeHead(uint8_t *data, uint32_t size) {
  int w = 0, h = 0;
  remove_extra_markers(data, &size);
  return (is_jxr(data, size) ? jxr_decode(data, size, &w, &h, 1) != NULL : stb_decode_head(data, size, &w, &h))
    && set_result(NULL, 0, w, h);
}

EXPORT(imageAlphaJoin) void imageAlphaJoin(uint8_t *pixels, uint32_t size, const uint8_t *alpha, uint32_t count) {
  for (uint32_t i = 0; i < count && i * 4 + 3 < size; i++) pixels[i * 4 + 3] = alpha[i];
}

/* Returns whether `size` bytes are enough for the pixels of a picture. */
static int has_pixels(uint32_t size, int32_t w, int32_t h) { return w > 0 && h > 0 && (uint64_t)w * h * 4 <= size; }

EXPORT(encodePNG) int encodePNG(uint8_t *pixels, uint32_t size, int32_t w, int32_t h) {
  int n = 0;
  uint8_t *out = has_pixels(size, w, h) ? stbi_write_png_to_mem(pixels, w * 4, w, h, 4, &n) : NULL;
  return out && set_result(out, n, w, h);
}

static void append(void *to, void *data, int size) {
  Memory *m = to;
  mem_write(&m->ws, data, size);
}

EXPORT(encodeJPEG) int encodeJPEG(uint8_t *pixels, uint32_t size, int32_t w, int32_t h, int32_t quality) {
  Memory out = MEMORY(NULL, 0);
  int ok = has_pixels(size, w, h)
    && stbi_write_jpg_to_func(append, &out, w, h, 4, pixels, quality < 1 ? 1 : quality > 100 ? 100 : quality)
    && !out.failed;
  if (!ok) block_free(out.data);
  return ok && set_result(out.data, out.size, w, h);
}

EXPORT(encodeJXR) int encodeJXR(uint8_t *pixels, uint32_t size, int32_t w, int32_t h, int32_t quantization) {
  Memory out = MEMORY(NULL, 0);
  PKImageEncode *e = NULL;
  CWMIStrCodecParam p = { 0 };
  int q = quantization < 1 ? 1 : quantization > 255 ? 255 : quantization;
  p.bfBitstreamFormat = SPATIAL;
  p.sbSubband = SB_ALL;
  p.cfColorFormat = YUV_444;
  p.bdBitDepth = BD_LONG;
  p.olOverlap = q == 1 ? OL_NONE : OL_ONE;
  p.uAlphaMode = 2;
  p.uiDefaultQPIndex = q;
  p.uiDefaultQPIndexAlpha = 1;
  int ok = has_pixels(size, w, h) && PKImageEncode_Create_WMP(&e) == WMP_errSuccess
    && e->Initialize(e, &out.ws, &p, sizeof p) == WMP_errSuccess;
  if (ok) {
    e->WMP.wmiSCP.uiDefaultQPIndex = q;
    e->WMP.wmiSCP_Alpha.uiDefaultQPIndex = 1;
    ok = e->SetPixelFormat(e, GUID_PKPixelFormat32bppRGBA) == WMP_errSuccess
      && e->SetSize(e, w, h) == WMP_errSuccess
      && e->SetResolution(e, 96, 96) == WMP_errSuccess
      && e->WritePixels(e, h, pixels, w * 4) == WMP_errSuccess
      && !out.failed;
  }
  if (e) e->Release(&e);
  if (!ok) block_free(out.data);
  return ok && set_result(out.data, out.size, w, h);
}
