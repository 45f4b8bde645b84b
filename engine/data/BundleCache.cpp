#include "engine/data/BundleCache.h"

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Zip.h"

#include <sodium.h>

#include <mutex>

namespace fs = std::filesystem;

namespace {

constexpr uint64_t MAX_CACHE_BYTES = 256u << 20;
constexpr const char* UNFINISHED_FOLDER = "unfinished";

std::mutex m_lock;  // only one bundle is unpacked at a time

uint64_t SizeOfFolder(const fs::path& folder) {
    uint64_t bytes = 0;
    std::error_code error;
    for (fs::recursive_directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
        if (entry->is_regular_file(error)) bytes += entry->file_size(error);
    }
    return bytes;
}

}  // namespace

BundleCache::BundleCache(const fs::path& dataFolder)
    : m_folder(dataFolder.empty() ? fs::path() : dataFolder / "bundles") {}

// Addresses contain characters that aren't allowed in file names.
fs::path BundleCache::PathOf(std::string_view address, int version) const {
    std::array<unsigned char, 16> hash{};
    crypto_generichash(hash.data(), hash.size(), reinterpret_cast<const unsigned char*>(address.data()), address.size(),
                       nullptr, 0);
    std::array<char, 2 * hash.size() + 1> name{};
    sodium_bin2hex(name.data(), name.size(), hash.data(), hash.size());
    return m_folder / fmt::format("{}-{}", name.data(), version);
}

bool BundleCache::Has(std::string_view address, int version) const {
    std::error_code error;
    return !m_folder.empty() && fs::is_directory(PathOf(address, version), error);
}

std::optional<fs::path> BundleCache::Find(std::string_view address, int version) const {
    if (!Has(address, version)) return {};
    std::error_code error;
    const fs::path path = PathOf(address, version);
    fs::last_write_time(path, fs::file_time_type::clock::now(), error);
    return path;
}

std::optional<fs::path> BundleCache::Store(std::string_view address, int version, std::string_view archive) const {
    if (!Ensure(!m_folder.empty(), "bundles: no folder to store them")) return {};
    if (!Ensure(archive.size() <= MAX_FILE_BYTES, "bundles: '{}' is too large", address)) return {};
    const std::lock_guard lock(m_lock);
    const fs::path path = PathOf(address, version), unfinished = m_folder / UNFINISHED_FOLDER;
    std::error_code error;
    fs::remove_all(unfinished, error);
    Files::MakePrivateFolder(unfinished);
    const std::string fault = Zip::Unpack(archive, unfinished, {});
    if (fault.empty()) {
        fs::remove_all(path, error);
        fs::rename(unfinished, path, error);
    }
    if (fault.empty() && !error) {
        MakeRoom(path);
        return path;
    }
    Log::Error("bundles: '{}': {}", address, fault.empty() ? error.message() : fault);
    fs::remove_all(unfinished, error);
    return {};
}

void BundleCache::MakeRoom(const fs::path& newest) const {
    std::error_code error;
    std::vector<std::pair<fs::file_time_type, fs::path>> older;
    for (const fs::directory_entry& entry : fs::directory_iterator(m_folder, error)) {
        if (entry.path() != newest) older.emplace_back(entry.last_write_time(error), entry.path());
    }
    std::ranges::sort(older);
    uint64_t bytes = SizeOfFolder(m_folder);
    for (size_t i = 0; i < older.size() && bytes > MAX_CACHE_BYTES; ++i) {
        bytes -= SizeOfFolder(older[i].second);
        fs::remove_all(older[i].second, error);
    }
}

void BundleCache::Clear() const {
    const std::lock_guard lock(m_lock);
    std::error_code error;
    if (!m_folder.empty()) fs::remove_all(m_folder, error);
}
