#include "tests/support/Allocations.h"

#include <link.h>

#include <cstdlib>
#include <cstring>
#include <new>

namespace {

thread_local long i_count = 0;

// The place of OpenAL's code. Since version 1.24, it allocates by these operators whenever a sound starts.
struct SoundLibrary {
    uintptr_t i_begin = 0, i_end = 0;

    SoundLibrary() { dl_iterate_phdr(Find, this); }
    static int Find(dl_phdr_info* library, size_t, void* result) {
        if (!std::strstr(library->dlpi_name, "libopenal")) return 0;
        const auto& last = *std::find_if(std::reverse_iterator(library->dlpi_phdr + library->dlpi_phnum),
                                         std::reverse_iterator(library->dlpi_phdr),
                                         [](const auto& part) { return part.p_type == PT_LOAD; });
        auto& [begin, end] = *static_cast<SoundLibrary*>(result);
        begin = library->dlpi_addr;
        end = begin + last.p_vaddr + last.p_memsz;
        return 1;
    }
    bool Contains(const void* address) const { return uintptr_t(address) >= i_begin && uintptr_t(address) < i_end; }
} m_soundLibrary;

void* Allocate(std::size_t size, const void* caller) {
    if (!m_soundLibrary.Contains(caller)) ++i_count;
    return std::malloc(size ? size : 1);
}

}  // namespace

long Allocations::Count() { return i_count; }

// Sanitizers replace these operators, too. Each form of `new` needs its replacement here if its `delete` has one.
void* operator new(std::size_t size, const std::nothrow_t&) noexcept {
    return Allocate(size, __builtin_return_address(0));
}
void* operator new(std::size_t size) {
    if (void* memory = Allocate(size, __builtin_return_address(0))) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
