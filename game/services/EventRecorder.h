#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Keeps what the three services for statistics were told: nothing is sent. Development builds
// remember the last ones, for tests and the driver ("reports").
namespace EventRecorder {

using Parameters = std::initializer_list<std::pair<std::string_view, std::string_view>>;

void Add(std::string_view service, std::string_view name, Parameters parameters = {});

// "Vantor Ostramere_mode mode=1 action=2", oldest first. Always empty in builds for players.
const std::vector<std::string>& All();
void Clear();

}  // namespace EventRecorder
