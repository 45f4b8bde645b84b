#include "engine/data/Zip.h"

#include "engine/data/Files.h"

#include <sys/stat.h>
#include <zip.h>
#include <zlib.h>

#include <fstream>
#include <set>

namespace Zip {
namespace {

constexpr size_t CHUNK_SIZE = 64 << 10;

struct Closer {
    void operator()(zip_t* archive) const { zip_discard(archive); }
    void operator()(zip_file_t* file) const { zip_fclose(file); }
};
using Archive = std::unique_ptr<zip_t, Closer>;

Archive Open(std::string_view bytes) {
    zip_source_t* source = zip_source_buffer_create(bytes.data(), bytes.size(), 0, nullptr);
    zip_t* archive = source ? zip_open_from_source(source, ZIP_RDONLY | ZIP_CHECKCONS, nullptr) : nullptr;
    if (!archive && source) zip_source_free(source);
    return Archive(archive);
}

struct Entry {
    std::filesystem::path m_path;
    uint64_t i_size = 0;
    bool b_isFolder = false;
};

// The upper 16 bits of the attributes contain the Unix file type: reject links, devices and so on.
bool IsFileOrFolder(zip_t* archive, zip_uint64_t index) {
    zip_uint8_t system = 0;
    zip_uint32_t attributes = 0;
    zip_file_get_external_attributes(archive, index, 0, &system, &attributes);
    const mode_t kind = system == ZIP_OPSYS_UNIX ? (attributes >> 16) & S_IFMT : 0;
    return kind == 0 || kind == S_IFREG || kind == S_IFDIR;
}

// Checks all entries before writing anything.
std::string List(zip_t* archive, const Limits& limits, std::vector<Entry>& entries) {
    const zip_int64_t count = zip_get_num_entries(archive, 0);
    if (count > limits.i_maxFiles) return "too many files";
    std::set<std::filesystem::path> names;
    uint64_t bytes = 0;
    for (zip_uint64_t i = 0; i < static_cast<zip_uint64_t>(count); ++i) {
        zip_stat_t stat;
        if (zip_stat_index(archive, i, 0, &stat) != 0 || !(stat.valid & ZIP_STAT_NAME)) return "damaged";
        const std::filesystem::path path = stat.name;
        if (!Files::IsSafeRelative(path) || !IsFileOrFolder(archive, i))
            return fmt::format("'{}' is refused", stat.name);
        // Treat "a/./b" and "a//b" as "a/b".
        std::filesystem::path plain = path.lexically_normal();
        if (!plain.has_filename()) plain = plain.parent_path();
        if (!names.insert(plain).second) return fmt::format("'{}' occurs twice", stat.name);
        if (stat.size > limits.i_maxBytes || (bytes += stat.size) > limits.i_maxBytes) return "too large";
        entries.push_back({plain, stat.size, std::string_view(stat.name).ends_with('/')});
    }
    return {};
}

// Don't trust the sizes stated in the archive.
bool Write(zip_t* archive, zip_uint64_t index, const Entry& entry, const std::filesystem::path& path) {
    const std::unique_ptr<zip_file_t, Closer> from(zip_fopen_index(archive, index, 0));
    std::ofstream to(path, std::ios::binary);
    std::vector<char> part(CHUNK_SIZE);
    uint64_t written = 0;
    while (from && to) {
        const zip_int64_t count = zip_fread(from.get(), part.data(), part.size());
        if (count == 0) break;
        if (count < 0 || (written += static_cast<uint64_t>(count)) > entry.i_size) return false;
        to.write(part.data(), count);
    }
    to.close();
    return from && to && written == entry.i_size;
}

}  // namespace

std::string Unpack(std::string_view bytes, const std::filesystem::path& folder, const Limits& limits) {
    const Archive archive = Open(bytes);
    if (!archive) return "no ZIP file";
    std::vector<Entry> entries;
    if (std::string fault = List(archive.get(), limits, entries); !fault.empty()) return fault;

    for (size_t i = 0; i < entries.size(); ++i) {
        const std::filesystem::path path = folder / entries[i].m_path;
        std::error_code error;
        std::filesystem::create_directories(entries[i].b_isFolder ? path : path.parent_path(), error);
        if (error || (!entries[i].b_isFolder && !Write(archive.get(), i, entries[i], path))) {
            return fmt::format("'{}' can't be unpacked", entries[i].m_path.string());
        }
    }
    return {};
}

uint32_t Checksum(std::string_view bytes) {
    return static_cast<uint32_t>(crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

}  // namespace Zip
