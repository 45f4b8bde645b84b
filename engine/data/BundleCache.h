#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

// Downloaded and unpacked bundles, by address and version, in the folder "bundles" of the player's data. A bundle is
// either complete or missing. When space runs out, the least recently used bundles are deleted. Thread-safe.
class BundleCache {
public:
    static constexpr size_t MAX_FILE_BYTES = 64 << 20;

    explicit BundleCache(const std::filesystem::path& dataFolder);

    bool Has(std::string_view address, int version) const;
    // Marks the bundle as used.
    std::optional<std::filesystem::path> Find(std::string_view address, int version) const;
    // Unpacks a ZIP file and returns its folder. Returns nothing after logging an error.
    std::optional<std::filesystem::path> Store(std::string_view address, int version, std::string_view archive) const;
    void Clear() const;

private:
    std::filesystem::path PathOf(std::string_view address, int version) const;
    void MakeRoom(const std::filesystem::path& newest) const;

    std::filesystem::path m_folder;
};
