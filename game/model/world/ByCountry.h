#pragma once

#include "engine/base/Dictionary.h"
#include "game/records/Countries.h"

#include <string>

// The countries of the world map in their fixed order. Dictionaries by country must be filled in this order.
inline constexpr auto MAP_COUNTRIES = CodesBy(&Country::mapPlace);

template <class T>
using ByCountry = Dictionary<std::string, T>;
