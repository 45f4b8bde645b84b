#pragma once

#include <filesystem>
#include <string>
#include <vector>

// Access to the player's desktop. Driven runs and runs without a display don't touch it: they only record the calls,
// which the driver's command "desktop" prints.
namespace Desktop {

// Opens an address in the player's browser. Only https; returns false if refused.
bool OpenAddress(const std::string& address);
void CopyText(const std::string& text);
// Opens the file's folder, with the file selected if the desktop supports it. Doesn't block.
void ShowFile(const std::filesystem::path& file);

void AllowAccess(bool uses);                      // true if a person started the program
const std::vector<std::string>& RecordedCalls();  // "open ADDRESS", "copy TEXT", "show FILE"

}  // namespace Desktop
