#pragma once

#include <filesystem>
#include <string>
#include <vector>

// What the game hands to the desktop of whoever plays. In driven runs and without a display nothing gets there:
// it is only noted, and the driver's "desktop" tells it.
namespace Desktop {

void CopyText(const std::string& text);
// Its folder opens, with the file marked where the desktop can do that. Never waits.
void ShowFile(const std::filesystem::path& file);

void Use(bool uses);                      // when a person started the program
const std::vector<std::string>& Notes();  // "copy TEXT", "show FILE": what would have been done

}  // namespace Desktop
