#pragma once

#include <chrono>
#include <condition_variable>
#include <filesystem>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>

// Lines kept in a file that never outgrows its size: a full one takes the place of the former one, and a new
// one begins. Written by a thread of its own, once a second at most; whoever adds a line never waits.
//
//   RollingFile log(folder / "reports.log", folder / "reports.old.log", 512 << 10);
//   log.Add("{\"number\":1}");
//
// When the disk refuses, that is told once and tried again after a minute; the newest lines wait meanwhile.
class RollingFile {
public:
    RollingFile(std::filesystem::path path, std::filesystem::path former, size_t mostBytes);
    ~RollingFile();  // writes what waits
    RollingFile(const RollingFile&) = delete;
    RollingFile& operator=(const RollingFile&) = delete;

    void Add(std::string_view line);
    void Flush();  // now, on the calling thread
    // Both files, the older lines first. What still waits isn't in it. From any thread.
    std::string Read();

private:
    using Time = std::chrono::steady_clock::time_point;

    void Run();
    void WriteWaiting();
    bool Write(std::string_view& lines);
    bool Append(std::string_view lines, size_t size);
    void CutTornLine();
    void Tell(bool hasFailed);

    const std::filesystem::path m_path, m_former;
    const size_t i_mostBytes;

    std::mutex m_fileLock;  // taken before the other one
    bool b_hasFailed = false;

    std::mutex m_lock;  // for what follows
    std::condition_variable m_hasChanged;
    std::string s_waiting;  // whole lines
    Time m_next{};          // not written before
    bool b_isEnding = false;

    std::thread m_writer;
};
