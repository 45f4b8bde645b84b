#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <system_error>

// Files that the player can't afford to lose.
namespace Files {

// Anything of that name, readable or not.
bool IsThere(const std::filesystem::path& path);

// A path that stays below whatever it is put to: for names that come from outside.
bool IsBelow(const std::filesystem::path& path);

// None when it is missing or can't be read.
std::optional<std::string> Read(const std::filesystem::path& path);

// Writes a file for the player's account alone beside the old one, waits until the disk has it, then
// puts it in its place: after a crash the old or the new one is there, whole. The old one goes on
// under the other name, where one is given.
std::error_code Replace(const std::filesystem::path& path, std::string_view content,
                        const std::filesystem::path& oldOne = {});

// NAME.damaged, or NAME.damaged2 and so on: nothing of that name is there yet.
std::filesystem::path NameAside(const std::filesystem::path& path);

// Makes what is missing; only the player's account may enter.
std::error_code MakePrivateFolder(const std::filesystem::path& path);

}  // namespace Files
