// Replaces the C library's function of the same name, also for the libraries that the game uses.
//
// Mesa's software renderer destroys the lock of a finished drawing pass, and frees its memory, while one of its threads
// may still be unlocking it: on a busy computer the heap is damaged. Here the destroyer first waits for that thread.
// tests/trial/renderer/SlowRenderer.cpp tests it.

#include <dlfcn.h>
#include <linux/futex.h>
#include <pthread.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <thread>

namespace {

// Only reads the lock, which costs nothing and suits all types of mutexes. A robust one may be marked as held by a
// thread that has ended.
bool IsHeldByAnotherThread(const pthread_mutex_t& mutex) {
    std::atomic_thread_fence(std::memory_order_acquire);  // the renderer has read the end of the pass without locking
    const int lock = __atomic_load_n(&mutex.__data.__lock, __ATOMIC_ACQUIRE);
    return (lock & FUTEX_TID_MASK) != 0 && __atomic_load_n(&mutex.__data.__owner, __ATOMIC_RELAXED) != gettid();
}

}  // namespace

extern "C" __attribute__((visibility("default"))) int pthread_mutex_destroy(pthread_mutex_t* mutex) noexcept {
    using Clock = std::chrono::steady_clock;
    static const auto destroy = reinterpret_cast<int (*)(pthread_mutex_t*)>(dlsym(RTLD_NEXT, "pthread_mutex_destroy"));
    if (IsHeldByAnotherThread(*mutex)) {
        // Not for ever: a library may destroy a lock by mistake that another thread keeps.
        const Clock::time_point end = Clock::now() + std::chrono::seconds(1);
        while (IsHeldByAnotherThread(*mutex) && Clock::now() < end)
            std::this_thread::sleep_for(std::chrono::microseconds(10));
    }
    return destroy(mutex);
}
