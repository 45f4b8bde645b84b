#include "engine/data/Store.h"

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/FolderLock.h"

#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <deque>
#include <mutex>
#include <set>
#include <thread>

namespace Store {
namespace {

struct File {
    std::string s_name, s_content;
};

std::filesystem::path m_folder;
int i_folderGeneration = 0;
FolderLock m_folderLock;
std::atomic<State> m_state = State::Saved;

std::mutex m_lock;  // protects the three variables below
std::deque<File> l_waiting;
std::set<std::string> l_damagedFiles;
bool b_isWriting = false;

std::jthread m_writer;  // ends when the queue is empty

State ToState(const std::error_code& reason) {
    if (!reason) return State::Saved;
    if (reason == std::errc::no_space_on_device || reason.value() == EDQUOT) return State::Full;
    const bool isReadOnly = reason == std::errc::read_only_file_system || reason == std::errc::permission_denied ||
                            reason == std::errc::operation_not_permitted;
    return isReadOnly ? State::ReadOnly : State::Failing;
}

// Logs once when errors start and once when they end.
void SetState(const std::error_code& reason) {
    const State state = ToState(reason);
    if (m_state.exchange(state) == state) return;
    if (reason) {
        Log::Error("data: nothing can be kept in '{}': {}", m_folder.string(), reason.message());
    } else {
        Log::Info("data: kept again in '{}'", m_folder.string());
    }
}

std::filesystem::path PreviousPath(const std::string& name) { return m_folder / (name + ".before"); }

std::error_code WriteFile(const File& file, bool isOldOneDamaged) {
    const std::filesystem::path path = m_folder / file.s_name, before = PreviousPath(file.s_name);
    if (isOldOneDamaged || !Files::Exists(path)) {
        // After the first write both versions exist.
        if (!Files::Exists(before)) Files::Replace(before, file.s_content);
        return Files::Replace(path, file.s_content, Files::DamagedName(path));
    }
    const std::error_code reason = Files::Replace(path, file.s_content, before);
    // If there is no space for a third version, prefer the newest one.
    const bool hasMadeRoom = ToState(reason) == State::Full && ::unlink(before.c_str()) == 0;
    return hasMadeRoom ? Files::Replace(path, file.s_content, before) : reason;
}

// Returns nothing if the queue is empty or after a disk error.
std::optional<File> TakeFirst(bool& isDamaged) {
    std::lock_guard lock(m_lock);
    if (l_waiting.empty()) {
        b_isWriting = false;
        return {};
    }
    File file = std::move(l_waiting.front());
    l_waiting.pop_front();
    isDamaged = l_damagedFiles.contains(file.s_name);
    return file;
}

void PutBack(File file) {
    std::lock_guard lock(m_lock);
    b_isWriting = false;
    l_waiting.push_front(std::move(file));  // a newer version may follow
}

bool WritePending() {
    bool isDamaged = false;
    while (std::optional<File> file = TakeFirst(isDamaged)) {
        const std::error_code reason = WriteFile(*file, isDamaged);
        SetState(reason);
        if (reason) {
            PutBack(std::move(*file));
            return false;
        }
        std::lock_guard lock(m_lock);
        l_damagedFiles.erase(file->s_name);
    }
    return true;
}

void WaitForWriter() {
    if (m_writer.joinable()) m_writer.join();
}

}  // namespace

bool Open(const std::filesystem::path& folder) {
    WaitForWriter();
    m_folderLock.Release();
    l_waiting.clear();
    l_damagedFiles.clear();
    ++i_folderGeneration;
    m_folder = folder;
    m_state = State::Saved;
    if (folder.empty()) return true;

    const std::error_code reason = Files::MakePrivateFolder(folder);
    if (!m_folderLock.TryAcquire(folder)) {
        m_folder.clear();
        return false;
    }
    if (reason) {
        SetState(reason);
    } else if (::access(folder.c_str(), W_OK) != 0) {
        SetState(std::error_code(errno, std::generic_category()));
    }
    return true;
}

const std::filesystem::path& Folder() { return m_folder; }
int FolderGeneration() { return i_folderGeneration; }
State GetState() { return m_state; }

std::optional<std::string> Read(const std::string& name) {
    if (m_folder.empty()) return {};
    std::optional<std::string> content = Files::Read(m_folder / name);
    if (content || !Files::Exists(m_folder / name)) return content;
    SetDamaged(name);
    return "";
}

std::optional<std::string> ReadPrevious(const std::string& name) {
    return m_folder.empty() ? std::nullopt : Files::Read(PreviousPath(name));
}

void SetDamaged(const std::string& name) {
    std::lock_guard lock(m_lock);
    l_damagedFiles.insert(name);
}

void Write(const std::string& name, std::string content) {
    if (m_folder.empty()) return;
    std::lock_guard lock(m_lock);
    // Keeps the order, even if an older version is queued: the file may depend on ones queued in between.
    std::erase_if(l_waiting, [&name](const File& file) { return file.s_name == name; });
    l_waiting.push_back({name, std::move(content)});
}

bool IsSaved() {
    std::lock_guard lock(m_lock);
    return l_waiting.empty() && !b_isWriting;
}

bool Flush() {
    WaitForWriter();
    return WritePending();
}

void FlushAsync() {
    {
        std::lock_guard lock(m_lock);
        if (b_isWriting || l_waiting.empty()) return;  // the running thread also writes the new files
        b_isWriting = true;
    }
    WaitForWriter();
    m_writer = std::jthread(WritePending);
}

}  // namespace Store
