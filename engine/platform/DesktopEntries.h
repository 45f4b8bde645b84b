#pragma once

#include <string>

// Installed games, identified by their desktop entry: ID.desktop in "applications" of the user's or the system's data
// folders. IDs consist of letters, digits, dots, dashes and underscores; others are never found.
namespace DesktopEntries {

bool HasGame(const std::string& id);
// Runs the command of the entry, without a shell. Returns false if there is no such entry or it doesn't start.
bool StartGame(const std::string& id);

}  // namespace DesktopEntries
