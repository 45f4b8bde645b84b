// Replaces the C library's function of the same name, also for the libraries that the game uses.
//
// Mesa's software renderer destroys the lock of a finished drawing pass, and frees its memory, while one of its threads
// may still be unlocking it: on a busy computer the heap is damaged. Here the destroyer first waits for that thread.

#include <dlfcn.h>
#include <pthread.h>

#include <ctime>

extern "C" int pthread_mutex_destroy(pthread_mutex_t* mutex) noexcept {
    static const auto destroy = reinterpret_cast<int (*)(pthread_mutex_t*)>(dlsym(RTLD_NEXT, "pthread_mutex_destroy"));
    timespec until{};
    clock_gettime(CLOCK_REALTIME, &until);
    until.tv_sec += 1;  // in case the caller itself holds the lock, which is a mistake but harmless today
    if (pthread_mutex_timedlock(mutex, &until) == 0) pthread_mutex_unlock(mutex);
    return destroy(mutex);
}
