#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

// What was downloaded and unpacked, by address and version, in the folder "bundles" of the player's data. A
// bundle is there whole or not at all. When there is no room, the ones that weren't opened for longest go.
// All calls from any thread.
class BundleCache {
public:
    static constexpr size_t LARGEST_FILE = 64 << 20;

    explicit BundleCache(const std::filesystem::path& dataFolder);

    bool Has(std::string_view address, int version) const;
    // Counts as opened now.
    std::optional<std::filesystem::path> Find(std::string_view address, int version) const;
    // Unpacks a ZIP file and gives its folder. None after one log line.
    std::optional<std::filesystem::path> Store(std::string_view address, int version, std::string_view archive) const;
    void Clear() const;

private:
    std::filesystem::path PathOf(std::string_view address, int version) const;
    void MakeRoom(const std::filesystem::path& newest) const;

    std::filesystem::path m_folder;
};
