/*
 * Runs a function on the entries of a vector from several threads and returns once all are done.
 * The threads share that function, so it must allow simultaneous calls.
 */
#pragma once

#include <atomic>
#include <thread>
#include <vector>

namespace Workers {

// Processes each entry once, distributed over all cores.
template <class Entry, class Work>
void ForEach(std::vector<Entry>& entries, Work work) {
    std::atomic<size_t> next = 0;
    // hardware_concurrency may return 0, hence the minimum of one. Declared after the counter, the
    // threads are joined before it is destroyed.
    std::vector<std::jthread> workers(std::max(1u, std::thread::hardware_concurrency()));
    for (std::jthread& worker : workers) {
        worker = std::jthread([&] {
            // The atomic increment hands each index to exactly one thread, and a thread that
            // finishes early simply takes the next entry.
            for (size_t i = next++; i < entries.size(); i = next++) work(entries[i]);
        });
    }
}

}  // namespace Workers
