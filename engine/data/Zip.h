#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>

// Unpacks ZIP files from outside. Anything suspicious rejects the whole file.
namespace Zip {

struct Limits {
    uint64_t i_maxBytes = 256u << 20;  // unpacked size
    int i_maxFiles = 2000;
};

// Unpacks into a new folder. Rejects absolute paths, "..", links and duplicate names. Returns an empty text or the
// error; after an error some files may exist.
std::string Unpack(std::string_view archive, const std::filesystem::path& folder, const Limits& limits);

uint32_t Checksum(std::string_view bytes);  // CRC-32

}  // namespace Zip
