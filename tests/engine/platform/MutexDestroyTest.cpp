#include <gtest/gtest.h>
#include <pthread.h>

#include <atomic>
#include <thread>

namespace {

pthread_mutex_t Make(int type, int robustness, int protocol) {
    pthread_mutexattr_t attributes;
    pthread_mutexattr_init(&attributes);
    pthread_mutexattr_settype(&attributes, type);
    pthread_mutexattr_setrobust(&attributes, robustness);
    pthread_mutexattr_setprotocol(&attributes, protocol);
    pthread_mutex_t mutex;
    pthread_mutex_init(&mutex, &attributes);
    return mutex;
}

TEST(MutexDestroy, WaitsForTheThreadThatHoldsIt) {
    for (const int type : {PTHREAD_MUTEX_NORMAL, PTHREAD_MUTEX_RECURSIVE, PTHREAD_MUTEX_ERRORCHECK}) {
        for (const int robustness : {PTHREAD_MUTEX_STALLED, PTHREAD_MUTEX_ROBUST}) {
            for (const int protocol : {PTHREAD_PRIO_NONE, PTHREAD_PRIO_INHERIT}) {
                pthread_mutex_t mutex = Make(type, robustness, protocol);
                std::atomic<bool> isHeld = false, isReleased = false;
                std::thread holder([&] {
                    pthread_mutex_lock(&mutex);
                    isHeld = true;
                    std::this_thread::sleep_for(std::chrono::milliseconds(2));
                    isReleased = true;
                    pthread_mutex_unlock(&mutex);
                });
                while (!isHeld) std::this_thread::yield();
                EXPECT_EQ(pthread_mutex_destroy(&mutex), 0);
                EXPECT_TRUE(isReleased) << type << ' ' << robustness << ' ' << protocol;
                holder.join();
            }
        }
    }
}

}  // namespace
