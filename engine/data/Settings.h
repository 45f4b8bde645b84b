#pragma once

#include <filesystem>
#include <initializer_list>
#include <string>
#include <string_view>

// Addresses and keys of outside services, density, window: what differs between installations.
// Files are JSON with comments, later ones win value by value. Empty means off.
//   Settings::Load({"assets/config/settings.json", Preferences::Folder() / "settings.json"});
//   Settings::Text("timeZone.address")
namespace Settings {

// A missing file is fine; a broken one is reported and skipped.
void Load(std::initializer_list<std::filesystem::path> files);

// Names are paths with dots. The default also when the value is of another kind.
std::string Text(std::string_view name, std::string_view byDefault = {});
double Number(std::string_view name, double byDefault = 0);
double Number(std::string_view name, double byDefault, double lowest, double highest);  // else the default
bool Flag(std::string_view name, bool byDefault = false);

// For one run: the command line and tests.
void Set(std::string_view name, std::string_view value);

}  // namespace Settings
