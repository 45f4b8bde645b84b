#pragma once

#include <string>
#include <vector>

#include "tools/art/caster/Caster.h"
#include "tools/art/theme/Country.h"

// Checks the rules that keep a board readable. Returns a message for each building that violates one.
std::vector<std::string> FindFaults(const Country& country, const std::vector<RenderResult>& results);
