#pragma once

#include "engine/base/Dictionary.h"

#include <array>
#include <string>
#include <string_view>

// The countries of the world map, always in this order: whoever fills a dictionary of them keeps it.
inline constexpr std::array<std::string_view, 6> COUNTRIES{"US", "RU", "UK", "FR", "HK", "CN"};

template <class T>
using ByCountry = Dictionary<std::string, T>;
