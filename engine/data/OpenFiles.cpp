#include "engine/data/OpenFiles.h"

#include "engine/base/Log.h"

#include <fcntl.h>
#include <sys/resource.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>

namespace OpenFiles {
namespace {

// Some libraries can't handle larger descriptors, so the smaller ones stay free.
constexpr int FIRST_DESCRIPTOR = 1024;

std::unordered_map<std::string, int> d_descriptors;  // by path
std::vector<std::string> l_keptFolders;              // completely kept, each with a slash at its end

// Allows as many open files as possible. Descriptors stay valid after the limit is restored.
class RaisedFileLimit {
public:
    RaisedFileLimit() {
        getrlimit(RLIMIT_NOFILE, &m_limit);
        const rlimit raised{m_limit.rlim_max, m_limit.rlim_max};
        setrlimit(RLIMIT_NOFILE, &raised);
    }
    ~RaisedFileLimit() { setrlimit(RLIMIT_NOFILE, &m_limit); }
    RaisedFileLimit(const RaisedFileLimit&) = delete;
    RaisedFileLimit& operator=(const RaisedFileLimit&) = delete;

private:
    rlimit m_limit{};
};

bool KeepFile(const std::string& path) {
    const int file = open(path.c_str(), O_PATH | O_CLOEXEC);
    if (file < 0) return false;
    const int kept = fcntl(file, F_DUPFD_CLOEXEC, FIRST_DESCRIPTOR);
    const int error = errno;
    close(file);
    errno = error;
    if (kept >= 0) d_descriptors[path] = kept;
    return kept >= 0;
}

}  // namespace

void Keep(const std::filesystem::path& folder) {
    const RaisedFileLimit raised;
    std::error_code error;
    for (std::filesystem::recursive_directory_iterator entry(folder, error), end; !error && entry != end;
         entry.increment(error)) {
        if (!entry->is_regular_file(error) || KeepFile(entry->path())) continue;
        Log::Warning("files: can't keep '{}' open: {}", entry->path().string(), std::strerror(errno));
        return;
    }
    if (!error) l_keptFolders.push_back((folder / "").string());
}

bool Exists(const std::filesystem::path& file) {
    const std::string path = file.string();
    if (d_descriptors.contains(path)) return true;
    const auto holds = [&path](const std::string& folder) { return path.starts_with(folder); };
    std::error_code error;
    return std::ranges::none_of(l_keptFolders, holds) && std::filesystem::is_regular_file(file, error);
}

std::filesystem::path Locate(const std::filesystem::path& file) {
    const auto kept = d_descriptors.find(file);
    return kept == d_descriptors.end() ? file : std::filesystem::path(fmt::format("/proc/self/fd/{}", kept->second));
}

}  // namespace OpenFiles
