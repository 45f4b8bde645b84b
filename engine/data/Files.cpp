#include "engine/data/Files.h"

#include "engine/base/Log.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <fstream>
#include <iterator>

namespace Files {
namespace {

bool WriteAll(int file, std::string_view content) {
    while (!content.empty()) {
        const ssize_t written = ::write(file, content.data(), content.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        content.remove_prefix(static_cast<size_t>(written));
    }
    return true;
}

bool WriteNew(const std::filesystem::path& path, std::string_view content) {
    ::unlink(path.c_str());  // left behind by a crash, perhaps with other rights
    const int file = ::open(path.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, S_IRUSR | S_IWUSR);
    if (file < 0) return false;
    const bool isWritten = WriteAll(file, content) && ::fsync(file) == 0;
    return ::close(file) == 0 && isWritten;
}

}  // namespace

bool IsThere(const std::filesystem::path& path) {
    std::error_code error;
    return std::filesystem::exists(std::filesystem::symlink_status(path, error));
}

std::optional<std::string> Read(const std::filesystem::path& path) {
    std::error_code error;
    if (!std::filesystem::is_regular_file(path, error)) return {};
    std::ifstream file(path, std::ios::binary);
    if (!file) return {};
    std::string content{std::istreambuf_iterator<char>(file), {}};
    if (file.bad()) return {};
    return content;
}

bool Replace(const std::filesystem::path& path, std::string_view content) {
    std::filesystem::path fresh = path;
    fresh += ".new";
    if (WriteNew(fresh, content) && ::rename(fresh.c_str(), path.c_str()) == 0) return true;
    const int reason = errno;
    ::unlink(fresh.c_str());
    Log::Error("files: '{}' can't be written: {}", path.string(), std::strerror(reason));
    return false;
}

bool KeepAside(const std::filesystem::path& path) {
    std::error_code error;
    std::filesystem::path aside;
    int count = 1;
    do {
        aside = path;
        aside += count == 1 ? ".damaged" : fmt::format(".damaged{}", count);
        ++count;
    } while (IsThere(aside));

    std::filesystem::rename(path, aside, error);
    if (error) {
        Log::Error("files: '{}' can't be read or renamed: {}", path.string(), error.message());
        return false;
    }
    Log::Error("files: '{}' can't be read; kept as '{}'", path.string(), aside.filename().string());
    return true;
}

bool MakePrivateFolder(const std::filesystem::path& path) {
    std::error_code error;
    if (std::filesystem::is_directory(path, error)) return true;
    if (std::filesystem::create_directories(path, error)) {
        std::filesystem::permissions(path, std::filesystem::perms::owner_all, error);
    }
    if (error) Log::Error("files: folder '{}' can't be made: {}", path.string(), error.message());
    return !error;
}

}  // namespace Files
