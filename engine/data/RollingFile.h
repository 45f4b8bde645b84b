#pragma once

#include <chrono>
#include <condition_variable>
#include <filesystem>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>

// A log file with a size limit: a full file replaces the previous one and a new file starts. A background thread writes
// at most once a second, so adding a line never blocks.
//
//   RollingFile log(folder / "reports.log", folder / "reports.old.log", 512 << 10);
//   log.Add("{\"number\":1}");
//
// A disk error is logged once and retried after a minute. Meanwhile the newest lines are kept in memory.
class RollingFile {
public:
    RollingFile(std::filesystem::path path, std::filesystem::path former, size_t mostBytes);
    ~RollingFile();  // writes pending lines
    RollingFile(const RollingFile&) = delete;
    RollingFile& operator=(const RollingFile&) = delete;

    void Add(std::string_view line);
    void Flush();  // writes now, on the calling thread
    // The content of both files, oldest lines first, without pending lines. Thread-safe.
    std::string Read();

private:
    using Time = std::chrono::steady_clock::time_point;

    void Run();
    void WritePending();
    bool Write(std::string_view& lines);
    bool Append(std::string_view lines, size_t size);
    void RemovePartialLine();
    void SetFailed(bool hasFailed);

    const std::filesystem::path m_path, m_former;
    const size_t i_maxBytes;

    std::mutex m_fileLock;  // always locked before m_lock
    bool b_hasFailed = false;

    std::mutex m_lock;  // protects the members below
    std::condition_variable m_hasChanged;
    std::string s_unwritten;  // complete lines
    Time m_nextWrite{};       // earliest time of the next write
    bool b_isEnding = false;

    std::thread m_writer;
};
