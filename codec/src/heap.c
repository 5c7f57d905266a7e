#include "heap.h"
#include <malloc.h>
#include <stdlib.h>

#define MAGIC 0xAB2253ABu
#define MAX_SIZE 0x7FFFFFE0u

/* The header in front of a block's data. ASM.ts and instances.ts read it, too, so the order of its fields is fixed. */
typedef struct Block {
  uint32_t magic;
  struct Block *older;
  struct Block *newer;
  uint32_t size; /* of the data, in bytes */
  uint32_t owner;
  uint32_t pad[3];
} Block;
_Static_assert(sizeof(void *) != 4 || sizeof(Block) == 32, "data must stay 16-byte aligned");

int32_t result[18];
static Block *newest;
static size_t total_size; /* of the data in all blocks, in bytes */

/* Returns the header of the block with this data, or NULL if there is no such block. */
static Block *header(const void *data) {
  Block *b = data ? (Block *)data - 1 : NULL;
  return b && b->magic == MAGIC ? b : NULL;
}

/* Makes the neighbours of a new or moved block point to it. */
static void relink(Block *b) {
  if (b->older) b->older->newer = b;
  if (b->newer) b->newer->older = b;
  else newest = b;
}

void *block_alloc(size_t size, uint32_t owner) {
  Block *b = size > MAX_SIZE ? NULL : malloc(sizeof(Block) + size);
  if (!b) return NULL;
  *b = (Block){ .magic = MAGIC, .older = newest, .size = size, .owner = owner };
  relink(b);
  total_size += size;
  return b + 1;
}

void *block_resize(void *data, size_t size) {
  Block *b = header(data);
  size_t old = b ? b->size : 0;
  if (!b) return data ? NULL : block_alloc(size, OWNER_TMP);
  b = size > MAX_SIZE ? NULL : realloc(b, sizeof(Block) + size);
  if (!b) return NULL;
  relink(b);
  b->size = size;
  total_size += size - old;
  return b + 1;
}

void block_free(void *data) {
  Block *b = header(data);
  if (!b) return;
  if (b->older) b->older->newer = b->newer;
  if (b->newer) b->newer->older = b->older;
  else newest = b->older;
  total_size -= b->size;
  b->magic = 0;
  free(b);
}

size_t block_size(const void *data) {
  Block *b = header(data);
  return b ? b->size : 0;
}

/* Grows the module's memory to at least this many bytes. Returns 0 after a failure. Instance.ts implements it. */
__attribute__((import_module("env"), import_name("growHeap"))) int growHeap(uint32_t bytes);
extern char __heap_base; /* defined by the linker: the end of the module's own data */

/* Called by malloc when it needs more memory. Replaces the C library's function, which would grow the memory itself, so
 * that the runtime couldn't record its new size. */
void *sbrk(intptr_t more) {
  static uintptr_t top = (uintptr_t)&__heap_base;
  uintptr_t old = top, want = old + more;
  if (want > (uint64_t)__builtin_wasm_memory_size(0) << 16 && !growHeap(want)) return (void *)-1;
  top = want;
  return (void *)old;
}

/* Returns the address at which the heap begins. The module's own data ends there. Instance.ts saves that data at the
 * start and writes it back to restart the module. */
EXPORT(heapStart) char *heapStart(void) { return &__heap_base; }
/* Returns the number of allocated bytes, including what the libraries allocate without blocks. The runtime compares it
 * before and after an operation to detect memory leaks. */
EXPORT(bytesInUse) uint32_t bytesInUse(void) { return mallinfo().uordblks; }

EXPORT(getBuffer) void *getBuffer(uint32_t size, uint32_t owner) { return block_alloc(size, owner); }
EXPORT(freeBuffer) void freeBuffer(void *data) { block_free(data); }
EXPORT(heapUsageSize) uint32_t heapUsageSize(void) { return total_size; }
EXPORT(heapLastSize) uint32_t heapLastSize(void) { return newest ? newest->size : 0; }
EXPORT(heapLastFragment) void *heapLastFragment(void) { return newest; }
EXPORT(resultWords) int32_t *resultWords(void) { return result; }
