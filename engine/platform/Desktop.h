#pragma once

#include <filesystem>
#include <string>
#include <vector>

// Access to the player's desktop. Driven runs and runs without a display don't touch it: they only record the calls,
// which the driver's command "desktop" prints.
namespace Desktop {

void CopyText(const std::string& text);
// Opens the file's folder, with the file selected if the desktop supports it. Doesn't block.
void ShowFile(const std::filesystem::path& file);

void AllowAccess(bool uses);                      // true if a person started the program
const std::vector<std::string>& RecordedCalls();  // recorded calls: "copy TEXT", "show FILE"

}  // namespace Desktop
