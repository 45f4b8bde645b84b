#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

// Forks the running program. Each child process runs a task and returns its result as text, without side effects on its
// parent or on other children.
namespace ForkedTasks {

using Task = std::function<std::string()>;

// Runs as many child processes in parallel as there are cores. A null result means that the process crashed or timed
// out.
std::vector<std::optional<std::string>> Run(const std::vector<Task>& tasks);
bool IsChild();

}  // namespace ForkedTasks
