#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

// Forks the running program. Each copy runs a task and returns its result as text, without side effects on the original
// or on other copies.
namespace ForkedTasks {

using Task = std::function<std::string()>;

// Runs as many copies in parallel as there are cores. A null result means that the copy crashed or timed out.
std::vector<std::optional<std::string>> Run(const std::vector<Task>& tasks);
bool IsChild();

}  // namespace ForkedTasks
