#pragma once

#include "server/rooms/MatchClock.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <stdexcept>

// The time of matches for all servers that are started while this object exists, also by games.
class TrialClock {
public:
    explicit TrialClock(const std::filesystem::path& folder) {
        const std::string name = folder / "clock";
        const int file = open(name.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
        const bool hasSize = file >= 0 && ftruncate(file, sizeof(double)) == 0;
        void* const memory =
            hasSize ? mmap(nullptr, sizeof(double), PROT_READ | PROT_WRITE, MAP_SHARED, file, 0) : MAP_FAILED;
        if (file >= 0) close(file);
        if (memory == MAP_FAILED) throw std::runtime_error("can't share a clock in " + name);
        m_seconds = static_cast<volatile double*>(memory);
        setenv(MatchClock::ENVIRONMENT_VARIABLE, name.c_str(), 1);
    }
    ~TrialClock() {
        unsetenv(MatchClock::ENVIRONMENT_VARIABLE);
        munmap(const_cast<double*>(m_seconds), sizeof(double));
    }
    TrialClock(const TrialClock&) = delete;
    TrialClock& operator=(const TrialClock&) = delete;

    void Set(double seconds) { *m_seconds = seconds; }

private:
    volatile double* m_seconds = nullptr;
};
