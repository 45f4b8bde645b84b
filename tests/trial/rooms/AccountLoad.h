#pragma once

#include <atomic>
#include <cstdint>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

// Simulates players of public matches as the servers' accounts see them: each logs in, plays a few matches, doubles the
// last reward and returns as a new player. One thread per player.
class AccountLoad {
public:
    AccountLoad(std::vector<std::string> servers, int players);
    ~AccountLoad() { End(); }
    AccountLoad(const AccountLoad&) = delete;
    AccountLoad& operator=(const AccountLoad&) = delete;

    void End();
    std::string Describe(double seconds);  // rates over the given time since the start
    int CountRefused() const { return i_refused; }

private:
    void Play(int player);

    const std::vector<std::string> l_servers;
    std::atomic<bool> b_isEnding = false;
    std::atomic<int> i_finished = 0, i_refused = 0;
    std::mutex m_lock;
    std::vector<float> l_milliseconds;  // response time of each command
    std::vector<std::thread> l_threads;
};
