/*
 * Limits glibc's malloc to one arena shared by all threads.
 */
#include "KovenarTemel/Bellek.h"

#if __has_include(<malloc.h>)
#include <malloc.h>
#endif

namespace kovenar {

void bellekKur()
{
#ifdef M_ARENA_MAX
    mallopt(M_ARENA_MAX, 1);
#endif
}

} // namespace kovenar
