#include "tests/support/Allocations.h"

#include <cstdlib>
#include <new>

namespace {
thread_local long i_count = 0;
}

long Allocations::Count() { return i_count; }

// Sanitizers replace these operators, too. Each form of `new` needs its replacement here if its `delete` has one.
void* operator new(std::size_t size, const std::nothrow_t&) noexcept {
    ++i_count;
    return std::malloc(size ? size : 1);
}
void* operator new(std::size_t size) {
    if (void* memory = operator new(size, std::nothrow)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
