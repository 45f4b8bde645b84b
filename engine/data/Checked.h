#pragma once

#include "engine/data/Format.h"

#include <concepts>
#include <string_view>
#include <type_traits>

// Numbers from outside: settings, configuration, records sent by a server. An invalid number, or one out of range
// (bounds included), is ignored and the current value stays. Each invalid value is logged once.
//
//   Checked::Assign("i_cost_rewind", i_cost_rewind, remote.i_cost_rewind, 0, MAX_PRICE);
//   const int seconds = Checked::Read("themetrial", text, TWO_DAYS, 0, YEAR);
namespace Checked {

namespace Detail {
void Report(std::string_view name, std::string_view given, std::string_view inForce);
}  // namespace Detail

template <class T>
    requires std::is_arithmetic_v<T>
bool Assign(std::string_view name, T& inForce, std::type_identity_t<T> given, std::type_identity_t<T> lowest,
            std::type_identity_t<T> highest) {
    const bool isSound = lowest <= given && given <= highest;  // NaN fails both comparisons
    if (isSound) {
        inForce = given;
    } else {
        Detail::Report(name, fmt::format("{}", given), fmt::format("{}", inForce));
    }
    return isSound;
}

// Reads a text that contains only the number.
template <class T>
    requires std::is_arithmetic_v<T>
T Read(std::string_view name, std::string_view text, T inForce, std::type_identity_t<T> lowest,
       std::type_identity_t<T> highest) {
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

// Corrects stored times (Unix seconds) that were written while the clock was wrong: a scheduled time is at most one
// interval ahead, a past time isn't in the future. Negative times mean none and stay.
inline double ClampDue(double due, double now, double interval) { return std::min(due, now + interval); }
inline double ClampPast(double past, double now) { return std::min(past, now); }

}  // namespace Checked
