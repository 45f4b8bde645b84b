#pragma once

#include <string>

// The programs that the desktop offers, each by the name of its entry: ID.desktop in "applications" of the
// person's or the system's data folders. Only games count. An ID holds letters, digits, dots, dashes and
// underscores; any other names nothing.
namespace DesktopEntries {

bool HasGame(const std::string& id);
// Runs what its entry says, never through a shell. False when there is none or it doesn't start.
bool StartGame(const std::string& id);

}  // namespace DesktopEntries
