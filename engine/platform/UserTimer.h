#pragma once

#include <string>
#include <vector>

// Starts a program at a later time through the user's service manager. No process of the game keeps running until then;
// the timer is deleted at the end of the session.
namespace UserTimer {

// Yes: waits for the command, because processes started by a service are killed when it exits
enum class Wait { No, Yes };

// The name must be unique. Returns false if there is no service manager.
bool Set(const std::string& name, double unixSeconds, const std::vector<std::string>& command, Wait wait);
void Stop(const std::string& name, Wait wait);

}  // namespace UserTimer
