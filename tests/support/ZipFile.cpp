#include "tests/support/ZipFile.h"

#include <sys/stat.h>
#include <zlib.h>

#include <cstdint>

namespace {

void Put(std::string& bytes, uint64_t value, int count) {
    for (int i = 0; i < count; ++i) bytes += static_cast<char>(value >> (8 * i));
}

}  // namespace

// Written by hand, because libraries refuse two entries of the same name. Nothing is compressed.
std::string ZipFile::Bytes() const {
    std::string bytes, directory;
    for (const auto& [name, content] : l_files) {
        std::string common;
        Put(common, 20, 2);  // version
        Put(common, 0, 8);   // flags, method, time, date
        Put(common, crc32_z(0, reinterpret_cast<const Bytef*>(content.data()), content.size()), 4);
        Put(common, content.size(), 4);
        Put(common, content.size(), 4);
        Put(common, name.size(), 2);
        Put(common, 0, 2);

        Put(directory, 0x02014b50, 4);
        Put(directory, 0x0314, 2);  // made on Unix, which has symbolic links
        directory += common;
        Put(directory, 0, 6);
        Put(directory, static_cast<uint64_t>(b_holdsLinks ? S_IFLNK : S_IFREG) << 16, 4);
        Put(directory, bytes.size(), 4);
        directory += name;

        Put(bytes, 0x04034b50, 4);
        bytes += common + name + content;
    }
    const size_t start = bytes.size();
    bytes += directory;
    Put(bytes, 0x06054b50, 4);
    Put(bytes, 0, 4);
    Put(bytes, l_files.size(), 2);
    Put(bytes, l_files.size(), 2);
    Put(bytes, directory.size(), 4);
    Put(bytes, start, 4);
    Put(bytes, 0, 2);
    return bytes;
}
