#pragma once

#include <functional>
#include <map>
#include <string>
#include <variant>
#include <vector>

// The text of a preferences file: one JSON object, one line an entry, so that damage stays within its
// line. The first entry, with the empty key, tells names and check sums of all others.
namespace PreferencesText {

using Value = std::variant<int, std::string>;
using Values = std::map<std::string, Value, std::less<>>;

std::string Write(const Values& values);

// What could be read of a text. Older ones have no check sums: there only broken lines are noticed.
struct Reading {
    Values d_values;
    bool b_isWhole = true;
    std::vector<std::string> l_damaged;  // written once, and now gone or changed
};
Reading Read(const std::string& text);

}  // namespace PreferencesText
