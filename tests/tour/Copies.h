#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

// Copies of the running program, each of which does something else from here on and then tells how it went. None of
// them changes anything for this one or for another.
namespace Copies {

using Task = std::function<std::string()>;

// As many at once as there are cores. None: that copy crashed, or took too long.
std::vector<std::optional<std::string>> Run(const std::vector<Task>& tasks);
bool IsCopy();

}  // namespace Copies
