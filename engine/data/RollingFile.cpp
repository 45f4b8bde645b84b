#include "engine/data/RollingFile.h"

#include "engine/base/Log.h"
#include "engine/data/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>

namespace {

constexpr std::chrono::seconds WRITE_INTERVAL{1}, RETRY_DELAY{60};

size_t SizeOf(const std::filesystem::path& path) {
    std::error_code error;
    const auto size = std::filesystem::file_size(path, error);
    return error ? 0 : size;
}

// As many complete lines as fit.
std::string_view FirstLines(std::string_view lines, size_t most) {
    if (lines.size() <= most) return lines;
    const size_t end = most == 0 ? std::string_view::npos : lines.rfind('\n', most - 1);
    return end == std::string_view::npos ? std::string_view() : lines.substr(0, end + 1);
}

}  // namespace

RollingFile::RollingFile(std::filesystem::path path, std::filesystem::path former, size_t mostBytes)
    : m_path(std::move(path)), m_former(std::move(former)), i_maxBytes(mostBytes) {
    RemovePartialLine();
    m_writer = std::thread([this] { Run(); });
}

RollingFile::~RollingFile() {
    {
        std::lock_guard lock(m_lock);
        b_isEnding = true;
    }
    m_hasChanged.notify_one();
    m_writer.join();
    WritePending();
}

// Removes a partial line left by a process that was killed while writing.
void RollingFile::RemovePartialLine() {
    const std::string content = Files::Read(m_path).value_or("");
    const size_t whole = content.rfind('\n') + 1;  // 0 if there is no complete line
    std::error_code error;
    if (whole != content.size()) std::filesystem::resize_file(m_path, whole, error);
}

void RollingFile::Add(std::string_view line) {
    bool isFirst = false;
    {
        std::lock_guard lock(m_lock);
        isFirst = s_unwritten.empty();
        s_unwritten.append(line).push_back('\n');
        // More than both files can hold would be lost anyway. Waits for twice that, so that it happens rarely.
        if (s_unwritten.size() > 4 * i_maxBytes) s_unwritten.erase(0, s_unwritten.find('\n', 2 * i_maxBytes) + 1);
    }
    if (isFirst) m_hasChanged.notify_one();
}

void RollingFile::Flush() { WritePending(); }

std::string RollingFile::Read() {
    std::lock_guard lock(m_fileLock);
    return Files::Read(m_former).value_or("") + Files::Read(m_path).value_or("");
}

void RollingFile::Run() {
    std::unique_lock lock(m_lock);
    while (true) {
        m_hasChanged.wait(lock, [this] { return b_isEnding || !s_unwritten.empty(); });
        m_hasChanged.wait_until(lock, m_nextWrite, [this] { return b_isEnding; });
        if (b_isEnding) return;
        lock.unlock();
        WritePending();
        lock.lock();
    }
}

void RollingFile::WritePending() {
    std::lock_guard fileLock(m_fileLock);
    std::string lines;
    {
        std::lock_guard lock(m_lock);
        lines.swap(s_unwritten);
    }
    if (lines.empty()) return;

    std::string_view rest = lines;
    while (!rest.empty() && Write(rest)) {
    }
    SetFailed(!rest.empty());

    std::lock_guard lock(m_lock);
    s_unwritten.insert(0, rest);
    m_nextWrite = std::chrono::steady_clock::now() + (rest.empty() ? WRITE_INTERVAL : RETRY_DELAY);
}

// Writes what fits into the file, or starts a new file. Returns false on a disk error.
bool RollingFile::Write(std::string_view& lines) {
    const size_t size = SizeOf(m_path);
    const std::string_view part = FirstLines(lines, size < i_maxBytes ? i_maxBytes - size : 0);
    if (!part.empty()) {
        if (!Append(part, size)) return false;
        lines.remove_prefix(part.size());
        return true;
    }
    if (const size_t line = lines.find('\n') + 1; line > i_maxBytes) {
        Log::Warning("data: a line of {} bytes is too long for {}", line, m_path.filename().string());
        lines.remove_prefix(line);
        return true;
    }
    return ::rename(m_path.c_str(), m_former.c_str()) == 0;
}

// Undoes a partial write, so that a full disk leaves no partial line.
bool RollingFile::Append(std::string_view lines, size_t size) {
    const int file = ::open(m_path.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC | O_NOFOLLOW, S_IRUSR | S_IWUSR);
    if (file < 0) return false;
    const ssize_t written = ::write(file, lines.data(), lines.size());
    const bool isWritten = written == static_cast<ssize_t>(lines.size());
    const int reason = written < 0 ? errno : ENOSPC;
    if (!isWritten && ::ftruncate(file, static_cast<off_t>(size)) != 0) RemovePartialLine();
    ::close(file);
    errno = reason;
    return isWritten;
}

// Logs once when errors start and once when they end.
void RollingFile::SetFailed(bool hasFailed) {
    const int reason = errno;
    if (std::exchange(b_hasFailed, hasFailed) == hasFailed) return;
    const std::string name = m_path.filename();
    if (hasFailed) {
        Log::Error("data: '{}' can't be written: {}", name, std::strerror(reason));
    } else {
        Log::Info("data: '{}' is written again", name);
    }
}
