#pragma once

#include <string>
#include <vector>

// Other programs, started without a shell and without our input and output, in a session of their own: they outlive
// us and a closed terminal. From any thread.
namespace Programs {

bool Start(std::vector<std::string> words);
bool RunToTheEnd(std::vector<std::string> words);  // true: it ended with success

}  // namespace Programs
