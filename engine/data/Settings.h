#pragma once

#include <filesystem>
#include <initializer_list>
#include <string>
#include <string_view>

// Settings of an installation: addresses and keys of services, pixel density, window. Files are JSON with comments; a
// value in a later file overrides earlier ones. Empty means off.
//   Settings::Load({"assets/config/settings.json", Preferences::Folder() / "settings.json"});
//   Settings::Text("timeZone.address")
namespace Settings {

// Missing files are ignored; invalid ones are logged and skipped. The first file defines all settings: a name or type
// in a later one that differs from it is logged with its line.
void Load(std::initializer_list<std::filesystem::path> files);

// Names are paths separated by dots. Returns the default if the value is missing or has another type.
std::string Text(std::string_view name, std::string_view byDefault = {});
double Number(std::string_view name, double byDefault = 0);
// Returns the default if the value is out of range.
double Number(std::string_view name, double byDefault, double lowest, double highest);
bool Flag(std::string_view name, bool byDefault = false);

// Overrides a value for this run, for the command line and tests.
void Set(std::string_view name, std::string_view value);

}  // namespace Settings
