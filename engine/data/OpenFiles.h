#pragma once

#include <filesystem>

// Keeps files open, so that this program can read them as they were, even after an update has replaced or removed them.
namespace OpenFiles {

// Opens all files in and below the folder, without reading them. Call it before other threads read files.
void Keep(const std::filesystem::path& folder);

// Whether there is such a file. Those that an update adds to a kept folder don't count.
bool Exists(const std::filesystem::path& file);

// Where to open the file: its kept version, otherwise the path itself.
std::filesystem::path Locate(const std::filesystem::path& file);

}  // namespace OpenFiles
