/* Reads TrueType fonts with stb_truetype: their metrics and kerning, and glyphs as bitmaps. */
#include "heap.h"
#include <math.h>
#include <stdlib.h>
#include <string.h>

/* A point of an outline. stb_truetype's own type has integers, which are too coarse for a transformed outline. */
typedef struct {
  float x, y, cx, cy, cx1, cy1;
  unsigned char type, padding;
} stbtt_vertex;
#define stbtt_vertex stbtt_vertex
#define stbtt_vertex_type float
#define STB_TRUETYPE_IMPLEMENTATION
#define STBTT_STATIC
#include "stb_truetype.h"

typedef struct {
  stbtt_fontinfo info;
  uint8_t *data;
} Font;
/* x' = a x + c y + tx, y' = b x + d y + ty */
typedef struct {
  float a, b, c, d, tx, ty;
} Matrix;

EXPORT(fontDelete) void fontDelete(Font *f) { free(f); }

/* Returns whether all tables are inside the file, and all outlines inside their table. stb_truetype doesn't check this,
 * and would read outside the file. */
static int has_valid_tables(const stbtt_fontinfo *info, const uint8_t *data, uint32_t size) {
  uint32_t start = info->fontstart, tables = ttUSHORT((uint8_t *)data + start + 4), glyf_size = 0, loca_size = 0;
  if (start + 12 + tables * 16 > size) return 0;
  for (uint32_t i = 0; i < tables; i++) {
    uint8_t *entry = (uint8_t *)data + start + 12 + i * 16;
    uint32_t offset = ttULONG(entry + 8), length = ttULONG(entry + 12);
    if (offset > size || length > size - offset) return 0;
    if ((int)offset == info->glyf) glyf_size = length;
    if ((int)offset == info->loca) loca_size = length;
  }
  if (!info->glyf) return 1; /* the outlines are in a CFF table, where stb_truetype does check its reads */
  int wide = info->indexToLocFormat;
  if ((info->numGlyphs + 1u) * (wide ? 4 : 2) > loca_size) return 0;
  for (uint32_t i = 0, last = 0; i <= (uint32_t)info->numGlyphs; i++) {
    uint8_t *loca = (uint8_t *)data + info->loca;
    uint32_t at = wide ? ttULONG(loca + i * 4) : ttUSHORT(loca + i * 2) * 2u;
    if (at < last || at > glyf_size) return 0;
    last = at;
  }
  return 1;
}

/* Reads a 16-bit number from a table of the font. Returns 0 if the font doesn't have the table. */
static int16_t s16(const Font *f, uint32_t table, uint32_t at) { return table ? ttSHORT(f->data + table + at) : 0; }
static uint16_t u16(const Font *f, uint32_t table, uint32_t at) { return table ? ttUSHORT(f->data + table + at) : 0; }

/* Returns NULL if the data isn't a valid font. Otherwise stores the font's metrics in `result`, in the order of METRICS
 * in CPPFont.ts. */
EXPORT(fontLoad) Font *fontLoad(uint8_t *data) {
  Font *f = calloc(1, sizeof *f);
  if (!f || block_size(data) < 12 || !stbtt_InitFont(&f->info, data, stbtt_GetFontOffsetForIndex(data, 0))
    || !has_valid_tables(&f->info, data, block_size(data))) {
    free(f);
    return NULL;
  }
  f->data = data;
  uint32_t os2 = stbtt__find_table(data, f->info.fontstart, "OS/2");
  uint32_t post = stbtt__find_table(data, f->info.fontstart, "post");
  uint32_t hhea = f->info.hhea, head = f->info.head;
  int16_t ascent = s16(f, hhea, 4), descent = s16(f, hhea, 6), gap = s16(f, hhea, 8);
  int x0, y0 = 0, x1, y1 = 0;
  stbtt_GetCodepointBox(&f->info, '_', &x0, &y0, &x1, &y1);
  int32_t metrics[] = {
    f->info.numGlyphs,
    u16(f, head, 18),
    os2 ? u16(f, os2, 74) : ascent,
    os2 ? u16(f, os2, 76) : -descent,
    u16(f, hhea, 10),
    -y1,
    -y0,
    os2 ? s16(f, os2, 68) : ascent,
    os2 ? s16(f, os2, 70) : descent,
    os2 ? s16(f, os2, 72) : gap,
    s16(f, os2, 12),
    s16(f, os2, 16),
    s16(f, os2, 20),
    s16(f, os2, 24),
    s16(f, os2, 26),
    s16(f, os2, 28),
    s16(f, post, 10),
    s16(f, post, 8),
  };
  memcpy(result, metrics, sizeof metrics);
  return f;
}

/* Stores the results of an operation. Returns 1, so that the operation can return that for success. */
static int set_result(int32_t a, int32_t b, int32_t c, int32_t d, int32_t e) {
  int32_t words[] = { a, b, c, d, e };
  memcpy(result, words, sizeof words);
  return 1;
}

/* Results: the glyph's index (0 if the font doesn't have the character), left side bearing, top, bottom and advance
 * width. They are in font units, with y pointing down. */
EXPORT(fontGlyph) int fontGlyph(Font *f, int32_t code) {
  int x0 = 0, y0 = 0, x1 = 0, y1 = 0, advance, bearing, g = stbtt_FindGlyphIndex(&f->info, code);
  stbtt_GetGlyphBox(&f->info, g, &x0, &y0, &x1, &y1);
  stbtt_GetGlyphHMetrics(&f->info, g, &advance, &bearing);
  return set_result(g, bearing, -y1, -y0, advance);
}

/* Looks up the kerning of two glyphs in a subtable for pairs (GPOS lookup type 2). Returns whether the subtable
 * contains the pair. `value`: what is added to the advance width of the left glyph. */
static int pair_value(uint8_t *table, int left, int right, int *value) {
  int covered = stbtt__GetCoverageIndex(table + ttUSHORT(table + 2), left);
  int format = ttUSHORT(table + 4);
  int size = 2 * (__builtin_popcount(format) + __builtin_popcount(ttUSHORT(table + 6)));
  uint8_t *record = NULL;
  if (covered < 0) return 0;
  if (ttUSHORT(table) == 1) { /* lists pairs of glyphs */
    uint8_t *pairs = table + ttUSHORT(table + 10 + 2 * covered);
    for (int low = 0, high = ttUSHORT(pairs); low < high && !record;) {
      int middle = (low + high) / 2;
      uint8_t *pair = pairs + 2 + middle * (2 + size);
      if (ttUSHORT(pair) == right) record = pair + 2;
      else if (ttUSHORT(pair) < right) low = middle + 1;
      else high = middle;
    }
  } else { /* lists pairs of glyph classes */
    int class1 = stbtt__GetGlyphClass(table + ttUSHORT(table + 8), left);
    int class2 = stbtt__GetGlyphClass(table + ttUSHORT(table + 10), right);
    if (class1 < ttUSHORT(table + 12) && class2 > 0 && class2 < ttUSHORT(table + 14))
      record = table + 16 + ((class1 > 0 ? class1 : 0) * ttUSHORT(table + 14) + class2) * size;
  }
  if (record) *value = format & 4 ? ttSHORT(record + 2 * __builtin_popcount(format & 3)) : 0;
  return record != NULL;
}
/* Returns the kerning of two glyphs, the sum of the values in all lookups. In each lookup, only the first subtable that
 * contains the pair counts. stb_truetype's own function may miss a pair: it stops at the first subtable that contains
 * the left glyph. */
static int pair_advance(const stbtt_fontinfo *info, int left, int right) {
  uint8_t *gpos = info->data + info->gpos, *lookups = gpos + ttUSHORT(gpos + 8);
  int sum = 0;
  for (int i = 0; i < ttUSHORT(lookups); i++) {
    uint8_t *lookup = lookups + ttUSHORT(lookups + 2 + 2 * i);
    int value = 0;
    if (ttUSHORT(lookup) != 2) continue;
    for (int j = 0; j < ttUSHORT(lookup + 4); j++)
      if (pair_value(lookup + ttUSHORT(lookup + 6 + 2 * j), left, right, &value)) break;
    sum += value;
  }
  return sum;
}

EXPORT(fontKern) int fontKern(Font *f, int32_t left, int32_t right) {
  int kerning = f->info.gpos ? pair_advance(&f->info, left, right) : stbtt_GetGlyphKernAdvance(&f->info, left, right);
  return set_result(kerning, 0, 0, 0, 0);
}

typedef struct {
  stbtt_vertex *points;
  int count;      /* of the points */
  int components; /* the number of components that have been added */
} Outline;

/* Adds a glyph that has no components to the outline. */
static void add_simple_glyph(Font *f, int32_t g, Matrix m, Outline *o) {
  int at = f->info.glyf ? stbtt__GetGlyfOffset(&f->info, g) : -1;
  /* Ignores a damaged glyph whose contours aren't in order: stb_truetype would write past the end of its list. */
  for (int i = 1; at >= 0 && i < ttSHORT(f->data + at); i++)
    if (ttUSHORT(f->data + at + 10 + i * 2) <= ttUSHORT(f->data + at + 8 + i * 2)) return;
  stbtt_vertex *v = NULL;
  int n = stbtt_GetGlyphShape(&f->info, g, &v);
  stbtt_vertex *all = n > 0 ? realloc(o->points, (o->count + n) * sizeof *v) : NULL;
  if (all) {
    o->points = all;
    for (int i = 0; i < n; i++) {
      stbtt_vertex p = v[i];
      all[o->count++] = (stbtt_vertex){
        m.a * p.x + m.c * p.y + m.tx,
        m.b * p.x + m.d * p.y + m.ty,
        m.a * p.cx + m.c * p.cy + m.tx,
        m.b * p.cx + m.d * p.cy + m.ty,
        m.a * p.cx1 + m.c * p.cy1 + m.tx,
        m.b * p.cx1 + m.d * p.cy1 + m.ty,
        p.type,
        0,
      };
    }
  }
  stbtt_FreeShape(&f->info, v);
}

/* Adds a glyph to the outline. Composite glyphs consist of other glyphs, their components. stb_truetype could add
 * these, too, but scales them twice, and never returns if a glyph contains itself. */
static void add_glyph(Font *f, int32_t g, Matrix m, Outline *o, int depth) {
  /* the flags of a component in the file */
  enum { WORDS = 1, OFFSETS = 2, SCALE = 8, MORE = 32, TWO_SCALES = 64, MATRIX = 128, SCALED_OFFSETS = 2048 };
  enum { MAX_COMPONENTS = 256, MAX_DEPTH = 8 };
  int at = f->info.glyf ? stbtt__GetGlyfOffset(&f->info, g) : -1;
  if (at < 0 || ttSHORT(f->data + at) >= 0) {
    add_simple_glyph(f, g, m, o);
    return;
  }
  uint8_t *p = f->data + at + 10;
  for (int flags = MORE; flags & MORE && depth < MAX_DEPTH && ++o->components <= MAX_COMPONENTS;) {
    flags = ttUSHORT(p);
    int component = ttUSHORT(p + 2);
    float x = flags & WORDS ? ttSHORT(p + 4) : ttCHAR(p + 4), y = flags & WORDS ? ttSHORT(p + 6) : ttCHAR(p + 5);
    p += flags & WORDS ? 8 : 6;
    if (!(flags & OFFSETS)) x = y = 0;
    float s[4] = { 1, 0, 0, 1 };
    if (flags & (SCALE | TWO_SCALES | MATRIX)) s[0] = s[3] = ttSHORT(p) / 16384.0f;
    if (flags & TWO_SCALES) s[3] = ttSHORT(p + 2) / 16384.0f;
    if (flags & MATRIX) {
      s[1] = ttSHORT(p + 2) / 16384.0f;
      s[2] = ttSHORT(p + 4) / 16384.0f;
      s[3] = ttSHORT(p + 6) / 16384.0f;
    }
    p += flags & SCALE ? 2 : flags & TWO_SCALES ? 4 : flags & MATRIX ? 8 : 0;
    if (flags & SCALED_OFFSETS) {
      x *= hypotf(s[0], s[1]);
      y *= hypotf(s[2], s[3]);
    }
    add_glyph(f, component, (Matrix){
      .a = m.a * s[0] + m.c * s[1],
      .b = m.b * s[0] + m.d * s[1],
      .c = m.a * s[2] + m.c * s[3],
      .d = m.b * s[2] + m.d * s[3],
      .tx = m.a * x + m.c * y + m.tx,
      .ty = m.b * x + m.d * y + m.ty,
    }, o, depth + 1);
  }
}

/* Returns the glyph's outline in pixels, with y pointing down from the baseline. a, b, c and d are the matrix that
 * scales font units to pixels. The caller must free the points. */
static Outline outline(Font *f, int32_t g, float a, float b, float c, float d) {
  Outline o = { 0 };
  add_glyph(f, g, (Matrix){ a, b, -c, -d, 0, 0 }, &o, 0);
  return o;
}

/* Calculates the outline's bounding box in whole pixels: left, top, right, bottom. */
static void bounding_box(const stbtt_vertex *v, int n, int32_t box[4]) {
  float x0 = 0, y0 = 0, x1 = 0, y1 = 0;
  int first = 1;
#define ADD(X, Y) \
  do { \
    if (first || (X) < x0) x0 = (X); \
    if (first || (X) > x1) x1 = (X); \
    if (first || (Y) < y0) y0 = (Y); \
    if (first || (Y) > y1) y1 = (Y); \
    first = 0; \
  } while (0)
  for (int i = 0; i < n; i++) {
    /* The box includes the control points of curves, because a curve never leaves the area between its points. */
    ADD(v[i].x, v[i].y);
    if (v[i].type >= STBTT_vcurve) ADD(v[i].cx, v[i].cy);
    if (v[i].type == STBTT_vcubic) ADD(v[i].cx1, v[i].cy1);
  }
  box[0] = floorf(x0);
  box[1] = floorf(y0);
  box[2] = ceilf(x1);
  box[3] = ceilf(y1);
}

/* Results: the left, top, right and bottom of the transformed glyph in pixels. y points down from the baseline. */
EXPORT(fontBox) int fontBox(Font *f, int32_t g, float a, float b, float c, float d) {
  Outline o = outline(f, g, a, b, c, d);
  int32_t box[4];
  bounding_box(o.points, o.count, box);
  free(o.points);
  return set_result(box[0], box[1], box[2], box[3], 0);
}

/* Draws the glyph into `target`, in premultiplied white with its coverage as alpha: all four bytes of a pixel are
 * equal. `w` and `h`: the size of `target` in pixels. `border`: the number of empty pixels on the left of the glyph and
 * above it. */
EXPORT(fontRender) int fontRender(
  Font *f, uint8_t *target, int32_t g, float a, float b, float c, float d, int32_t w, int32_t h, int32_t border) {
  Outline o = outline(f, g, a, b, c, d);
  int32_t box[4];
  bounding_box(o.points, o.count, box);
  size_t size = (size_t)w * h;
  memset(target, 0, size * 4);
  /* Draws the coverage into the last quarter of `target`, with one byte for each pixel, and then expands it. */
  stbtt__bitmap coverage = { w, h, w, target + size * 3 };
  if (o.count)
    stbtt_Rasterize(&coverage, 0.35f, o.points, o.count, 1, 1, 0, 0, box[0] - border, box[1] - border, 0, NULL);
  for (size_t i = 0; i < size; i++) memset(target + i * 4, coverage.pixels[i], 4);
  free(o.points);
  return 1;
}
