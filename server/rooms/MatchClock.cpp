#include "server/rooms/MatchClock.h"

#include "server/Loop.h"

#ifdef BUILD_DEVELOPMENT

#include <fcntl.h>
#include <sys/mman.h>

#include <cstdlib>

namespace {

const volatile double* OpenTrialClock() {
    const char* name = std::getenv(MatchClock::ENVIRONMENT_VARIABLE);
    const int file = name ? open(name, O_RDONLY | O_CLOEXEC) : -1;
    if (file < 0) return nullptr;
    void* const memory = mmap(nullptr, sizeof(double), PROT_READ, MAP_SHARED, file, 0);
    return memory == MAP_FAILED ? nullptr : static_cast<const volatile double*>(memory);
}

}  // namespace

double MatchClock::Now() {
    static const volatile double* const trial = OpenTrialClock();
    return trial ? *trial : Loop::Now();
}

#else

double MatchClock::Now() { return Loop::Now(); }

#endif
