#include "engine/data/Files.h"

#include "engine/data/OpenFiles.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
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
    ::unlink(path.c_str());  // may be left over from a crash, with other permissions
    const int file = ::open(path.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, S_IRUSR | S_IWUSR);
    if (file < 0) return false;
    const bool isWritten = WriteAll(file, content) && ::fsync(file) == 0;
    return ::close(file) == 0 && isWritten;
}

// Uses a hard link, so that the original name always exists. File systems without hard links get a rename.
bool KeepAs(const std::filesystem::path& path, const std::filesystem::path& oldOne) {
    if (!Exists(path)) return true;
    ::unlink(oldOne.c_str());
    return ::link(path.c_str(), oldOne.c_str()) == 0 || ::rename(path.c_str(), oldOne.c_str()) == 0;
}

// Syncs the folder, so that the new name survives a power failure. Some file systems don't support this.
void SyncFolder(const std::filesystem::path& folder) {
    const int directory = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (directory < 0) return;
    ::fsync(directory);
    ::close(directory);
}

}  // namespace

bool Exists(const std::filesystem::path& path) {
    std::error_code error;
    return std::filesystem::exists(std::filesystem::symlink_status(path, error));
}

bool IsForbidden(const std::filesystem::path& folder) {
    const auto isForbidden = [](const std::filesystem::path& path, int access) {
        return ::access(path.c_str(), access) != 0 && errno == EACCES;
    };
    if (isForbidden(folder, R_OK | X_OK)) return true;
    std::error_code error;
    for (std::filesystem::recursive_directory_iterator entry(folder, error), end; !error && entry != end;
         entry.increment(error)) {
        if (isForbidden(entry->path(), entry->is_directory(error) ? R_OK | X_OK : R_OK)) return true;
    }
    return false;
}

bool IsSafeRelative(const std::filesystem::path& path) {
    return !path.empty() && !path.is_absolute() && std::ranges::find(path, "..") == path.end();
}

std::optional<std::string> Read(const std::filesystem::path& path) {
    std::error_code error;
    const std::filesystem::path place = OpenFiles::Locate(path);
    if (!std::filesystem::is_regular_file(place, error)) return {};
    std::ifstream file(place, std::ios::binary);
    if (!file) return {};
    std::string content{std::istreambuf_iterator<char>(file), {}};
    if (file.bad()) return {};
    return content;
}

std::error_code Replace(const std::filesystem::path& path, std::string_view content,
                        const std::filesystem::path& oldOne) {
    std::filesystem::path fresh = path;
    fresh += ".new";
    const bool isReplaced = WriteNew(fresh, content) && (oldOne.empty() || KeepAs(path, oldOne)) &&
                            ::rename(fresh.c_str(), path.c_str()) == 0;
    if (isReplaced) {
        SyncFolder(path.parent_path());
        return {};
    }
    const std::error_code reason(errno, std::generic_category());
    ::unlink(fresh.c_str());
    return reason;
}

std::filesystem::path DamagedName(const std::filesystem::path& path) {
    std::filesystem::path aside;
    int count = 1;
    do {
        aside = path;
        aside += count == 1 ? ".damaged" : fmt::format(".damaged{}", count);
        ++count;
    } while (Exists(aside));
    return aside;
}

std::error_code MakePrivateFolder(const std::filesystem::path& path) {
    std::error_code error;
    if (std::filesystem::is_directory(path, error)) return {};
    if (std::filesystem::create_directories(path, error)) {
        std::filesystem::permissions(path, std::filesystem::perms::owner_all, error);
    }
    return error;
}

}  // namespace Files
