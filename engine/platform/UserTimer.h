#pragma once

#include <string>
#include <vector>

// Starts a program at a later moment, through the service manager of the person's session: nothing of ours
// stays behind meanwhile, and the timer ends with the session.
namespace UserTimer {

enum class Wait { No, Yes };  // a program that is about to end takes those that it started with it

// The name is the timer's own: never the one of another. False when there is no service manager.
bool Set(const std::string& name, double unixSeconds, const std::vector<std::string>& command, Wait wait);
void Stop(const std::string& name, Wait wait);

}  // namespace UserTimer
