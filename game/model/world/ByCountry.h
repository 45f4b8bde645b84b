#pragma once

#include "engine/base/Dictionary.h"
#include "game/records/Countries.h"

#include <string>

// The countries of the world map, always in this order: whoever fills a dictionary of them keeps it.
inline constexpr auto MAP_COUNTRIES = CodesBy(&Country::mapPlace);

template <class T>
using ByCountry = Dictionary<std::string, T>;
