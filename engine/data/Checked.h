#pragma once

#include "engine/data/Format.h"

#include <concepts>
#include <string_view>
#include <type_traits>

// Numbers from outside: settings, configuration, served records. One that is none, or lies outside its
// bounds (both included), changes nothing: the value in force stays. One log line tells of each wrong
// value, however often it is read.
//
//   Checked::Take("i_cost_rewind", i_cost_rewind, remote.i_cost_rewind, 0, MOST_PRICE);
//   const int seconds = Checked::Read("themetrial", text, TWO_DAYS, 0, YEAR);
namespace Checked {

namespace Detail {
void Report(std::string_view name, std::string_view given, std::string_view inForce);
}  // namespace Detail

template <class T>
    requires std::is_arithmetic_v<T>
bool Take(std::string_view name, T& inForce, std::type_identity_t<T> given, std::type_identity_t<T> lowest,
          std::type_identity_t<T> highest) {
    const bool isSound = lowest <= given && given <= highest;  // no number is neither
    if (isSound) {
        inForce = given;
    } else {
        Detail::Report(name, fmt::format("{}", given), fmt::format("{}", inForce));
    }
    return isSound;
}

// From a text that holds the number alone.
template <class T>
    requires std::is_arithmetic_v<T> T Read(std::string_view name, std::string_view text, T inForce,
                                            std::type_identity_t<T> lowest, std::type_identity_t<T> highest) {
        std::optional<T> given;
        if constexpr (std::same_as<T, int>) {
            given = Parse::Int(text);
        } else if constexpr (std::integral<T>) {
            given = Parse::Int64(text);
        } else if constexpr (std::same_as<T, float>) {
            given = Parse::Float(text);
        } else {
            given = Parse::Double(text);
        }
        if (given && lowest <= *given && *given <= highest) return *given;
        Detail::Report(name, text, fmt::format("{}", inForce));
        return inForce;
    }

// Stored times, in Unix seconds. What waits is due at most one interval from now, what happened did so
// before now: anything else was stored while the clock was wrong. Negative times (none) stay.
inline double Due(double due, double now, double interval) { return std::min(due, now + interval); }
inline double Past(double past, double now) { return std::min(past, now); }

}  // namespace Checked
