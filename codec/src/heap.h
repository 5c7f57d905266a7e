/* Allocates memory for the codec module in blocks. Each block records its size and who has allocated it. */
#ifndef CODEC_HEAP_H
#define CODEC_HEAP_H
#include <stddef.h>
#include <stdint.h>

#define EXPORT(name) __attribute__((export_name(#name)))

/* Who has allocated a block. ASMMemOwner.ts has the same numbers. */
enum Owner { OWNER_TMP = 1, OWNER_FONT = 2, OWNER_VIDEO = 3, OWNER_ARCH = 4, OWNER_IMAGE = 5 };

/* Returns the address of the block's data, or NULL if there is no memory left. */
void *block_alloc(size_t size, uint32_t owner);
/* Returns the new address of the data. If there is no memory left, returns NULL and keeps the old block. */
void *block_resize(void *data, size_t size);
/* Ignores NULL and addresses that don't belong to a block. */
void block_free(void *data);
/* Returns the size of the block's data in bytes, or 0 if the address doesn't belong to a block. */
size_t block_size(const void *data);

/* The numbers that the last operation has returned. The runtime reads them as `results` of Instance.ts. */
extern int32_t result[18];
#endif
