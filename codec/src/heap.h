/* Heap blocks of the codec module: 32 bytes of header words, then the data. */
#ifndef CODEC_HEAP_H
#define CODEC_HEAP_H
#include <stddef.h>
#include <stdint.h>

#define EXPORT(name) __attribute__((export_name(#name)))

enum Owner { OWNER_TMP = 1, OWNER_FONT = 2, OWNER_VIDEO = 3, OWNER_ARCH = 4, OWNER_IMAGE = 5 };

void *block_alloc(size_t size, uint32_t owner); /* NULL when no memory is left */
void *block_resize(void *data, size_t size);    /* keeps owner and content; NULL leaves the old block */
void block_free(void *data);                    /* NULL and foreign addresses are ignored */
size_t block_size(const void *data);            /* 0 for a foreign address */

/* Result words that the JavaScript side reads after a call. */
extern int32_t result[18];
#endif
