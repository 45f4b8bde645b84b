#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>

// ZIP files from outside: whatever is odd about one refuses all of it.
namespace Zip {

struct Limits {
    uint64_t i_bytes = 256u << 20;  // unpacked
    int i_files = 2000;
};

// Writes its files below the folder, which must be new. Refused are absolute names, "..", links, and names
// that occur twice. An empty text, or what is wrong; some files may have been written then.
std::string Unpack(std::string_view archive, const std::filesystem::path& folder, const Limits& limits);

uint32_t Checksum(std::string_view bytes);  // CRC-32

}  // namespace Zip
