#pragma once

#include <string>
#include <vector>

#include "tools/art/caster/Caster.h"
#include "tools/art/theme/Country.h"

// What keeps a board readable: names each building that breaks a rule. Empty: all is well.
std::vector<std::string> FindFaults(const Country& country, const std::vector<Shot>& shots);
