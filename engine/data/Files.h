#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <system_error>

// Safe reading and writing of important files.
namespace Files {

// Whether a file or folder with this name exists, even if it can't be read.
bool Exists(const std::filesystem::path& path);

// Whether this user has no permission to read the folder or anything in it. A missing folder is permitted.
bool IsForbidden(const std::filesystem::path& folder);

// Whether a path from outside is relative and stays within the folder it is appended to.
bool IsSafeRelative(const std::filesystem::path& path);

// Returns nothing if the file is missing or can't be read.
std::optional<std::string> Read(const std::filesystem::path& path);

// Replaces a file atomically: after a crash either the old or the new version is complete. Only the player's account
// can read the file. The old version is kept under the other name, if one is given; on file systems without hard links,
// only that one exists for a moment.
std::error_code Replace(const std::filesystem::path& path, std::string_view content,
                        const std::filesystem::path& oldOne = {});

// An unused name: NAME.damaged, NAME.damaged2 and so on.
std::filesystem::path DamagedName(const std::filesystem::path& path);

// Creates a folder, accessible only to the player's account, and missing ones above it. Doesn't change existing ones.
std::error_code MakePrivateFolder(const std::filesystem::path& path);

}  // namespace Files
