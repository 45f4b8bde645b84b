#include "tests/support/Allocations.h"

#include <link.h>

#include <cstdlib>
#include <cstring>
#include <new>

namespace {

thread_local long i_count = 0;

// Where OpenAL's code is in memory. Since version 1.24, it calls these operators whenever a sound starts.
uintptr_t i_soundLibrary = 0, i_soundLibrarySize = 0;

int FindSoundLibrary(dl_phdr_info* library, size_t, void*) {
    if (!std::strstr(library->dlpi_name, "libopenal")) return 0;
    for (int i = 0; i < library->dlpi_phnum; ++i) {
        const auto& part = library->dlpi_phdr[i];
        if (part.p_type != PT_LOAD || !(part.p_flags & PF_X)) continue;
        i_soundLibrary = library->dlpi_addr + part.p_vaddr;
        i_soundLibrarySize = part.p_memsz;
    }
    return 1;
}
const int FOUND = dl_iterate_phdr(FindSoundLibrary, nullptr);

void* Allocate(std::size_t size, const void* caller) {
    if (uintptr_t(caller) - i_soundLibrary >= i_soundLibrarySize) ++i_count;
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
