#pragma once

#include <functional>
#include <map>
#include <string>
#include <variant>
#include <vector>

// The format of a preferences file: a JSON object with one entry per line, so that damage is limited to a line. The
// first entry has an empty key and contains the names and checksums of all others.
namespace PreferencesText {

using Value = std::variant<int, std::string>;
using Values = std::map<std::string, Value, std::less<>>;

std::string Write(const Values& values);

// The readable entries of a file. Older files have no checksums, so only invalid lines are detected.
struct Reading {
    Values d_values;
    bool b_isComplete = true;
    std::vector<std::string> l_damagedKeys;  // entries that are missing or changed
};
Reading Read(const std::string& text);

}  // namespace PreferencesText
