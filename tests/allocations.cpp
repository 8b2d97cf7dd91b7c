/*
 * Replaces the global new and delete with malloc and free, counting each request so that tests can
 * compare totals.
 */
#include "allocations.h"

#include <atomic>
#include <cstdlib>
#include <new>

static std::atomic<size_t> count;
size_t Allocations() { return count; }

void* operator new(size_t size) {
  ++count;
  // For size 0 malloc may return null, which would look like a lack of memory.
  if (void* p = std::malloc(size ? size : 1)) return p;
  throw std::bad_alloc();
}
void operator delete(void* p) noexcept { std::free(p); }
void operator delete(void* p, size_t) noexcept { std::free(p); }
