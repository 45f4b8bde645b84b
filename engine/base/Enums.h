#pragma once

#include <array>
#include <cstddef>
#include <string_view>

// Ties lists to the enumeration that they describe: without an entry for each value, the build fails.

// Compilers print a value without a name as a number after the type: "(Fit)3".
template <auto VALUE>
consteval bool IsEnumerator() {
    constexpr std::string_view TEXT = __PRETTY_FUNCTION__;
    const char next = TEXT[TEXT.rfind(')') + 1];
    return next < '0' || next > '9';
}

// The number of values, which must count up from 0.
template <class Enum, size_t COUNT = 0>
consteval size_t CountOf() {
    if constexpr (IsEnumerator<static_cast<Enum>(COUNT)>())
        return CountOf<Enum, COUNT + 1>();
    else
        return COUNT;
}

// One item for each value, in order.
//   constexpr EnumTable<Fit, float> SHARES{0, 0.5f, 1};
//   const float share = SHARES[m_fit];
template <class Enum, class T>
struct EnumTable : std::array<T, CountOf<Enum>()> {
    using Items = std::array<T, CountOf<Enum>()>;

    template <class... Values>
    constexpr EnumTable(Values... values) : Items{static_cast<T>(values)...} {
        static_assert(sizeof...(Values) == CountOf<Enum>(), "each value of the enumeration needs one item");
    }
    using Items::operator[];
    constexpr const T& operator[](Enum value) const { return Items::operator[](static_cast<size_t>(value)); }
};

// The names of all values. Declare them beside the enumeration:
//   enum class Fit { None, Width, Height };
//   constexpr EnumNames<Fit> NamesOf(Fit) { return {"none", "width", "height"}; }
template <class Enum>
using EnumNames = EnumTable<Enum, std::string_view>;
