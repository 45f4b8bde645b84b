// Makes a rare crash frequent: preloaded into the game, it slows Mesa's software renderer (llvmpipe) at the point where
// engine/platform/MutexDestroy.cpp protects it. The last thread of each drawing pass pauses while it still holds the
// lock of the pass. If the lock is destroyed meanwhile, the program is stopped.
//
// Adds a byte to the file RENDERER_PAUSES for each pause. Other versions of Mesa may keep their data at other places:
// then there is no pause, and the trial has tested nothing.

#include <dlfcn.h>
#include <fcntl.h>
#include <pthread.h>
#include <sys/prctl.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <cstring>

namespace {

constexpr unsigned PAUSE = 300;                                                        // microseconds
constexpr int CONDITION_OFFSET = 0x30, THREADS_OFFSET = 0x64, FINISHED_OFFSET = 0x68;  // places in Mesa's lp_fence

bool IsRenderer() {
    static thread_local const bool isRenderer = [] {
        char name[17] = "";
        prctl(PR_GET_NAME, name);
        return std::strstr(name, "llvmpipe") != nullptr;
    }();
    return isRenderer;
}

void RecordPause() {
    static const int file = [] {
        const char* path = std::getenv("RENDERER_PAUSES");
        return path ? open(path, O_WRONLY | O_APPEND | O_CREAT | O_CLOEXEC, 0600) : -1;
    }();
    if (write(file, ".", 1) != 1) std::abort();
}

template <class Function>
Function* Next(const char* name, const char* version) {
    return reinterpret_cast<Function*>(dlvsym(RTLD_NEXT, name, version));
}

}  // namespace

extern "C" int pthread_cond_broadcast(pthread_cond_t* condition) noexcept {
    static const auto broadcast = Next<int(pthread_cond_t*)>("pthread_cond_broadcast", "GLIBC_2.3.2");
    if (IsRenderer()) {
        const char* fence = reinterpret_cast<const char*>(condition) - CONDITION_OFFSET;
        const auto threads = *reinterpret_cast<const unsigned*>(fence + THREADS_OFFSET);
        if (threads > 0 && threads <= 32 && threads == *reinterpret_cast<const unsigned*>(fence + FINISHED_OFFSET)) {
            RecordPause();
            usleep(PAUSE);
        }
    }
    return broadcast(condition);
}

extern "C" int pthread_mutex_destroy(pthread_mutex_t* mutex) noexcept {
    static const auto destroy = Next<int(pthread_mutex_t*)>("pthread_mutex_destroy", "GLIBC_2.2.5");
    const bool isHeld = mutex->__data.__lock != 0;
    if (isHeld && mutex->__data.__owner != gettid()) {
        std::fputs("A lock was destroyed while another thread held it.\n", stderr);
        std::abort();
    }
    return destroy(mutex);
}
