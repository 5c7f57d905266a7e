#include "heap.h"
#include <malloc.h>
#include <stdlib.h>

#define MAGIC 0xAB2253ABu

/* Words 0, 1, 3 and 4 are read by the runtime's heap report; the others are ours. */
typedef struct Block {
  uint32_t magic;
  struct Block *older;
  struct Block *newer;
  uint32_t size;
  uint32_t owner;
  uint32_t pad[3];
} Block;
_Static_assert(sizeof(void *) != 4 || sizeof(Block) == 32, "data must stay 16-byte aligned");

int32_t result[18];
static Block *newest;
static size_t used;

static Block *header(const void *data) {
  Block *b = data ? (Block *)data - 1 : NULL;
  return b && b->magic == MAGIC ? b : NULL;
}

static void relink(Block *b) {
  if (b->older) b->older->newer = b;
  if (b->newer) b->newer->older = b; else newest = b;
}

void *block_alloc(size_t size, uint32_t owner) {
  Block *b = size > 0x7FFFFFE0u ? NULL : malloc(sizeof(Block) + size);
  if (!b) return NULL;
  *b = (Block){ .magic = MAGIC, .older = newest, .size = size, .owner = owner };
  relink(b);
  used += size;
  return b + 1;
}

void *block_resize(void *data, size_t size) {
  Block *b = header(data);
  size_t old = b ? b->size : 0;
  if (!b) return data ? NULL : block_alloc(size, OWNER_TMP);
  b = size > 0x7FFFFFE0u ? NULL : realloc(b, sizeof(Block) + size);
  if (!b) return NULL;
  relink(b);
  b->size = size;
  used += size - old;
  return b + 1;
}

void block_free(void *data) {
  Block *b = header(data);
  if (!b) return;
  if (b->older) b->older->newer = b->newer;
  if (b->newer) b->newer->older = b->older; else newest = b->older;
  used -= b->size;
  b->magic = 0;
  free(b);
}

size_t block_size(const void *data) { Block *b = header(data); return b ? b->size : 0; }

/* The allocator takes its memory here. The heap grows through the host, which may watch it (heapRealloc of ASM). */
__attribute__((import_module("env"), import_name("growHeap"))) int growHeap(uint32_t bytes);
extern char __heap_base;
void *sbrk(intptr_t more) {
  static uintptr_t top = (uintptr_t)&__heap_base;
  uintptr_t old = top, want = old + more;
  if (want > (uint64_t)__builtin_wasm_memory_size(0) << 16 && !growHeap(want)) return (void *)-1;
  top = want;
  return (void *)old;
}

/* Where the heap begins: what stands before it, the module's own data, makes a fresh module when it is put back. */
EXPORT(heapStart) char *heapStart(void) { return &__heap_base; }
/* Bytes in use by all, the libraries too: tells whether a call left something behind. */
EXPORT(bytesInUse) uint32_t bytesInUse(void) { return mallinfo().uordblks; }

EXPORT(getBuffer) void *getBuffer(uint32_t size, uint32_t owner) { return block_alloc(size, owner); }
EXPORT(freeBuffer) void freeBuffer(void *data) { block_free(data); }
EXPORT(heapUsageSize) uint32_t heapUsageSize(void) { return used; }
EXPORT(heapLastSize) uint32_t heapLastSize(void) { return newest ? newest->size : 0; }
EXPORT(heapLastFragment) void *heapLastFragment(void) { return newest; }
EXPORT(resultWords) int32_t *resultWords(void) { return result; }
